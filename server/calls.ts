/** Method calls: each is checked, answered in one transaction, and logged for tests. */
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { readBody, replyTexts } from '../src/api/envelope.ts';
import { type Identity, readFields } from '../src/api/fields.ts';
import { type Method, NO_SESSION, type Slots } from '../src/api/method.ts';
import { REPLY_SEPARATOR } from '../src/api/uploads.ts';
import type { Codes } from './account/codes.ts';
import { ownsLogin } from './logins.ts';
import type { Call, Context, Handler } from './method.ts';
import { runOnce } from './repeats.ts';
import type { Services, Subsystem } from './subsystem.ts';
import { queryOf, receiveUpload } from './uploads/receive.ts';

/** A test's replacement for a method's reply, or a delay or failure of it. */
export interface StandIn {
  answer?: Slots;
  /** Milliseconds until the reply is sent. */
  delay?: number;
  /** The method runs, but no reply is ever sent. */
  silent?: boolean;
  /** An HTTP error. As after a real one, nothing is changed. */
  status?: number;
  /** Only for so many calls. */
  times?: number;
}

export type StandIns = Map<string, StandIn | ((request: object) => StandIn | undefined)>;

export interface LoggedCall {
  method: string;
  // biome-ignore lint/suspicious/noExplicitAny: tests read the fields they sent
  request: Record<string, any>;
  /** The second text of the request: the phone book. */
  contacts?: unknown;
  /** The field for which the request was rejected with status 400. */
  invalidField?: string;
  /** Undefined until a reply is sent. */
  reply?: Slots;
}

/** Twice what the longest texts take. A body is read and parsed before its login can be checked. */
const USUAL_BODY = 256 * 1024;
/** Enough for a phone book of many thousands, and for any upload. */
const LARGEST_BODY = 8 * 1024 * 1024;

export interface CallServices extends Services {
  codes: Codes;
  replies: StandIns;
  log?: LoggedCall[];
}

export function registerCalls(
  app: FastifyInstance,
  subsystems: readonly Subsystem[],
  services: CallServices,
): void {
  const handlers = handlersByName(subsystems);

  const answerCall = async (
    handler: Handler | undefined,
    request: FastifyRequest,
    reply: FastifyReply,
  ): Promise<unknown> => {
    if (!handler) return reply.code(404).send();
    const body = parseBody(request.body);
    if (!body) return reply.code(400).send();

    const entry: LoggedCall = { method: handler.method.name, request: body.record };
    if (body.contacts !== undefined) entry.contacts = body.contacts;
    services.log?.push(entry);
    const checked = check(handler.method, body);
    if (typeof checked === 'string') {
      entry.invalidField = checked;
      return reply.code(400).send(`Invalid field: ${checked}`);
    }

    runDueWork(subsystems, services);
    const standIn = takeStandIn(services.replies, handler.method.name, body.record);
    const slots = replacedReply(standIn) ?? answer(handler, checked, request, services);
    return send(reply, standIn, () => {
      entry.reply = slots;
      return { d: slots };
    });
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
    if (query.Mode === undefined)
      return send(reply, takeStandIn(services.replies, 'Index.aspx', {}), () => '');
    const handler = uploads.find(({ upload }) => upload.mode === query.Mode);
    if (!handler) return reply.code(404).send();

    const entry: LoggedCall = { method: `Mode=${query.Mode}`, request: query };
    services.log?.push(entry);
    const standIn = takeStandIn(services.replies, entry.method, query);
    const caller = () => callOf(request, services, Number(query.UId), Number(query.LID));
    const parts = replacedReply(standIn) ?? (await receiveUpload(handler, request, caller));
    return send(reply, standIn, () => {
      entry.reply = parts;
      return parts.join(REPLY_SEPARATOR[handler.upload.media]);
    });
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

/** Undefined for anything but a record in the wire form. */
function parseBody(text: unknown): Body | undefined {
  try {
    const body = readBody(String(text));
    const isRecord = typeof body?.record === 'object' && body.record !== null && !Array.isArray(body.record);
    return isRecord ? (body as Body) : undefined;
  } catch {
    return undefined;
  }
}

/** The body as the method receives it, or the name of its first invalid field. */
function check(method: Method, body: Body): Body | string {
  const record = readFields(method.fields, body.record);
  if (typeof record === 'string') return record;
  const contacts = method.contacts?.read(body.contacts);
  return method.contacts && contacts === undefined ? 'strContactsJson' : { record, contacts };
}

/** Methods name their identity fields differently. 0 when the request has none. */
function identityIn({ record }: Body, { fields }: Method, part: keyof Identity): number {
  const name = Object.keys(fields).find((one) => fields[one]?.identity === part);
  return name ? Number(record[name]) : 0;
}

function answer(
  { method, answer }: Handler,
  body: Body,
  request: FastifyRequest,
  services: CallServices,
): Slots {
  const sent = (part: keyof Identity) => identityIn(body, method, part);
  const call = {
    ...callOf(request, services, sent('UserId'), sent('LoginTrkId')),
    contacts: body.contacts,
  };
  if (method.login && call.userId === 0) return ['0', NO_SESSION];
  const run = () => {
    const given = answer(body.record, call);
    return Array.isArray(given) ? given : replyTexts(method, given);
  };
  return call.db.transaction(() => runOnce(method, call, String(request.body), run))();
}

function callOf(request: FastifyRequest, services: CallServices, claimedUser: number, login: number): Call {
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

export function runDueWork(subsystems: readonly Subsystem[], services: Services): void {
  const context = contextOf(services);
  services.db.transaction(() => {
    for (const subsystem of subsystems) subsystem.runDueWork?.(context);
  })();
}

function contextOf({ db, clock, texts }: Services): Context {
  const now = clock.now();
  return { db, now, sendText: (mobile, text) => texts.send(mobile, text, now) };
}

function takeStandIn(replies: StandIns, name: string, request: object): StandIn | undefined {
  const found = replies.get(name);
  if (typeof found === 'function') return found(request);
  if (found?.times !== undefined) {
    found.times -= 1;
    if (found.times <= 0) replies.delete(name);
  }
  return found;
}

function replacedReply({ answer, status }: StandIn = {}): Slots | undefined {
  return status ? [] : answer;
}

async function send(
  reply: FastifyReply,
  standIn: StandIn = {},
  body: () => unknown,
): Promise<FastifyReply | undefined> {
  if (standIn.delay) await new Promise((resolve) => setTimeout(resolve, standIn.delay));
  if (standIn.silent) {
    reply.hijack();
    return;
  }
  if (standIn.status) return reply.code(standIn.status).send();
  return reply.send(body());
}
