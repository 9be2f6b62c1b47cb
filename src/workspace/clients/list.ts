/** "My Client List": a professional's clients, with Call, Edit and Delete. */
import '../../screens/MClientInfo.css';
import { type ClientRow, DeleteProfClientInfo, GetProfClientInfo } from '../../api/clients.ts';
import { mayPickContacts } from '../../connections/invitations/openers.ts';
import { html, type Markup, tapFor } from '../../core/markup.ts';
import { m_arrPrfsnlClientMsgs } from '../../core/messages/workspace.ts';
import { callServer } from '../../core/server.ts';
import { mailAddress, mailText } from '../../core/text.ts';
import { call, picture } from '../../discovery/cells.ts';
import { peopleList } from '../../discovery/rows.ts';
import markup from '../../screens/MClientInfo.htm?raw';
import { openFromHere } from '../../shell/navigation.ts';
import { rowAction } from '../../shell/rowAction.ts';
import { ServerContent } from '../../shell/serverContent.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { deleteRow } from '../lists.ts';

/**
 * Editing takes the row's position, because the form needs the whole row from the loaded data.
 * Deleting takes the client's ID, which is what the server is asked to delete.
 */
interface RowTaps {
  EditClientInformation(index: number): unknown;
  DeleteProfClientInformation(id: number): unknown;
}
/**
 * The buttons drawn in `clientRow` and the handlers in `open` share this one interface, so names
 * and arguments have to be changed there for both.
 */
const tap = tapFor<RowTaps>();

const DELETION_TEXTS = {
  question: m_arrPrfsnlClientMsgs.MsgClintrcdDlte,
  deleted: m_arrPrfsnlClientMsgs.MsgSuccDeleteClientInfo,
  refused: m_arrPrfsnlClientMsgs.MsgFailDeleteClientInfo,
};

export const clientList: Screen = { markup, open };

function open(view: View): Behaviour {
  // Holds the loaded rows as well as drawing them: `clients.data` later serves the edit button and
  // the contact picker. When the call gives no reply, `load` yields undefined rather than an empty
  // list.
  const clients = new ServerContent(view.find('#divPrfsnlClientResults'), view, {
    load: async (signal) => (await callServer(GetProfClientInfo, {}, { signal }))?.clients,
    draw: (rows) =>
      html`<p class="list-count">${countText(rows.length)}</p>${peopleList(rows.map(clientRow))}`,
    empty: m_arrPrfsnlClientMsgs.NoRslts,
  });

  // The present clients go along so that the next screen can leave them out of the phone contacts.
  // While no list is loaded it gets an empty one and hides nobody.
  async function AddClients(): Promise<void> {
    if (await mayPickContacts()) await openFromHere('MAddClientMbl.htm', clients.data ?? []);
  }

  const rowTaps: RowTaps = {
    // `deleteRow` asks first, and expires and reloads this same `clients` content, so the count
    // and the row positions are drawn afresh after a deletion.
    DeleteProfClientInformation: (nAutoID) =>
      deleteRow(clients, DeleteProfClientInfo, { nAutoID }, DELETION_TEXTS),
    // `index` is the position that `rows.map` gave to `clientRow`, so the drawn rows must keep the
    // order of `clients.data`; sorting or filtering them in `draw` alone would open the wrong
    // client.
    EditClientInformation: (index) => openFromHere('MAddClient.htm', clients.data?.[index]),
  };
  return { start: clients.open, taps: { AddClients, ...rowTaps } };
}

/**
 * 1 gives "Found 1 Client", 2 gives "Found 2 Clients".
 */
function countText(count: number): string {
  return `Found ${count} ${count === 1 ? 'Client' : 'Clients'}`;
}

/**
 * Renames the client's fields to those that the shared picture and call cells expect. The call
 * cell also wants a location and `PB`, which this row doesn't supply, so both are passed empty.
 * The mail link is drawn only if there is an address.
 */
function clientRow({ ID, DN, MN, E, N, IM, IC }: ClientRow, index: number): Markup {
  return html`<li>
    ${picture({ UI: ID, PN: DN, IU: IM, IC })}
    <div class="details">
      <h2 class="name">${DN}</h2>
      <p>${E && html`<a href="${mailAddress(E)}">${mailText(E)}</a>`}</p>
      <p>${N}</p>
    </div>
    ${call({ CON: MN, location: {}, PB: [] })}
    <div class="card-foot">
      ${rowAction('edit', 'Edit', tap('EditClientInformation', index))}
      ${rowAction('trash', 'Delete', tap('DeleteProfClientInformation', ID))}
    </div>
  </li>`;
}
