/** Method calls: read, checked, answered in one transaction, and written down where tests want it. */
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { readBody } from '../src/api/envelope.ts';
import { NO_SESSION, type Slots } from '../src/api/method.ts';
import { REPLY_SEPARATOR } from '../src/api/uploads.ts';
import type { Codes } from './account/codes.ts';
import { ownsLogin } from './logins.ts';
import type { Call, Context, Handler } from './method.ts';
import type { Services, Subsystem } from './subsystem.ts';
import { queryOf, receiveUpload } from './uploads/receive.ts';

/** What a test puts in place of a method's own answer, or does to it. */
export interface StandIn {
  answer?: Slots;
  /** Milliseconds until the answer leaves. */
  delay?: number;
  /** No answer ever comes. */
  silent?: boolean;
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
  /** Undefined while, and when, none was given. */
  reply?: Slots;
}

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
  const handlers = subsystems.flatMap(({ methods = [] }) => methods);
  const byName = new Map(handlers.map((handler) => [handler.method.name, handler]));

  app.post<{ Params: { method: string } }>('/Kovira/Index.aspx/:method', async (request, reply) => {
    const handler = byName.get(request.params.method);
    if (!handler) return reply.code(404).send();
    const body = readRequest(request.body);
    if (!body) return reply.code(400).send();

    const entry: LoggedCall = { method: handler.method.name, request: body.record };
    if (body.contacts !== undefined) entry.contacts = body.contacts;
    services.log?.push(entry);

    runDueWork(subsystems, services);
    const standIn = takeStandIn(services.replies, handler.method.name, body.record);
    const slots = standIn?.answer ?? answer(handler, body, request, services);
    return send(reply, standIn, () => {
      entry.reply = slots;
      return { d: slots };
    });
  });

  const uploads = subsystems.flatMap(({ uploads = [] }) => uploads);

  app.post('/Kovira/Index.aspx', async (request, reply) => {
    const query = queryOf(request);
    // Without a mode the app only asks whether the server can be reached.
    if (query.Mode === undefined)
      return send(reply, takeStandIn(services.replies, 'Index.aspx', {}), () => '');
    const handler = uploads.find(({ upload }) => upload.mode === query.Mode);
    if (!handler) return reply.code(404).send();

    const entry: LoggedCall = { method: `Mode=${query.Mode}`, request: query };
    services.log?.push(entry);
    const standIn = takeStandIn(services.replies, entry.method, query);
    const caller = () => callOf(request, services, Number(query.UId), query.LID);
    const parts = standIn?.answer ?? (await receiveUpload(handler, request, caller));
    return send(reply, standIn, () => {
      entry.reply = parts;
      return parts.join(REPLY_SEPARATOR[handler.upload.media]);
    });
  });
}

interface Body {
  record: Record<string, unknown>;
  contacts: unknown;
}

/** Undefined for anything but a flat record in the wire form. */
function readRequest(text: unknown): Body | undefined {
  try {
    const { record, contacts } = readBody(String(text)) ?? {};
    if (!isNested(record) || Array.isArray(record) || Object.values(record).some(isNested)) return undefined;
    return { record: record as Body['record'], contacts };
  } catch {
    return undefined;
  }
}

function isNested(value: unknown): value is object {
  return typeof value === 'object' && value !== null;
}

function answer(
  { method, answer }: Handler,
  body: Body,
  request: FastifyRequest,
  services: CallServices,
): Slots {
  const { LoginTrkId, UserId, UserID } = body.record;
  const call = {
    ...callOf(request, services, Number(UserId ?? UserID), LoginTrkId),
    contacts: body.contacts,
  };
  if (method.login && call.userId === 0) return ['0', NO_SESSION];
  return call.db.transaction(() => answer(body.record, call))();
}

function callOf(request: FastifyRequest, services: CallServices, claimedUser: number, login: unknown): Call {
  return {
    ...contextOf(services),
    userId: ownsLogin(services.db, claimedUser, login) ? claimedUser : 0,
    codes: services.codes,
    contacts: undefined,
    pictureUrl: (path) => path && `http://${request.host}/Kovira/${path}`,
  };
}

function runDueWork(subsystems: readonly Subsystem[], services: Services): void {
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
  if (standIn.status && standIn.status >= 300) return reply.code(standIn.status).send();
  return reply.send(body());
}
