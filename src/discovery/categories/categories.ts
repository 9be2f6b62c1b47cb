/** The search by category: categories, sub-categories, keywords, then the results. */
import '../../screens/MSBC.css';
import {
  type CategoryBrowseItem,
  CategoryLevel,
  type CategoryRow,
  GetSearchByCategory as categorySearch,
} from '../../api/discovery.ts';
import { hidePlus } from '../../api/envelope.ts';
import { m_strmsgAjaxError } from '../../core/dialogs.ts';
import { html, type Markup, show, tapFor } from '../../core/markup.ts';
import { callServer } from '../../core/server.ts';
import { latest } from '../../core/signals.ts';
import markup from '../../screens/MSBC.htm?raw';
import { SEARCH_HOME } from '../../shell/navigation.ts';
import { Panes } from '../../shell/panes.ts';
import { showpage } from '../../shell/screens.ts';
import type { Screen, View } from '../../shell/view.ts';
import { keywordEntry } from '../keywords/entry.ts';
import { keywordSearch } from '../keywords/search.ts';
import { type Sbc, type SbcEvent, SbcPage, sbcStep } from './levels.ts';

/** The categories behind the tiles of the search home, by tile number. */
const TILES: Record<number, string> = {
  1: 'Doctors & Health Services',
  2: 'Legal Services',
  3: 'Arts & Entertainment',
  4: 'Boutiques & Tailors',
  5: 'Salons, Spas & Beauty',
  6: 'Home Services',
};

/**
 * Asks for the top level, which needs no names. It is also the first value of `asked`, before
 * anything has been requested.
 */
const ALL: CategoryBrowseItem = { Type: CategoryLevel.categories, CN: '', SCN: '' };

type Pane = 'categories' | 'subCategories' | 'keywords' | 'results';

/**
 * Only the levels that a category request can load. The results pane is missing here because the
 * search callback in `open` shows it.
 */
const PANES: Record<CategoryLevel, Pane> = {
  [CategoryLevel.categories]: 'categories',
  [CategoryLevel.subCategories]: 'subCategories',
  [CategoryLevel.keywords]: 'keywords',
};

const tap = tapFor<{ GetSearchByCategory(item: CategoryBrowseItem): unknown }>();

/** `tile` is the tile of the search home whose category opens at once. */
export const categories: Screen<{ tile: number } | undefined> = { markup, open };

/**
 * Opened without an argument, the screen gets tile 0, which has no entry in `TILES`, so `start`
 * loads all categories.
 */
function open(view: View, { tile } = { tile: 0 }) {
  const panes = new Panes<Pane>(view, ['categories', 'subCategories', 'keywords', 'results']);
  let state: Sbc = { page: SbcPage.nothing, mark: false, first: tile > 0, tile };
  /** The last requested level, which gives the titles. */
  let asked = ALL;
  // One sequence for loading levels and for going back: each call aborts the signal of the
  // previous one, so a newer tap or a step back overrides a pending request.
  const nextStep = latest(view);
  const search = keywordSearch(view, (isFound) => {
    step({ type: isFound ? 'rows' : 'none' });
    panes.show('results');
  });

  // Applies an event to the state and returns where back should go. `go` is split off because
  // `sbcStep` copies the state it is given, and a stored target would turn up again after later
  // events.
  function step(event: SbcEvent) {
    const { go, ...next } = sbcStep(state, event);
    state = next;
    return go;
  }

  /** Results keep the title of the level that they were found in. */
  function showTitle(): void {
    // A keywords request carries its category's name too, so `asked.CN` is still right after going
    // back from keywords to sub-categories. The empty title for results leaves the header as it
    // was.
    const title = { categories: 'Categories', subCategories: asked.CN, keywords: asked.SCN, results: '' }[
      panes.current
    ];
    if (title) view.find('#lblSCBHeader').textContent = title;
  }

  async function GetSearchByCategory(item: CategoryBrowseItem): Promise<void> {
    const signal = nextStep();
    asked = item;
    search.tell(html``);
    // Recorded before the request, so that back works while it is pending. Opened by a tile, the
    // page becomes `keywordResults` without `mark`, from which back leads home.
    step({ type: 'ask', level: item.Type });
    // Only the request gets the converted names; `item` keeps the plain ones for titles and for
    // "Try again".
    const request = { Type: item.Type, CN: hidePlus(item.CN), SCN: hidePlus(item.SCN) };
    const reply = await callServer(categorySearch, request, { signal });
    if (!reply) {
      step({ type: 'fail', level: item.Type });
      return search.tell(
        html`${m_strmsgAjaxError} <button class="link" ${tap('GetSearchByCategory', item)}>Try again</button>`,
      );
    }
    // Runs even if the list is empty. It also clears `first`, so back now leads to the
    // sub-categories, not home.
    if (item.Type === CategoryLevel.keywords) step({ type: 'keywords' });
    showLevel(item, reply.categories);
  }

  /** If the level is empty, its parent stays visible. */
  function showLevel(item: CategoryBrowseItem, rows: CategoryRow[]): void {
    if (rows.length === 0) return;
    const pane = PANES[item.Type];
    show(view.find(`[data-pane="${pane}"]`), html`${rows.map((row) => entry(item, row))}`);
    // The pane must be switched before the title is set, since `showTitle` reads `panes.current`.
    panes.show(pane);
    showTitle();
  }

  // Goes up one step, after aborting the pending load and clearing the search. A target pane
  // without content is skipped by calling `back` again. For example, if a tile's sub-categories
  // failed to load and a typed search found people, the first step targets the empty
  // sub-categories and the second loads all categories.
  function back(): void | Promise<void> {
    nextStep();
    search.leave();
    const go = step({ type: 'back' });
    if (go === 'home') return showpage(SEARCH_HOME);
    if (go === 'askCategories') return GetSearchByCategory(ALL);
    // A back event always yields a target; the fallback is needed only because the type of `go` is
    // optional.
    const pane = go ?? 'subCategories';
    // Skip a level that never loaded.
    if (!view.find(`[data-pane="${pane}"]`).hasChildNodes()) return back();
    panes.returnTo(pane);
    showTitle();
  }

  return {
    start() {
      const category = TILES[tile];
      return GetSearchByCategory(
        category ? { Type: CategoryLevel.subCategories, CN: category, SCN: '' } : ALL,
      );
    },
    back,
    taps: {
      GetSearchByCategory,
      NL_PopularSearch: search.searchKeyword,
      OpenLocationInfoPopup: search.OpenLocationInfoPopup,
    },
  };
}

/**
 * Turns a row into a button for the level below, or into a keyword to search. Rows without a name
 * draw nothing. Ids default to 0, meaning none; a keyword with both at 0 is searched as if its
 * text had been typed.
 */
function entry({ Type, CN }: CategoryBrowseItem, { N: name, CI = 0, I = 0 }: CategoryRow): Markup {
  if (!name) return html``;
  if (Type === CategoryLevel.keywords) return keywordEntry({ label: name, PID: CI, SID: I });
  // Tapping "A" among the categories asks for sub-categories with `CN` "A"; tapping "B" there asks
  // for keywords with `CN` "A" and `SCN` "B".
  const below: CategoryBrowseItem =
    Type === CategoryLevel.categories
      ? { Type: CategoryLevel.subCategories, CN: name, SCN: '' }
      : { Type: CategoryLevel.keywords, CN, SCN: name };
  return html`<button class="row" ${tap('GetSearchByCategory', below)}><span>${name}</span><i class="icon" data-icon="next"></i></button>`;
}
