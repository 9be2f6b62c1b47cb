/** Direct Connects: the professionals whom the user knows, each with a "Recommend" switch. */
import '../../screens/MProfessionalContacts.css';
import { type DirectConnectRow, GetDirectConnectsInfo } from '../../api/directConnects.ts';
import { html, show } from '../../core/markup.ts';
import { m_arrNLMsgs, m_arrPrfsnlCntctsMsgs } from '../../core/messages/discovery.ts';
import { type CallOptions, callServer } from '../../core/server.ts';
import { latest, visibleSignal } from '../../core/signals.ts';
import { filterBox, filterRows, onFilter } from '../../device/lists/filter.ts';
import { onFavouriteChanged } from '../../discovery/favourite.ts';
import { peopleList } from '../../discovery/rows.ts';
import { keepDirect } from '../../discovery/searchHome/counts.ts';
import { discovery } from '../../discovery/state.ts';
import addMarkup from '../../screens/MContactsForPros.htm?raw';
import markup from '../../screens/MProfessionalContacts.htm?raw';
import { SEARCH_HOME } from '../../shell/navigation.ts';
import { Panes } from '../../shell/panes.ts';
import { showpage } from '../../shell/screens.ts';
import { emptyList, ServerContent } from '../../shell/serverContent.ts';
import type { Screen, View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { openAddConnects } from './addConnects.ts';
import { connectRow, ShareMyPrfsnlCntcts } from './connectRow.ts';

/** Loads the connects and then opens their screen, unless the user has left. */
export async function GetMyProfessionalContactDetails(): Promise<void> {
  const rows = await fetchConnects({
    signal: visibleSignal(),
    failText: m_arrNLMsgs.FldGetMyPrfsnlCntcts,
    tellsFailure: true,
  });
  // A failed load gives undefined and opens nothing. An empty array is truthy, so a user without
  // connects still gets the screen, with its message for an empty list.
  if (rows) await showpage('MProfessionalContacts.htm', rows);
}

/** Also stores their number for the search home's tile. */
async function fetchConnects(options: CallOptions): Promise<DirectConnectRow[] | undefined> {
  const reply = await callServer(GetDirectConnectsInfo, { ProfessionType: 0 }, options);
  // Done here so that the first load, a reload and the check after a changed favourite each update
  // the stored number. A failed call leaves the old number alone.
  if (reply) keepDirect(reply.connects.length);
  return reply?.connects;
}

export const directConnects: Screen<DirectConnectRow[]> = { markup, open };

function open(view: View, loaded: DirectConnectRow[]) {
  discovery.m_nFullDtlsLoadedFrom = 0;
  const panes = new Panes(view, ['list', 'add']);
  const nextSignal = latest(view);
  // The box has to exist before `connects.show(loaded)`, because `draw` reads its value.
  show(view.find('.filter'), filterBox('txtMyProSearch', 'Filter by Name or Profession'));
  const box = view.find<HTMLInputElement>('#txtMyProSearch');
  const connects = new ServerContent(view.find('#divPrfsnlCntctsResults'), view, {
    load: (signal) => fetchConnects({ signal }),
    // Filters the full list anew at each draw, so that clearing the box brings everybody back. The
    // count is that of the matches: with 12 connects and 3 matches it says 3.
    draw(rows) {
      const matching = filterRows(rows, box.value, ({ PUN, TTL, PSP }) => [PUN, TTL, PSP]);
      const { MsgPrfsnlsCncted, NoContacts } = m_arrPrfsnlCntctsMsgs;
      return matching.length > 0
        ? html`<p class="list-count" role="status">${MsgPrfsnlsCncted}${matching.length}</p>${peopleList(matching.map(connectRow))}`
        : emptyList(NoContacts);
    },
  });
  // The rows came with the opening of the screen, so the first draw needs no second fetch.
  connects.show(loaded);

  function OpenProContactsInfo(): void {
    ManageScreenNavigations('MContactsForPros.htm');
    panes.cover('add', addMarkup, (pane) => openAddConnects(pane, addingConnect));
  }

  /** Without the filter, the new one is sure to be seen. */
  function addingConnect(): void {
    connects.expire();
    box.value = '';
    connects.redraw();
  }

  async function back(): Promise<void> {
    // A falsy answer from `panes.back()` sends the user to the search home. After a truthy one the
    // screen stays, and `connects.open()` can fetch the list again if `addingConnect` has expired
    // it.
    if (!(await panes.back())) return showpage(SEARCH_HOME);
    await connects.open();
  }

  /** An unchanged list isn't redrawn, so that it keeps its scroll position and focus. */
  async function favouriteChanged(): Promise<void> {
    // A new signal for each change keeps the late answer to an earlier one from replacing a newer
    // list.
    const rows = await fetchConnects({ signal: nextSignal() });
    // Only the number of rows is compared: 8 loaded and 7 fetched redraws the list, 8 and 8
    // doesn't. A failed fetch gives undefined and leaves the list as it is.
    if (rows && rows.length !== connects.data?.length) connects.show(rows);
  }

  // Removing a favourite on the profile card can end the connection.
  onFavouriteChanged(view.signal, favouriteChanged);
  onFilter(box, connects.redraw);

  return {
    back,
    taps: {
      OpenProContactsInfo,
      ShareMyPrfsnlCntcts(id: number) {
        // The tap gives only an id, so the row is looked up in all the loaded rows, filtered out
        // or not. It must be the loaded object and no copy, since `ShareMyPrfsnlCntcts` writes the
        // new state into it. An unknown id saves nothing.
        const row = connects.data?.find(({ PUI }) => PUI === id);
        return row && ShareMyPrfsnlCntcts(row, view);
      },
    },
  };
}
