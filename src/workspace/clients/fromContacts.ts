/** "Add Client(s)": makes clients of the ticked phone contacts. It is opened with the present clients. */
import { AddSlctedMblCntctsAsClients, type ClientRow } from '../../api/clients.ts';
import type { SyncedContact } from '../../api/device.ts';
import { pack } from '../../api/fields.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { m_arrAddClientMsgs } from '../../core/messages/workspace.ts';
import { save } from '../../core/server.ts';
import { sortedByName } from '../../device/lists/filter.ts';
import { phoneContactsFor } from '../../device/lists/phoneContacts.ts';
import { SelectionList } from '../../device/lists/selectionList.ts';
import markup from '../../screens/MAddClientMbl.htm?raw';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { returnToList } from '../lists.ts';

export const clientsFromContacts: Screen<ClientRow[]> = { markup, open };

/**
 * `clients` is the list as the opener had it. It serves only to leave out contacts who are clients
 * already and isn't fetched again here.
 */
function open(view: View, clients: ClientRow[]): Behaviour {
  const list = new SelectionList<SyncedContact>(view.find('#divClientContacts'), {
    filter: { id: 'txtSearchClientContacts', label: 'Search Phone Contacts' },
    empty: 'All your phone contacts are already your clients.',
    noMatch: m_arrAddClientMsgs.NoRsltsFrPhneSrch,
    noneSelected: m_arrAddClientMsgs.NoRsltsPhneAlrt,
  });

  async function start(): Promise<void> {
    const contacts = await phoneContactsFor(list, view.signal, {
      refused: m_arrAddClientMsgs.NoRsltsPhne,
      reason: 'clients',
    });
    // An empty array still reaches `showRows`; only a missing result leaves the list untouched.
    // Clients are taken out before sorting, so the "first" contact with a number is the first in
    // the order in which the contacts arrived.
    if (contacts) list.showRows(sortedByName(withoutClients(contacts, clients)));
  }

  async function AddSelectdClients(): Promise<void> {
    if (!list.requireSelection()) return;
    // Each contact becomes a triple of ID, name and number, in the order in which the user ticked
    // them.
    const ClientInfo = pack(list.selected('tick order').map(({ ID, DN, MN }) => [ID, DN, MN]));
    const failText = m_arrAddClientMsgs.msgFldSaveClientInfo;
    // After a failed save the screen stays open, without a success message or a return to the
    // list.
    if (!(await save(AddSlctedMblCntctsAsClients, { ClientInfo }, { failText }))) return;
    ZNAlert(m_arrAddClientMsgs.msgSuccSave);
    await returnToList(view, 'MClientInfo.htm');
  }

  return { start, taps: { AddSelectdClients } };
}

/** Each client hides one contact with that number, the first: others who share the number can still be added. */
export function withoutClients<Contact extends { MN: string }>(
  contacts: readonly Contact[],
  clients: readonly { MN: string }[],
): Contact[] {
  // Counts clients per number instead of just noting the number, because two clients may share
  // one. Numbers are compared as exact text, so the same number written with and without a space
  // counts as two.
  const toHide = new Map<string, number>();
  for (const { MN } of clients) toHide.set(MN, (toHide.get(MN) ?? 0) + 1);
  return contacts.filter(({ MN }) => {
    // Say Ann and Bob share 111, Cy has 222, and one client has 111. Ann finds 1 left, lowers it
    // to 0 and is hidden; Bob finds 0 and stays; Cy's number isn't in the map and he stays too. A
    // second client with 111 would hide Bob as well.
    const left = toHide.get(MN) ?? 0;
    if (left > 0) toHide.set(MN, left - 1);
    return left === 0;
  });
}
