/** When the reply to a save is lost, the user tries again. The server must then not take that for a second save. */
import { visibleSignal } from './signals.ts';

interface Attempt {
  method: string;
  sent: string | File;
  mark: string;
  /** Aborted once the user has left what was visible. */
  signal: AbortSignal;
}

/** The last save, until its reply comes. */
let unanswered: Attempt | undefined;

/**
 * Sends a save under a mark of its own. It bears the mark of the save before it only if that was the same, got no
 * reply, and nothing else has been saved or shown since. Otherwise the same again is meant as a new save.
 */
export async function underMark<Reply>(
  method: string,
  sent: string | File,
  send: (mark: string) => Promise<Reply | null>,
): Promise<Reply | null> {
  const last = unanswered;
  const isSecond = last?.method === method && last.sent === sent && !last.signal.aborted;
  const attempt = isSecond ? last : { method, sent, mark: newMark(), signal: visibleSignal() };
  unanswered = attempt;
  const reply = await send(attempt.mark);
  if (reply !== null && unanswered === attempt) unanswered = undefined;
  return reply;
}

/** Nobody else can guess it. `randomUUID` doesn't exist on pages without HTTPS. */
function newMark(): string {
  return crypto.getRandomValues(new Uint32Array(4)).join('-');
}
