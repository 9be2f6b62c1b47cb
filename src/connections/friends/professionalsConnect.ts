/** "Professionals Connect": everybody whom the user's friends recommend, with a filter, in pages. */

import type { ProfessionalRow } from '../../api/discovery.ts';
import { m_strmsgAjaxError } from '../../core/dialogs.ts';
import { append, html, type Markup, show } from '../../core/markup.ts';
import { perform } from '../../core/operations.ts';
import { rowsIn } from '../../core/server.ts';
import { filterBox, filterRows, onFilter } from '../../device/lists/filter.ts';
import * as cells from '../../discovery/cells.ts';
import { peopleList, personRow } from '../../discovery/rows.ts';
import { throughFriends } from '../../discovery/searchHome/throughFriends.ts';
import { positionFields } from '../../places/geocoding/geocoder.ts';
import { placeToSend } from '../../places/places.ts';
import markup from '../../screens/MProfessionalsConnect.htm?raw';
import { SEARCH_HOME } from '../../shell/navigation.ts';
import { showpage } from '../../shell/screens.ts';
import type { Screen, View } from '../../shell/view.ts';

const PAGE_SIZE = 100;

export const professionalsConnect: Screen = { markup, open };

function open(view: View) {
  show(view.find('search'), filterBox('txtPrefCnct', 'Search with Name'));
  const box = view.find<HTMLInputElement>('#txtPrefCnct');
  const count = view.find('#lblPrfCnctRcrdCnt');
  const search = throughFriends();
  let all: ProfessionalRow[] = [];
  let matching: ProfessionalRow[] = [];
  let hasPosition = false;
  perform('paintBell');

  async function start(): Promise<void> {
    const from = await placeToSend('search', view.signal);
    const reply = await search.ask(positionFields(from), view.signal);
    if (reply?.[0] !== '1') {
      count.textContent = m_strmsgAjaxError;
      return;
    }
    all = rowsIn(reply[1]);
    hasPosition = from !== undefined;
    onFilter(box, SearchProfConnectContacts);
    SearchProfConnectContacts();
  }

  function SearchProfConnectContacts(): void {
    matching = filterRows(all, box.value, ({ PN, SP }) => [PN, SP]);
    const { length } = matching;
    count.textContent = length > 0 ? `Found ${length} ${length === 1 ? 'result' : 'results'}` : search.nobody;
    count.className = length > 0 ? 'list-count' : 'empty';
    show(view.find('#divProfessionalsConnect'), peopleList([]));
    PrepareProfessionalConnects();
    window.scrollTo(0, 0);
  }

  /** Appends the next page. */
  function PrepareProfessionalConnects(): void {
    const list = view.find('.people');
    const drawn = list.children.length;
    append(
      list,
      html`${matching.slice(drawn, drawn + PAGE_SIZE).map((row) => recommendedRow(row, hasPosition))}`,
    );
    view.find('#dvKVPCShowMore').hidden = drawn + PAGE_SIZE >= matching.length;
  }

  return { start, taps: { PrepareProfessionalConnects }, back: () => showpage(SEARCH_HOME) };
}

function recommendedRow(row: ProfessionalRow, hasPosition: boolean): Markup {
  const professional = cells.asProfessional(row);
  const { picture, name, title, place, distance, reviewsLink, recommenders, call, favourite } = cells;
  return personRow(
    row.UI,
    html`${picture(professional)}${name(professional)}<p>${title(professional)}</p><p>${place(professional)}</p><b class="distance">${hasPosition && distance(professional)}</b>${reviewsLink(professional, 'SrchRslts')}${recommenders(professional)}${call({ ...professional, location: {} })}${favourite(professional)}`,
  );
}
