import type { FastifyReply } from 'fastify';

/** Sends a file, or the one range of it that was asked for. Audio players need that to seek, and on iOS to play. */
export function sendFile(reply: FastifyReply, type: string, content: Buffer): FastifyReply {
  reply.type(type).header('Accept-Ranges', 'bytes');
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(reply.request.headers.range ?? '') ?? [];
  if (!from) return reply.send(content);
  const first = Number(from);
  const last = Math.min(to ? Number(to) : Infinity, content.length - 1);
  if (first > last) return reply.code(416).header('Content-Range', `bytes */${content.length}`).send();
  return reply
    .code(206)
    .header('Content-Range', `bytes ${first}-${last}/${content.length}`)
    .send(content.subarray(first, last + 1));
}
