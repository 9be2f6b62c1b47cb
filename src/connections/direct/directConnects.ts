/** Direct Connects: the professionals whom the user knows, each with a "Recommend" switch. */
import '../../screens/MProfessionalContacts.css';
import { type DirectConnectRow, GetDirectConnectsInfo } from '../../api/directConnects.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { loadedRows } from '../../core/lists.ts';
import { show } from '../../core/markup.ts';
import { m_arrNLMsgs, m_arrPrfsnlCntctsMsgs } from '../../core/messages/discovery.ts';
import { callServer } from '../../core/server.ts';
import { latest } from '../../core/signals.ts';
import { filterBox, filterRows, onFilter } from '../../device/lists/filter.ts';
import { onFavouriteChanged } from '../../discovery/favourite.ts';
import { peopleList } from '../../discovery/rows.ts';
import { keepDirect } from '../../discovery/searchHome/counts.ts';
import addMarkup from '../../screens/MContactsForPros.htm?raw';
import markup from '../../screens/MProfessionalContacts.htm?raw';
import { SEARCH_HOME } from '../../shell/navigation.ts';
import { Panes } from '../../shell/panes.ts';
import { showpage, visibleSignal } from '../../shell/screens.ts';
import type { Screen, View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { openAddConnects } from './addConnects.ts';
import { connectRow, ShareMyPrfsnlCntcts } from './connectRow.ts';

/** Loads the connects and then opens their screen, unless the user has left. */
export async function GetMyProfessionalContactDetails(): Promise<void> {
  const rows = await fetchConnects(visibleSignal());
  if (rows) await showpage('MProfessionalContacts.htm', { rows });
}

/** Also stores their number for the search home's tile. */
async function fetchConnects(signal?: AbortSignal): Promise<DirectConnectRow[] | undefined> {
  const reply = await callServer(GetDirectConnectsInfo, { ProfessionType: 0 }, { signal });
  const rows = loadedRows(reply);
  if (rows) keepDirect(rows.length);
  else if (reply) ZNAlert(m_arrNLMsgs.FldGetMyPrfsnlCntcts);
  return rows;
}

interface Connects {
  rows: DirectConnectRow[];
}

export const directConnects: Screen<Connects> = { markup, open };

function open(view: View, loaded: Connects) {
  const panes = new Panes(view, ['list', 'add']);
  const list = connectsList(view);
  const nextReload = latest(view);
  let isOutdated = false;
  list.draw(loaded.rows);

  /** An unchanged list isn't redrawn, so that it keeps its scroll position and focus. */
  async function reload(): Promise<void> {
    const rows = await fetchConnects(nextReload());
    if (rows && (isOutdated || rows.length !== list.length())) list.draw(rows);
    if (rows) isOutdated = false;
  }

  function OpenProContactsInfo(): void {
    ManageScreenNavigations('MContactsForPros.htm');
    panes.load('add', addMarkup, (pane) => openAddConnects(pane, panes.signal, connectAdded));
  }

  function connectAdded(): void {
    isOutdated = true;
  }

  async function back(): Promise<void> {
    if (panes.current === 'list') return showpage(SEARCH_HOME);
    panes.returnTo('list');
    if (!isOutdated) return;
    list.clearFilter();
    await reload();
  }

  // Removing a favourite on the profile card can end the connection.
  onFavouriteChanged(view.signal, reload);

  return {
    back,
    signal: () => panes.signal,
    taps: {
      OpenProContactsInfo,
      ShareMyPrfsnlCntcts: (id: number) => ShareMyPrfsnlCntcts(list.rowOf(id), view),
    },
  };
}

/** The rows with their filter and count. The filter hides rows, so that they keep a changed switch or rating. */
function connectsList(view: View) {
  show(view.find('.filter'), filterBox('txtMyProSearch', 'Filter by Name or Profession'));
  const box = view.find<HTMLInputElement>('#txtMyProSearch');
  const results = view.find('#divPrfsnlCntctsResults');
  const count = view.find('#lblPrfsnlCntctsRcrdCnt');
  let rows: DirectConnectRow[] = [];

  function SearchMyProContacts(): void {
    const matching = new Set(filterRows(rows, box.value, ({ PUN, TTL, PSP }) => [PUN, TTL, PSP]));
    const items = results.querySelectorAll('li');
    for (const [at, row] of rows.entries()) items[at]?.toggleAttribute('hidden', !matching.has(row));
    const { MsgPrfsnlsCncted, NoContacts } = m_arrPrfsnlCntctsMsgs;
    count.textContent = matching.size > 0 ? `${MsgPrfsnlsCncted}${matching.size}` : NoContacts;
    count.className = matching.size > 0 ? 'list-count' : 'empty';
  }

  onFilter(box, SearchMyProContacts);

  return {
    draw(newRows: DirectConnectRow[]): void {
      rows = newRows;
      show(results, peopleList(rows.map(connectRow)));
      SearchMyProContacts();
    },
    clearFilter(): void {
      box.value = '';
      SearchMyProContacts();
    },
    length: () => rows.length,
    rowOf: (id: number) => rows.find(({ PUI }) => Number(PUI) === id),
  };
}
