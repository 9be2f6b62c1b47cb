/** The local application server: the app's methods, its files, and what the simulated phone needs. */
import { mkdirSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import Fastify, { type FastifyInstance } from 'fastify';
import { Codes } from './account/codes.ts';
import { dueWork, registerCalls } from './calls.ts';
import { type Db, openDatabase, type Schema } from './database.ts';
import { registerPages } from './pages.ts';
import { registerPictures } from './seeding/pictures.ts';
import { seedAll } from './seeding/seeder.ts';
import type { Services } from './subsystem.ts';
import * as subsystems from './subsystems.ts';
import { registerTexts, type TextMessage, Texts } from './texts.ts';

export interface ServerOptions {
  /** 0 takes any free port. */
  port?: number;
  host?: string;
  /** Without one, the data lives in memory and ends with the server. */
  dataFolder?: string;
  /** The built app. */
  appFolder?: string;
  onText?: (message: TextMessage) => void;
  /** Also does the due work at this interval in milliseconds, so that it doesn't wait for a call. */
  dueWorkEvery?: number;
  /** Adds hooks to the HTTP server, as the tests do. */
  addHooks?: (app: FastifyInstance) => void;
}

/** A running server. Tests can set its clock. */
export interface Server {
  readonly url: string;
  readonly clock: { now(): Date };
  readonly texts: TextMessage[];
  readonly db: Db;
  close(): Promise<void>;
}

const SCHEMA: Schema = {
  tables: (['tables', 'triggers'] as const)
    .flatMap((part) => Object.values(subsystems).map((subsystem) => subsystem[part] ?? ''))
    .join(''),
  seed: (db) => seedAll(db, subsystems, new Date()),
};

const HOST_NAME = /^([\w.-]+|\[[\da-f:]+\])(:\d+)?$/i;
/** Links to recordings are stored with it. */
const LONGEST_HOST = 255;
/** A recording's upload has the numbers of all its recipients in its address. */
const LARGEST_HEADER = 128 * 1024;

export async function startServer(options: ServerOptions = {}): Promise<Server> {
  const { port = 0, host = '127.0.0.1', dataFolder, appFolder, onText, dueWorkEvery, addHooks } = options;
  if (dataFolder) mkdirSync(dataFolder, { recursive: true });
  const db = openDatabase(SCHEMA, dataFolder && join(dataFolder, 'kovira.sqlite'));

  const clock = { now: () => new Date() };
  const texts = new Texts();
  if (onText) texts.onSent(onText);

  const app = Fastify({ http: { maxHeaderSize: LARGEST_HEADER }, forceCloseConnections: true });
  app.removeAllContentTypeParsers();
  app.addContentTypeParser('*', { parseAs: 'string' }, (_request, body, done) => done(null, body));
  app.addHook('onRequest', async (request, reply) => {
    if (request.host.length > LONGEST_HOST || !HOST_NAME.test(request.host)) return reply.code(400).send();
    // The installed app isn't a page of this server. Access depends only on its login.
    if (/^\/(Kovira|maps)\//.test(request.url)) reply.header('Access-Control-Allow-Origin', '*');
  });
  app.options('/Kovira/*', (_request, reply) =>
    reply
      .headers({ 'Access-Control-Allow-Headers': 'Content-Type', 'Access-Control-Max-Age': 600 })
      .code(204)
      .send(),
  );
  app.setErrorHandler<Error & { statusCode?: number }>((error, request, reply) => {
    const status = error.statusCode ?? 500;
    // The path without its query, which can hold a login.
    if (status >= 500) console.error(request.url.split('?', 1)[0], error);
    return reply.code(status).send();
  });

  const services: Services = { db, clock, texts, codes: new Codes() };
  addHooks?.(app);
  const runDueWork = dueWork(Object.values(subsystems), services);
  registerCalls(app, Object.values(subsystems), services, runDueWork);
  for (const subsystem of Object.values(subsystems)) subsystem.routes?.(app, services);
  registerPictures(app);
  registerTexts(app, texts);
  if (appFolder) registerPages(app, appFolder);

  const timer = dueWorkEvery ? setInterval(runDueWork, dueWorkEvery) : undefined;
  const close = async () => {
    clearInterval(timer);
    await app.close();
    db.close();
  };
  try {
    await app.listen({ port, host });
  } catch (error) {
    await close();
    throw error;
  }
  const address = app.server.address() as AddressInfo;
  const name = host.includes(':') ? `[${host}]` : host;
  return { url: `http://${name}:${address.port}`, clock, texts: texts.sent, db, close };
}
