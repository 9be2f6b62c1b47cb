/** The search within one profession, and its twin, the search over all. */
import '../../screens/MSearch.css';
import {
  GetSearchResults,
  GetSpecNameAndProfName,
  type ProfessionalRow,
  type SuggestionRow,
} from '../../api/discovery.ts';
import { m_strmsgAjaxError, ZNAlert } from '../../core/dialogs.ts';
import { show } from '../../core/markup.ts';
import { m_arrNLMsgs } from '../../core/messages/discovery.ts';
import { callServer } from '../../core/server.ts';
import { latest } from '../../core/signals.ts';
import { core, Env } from '../../core/state.ts';
import { filled } from '../../core/text.ts';
import { suggestFrom } from '../../device/suggestions.ts';
import { positionFields } from '../../places/geocoding/geocoder.ts';
import { Cmn_NLLoadLSLocationData, changePlace } from '../../places/header.ts';
import { searchStart } from '../../places/places.ts';
import globalMarkup from '../../screens/MGlobalSearch.htm?raw';
import professionMarkup from '../../screens/MSearch.htm?raw';
import { showpage } from '../../shell/screens.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { askForContactsAndPlace, askForPlace } from '../contactsStep.ts';
import { keywordSearchOf, type Search, searchFields } from '../keywords/request.ts';
import { resultArea } from '../keywords/search.ts';
import { resultRows } from '../results.ts';
import { showSearchArea } from '../searchArea/area.ts';
import { discovery } from '../state.ts';
import { type FeaturedProfession, PROFESSIONS } from './professions.ts';

/** What differs between the twins, apart from their fragments. */
interface Twin {
  markup: string;
  /** The systems on which the screen asks for the location when it opens. */
  locatesOn: readonly Env[];
}

/**
 * `satisfies` checks each entry against `Twin` and still lets the compiler know the two keys.
 */
const TWINS = {
  profession: { markup: professionMarkup, locatesOn: [Env.AndroidApp, Env.IosApp] },
  global: { markup: globalMarkup, locatesOn: [Env.AndroidApp] },
} satisfies Record<string, Twin>;

type Scope = Omit<FeaturedProfession, 'icon'>;
/**
 * The id 0 means no single profession. `GetAutoCompleteForSearch` returns at once for it, so this
 * scope has no suggestions of its own.
 */
const ALL_PROFESSIONS: Scope = { id: 0, label: 'Global Search', word: "profession contact's" };

export const professionSearch: Screen<{ professionId: number }> = {
  markup: TWINS.profession.markup,
  // An id that isn't in the list opens the search over all professions rather than failing.
  open: (view, { professionId }) =>
    open(view, TWINS.profession, PROFESSIONS.find(({ id }) => id === professionId) ?? ALL_PROFESSIONS),
};
export const globalSearch: Screen = {
  markup: TWINS.global.markup,
  open: (view) => open(view, TWINS.global, ALL_PROFESSIONS),
};

/**
 * Each search runs through `ask`. The form and a chosen suggestion reach it by way of
 * `SearchPreferredResults`, which reads the box, while a changed search area repeats `lastSearch`
 * whatever the box holds by then.
 */
function open(view: View, twin: Twin, scope: Scope): Behaviour {
  const box = view.find<HTMLInputElement>('.search-box input');
  const error = view.find('.search-box .error');
  const nextSearch = latest(view);
  let names: SuggestionRow[] = [];
  let lastSearch: Search | undefined;

  view.find('h1').textContent = scope.label;
  show(view.find('.search-results'), resultArea);
  Cmn_NLLoadLSLocationData(view);
  // Until a first search has been made there is nothing to repeat, and a change of area does
  // nothing here.
  showSearchArea(view, { changed: () => lastSearch && ask(lastSearch) });
  const namesArrived = suggestFrom(
    box,
    () => names,
    ({ label }) => label,
    SearchPreferredResults,
  );
  view.find('.search-box form').addEventListener('submit', (event) => {
    event.preventDefault();
    SearchPreferredResults();
  });

  async function AssignConCallBackForSearch(): Promise<void> {
    if (twin.locatesOn.includes(core.m_nEnv)) askForPlace(view);
    // `suggestFrom` reads the names through a function, so replacing the array is enough.
    // `namesArrived` must come after the assignment, or it would announce the old, empty list.
    names = await GetAutoCompleteForSearch(scope.id, view.signal);
    namesArrived();
  }

  async function SearchPreferredResults(): Promise<void> {
    const text = box.value.trim();
    // Taking the focus away also puts a phone's on-screen keyboard out of the way of the results.
    box.blur();
    await ask(text ? searchFor(text, scope.id) : undefined);
  }

  /** A new search aborts the previous one, and so does an empty box. */
  async function ask(search: Search | undefined): Promise<void> {
    const signal = nextSearch();
    // Kept to compare with the box once the reply is there. If the two differ, somebody is typing
    // again and the focus must stay in the box.
    const searched = box.value;
    error.textContent = '';
    if (!search) return ZNAlert(filled(m_arrNLMsgs.MsgSpOrNameMan, { PrfsnName: scope.word }));
    // Set only after the check, so a submitted empty box leaves the previous search available for
    // a change of area.
    lastSearch = search;
    // Desktop searches have an empty `visit` and are not recorded here.
    if (search.visit) ManageScreenNavigations(view.page, search.visit);
    const from = await searchStart(signal);
    // A newer search may have begun while the starting place was being found. Throwing ends this
    // older run before it can send its request or draw over the newer results.
    signal.throwIfAborted();
    if (!from) return;
    // Drawn a second time because finding the start may have changed the place shown in the
    // header.
    Cmn_NLLoadLSLocationData(view);
    const reply = await search.ask(positionFields(from), signal);
    if (reply) showResults(view, search, reply.professionals, box.value !== searched);
    else error.textContent = m_strmsgAjaxError;
  }

  return {
    start: AssignConCallBackForSearch,
    back: () => showpage('MLanding.htm'),
    taps: {
      OpenLocationInfoPopup: () => changePlace(view),
      Cmn_ValidateGPSAndOpenMap: (how: 'position' | 'map') => changePlace(view, how),
    },
  };
}

/** Desktop mode has a method of its own; phones use the keyword search. */
function searchFor(text: string, professionId: number): Search {
  if (core.m_nEnv !== Env.Desktop) return keywordSearchOf({ text, keywordId: 0, professionId });
  return {
    visit: '',
    // `from` is spread last, so its position fields win over any of the same name from
    // `searchFields`.
    ask: (from, signal) =>
      callServer(GetSearchResults, { ...searchFields(text, professionId), ...from }, { signal }),
    draw: resultRows,
    nobody: 'No Results found',
  };
}

/** Whoever corrects the search meanwhile goes on typing. */
function showResults(view: View, search: Search, rows: ProfessionalRow[], isCorrecting: boolean): void {
  const results = view.find('#divSearchResults');
  // The label is used only for an empty result; with rows it is cleared, which also removes the
  // text of an earlier search.
  view.find('#lblSrchRsltsRcrdCnt').textContent = rows.length > 0 ? '' : '0 Results found';
  show(results, search.draw(rows));
  window.scrollTo(0, 0);
  if (rows.length === 0) {
    ZNAlert(search.nobody);
  } else {
    // Moves keyboard and screen reader users on to the results. `preventScroll` keeps the page at
    // the top, where the line above has just put it.
    if (!isCorrecting) results.focus({ preventScroll: true });
    // Asked only once a search has found somebody.
    askForContactsAndPlace(view);
  }
}

/** A profession's names and keywords. They are kept for the run once there are any. */
async function GetAutoCompleteForSearch(ProfessionId: number, signal: AbortSignal): Promise<SuggestionRow[]> {
  const known = discovery.namesByProfession[ProfessionId] ?? [];
  // An empty stored list counts as unknown, so a profession that had no suggestions is asked for
  // again at the next opening.
  if (!ProfessionId || known.length > 0) return known;
  const reply = await callServer(GetSpecNameAndProfName, { ProfessionId }, { signal });
  // Nothing is stored without a reply, so a failed call can be repeated later.
  if (!reply) return [];
  if (reply.status !== '1') ZNAlert('No specializations exist for the selected profession');
  discovery.namesByProfession[ProfessionId] = reply.suggestions;
  return reply.suggestions;
}
