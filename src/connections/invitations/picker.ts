/** What the invitation pickers share: the list of contacts, and the hand-over to the SMS composer. */
import type { InviteMessageMethod } from '../../api/invitations.ts';
import { m_arrInviteContactsMsgs } from '../../core/messages/discovery.ts';
import { callServer } from '../../core/server.ts';
import { type Person, SelectionList } from '../../device/lists/selectionList.ts';
import { openSmsComposer } from '../../device/sms.ts';

export function contactList(root: HTMLElement, filterId: string, empty: string): SelectionList<Person> {
  return new SelectionList(root, {
    filter: { id: filterId, label: 'Search Phone Contacts' },
    empty,
    noMatch: m_arrInviteContactsMsgs.NoRsltsFrPhneSrch,
    noneSelected: m_arrInviteContactsMsgs.NoRsltsPhneAlrt,
  });
}

/** Fetches the invitation's text and opens the composer for the ticked contacts. The ticks stay. */
export async function inviteSelected(
  list: SelectionList<Person>,
  textMethod: InviteMessageMethod,
  signal: AbortSignal,
): Promise<void> {
  if (!list.requireSelection()) return;
  const numbers = list.selected('list order').map(({ MN }) => MN);
  const reply = await callServer(textMethod, { nContactType: 3 }, { signal, tellsFailure: true });
  if (reply?.text) openSmsComposer(numbers, reply.text);
}
