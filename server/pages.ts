/** Serves the built app, compressed, with this server's settings written into its page. */
import { readFile, stat } from 'node:fs/promises';
import { extname, join, resolve, sep } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, gzip } from 'node:zlib';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';

/**
 * Also decides what is served at all: a file whose extension isn't listed here gets a 404.
 */
const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.htm': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.webmanifest': 'application/manifest+json; charset=utf-8',
  '.svg': 'image/svg+xml; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.mp3': 'audio/mpeg',
};

const COMPRESS = { br: promisify(brotliCompress), gzip: promisify(gzip) };

/** The settings written into the page. */
const SETTINGS = {
  server: '/Kovira',
  mapsScript: '/maps/script.js',
  mapsKey: 'local',
  supportPhone: '9000000000',
  supportEmail: 'support@kovira.example',
};
/**
 * Has to match the built page character for character, or the replacement finds nothing and the
 * page keeps its empty settings. The tag's end is left open, so both > and /> fit.
 */
const EMPTY_SETTINGS_TAG = '<meta name="kovira-settings" content="{}"';
/**
 * The attribute stands in double quotes, so those of the JSON are escaped.
 */
const SETTINGS_TAG = EMPTY_SETTINGS_TAG.replace('{}', JSON.stringify(SETTINGS).replaceAll('"', '&quot;'));

export function registerPages(app: FastifyInstance, folder: string): void {
  const root = resolve(folder);
  const compressed = new Map<string, Buffer>();

  // Without the slash the path has no extension and would get a 404; with it, index.html is added.
  app.get('/simulator', (_request, reply) => reply.redirect('/simulator/'));
  app.get<{ Params: { '*': string } }>('/*', async (request, reply) => {
    const path = request.params['*'];
    const file = join(root, path === '' || path.endsWith('/') ? `${path}index.html` : path);
    const type = TYPES[extname(file)];
    // The join has resolved any .. by now, so a path that leaves the folder no longer starts with
    // it. The separator keeps out a neighbour such as dist-old beside dist.
    if (!file.startsWith(root + sep) || !type) return reply.code(404).send();
    const found = await stat(file).catch(() => undefined);
    if (!found?.isFile()) return reply.code(404).send();

    reply.type(type);
    // Browsers keep assets for 365 days without asking again, so a changed asset needs a new name.
    // Anything else is checked before each reuse.
    reply.header('Cache-Control', path.startsWith('assets/') ? 'max-age=31536000, immutable' : 'no-cache');
    // Pictures, fonts and sound go out as raw bytes; reading them as UTF-8 would spoil them.
    if (!/text|json|svg/.test(type)) return readFile(file);

    // The modification time is part of the name, so a rebuilt file is compressed afresh.
    return compress(request, reply, compressed, `${file} ${found.mtimeMs}`, async () =>
      (await readFile(file, 'utf8')).replace(EMPTY_SETTINGS_TAG, SETTINGS_TAG),
    );
  });
}

/** Compresses each file once. */
async function compress(
  request: FastifyRequest,
  reply: FastifyReply,
  done: Map<string, Buffer>,
  name: string,
  read: () => Promise<string>,
): Promise<Buffer | string> {
  // A missing header becomes the text undefined, which matches neither encoding, and the file goes
  // out uncompressed.
  const accepted = String(request.headers['accept-encoding']);
  const encoding = (['br', 'gzip'] as const).find((one) => accepted.includes(one));
  reply.header('Vary', 'Accept-Encoding');
  if (!encoding) return read();
  reply.header('Content-Encoding', encoding);
  const key = `${encoding} ${name}`;
  const ready = done.get(key) ?? (await COMPRESS[encoding](await read()));
  done.set(key, ready);
  return ready;
}
