/** All calls to the application server. */
import { readReply, requestBody, requestText } from '../api/envelope.ts';
import type { Identity } from '../api/fields.ts';
import type { Method } from '../api/method.ts';
import { underMark } from './attempts.ts';
import { ManageLoadingProgress, whileHeld } from './busy.ts';
import { m_strmsgAjaxError, ShowToastMessage, ZNAjaxAlert } from './dialogs.ts';
import { callPrefix } from './serverAddress.ts';
import { ValidateLoginTrkId, ValidateSession, watchLogin } from './session.ts';
import { core } from './state.ts';
import { parseJson, stored } from './store.ts';

export const m_nAjxTimeoutDuration = 15_000;
const m_nSearchAjxTimeoutDuration = 45_000;

export interface CallOptions {
  /** Once it is aborted, so is the call. Screens pass `view.signal`. */
  signal?: AbortSignal;
  overlay?: boolean;
  /** Allows 45 seconds even if the method doesn't. */
  slow?: boolean;
  /** The toast after a time-out; null for none. */
  failText?: string | null;
  /** Tells every failure, not only a time-out: for what a tap asked for, where nothing else would show it. */
  tellsFailure?: boolean;
  /** The phone book, the only second field that a request can have. */
  contacts?: string;
  /** Tells the server which attempt of a save this is. */
  mark?: string;
}

/**
 * Calls a method and returns its reply; null if none came, a damaged one, or one that lacks a `fact`. Once the user has
 * left, or the login has ended or changed, it throws an `AbortError` instead, which ends whatever awaits the reply
 * without a message.
 */
export async function callServer<Request extends object, Reply extends object>(
  method: Method<Request, Reply>,
  request: NoInfer<Request>,
  options: CallOptions = {},
): Promise<Reply | null> {
  const { signal, overlay = method.overlay, failText = m_strmsgAjaxError, tellsFailure } = options;
  signal?.throwIfAborted();
  if (method.login && !ValidateLoginTrkId()) throw sessionEnded();

  const loginChanged = watchLogin();
  const send = () => postCall(method, request, options);
  const answer = await (overlay ? ManageLoadingProgress(send, signal) : send());
  signal?.throwIfAborted();

  const texts = textsIn(answer.text);
  if ((method.login || method.session) && loginChanged()) throw sessionEnded();
  if (method.session && !ValidateSession(texts?.[1])) throw sessionEnded();
  const reply = texts && (readReply(method, texts) as Reply | undefined);
  if (reply) return reply;
  if (failText !== null && (tellsFailure || answer.failure === 'timeout')) ZNAjaxAlert(failText);
  return null;
}

function postCall(
  method: Method,
  request: object,
  { contacts, mark, signal, slow = method.slow }: CallOptions,
): Promise<Posted> {
  return post(`/Index.aspx/${method.name}${mark ? `?attempt=${mark}` : ''}`, {
    body: requestBody(requestText(method, { ...identity(), ...request }), contacts),
    contentType: 'application/json; charset=utf-8',
    timeout: slow ? m_nSearchAjxTimeoutDuration : m_nAjxTimeoutDuration,
    signal,
  });
}

/** Ends what awaits a reply once the login has ended or changed. */
export function sessionEnded(): DOMException {
  return new DOMException('The session has ended', 'AbortError');
}

export interface SaveOptions<Reply> {
  /** The toast for any failure; by default the generic text. */
  failText?: string;
  /** A further toast, before `failText`, when the failure is a time-out. */
  timeoutText?: string;
  /** Tells a refusal in place of `failText`, for replies that give a reason. */
  onRefusal?(reply: Reply): void;
  overlay?: boolean;
  /** The user may leave meanwhile, since trying again takes one tap. The default for methods without a login. */
  mayLeave?: boolean;
}

/**
 * Sends a change that the user asked for, and returns the reply if it was saved. After null the caller only keeps the
 * input: the failure was told. The screen can't be left before, unless the options allow it.
 */
export async function save<Request extends object, Reply extends object>(
  method: Method<Request, Reply>,
  request: NoInfer<Request>,
  options: SaveOptions<NoInfer<Reply>> = {},
): Promise<Reply | null> {
  const {
    failText = m_strmsgAjaxError,
    timeoutText = null,
    onRefusal,
    overlay,
    mayLeave = !method.login,
  } = options;
  const send = () =>
    underMark(method.name, JSON.stringify(request), (mark) =>
      callServer(method, request, { overlay, failText: timeoutText, mark }),
    );
  const reply = await (mayLeave ? send() : whileHeld(send));
  if (reply && method.isSaved(reply)) return reply;
  if (reply && onRefusal) onRefusal(reply);
  else ShowToastMessage(failText);
  return null;
}

export function identity(): Identity {
  const user = Number.parseInt(core.m_strUserId, 10) || 0;
  return { LoginTrkId: core.m_nLoginTrkId, UserId: user, LogMobileNo: stored.read('REGMOB') };
}

/** The reply's texts in a response; undefined if it is none. */
function textsIn(text: string | undefined): unknown[] | undefined {
  const texts = parseJson<{ d?: unknown }>(text)?.d;
  return Array.isArray(texts) ? texts : undefined;
}

interface Post {
  body: string | FormData;
  /** The browser sets that of form data. */
  contentType?: string;
  timeout: number;
  signal?: AbortSignal;
}

interface Posted {
  /** The response body. */
  text?: string;
  /** Why there is none. */
  failure?: 'timeout' | 'error';
}

export async function post(path: string, what: Post): Promise<Posted> {
  const running = new AbortController();
  const timer = setTimeout(() => running.abort('timeout'), what.timeout);
  what.signal?.addEventListener('abort', () => running.abort(), { once: true });
  try {
    const response = await fetch(callPrefix() + path, {
      method: 'POST',
      headers: what.contentType ? { 'Content-Type': what.contentType } : {},
      body: what.body,
      signal: running.signal,
    });
    return response.ok ? { text: await response.text() } : { failure: 'error' };
  } catch {
    return { failure: running.signal.reason === 'timeout' ? 'timeout' : 'error' };
  } finally {
    clearTimeout(timer);
  }
}
