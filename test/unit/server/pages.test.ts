// @vitest-environment node
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { request as httpRequest } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { ManageRegUserInfoNew16 } from '../../../src/api/account.ts';
import { NOBODY, testServer } from './testServer.ts';

const folder = mkdtempSync(join(tmpdir(), 'kovira-'));
/**
 * The app's folder lies one level below the temporary one, which leaves room beside it for a file
 * that must not be served.
 */
const appFolder = join(folder, 'app');
/**
 * At this point the app's folder is just a path; `beforeAll` creates it and its files before the
 * first request.
 */
const server = testServer({ appFolder });

beforeAll(() => {
  mkdirSync(join(appFolder, 'assets'), { recursive: true });
  writeFileSync(join(appFolder, 'index.html'), '<meta name="kovira-settings" content="{}"><p>App</p>');
  writeFileSync(join(appFolder, 'assets', 'app-1.js'), 'start()');
  writeFileSync(join(folder, 'secret.txt'), 'secret');
});
afterAll(() => rmSync(folder, { recursive: true }));

/** Sends the path and the host unchanged, which `fetch` wouldn't. */
const get = (path: string, host = 'localhost:1', further = {}) =>
  new Promise<{ status?: number; text: string }>((resolve, reject) => {
    httpRequest(server.url, { path, headers: { host, ...further } }, (response) => {
      let text = '';
      response.on('data', (chunk) => {
        text += chunk;
        // An event stream doesn't end by itself, so it is cut off after its first chunk; otherwise
        // the promise would stay open.
        if (response.headers['content-type'] === 'text/event-stream') response.destroy();
      });
      // Waits for `close` and not `end`, because a destroyed response doesn't reach its end.
      response.on('close', () => resolve({ status: response.statusCode, text }));
    })
      .on('error', reject)
      .end();
  });

test('the app learns where its server is, and nothing outside its folder is served', async () => {
  const { text } = await get('/');
  // The settings replace the empty ones in the page's meta tag. Their quotes are escaped, as they
  // stand inside an attribute.
  expect(text).toContain('&quot;server&quot;:&quot;/Kovira&quot;');
  expect(text).toContain('<p>App</p>');
  expect((await get('/assets/app-1.js')).text).toBe('start()');
  // Three of the paths lead to secret.txt if resolved naively: the last of them climbs from assets
  // over app to the folder above. The fourth is a folder, which gets no listing.
  for (const path of ['/../secret.txt', '/%2e%2e/secret.txt', '/assets/..%2f..%2fsecret.txt', '/assets']) {
    expect(await get(path), path).toEqual({ status: 404, text: '' });
  }
  // A host with characters that could break out of markup, or one of 256 characters, is refused
  // before a page is built.
  for (const host of ['a"><script>', 'a'.repeat(256)]) expect((await get('/', host)).status).toBe(400);
});

test('the installed app, which is no page of this server, may read its calls and maps only', async () => {
  const allowed = async (path: string) =>
    (await fetch(server.url + path)).headers.get('Access-Control-Allow-Origin');
  expect(await allowed('/maps/geocode?address=Malkajgiri')).toBe('*');
  expect(await allowed('/Kovira/pictures/man-1.svg')).toBe('*');
  // Without the header a browser keeps the answer from pages of other origins, so the app's own
  // page stays unreadable to them.
  expect(await allowed('/')).toBeNull();
});

test('text messages are shown to this machine’s own pages only, also after a restart of the server', async () => {
  // Registering makes the server send a code, which gives the stream a message to show.
  await server.call(NOBODY, ManageRegUserInfoNew16, {
    UserId: 0,
    Mobile: '9811100009',
    Email: '',
    AcceptTAndC: 1,
    UpdNameFlag: 0,
  });
  expect((await get('/simulator/texts', 'elsewhere.example')).status).toBe(403);
  // Whoever calls through a proxy on this machine can claim any host.
  const proxied = await get('/simulator/texts', 'localhost:1', { 'x-forwarded-proto': 'https' });
  expect(proxied.status).toBe(403);
  // Imitates a page that reconnects with the id of an event it saw a minute ago, before this
  // message was sent. The id is a time in milliseconds, and the message must still arrive.
  const fromLastStart = { 'last-event-id': String(Date.now() - 60_000) };
  for (const headers of [{}, fromLastStart]) {
    expect((await get('/simulator/texts', undefined, headers)).text).toMatch(/\d{6} is your Kovira code/);
  }
});
