/** The overlay in which a professional asks contacts for a review, or to connect. */
import {
  GetConnectsInviteMessages,
  GetFlwInviteMessages,
  GetFlwRegisteredMobNos,
  type InviteCandidateRow,
} from '../../api/invitations.ts';
import { m_arrInviteContactsMsgs } from '../../core/messages/discovery.ts';
import { callServer } from '../../core/server.ts';
import { cmn_ContactsCall, waitForSync } from '../../device/contacts.ts';
import { sortedByName } from '../../device/lists/filter.ts';
import markup from '../../screens/MAskFriends.htm?raw';
import { ServerContent } from '../../shell/serverContent.ts';
import type { Screen, View } from '../../shell/view.ts';
import { contactList, inviteSelected } from './picker.ts';

const FLAVOURS = {
  review: {
    title: 'Invite Friends to Review You',
    button: 'Invite Friends to Review You',
    textMethod: GetFlwInviteMessages,
  },
  connection: {
    title: 'Invite to Kovira',
    button: 'Invite friends to connect with you',
    textMethod: GetConnectsInviteMessages,
  },
};

interface Asking {
  asksFor: keyof typeof FLAVOURS;
}

export const askFriends: Screen<Asking> = { markup, open };

function open(view: View, { asksFor }: Asking) {
  const { title, button, textMethod } = FLAVOURS[asksFor];
  view.find('#divFlwInvTitle').textContent = title;
  view.find('#btnFlwInvites').textContent = button;
  const list = contactList(
    view.find('#divFlwInvContactsInfo'),
    'txtSearchFlwInviteContacts',
    m_arrInviteContactsMsgs.NoRsltsPhne,
  );
  /** Its element holds only the message of a failure: the list draws its rows itself, and keeps them then. */
  const contacts = new ServerContent(view.find('#divFlwInvFailure'), view, {
    load: async (signal) => (await callServer(GetFlwRegisteredMobNos, {}, { signal }))?.candidates,
    shown: showContacts,
  });

  /** Keeps the ticks, since the user may have begun before the second load. */
  function showContacts(rows: InviteCandidateRow[]): void {
    const ticked = new Set(list.selected('list order').map(({ MN }) => MN));
    const withNumber = rows.filter(({ MN }) => MN !== '');
    list.showRows(sortedByName(withNumber), ({ MN }) => ticked.has(MN));
  }

  async function start(): Promise<void> {
    contacts.open();
    await cmn_ContactsCall({ reason: 'reviews' });
    if (await waitForSync()) await contacts.reload();
  }

  return { start, taps: { FlwInviteSelectedContacts: () => inviteSelected(list, textMethod, view.signal) } };
}
