/** "My Client List": a professional's clients, with Call, Edit and Delete. */
import '../../screens/MClientInfo.css';
import { type ClientRow, DeleteProfClientInfo, GetProfClientInfo } from '../../api/clients.ts';
import { mayPickContacts } from '../../connections/invitations/openers.ts';
import { loadedRows, textInsteadOf } from '../../core/lists.ts';
import { html, type Markup, show, tapFor } from '../../core/markup.ts';
import { m_arrPrfsnlClientMsgs } from '../../core/messages/workspace.ts';
import { callServer } from '../../core/server.ts';
import { mailAddress, trimmed } from '../../core/text.ts';
import { numberOf } from '../../core/values.ts';
import { call, picture } from '../../discovery/cells.ts';
import { peopleList } from '../../discovery/rows.ts';
import markup from '../../screens/MClientInfo.htm?raw';
import { openFromHere } from '../../shell/navigation.ts';
import { rowAction } from '../../shell/rowAction.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { deleteRow } from '../lists.ts';

interface RowTaps {
  EditClientInformation(index: number): unknown;
  DeleteProfClientInformation(id: number): unknown;
}
const tap = tapFor<RowTaps>();

export const clientList: Screen = { markup, open };

function open(view: View): Behaviour {
  let clients: ClientRow[] = [];

  /** Loads the clients. */
  async function GetPrfsnlCntctsSearchDetails(): Promise<void> {
    const rows = loadedRows(await callServer(GetProfClientInfo, {}, { signal: view.signal }));
    if (view.signal.aborted) return;
    clients = rows ?? [];
    const countLine = view.find('#lblPrfsnlClientsRcrdCnt');
    countLine.textContent = textInsteadOf(rows, m_arrPrfsnlClientMsgs.NoRslts) || countText(clients.length);
    countLine.className = clients.length > 0 ? 'list-count' : 'empty';
    show(view.find('#divPrfsnlClientResults'), peopleList(clients.map(clientRow)));
  }

  async function DeleteProfClientInformation(id: number): Promise<void> {
    const isDeleted = await deleteRow(DeleteProfClientInfo, id, {
      question: m_arrPrfsnlClientMsgs.MsgClintrcdDlte,
      deleted: m_arrPrfsnlClientMsgs.MsgSuccDeleteClientInfo,
      refused: m_arrPrfsnlClientMsgs.MsgFailDeleteClientInfo,
    });
    if (isDeleted) await GetPrfsnlCntctsSearchDetails();
  }

  async function AddClients(): Promise<void> {
    if (await mayPickContacts()) await openFromHere('MAddClientMbl.htm', clients);
  }

  const rowTaps: RowTaps = {
    DeleteProfClientInformation,
    EditClientInformation: (index) => openFromHere('MAddClient.htm', clients[index]),
  };
  return { start: GetPrfsnlCntctsSearchDetails, taps: { AddClients, ...rowTaps } };
}

function countText(count: number): string {
  return `Found ${count} ${count === 1 ? 'Client' : 'Clients'}`;
}

function clientRow({ ID, DN, MN, E, N, IM, IC }: ClientRow, index: number): Markup {
  const id = numberOf(ID);
  return html`<li>
    ${picture({ UI: id, PN: DN, IU: IM, IC })}
    <div class="details">
      <h2 class="name">${trimmed(DN)}</h2>
      <p>${trimmed(E) && html`<a href="${mailAddress(trimmed(E))}">${trimmed(E)}</a>`}</p>
      <p>${trimmed(N)}</p>
    </div>
    ${call({ CON: MN, location: {}, friends: [] })}
    <div class="card-foot">
      ${rowAction('trash', 'Delete', tap('DeleteProfClientInformation', id))}
      ${rowAction('edit', 'Edit', tap('EditClientInformation', index))}
    </div>
  </li>`;
}
