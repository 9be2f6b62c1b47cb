/** Uploaded pictures and recordings. */
import type { FastifyInstance } from 'fastify';
import type { Services, Subsystem } from '../subsystem.ts';
import { readFile, tables } from './files.ts';
import { sendFile } from './ranges.ts';

export const uploads: Subsystem = { tables, routes };

function routes(app: FastifyInstance, { db }: Services): void {
  // Keeps the body as bytes. The server's catch-all parser would read it as a string and damage
  // pictures and recordings.
  app.addContentTypeParser('multipart/form-data', { parseAs: 'buffer' }, (_request, body, done) =>
    done(null, body),
  );

  app.get<{ Params: { name: string } }>('/Kovira/uploads/:name', (request, reply) => {
    // Stored paths include the `uploads/` prefix. A reserved path whose file hasn't arrived gives
    // undefined too, and its 404 goes out before the year-long cache header is set.
    const file = readFile(db, `uploads/${request.params.name}`);
    if (!file) return reply.code(404).send();
    // A path never gets another content.
    reply.headers({
      'Cache-Control': 'private, max-age=31536000, immutable',
      'X-Content-Type-Options': 'nosniff',
    });
    return sendFile(reply, file.type, file.content);
  });
}
