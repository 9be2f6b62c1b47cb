/** The overlay in which a message's recipients are ticked. It gives their rows in list order. */
import { type ClientRow, GetProfClientInfo } from '../../api/clients.ts';
import { m_arrNLMsgs } from '../../core/messages/discovery.ts';
import { m_arrPrfsnlClientMsgs, m_arrVacationNtfMsgs } from '../../core/messages/workspace.ts';
import { callServer } from '../../core/server.ts';
import { SelectionList } from '../../device/lists/selectionList.ts';
import markup from '../../screens/MContacts.htm?raw';
import type { Behaviour, Screen, View } from '../../shell/view.ts';

interface Args {
  /** The ids of the clients that start ticked. */
  selected: number[];
}

export const clientPicker: Screen<Args, ClientRow[]> = { markup, open };

function open(view: View<ClientRow[]>, { selected }: Args): Behaviour {
  const list = new SelectionList<ClientRow>(view.find('#divContactsInfo'), {
    filter: { id: 'txtSearchContacts', label: 'Search Clients' },
    empty: m_arrNLMsgs.MsgNoRecords,
    noMatch: 'No client found for this search criteria',
    noneSelected: m_arrPrfsnlClientMsgs.MsgSelectAtlstOneClint,
  });

  async function LoadClientInfo(): Promise<void> {
    const reply = await callServer({ ...GetProfClientInfo, slow: false }, {}, { signal: view.signal });
    if (!reply) return list.showMessage(m_arrVacationNtfMsgs.MsgNewDetailsFail);
    const ticked = new Set(selected);
    list.showRows(reply.clients, ({ ID }) => ticked.has(ID));
  }

  function SaveSelectedClients(): void {
    if (list.requireSelection()) view.close(list.selected('list order'));
  }

  return { start: LoadClientInfo, taps: { SaveSelectedClients } };
}
