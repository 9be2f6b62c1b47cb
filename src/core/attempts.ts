/** When the reply to a save is lost, the user tries again. The server must then not take that for a second save. */

/** The saves without a reply, by what they sent, each with its mark. */
const unanswered = new Map<string, string>();

/** Sends a save under a mark of its own. The same one, sent again because no reply came, bears the same mark. */
export async function underMark<Reply>(
  sent: string,
  send: (mark: string) => Promise<Reply | null>,
): Promise<Reply | null> {
  const mark = unanswered.get(sent) ?? newMark();
  unanswered.set(sent, mark);
  const reply = await send(mark);
  if (reply !== null) unanswered.delete(sent);
  return reply;
}

/** Nobody else can guess it. `randomUUID` doesn't exist on pages without HTTPS. */
function newMark(): string {
  return crypto.getRandomValues(new Uint32Array(4)).join('-');
}
