/** "Professionals Connect": everybody whom the user's friends recommend, with a filter, in pages. */
import type { ProfessionalRow } from '../../api/discovery.ts';
import { append, html, type Markup, show } from '../../core/markup.ts';
import { perform } from '../../core/operations.ts';
import { filterBox, filterRows, onFilter } from '../../device/lists/filter.ts';
import * as cells from '../../discovery/cells.ts';
import { peopleList, personRow } from '../../discovery/rows.ts';
import { nobodyThroughFriends, throughFriends } from '../../discovery/searchHome/throughFriends.ts';
import { positionFields } from '../../places/geocoding/geocoder.ts';
import { searchStart } from '../../places/places.ts';
import markup from '../../screens/MProfessionalsConnect.htm?raw';
import { SEARCH_HOME } from '../../shell/navigation.ts';
import { showpage } from '../../shell/screens.ts';
import { emptyList, ServerContent } from '../../shell/serverContent.ts';
import type { Screen, View } from '../../shell/view.ts';

/**
 * Loads everybody in one call and splits only the drawing into pages. `load` notes whether a start
 * position was found, `draw` filters the rows into `matching` and draws the first page, and
 * `PrepareProfessionalConnects` appends further pages from the same `matching`. That array has to
 * belong to the list on show, or the next page would continue another result.
 */
const PAGE_SIZE = 100;

export const professionalsConnect: Screen = { markup, open };

function open(view: View) {
  show(view.find('search'), filterBox('txtPrefCnct', 'Search with Name'));
  const box = view.find<HTMLInputElement>('#txtPrefCnct');
  const more = view.find('#dvKVPCShowMore');
  const search = throughFriends();
  let matching: ProfessionalRow[] = [];
  let hasPosition = false;
  perform('paintBell');

  const professionals = new ServerContent(view.find('#divProfessionalsConnect'), view, {
    async load(signal) {
      const from = await searchStart(signal);
      // Set before the rows arrive, because each row is drawn with it: without a position, the
      // distance is left out.
      hasPosition = from !== undefined;
      return (await search.ask(positionFields(from), signal))?.professionals;
    },
    draw(rows) {
      matching = filterRows(rows, box.value, ({ PN, SP }) => [PN, SP]);
      const { length } = matching;
      // Exactly 100 matches fit on one page and hide the button; 101 show it. This comes before
      // the return for no matches, so that an empty result hides it too.
      more.hidden = length <= PAGE_SIZE;
      if (length === 0) return emptyList(nobodyThroughFriends());
      return html`<p class="list-count" role="status">Found ${length} ${length === 1 ? 'result' : 'results'}</p>${peopleList(nextPage(0))}`;
    },
  });

  function nextPage(drawn: number): Markup[] {
    // `slice` stops at the end of the array: 250 matches give pages from 0, 100 and 200, the last
    // with 50 rows.
    return matching.slice(drawn, drawn + PAGE_SIZE).map((row) => recommendedRow(row, hasPosition));
  }

  function PrepareProfessionalConnects(): void {
    const list = view.find('.people');
    // The number of elements in the list is where the next page starts, so `.people` must hold one
    // element for each person and nothing else.
    append(list, html`${nextPage(list.children.length)}`);
    // Counted again after the rows are added: 200 of 250 keeps the button, 250 of 250 hides it.
    more.hidden = list.children.length >= matching.length;
  }

  // A redraw starts again with the first page, so the old scroll position no longer fits.
  onFilter(box, () => {
    professionals.redraw();
    window.scrollTo(0, 0);
  });

  return {
    start: professionals.open,
    taps: { PrepareProfessionalConnects },
    back: () => showpage(SEARCH_HOME),
  };
}

function recommendedRow(row: ProfessionalRow, hasPosition: boolean): Markup {
  const professional = cells.asProfessional(row);
  const { picture, name, title, place, distance, reviewsLink, recommenders, call, favourite } = cells;
  // `call` alone gets a copy with an empty location; the other cells still read the real one.
  return personRow(
    row.UI,
    html`${picture(professional)}${name(professional)}<p>${title(professional)}</p><p>${place(professional)}</p><b class="distance">${hasPosition && distance(professional)}</b>${reviewsLink(professional, 'SrchRslts')}${recommenders(professional)}${call({ ...professional, location: {} })}${favourite(professional)}`,
  );
}
