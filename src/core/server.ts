/** The one way to the application server. */
import { requestBody, requestText } from '../api/envelope.ts';
import type { DataSet, Identity, Json, Method, Slots } from '../api/method.ts';
import { ManageLoadingProgress } from './busy.ts';
import { m_strmsgAjaxError, ZNAjaxAlert } from './dialogs.ts';
import { callPrefix } from './serverAddress.ts';
import { ValidateLoginTrkId, ValidateSession } from './session.ts';
import { core } from './state.ts';
import { parseJson, stored } from './store.ts';

export const m_nAjxTimeoutDuration = 15_000;
export const m_nSearchAjxTimeoutDuration = 45_000;

export interface CallOptions {
  /** Whoever asks for a view gives its signal: once that is void, the answer changes nothing. */
  signal?: AbortSignal;
  overlay?: boolean;
  /** What a call that timed out tells the user; null for nothing. */
  failText?: string | null;
  /** The phone book, the only second field that a request can have. */
  contacts?: string;
}

/**
 * Calls a method and gives the reply's texts. Null means that there is nothing to handle: the call wasn't sent,
 * it failed and the user was told, the session ended, or nobody waits for the answer any more.
 */
export async function callServer<Request extends object, Reply extends Slots>(
  method: Method<Request, Reply>,
  request: Request & Omit<Partial<Identity>, keyof Request>,
  options: CallOptions = {},
): Promise<Reply | null> {
  const { signal, overlay = method.overlay, failText = m_strmsgAjaxError } = options;
  if (signal?.aborted || (method.login && !ValidateLoginTrkId())) return null;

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

  if (answer.failure === 'timeout' && failText !== null) ZNAjaxAlert(failText);
  const reply = replySlots(answer.text);
  if (!reply || (method.session && !ValidateSession(reply[1]))) return null;
  return reply as Slots as Reply;
}

function identity(): Identity {
  const user = Number.parseInt(core.m_strUserId, 10) || 0;
  return { LoginTrkId: core.m_nLoginTrkId, UserId: user, UserID: user, LogMobileNo: stored.read('REGMOB') };
}

function replySlots(text: string | undefined): string[] | undefined {
  const slots = parseJson<{ d?: unknown }>(text)?.d;
  return Array.isArray(slots) ? slots : undefined;
}

/** The rows of a data set that a reply holds; none where it can't be read, and no gaps. */
export function rowsIn<Row>(text: Json<DataSet<Row>> | undefined): Row[] {
  return recordsIn(parseJson(text)?.Table);
}

/** The objects in what should be a list of them; anything else is dropped. */
export function recordsIn<Row>(list: readonly Row[] | undefined): Row[] {
  return Array.isArray(list) ? list.filter((row) => row && typeof row === 'object') : [];
}

interface Post {
  body: string | FormData;
  /** The browser sets that of form data. */
  contentType?: string;
  timeout: number;
  signal?: AbortSignal;
}

interface Posted {
  /** The answer's body. */
  text?: string;
  /** Why there is none. */
  failure?: 'timeout' | 'error';
}

export async function post(path: string, what: Post): Promise<Posted> {
  const running = new AbortController();
  const timer = setTimeout(() => running.abort('timeout'), what.timeout);
  what.signal?.addEventListener('abort', () => running.abort('void'), { once: true });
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
