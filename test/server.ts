/** The real server, with a log of its calls and with replies that a test can replace, delay or lose. */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { checkedBody } from '../server/calls.ts';
import { type Server, type ServerOptions, startServer } from '../server/server.ts';
import * as subsystems from '../server/subsystems.ts';
import { readBody } from '../src/api/envelope.ts';
import type { Slots } from '../src/api/method.ts';
import { REPLY_SEPARATOR, ScheduledAudioNotification } from '../src/api/uploads.ts';

/** A replacement for a method's reply, or a delay or failure of it. */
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

export interface LoggedCall {
  method: string;
  // biome-ignore lint/suspicious/noExplicitAny: tests read the fields they sent
  request: Record<string, any>;
  /** The second text of the request: the phone book. */
  contacts?: unknown;
  /** The field for which the request was rejected with status 400. */
  invalidField?: string;
  /** Undefined until a reply is sent. */
  reply?: string;
}

export interface TestServer extends Server {
  /** By method name; "Mode=1" and so on for uploads; "Index.aspx" for the reachability check. */
  readonly replies: Map<string, StandIn | ((request: object) => StandIn | undefined)>;
  readonly log: LoggedCall[];
}

export async function startTestServer(options: ServerOptions = {}): Promise<TestServer> {
  const control: Control = { replies: new Map(), log: [] };
  const server = await startServer({ ...options, addHooks: (app) => addHooks(app, control) });
  return { ...server, ...control };
}

type Control = Pick<TestServer, 'replies' | 'log'>;

const METHODS = new Map(
  Object.values(subsystems)
    .flatMap(({ methods = [] }) => methods)
    .map(({ method }) => [method.name, method]),
);

function addHooks(app: FastifyInstance, { replies, log }: Control): void {
  const running = new WeakMap<FastifyRequest, { call: LoggedCall; standIn: StandIn }>();

  app.addHook('preHandler', async (request, reply) => {
    const call = callIn(request);
    if (!call) return;
    if (call.method !== 'Index.aspx') log.push(call);
    const standIn = (!call.invalidField && takeStandIn(replies, call)) || {};
    running.set(request, { call, standIn });
    if (standIn.status) return reply.code(standIn.status).send();
    if (standIn.answer) return reply.send(replyBody(call, standIn.answer));
  });

  app.addHook('onSend', async (request, reply, body) => {
    const { call, standIn } = running.get(request) ?? {};
    if (standIn?.delay) await new Promise((resolve) => setTimeout(resolve, standIn.delay));
    if (standIn?.silent) await new Promise(() => {});
    if (call && reply.statusCode === 200) call.reply = String(body);
  });
}

/** Undefined for what isn't a call of the app. */
function callIn({ method: verb, url, body }: FastifyRequest): LoggedCall | undefined {
  const { pathname, searchParams } = new URL(url, 'http://host');
  if (verb !== 'POST' || !pathname.startsWith('/Kovira/Index.aspx')) return undefined;
  const name = pathname.split('/')[3];
  if (name === undefined) {
    const mode = searchParams.get('Mode');
    return {
      method: mode === null ? 'Index.aspx' : `Mode=${mode}`,
      request: Object.fromEntries(searchParams),
    };
  }
  const method = METHODS.get(name);
  const sent = method && readBody(String(body));
  if (!sent) return undefined;
  const checked = checkedBody(method, body);
  return {
    method: name,
    request: sent.record as LoggedCall['request'],
    contacts: sent.contacts,
    invalidField: typeof checked === 'string' ? checked : undefined,
  };
}

function takeStandIn(replies: Control['replies'], { method, request }: LoggedCall): StandIn | undefined {
  const found = replies.get(method);
  if (typeof found === 'function') return found(request);
  if (found?.times !== undefined) {
    found.times -= 1;
    if (found.times <= 0) replies.delete(method);
  }
  return found;
}

function replyBody({ method }: LoggedCall, answer: Slots): unknown {
  if (!method.startsWith('Mode=')) return { d: answer };
  const isAudio = method === `Mode=${ScheduledAudioNotification.mode}`;
  return answer.join(REPLY_SEPARATOR[isAudio ? 'audio' : 'picture']);
}
