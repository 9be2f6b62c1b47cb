/** Method calls: read, checked, answered in one transaction, and written down where tests want it. */
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { readBody } from '../src/api/envelope.ts';
import { NO_SESSION, type Slots } from '../src/api/method.ts';
import type { Codes } from './account/codes.ts';
import { ownsLogin } from './logins.ts';
import type { Call, Context, Handler } from './method.ts';
import type { Services, Subsystem } from './subsystem.ts';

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

  /** The app asks with this whether the server can be reached. */
  app.post('/Kovira/Index.aspx', (_request, reply) =>
    send(reply, takeStandIn(services.replies, 'Index.aspx', {}), () => ''),
  );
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
  const { db, codes } = services;
  const { LoginTrkId, UserId, UserID } = body.record;
  const claimed = Number(UserId ?? UserID);
  const userId = ownsLogin(db, claimed, LoginTrkId) ? claimed : 0;
  if (method.login && userId === 0) return ['0', NO_SESSION];

  const call: Call = {
    ...contextOf(services),
    userId,
    codes,
    contacts: body.contacts,
    pictureUrl: (path) => path && `http://${request.host}/Kovira/${path}`,
  };
  return db.transaction(() => answer(body.record, call))();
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
