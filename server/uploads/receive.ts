/** The checks that every upload passes before its subsystem sees it. */
import type { FastifyRequest } from 'fastify';
import { NO_SESSION, type Slots } from '../../src/api/method.ts';
import { formatOf, MEGABYTE, type Upload } from '../../src/api/uploads.ts';
import { answerOnce } from '../attempts.ts';
import type { Call } from '../method.ts';
import type { ReceivedFile } from './files.ts';
import type { UploadHandler } from './handler.ts';

/** In megabytes. The app learns the first from `GetGlobalValues`; the second holds the longest recording. */
export const UPLOAD_LIMIT = { picture: 3, audio: 6 } as const;

const REFUSED = ['0', '', ''];

/** The reply's parts. Its third is never read, but the app's profile screen needs it to be there. */
export async function receiveUpload(
  { upload, receive }: UploadHandler,
  request: FastifyRequest,
  caller: () => Call,
): Promise<Slots> {
  const file = await checkedFile(request, upload);
  // Only now: the login may have ended while the file was read.
  const call = caller();
  if (call.userId === 0) return ['0', NO_SESSION, ''];
  const query = queryOf(request);
  const fields = Object.fromEntries(upload.fields.map((name) => [name, query[name] ?? '']));
  if (!file) return REFUSED;
  const store = () => {
    const path = receive(file, fields, call);
    return path ? ['1', path.replace('/', '\\'), ''] : REFUSED;
  };
  return answerOnce(request, query, call.db, () => call.inTransaction(store));
}

/** The query's fields; of one that is given twice, the last. */
export function queryOf(request: FastifyRequest): Record<string, string> {
  return Object.fromEntries(new URL(request.url, 'http://host').searchParams);
}

async function checkedFile(request: FastifyRequest, { media }: Upload): Promise<ReceivedFile | undefined> {
  const file = await onlyFile(request);
  if (!file || file.size > UPLOAD_LIMIT[media] * MEGABYTE) return undefined;
  const format = await formatOf(file, media);
  return (
    format && {
      type: format.type,
      extension: format.extension,
      content: Buffer.from(await file.arrayBuffer()),
    }
  );
}

/** The body's one file, whatever its part is called. */
async function onlyFile({ body, headers }: FastifyRequest): Promise<File | undefined> {
  if (!Buffer.isBuffer(body)) return undefined;
  const multipart = new Response(new Uint8Array(body), {
    headers: { 'Content-Type': headers['content-type'] ?? '' },
  });
  const form = await multipart.formData().catch(() => undefined);
  const files = [...(form?.values() ?? [])].filter((part) => typeof part !== 'string');
  return files.length === 1 ? files[0] : undefined;
}
