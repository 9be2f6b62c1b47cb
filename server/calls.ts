/** Method calls: each is checked, and answered in one transaction. */
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { readBody, replyTexts } from '../src/api/envelope.ts';
import { type Identity, readFields } from '../src/api/fields.ts';
import { type Method, NO_SESSION, type Slots } from '../src/api/method.ts';
import { REPLY_SEPARATOR } from '../src/api/uploads.ts';
import { answerOnce } from './attempts.ts';
import { ownsLogin } from './logins.ts';
import type { Call, Context, Handler } from './method.ts';
import type { Services, Subsystem } from './subsystem.ts';
import { queryOf, receiveUpload } from './uploads/receive.ts';

/** Twice what the longest texts take. A body is read and parsed before its login can be checked. */
const USUAL_BODY = 256 * 1024;
/** Enough for a phone book of many thousands, and for any upload. */
const LARGEST_BODY = 8 * 1024 * 1024;

export function registerCalls(
  app: FastifyInstance,
  subsystems: readonly Subsystem[],
  services: Services,
  runDueWork: () => void,
): void {
  const handlers = handlersByName(subsystems);

  const answerCall = async (
    handler: Handler | undefined,
    request: FastifyRequest,
    reply: FastifyReply,
  ): Promise<unknown> => {
    if (!handler) return reply.code(404).send();
    const body = checkedBody(handler.method, request.body);
    if (typeof body === 'string') return reply.code(400).send(`Invalid field: ${body}`);
    runDueWork();
    return { d: answer(handler, body, request, services) };
  };

  app.post<{ Params: { method: string } }>(
    '/Kovira/Index.aspx/:method',
    { bodyLimit: USUAL_BODY },
    (request, reply) => answerCall(handlers.get(request.params.method), request, reply),
  );
  for (const handler of [...handlers.values()].filter(({ method }) => method.large)) {
    app.post(`/Kovira/Index.aspx/${handler.method.name}`, { bodyLimit: LARGEST_BODY }, (request, reply) =>
      answerCall(handler, request, reply),
    );
  }

  const uploads = subsystems.flatMap(({ uploads = [] }) => uploads);

  app.post('/Kovira/Index.aspx', { bodyLimit: LARGEST_BODY }, async (request, reply) => {
    const query = queryOf(request);
    // Without a mode the app only asks whether the server can be reached.
    if (query.Mode === undefined) return '';
    const handler = uploads.find(({ upload }) => upload.mode === query.Mode);
    if (!handler) return reply.code(404).send();
    const caller = () => callOf(request, services, Number(query.UId), Number(query.LID));
    const parts = await receiveUpload(handler, request, caller);
    return parts.join(REPLY_SEPARATOR[handler.upload.media]);
  });
}

function handlersByName(subsystems: readonly Subsystem[]): Map<string, Handler> {
  const handlers = new Map<string, Handler>();
  for (const handler of subsystems.flatMap(({ methods = [] }) => methods)) {
    if (handlers.has(handler.method.name)) throw new Error(`${handler.method.name} is handled twice`);
    handlers.set(handler.method.name, handler);
  }
  return handlers;
}

interface Body {
  record: Record<string, unknown>;
  contacts: unknown;
}

/** The body as the method receives it, or the name of its first invalid field. */
export function checkedBody(method: Method, text: unknown): Body | string {
  const body = parsedBody(text);
  if (!body) return 'strData';
  const record = readFields(method.fields, body.record);
  if (typeof record === 'string') return record;
  const contacts = method.contacts?.read(body.contacts);
  return method.contacts && contacts === undefined ? 'strContactsJson' : { record, contacts };
}

/** Undefined for anything but a record in the wire form. */
function parsedBody(text: unknown): Body | undefined {
  try {
    const body = readBody(String(text));
    const isRecord = typeof body?.record === 'object' && body.record !== null && !Array.isArray(body.record);
    return isRecord ? (body as Body) : undefined;
  } catch {
    return undefined;
  }
}

/** Methods name their identity fields differently. 0 when the request has none. */
function identityIn({ record }: Body, { fields }: Method, part: keyof Identity): number {
  const name = Object.keys(fields).find((one) => fields[one]?.identity === part);
  return name ? Number(record[name]) : 0;
}

function answer({ method, answer }: Handler, body: Body, request: FastifyRequest, services: Services): Slots {
  const sent = (part: keyof Identity) => identityIn(body, method, part);
  const call = {
    ...callOf(request, services, sent('UserId'), sent('LoginTrkId')),
    contacts: body.contacts,
  };
  if (method.login && call.userId === 0) return ['0', NO_SESSION];
  const run = () => call.inTransaction(() => replyTexts(method, answer(body.record, call)));
  return method.sendsCode ? run() : answerOnce(request, body, services.db, run);
}

function callOf(request: FastifyRequest, services: Services, claimedUser: number, login: number): Call {
  return {
    ...contextOf(services),
    userId: ownsLogin(services.db, claimedUser, login) ? claimedUser : 0,
    codes: services.codes,
    contacts: undefined,
    pictureUrl: (path) => path && `${schemeOf(request)}://${request.host}/Kovira/${path}`,
  };
}

/** This server speaks plain HTTP; a proxy in front of it may speak HTTPS. */
function schemeOf({ headers }: FastifyRequest): 'https' | 'http' {
  return headers['x-forwarded-proto'] === 'https' ? 'https' : 'http';
}

/** How long due work rests after a failure, so that a full disk slows nobody down. */
const REST = 60_000;

/** Does all due work. A failure stops neither the other work nor the call that waits for it. */
export function dueWork(subsystems: readonly Subsystem[], services: Services): () => void {
  const restEnds = new Map<unknown, number>();
  return () => {
    for (const work of subsystems.flatMap(({ dueWork = [] }) => dueWork)) {
      if (performance.now() < (restEnds.get(work) ?? 0)) continue;
      const context = contextOf(services);
      try {
        context.inTransaction(() => work(context));
      } catch (error) {
        restEnds.set(work, performance.now() + REST);
        console.error(error);
      }
    }
  };
}

function contextOf({ db, clock, texts }: Services): Context {
  const now = clock.now();
  const later: (() => void)[] = [];
  const afterwards = (work: () => void) => void later.push(work);
  return {
    db,
    now,
    inTransaction(work) {
      const result = db.transaction(work)();
      // Unlike `forEach`, this also runs what the work itself adds, such as a text to send.
      for (const work of later) logFailure(work);
      return result;
    },
    afterwards,
    sendText: (mobile, text) => afterwards(() => texts.send(mobile, text, now)),
  };
}

function logFailure(work: () => void): void {
  try {
    work();
  } catch (error) {
    console.error(error);
  }
}
