/** The overlay in which a professional asks contacts for a review, or to connect. */
import {
  GetConnectsInviteMessages,
  GetFlwInviteMessages,
  GetFlwRegisteredMobNos,
} from '../../api/invitations.ts';
import { m_strmsgAjaxError } from '../../core/dialogs.ts';
import { m_arrInviteContactsMsgs } from '../../core/messages/discovery.ts';
import { callServer, rowsIn } from '../../core/server.ts';
import { latest } from '../../core/signals.ts';
import { trimmed } from '../../core/text.ts';
import { cmn_ContactsCall, waitForSync } from '../../device/contacts.ts';
import { sortedByName } from '../../device/lists/filter.ts';
import markup from '../../screens/MAskFriends.htm?raw';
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
  const nextLoad = latest(view);

  /** Keeps the ticks, since the user may have begun before the second load. */
  async function load(): Promise<void> {
    const signal = nextLoad();
    const reply = await callServer(GetFlwRegisteredMobNos, {}, { signal });
    if (signal.aborted) return;
    if (!reply || (reply.length > 0 && reply[0] !== '1')) return list.showMessage(m_strmsgAjaxError);
    const ticked = new Set(list.selected('list order').map(({ MN }) => MN));
    const rows = rowsIn(reply[1]).filter(({ MN }) => trimmed(MN));
    list.showRows(sortedByName(rows), ({ MN }) => ticked.has(MN));
  }

  async function start(): Promise<void> {
    load();
    await cmn_ContactsCall({ reason: 'reviews' });
    if (await waitForSync()) await load();
  }

  return { start, taps: { FlwInviteSelectedContacts: () => inviteSelected(list, textMethod, view.signal) } };
}
