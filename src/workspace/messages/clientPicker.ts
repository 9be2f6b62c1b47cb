/** The overlay in which a message's recipients are ticked. It gives their rows in list order. */
import { type ClientRow, GetProfClientInfo } from '../../api/clients.ts';
import { m_arrNLMsgs } from '../../core/messages/discovery.ts';
import { m_arrPrfsnlClientMsgs, m_arrVacationNtfMsgs } from '../../core/messages/workspace.ts';
import { callServer } from '../../core/server.ts';
import { SelectionList } from '../../device/lists/selectionList.ts';
import markup from '../../screens/MContacts.htm?raw';
import { ServerContent } from '../../shell/serverContent.ts';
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
  /** Its element holds only the message of a failure: the list draws its rows itself. */
  const clients = new ServerContent(view.find('#divContactsFailure'), view, {
    load: async (signal) =>
      (await callServer({ ...GetProfClientInfo, slow: false }, {}, { signal }))?.clients,
    shown: (rows) => list.showRows(rows, ({ ID }) => selected.includes(ID)),
    failText: m_arrVacationNtfMsgs.MsgNewDetailsFail,
  });

  function SaveSelectedClients(): void {
    if (list.requireSelection()) view.close(list.selected('list order'));
  }

  return { start: clients.open, taps: { SaveSelectedClients } };
}
