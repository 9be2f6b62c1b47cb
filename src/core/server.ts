/** All calls to the application server. */
import { requestBody, requestText } from '../api/envelope.ts';
import type { Identity } from '../api/fields.ts';
import type { DataSet, Json, Method, Slots } from '../api/method.ts';
import { ManageLoadingProgress, whileHeld } from './busy.ts';
import { m_strmsgAjaxError, ShowToastMessage, ZNAjaxAlert } from './dialogs.ts';
import { callPrefix } from './serverAddress.ts';
import { ValidateLoginTrkId, ValidateSession, watchLogin } from './session.ts';
import { core } from './state.ts';
import { parseJson, stored } from './store.ts';
import { textOf } from './values.ts';

export const m_nAjxTimeoutDuration = 15_000;
const m_nSearchAjxTimeoutDuration = 45_000;

export interface CallOptions {
  /** Once it is aborted, the call ends and its reply is dropped. Screens pass `view.signal`. */
  signal?: AbortSignal;
  overlay?: boolean;
  /** The toast after a time-out; null for none. */
  failText?: string | null;
  /** The phone book, the only second field that a request can have. */
  contacts?: string;
}

/**
 * Calls a method and returns the reply's slots. Null means that there is nothing to handle: the call wasn't sent,
 * failed or was aborted, or the login has ended or changed. Only a time-out is reported; for user input see `save`.
 */
export async function callServer<Request extends object, Reply extends Slots>(
  method: Method<Request, Reply>,
  request: NoInfer<Request>,
  options: CallOptions = {},
): Promise<Reply | null> {
  const { signal, overlay = method.overlay, failText = m_strmsgAjaxError } = options;
  if (signal?.aborted || (method.login && !ValidateLoginTrkId())) return null;

  const loginChanged = watchLogin();
  const body = requestBody(requestText(method, { ...identity(), ...request }), options.contacts);
  const send = () =>
    post(`/Index.aspx/${method.name}`, {
      body,
      contentType: 'application/json; charset=utf-8',
      timeout: method.slow ? m_nSearchAjxTimeoutDuration : m_nAjxTimeoutDuration,
      signal,
    });
  const answer = await (overlay ? ManageLoadingProgress(send, signal) : send());
  if (signal?.aborted) return null;

  const reply = replySlots(answer.text) as Slots | null as Reply | null;
  if ((method.login || method.session) && loginChanged()) return method.endsSession ? reply : null;
  if (answer.failure === 'timeout' && failText !== null) ZNAjaxAlert(failText);
  if (!reply || (method.session && !ValidateSession(reply[1]))) return null;
  return reply;
}

export interface SaveOptions<Reply> {
  /** Whether the reply reports success. By default its first slot must be "1". */
  isSaved?(reply: Reply): boolean;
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
 * input: the failure was reported, or the login is gone. The screen can't be left before, unless the options allow it.
 */
export async function save<Request extends object, Reply extends Slots>(
  method: Method<Request, Reply>,
  request: NoInfer<Request>,
  options: SaveOptions<NoInfer<Reply>> = {},
): Promise<Reply | null> {
  const {
    isSaved = ([status]) => status === '1',
    failText = m_strmsgAjaxError,
    timeoutText = null,
    onRefusal,
    overlay,
    mayLeave = !method.login,
  } = options;
  if (method.login && !ValidateLoginTrkId()) return null;
  const loginChanged = watchLogin();
  const send = () => callServer(method, request, { overlay, failText: timeoutText });
  const reply = await (mayLeave ? send() : whileHeld(send));
  if (reply && isSaved(reply)) return reply;
  if (loginChanged()) return null;
  if (reply && onRefusal) onRefusal(reply);
  else ShowToastMessage(failText);
  return null;
}

/** For `isSaved`: the status is "1", and the given slot holds the error code "0". */
export function noErrorIn(slot: 1 | 2): (reply: Slots) => boolean {
  return (reply) => reply[0] === '1' && reply[slot] === '0';
}

export function identity(): Identity {
  const user = Number.parseInt(core.m_strUserId, 10) || 0;
  return { LoginTrkId: core.m_nLoginTrkId, UserId: user, LogMobileNo: stored.read('REGMOB') };
}

function replySlots(text: string | undefined): string[] | null {
  const slots = parseJson<{ d?: unknown }>(text)?.d;
  return Array.isArray(slots) ? slots.map(textOf) : null;
}

/** The rows of the data set in a reply's slot; none if it can't be read. */
export function rowsIn<Row>(text: Json<DataSet<Row>> | undefined): Row[] {
  return recordsIn(parseJson(text)?.Table);
}

/** The rows in a reply's second slot; none if the reply is missing or its status isn't "1". */
export function acceptedRows<Row>(
  reply: readonly [status?: string, rows?: Json<DataSet<Row>>, ...rest: unknown[]] | null,
): Row[] {
  return reply?.[0] === '1' ? rowsIn(reply[1]) : [];
}

/** The objects in what should be a list of them; anything else is dropped. */
export function recordsIn<Row>(list: readonly Row[] | undefined): Row[] {
  return Array.isArray(list)
    ? list.filter((row) => row && typeof row === 'object' && !Array.isArray(row))
    : [];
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
