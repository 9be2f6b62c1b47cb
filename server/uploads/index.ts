/** Uploaded pictures and recordings. */
import type { FastifyInstance } from 'fastify';
import type { Services, Subsystem } from '../subsystem.ts';
import { readFile, tables } from './files.ts';

export const uploads: Subsystem = { tables, routes };

function routes(app: FastifyInstance, { db }: Services): void {
  app.addContentTypeParser('multipart/form-data', { parseAs: 'buffer' }, (_request, body, done) =>
    done(null, body),
  );

  app.get<{ Params: { name: string } }>('/Kovira/uploads/:name', (request, reply) => {
    const file = readFile(db, `uploads/${request.params.name}`);
    if (!file) return reply.code(404).send();
    // A path never gets another content.
    return reply
      .type(file.type)
      .headers({
        'Cache-Control': 'private, max-age=31536000, immutable',
        'X-Content-Type-Options': 'nosniff',
      })
      .send(file.content);
  });
}
