/** When the reply to a save is lost, the user tries again. The server must then not take that for a second save. */

interface Attempt {
  sent: string | File;
  screen: Element | null | undefined;
  mark: string;
}

/** The last save without a reply, by method or upload address. */
const unanswered = new Map<string, Attempt>();

/**
 * Sends a save under a mark of its own. The same one, sent again because no reply came, bears the same mark. But once
 * the user has left the screen, or sent something else, the same again is meant as a new save.
 */
export async function underMark<Reply>(
  method: string,
  sent: string | File,
  send: (mark: string) => Promise<Reply | null>,
): Promise<Reply | null> {
  const screen = visibleScreen();
  const last = unanswered.get(method);
  const mark = last?.sent === sent && last.screen === screen ? last.mark : newMark();
  const reply = await send(mark);
  if (reply === null) unanswered.set(method, { sent, screen, mark });
  else unanswered.delete(method);
  return reply;
}

/** The mark of the method's last call, if that got no reply. */
export function unansweredMark(method: string): string | undefined {
  return unanswered.get(method)?.mark;
}

/** An overlay stands before the screens that it covers. */
function visibleScreen(): Element | null | undefined {
  return document.getElementById('BodyContent')?.firstElementChild;
}

/** Nobody else can guess it. `randomUUID` doesn't exist on pages without HTTPS. */
function newMark(): string {
  return crypto.getRandomValues(new Uint32Array(4)).join('-');
}
