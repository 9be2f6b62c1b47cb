/** "Invite Friends": the phone's contacts who don't use Kovira yet. */
import { GetInviteMessages, GetRegisteredMobNos, type RegisteredMobileRow } from '../../api/invitations.ts';
import { ManageLoadingProgress } from '../../core/busy.ts';
import { m_arrInviteContactsMsgs } from '../../core/messages/discovery.ts';
import { callServer } from '../../core/server.ts';
import { waitForSync } from '../../device/contacts.ts';
import { sortedByName } from '../../device/lists/filter.ts';
import { phoneContactsFor } from '../../device/lists/phoneContacts.ts';
import type { Person } from '../../device/lists/selectionList.ts';
import markup from '../../screens/MInvites.htm?raw';
import type { Screen, View } from '../../shell/view.ts';
import { contactList, inviteSelected } from './picker.ts';

/**
 * Finds out whom the user can still invite, in steps that depend on each other: the contacts come
 * from the phone, the sync is waited for, and the numbers that the server then reports are taken
 * out. The rest goes into `list`, which the invite tap reads later.
 */
export const inviteFriends: Screen = { markup, open };

function open(view: View) {
  const { signal } = view;
  const list = contactList(
    view.find('#divInviteContactsInfo'),
    'txtSearchInviteContacts',
    'All your contacts are on Kovira already.',
  );

  async function start(): Promise<void> {
    const contacts = await phoneContactsFor(list, signal, {
      refused: m_arrInviteContactsMsgs.NoRsltsPhne,
      reason: 'invitations',
    });
    // Without contacts there is nothing to compare, so neither the sync nor the server is needed.
    if (!contacts) return;
    // The server only reports on numbers that it has received.
    await ManageLoadingProgress(waitForSync, signal);
    const reply = await callServer(GetRegisteredMobNos, {}, { signal });
    // A failed call counts as no registered numbers, so all the contacts are listed rather than
    // none.
    list.showRows(contactsToInvite(contacts, reply?.numbers ?? []));
  }

  return { start, taps: { InviteSelectedContacts: () => inviteSelected(list, GetInviteMessages, signal) } };
}

/** The contacts whose number isn't registered, by name. */
export function contactsToInvite(contacts: Person[], registered: RegisteredMobileRow[]): Person[] {
  // A set compares exactly, so both sides need the same form: "555" matches neither "0555" nor the
  // number 555.
  const numbers = new Set<unknown>(registered.map(({ MN }) => MN));
  return sortedByName(contacts.filter(({ MN }) => !numbers.has(MN)));
}
