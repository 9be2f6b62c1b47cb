/** The keyword search of the search home and of the categories: the box with its suggestions, and the results. */
import { positionFields } from '../../places/geocoding/geocoder.ts';
import './search.css';
import {
  GetGlobalSearchResults,
  GetKeywordsForGlblSrch,
  type GlobalSearchRequest,
  type KeywordItem,
  type ProfessionalRow,
  type SearchReply,
} from '../../api/discovery.ts';
import { m_strmsgAjaxError } from '../../core/dialogs.ts';
import { html, type Markup, show } from '../../core/markup.ts';
import { m_arrNLMsgs } from '../../core/messages/discovery.ts';
import { callServer, rowsIn } from '../../core/server.ts';
import { latest } from '../../core/signals.ts';
import { m_nApkVersion } from '../../core/state.ts';
import { readStored } from '../../core/store.ts';
import { EncryptString, trimmed } from '../../core/text.ts';
import { keywordNamed, labelled } from '../../device/keywords/picks.ts';
import { suggestUnder } from '../../device/suggestions.ts';
import { placeToSend } from '../../places/places.ts';
import type { View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { askForContactsAndPlace } from '../contactsStep.ts';
import { resultRows } from '../results.ts';

const SHORTEST_TEXT = 3;
/** Time to read "no results" before the box gets the focus again. */
const REFOCUS_AFTER = 3000;

export type StartingPoint = Pick<GlobalSearchRequest, 'Latitude' | 'Longitude'>;

/** Any search whose results this list shows. */
export interface Search {
  /** The sub-page name in the visit report. */
  visit: string;
  ask(from: StartingPoint, signal: AbortSignal): Promise<SearchReply | null>;
  draw(rows: ProfessionalRow[]): Markup;
  /** The message for an empty result. */
  nobody: string;
}

/** An id of 0 means none. */
interface Keyword {
  text: string;
  keywordId: number;
  /** -1 for free text. */
  professionId: number;
}

const BOX_LABEL = 'Search by Profession or Name';

const box = html`<form>
    <div class="clearableLanding">
      <input id="txtKeywords" maxlength="50" enterkeyhint="search" placeholder="${BOX_LABEL}"
        aria-label="${BOX_LABEL}" aria-describedby="lblSrchMandDiv">
      <button type="button" class="icon-button clearablelanding__clear" data-tap="clearBox" data-args='["txtKeywords"]' aria-label="Clear"><i class="icon" data-icon="close"></i></button>
    </div>
    <button class="icon-button" aria-label="Search"><i class="icon" data-icon="search"></i></button>
  </form>
  <p id="lblSrchMandDiv" class="error" role="alert"></p>`;

export const resultArea = html`<p id="lblSrchRsltsRcrdCnt" class="empty" role="status"></p>
  <div id="divSearchResults" role="region" aria-label="Results" tabindex="-1"></div>`;

/**
 * Renders a screen's search box and result area. Calls `answered` after each reply is shown, with whether it
 * had any rows.
 */
export function keywordSearch(view: View, answered: (isFound: boolean) => void) {
  view.find('#tblKwdSrch').classList.add('search-box');
  view.find('#divNLSearchResults').classList.add('search-results');
  show(view.find('#tblKwdSrch'), box);
  show(view.find('#divNLSearchResults'), resultArea);
  const input = view.find<HTMLInputElement>('#txtKeywords');
  const message = view.find('#lblSrchMandDiv');
  const suggestions = suggestUnder<KeywordItem>(input, {
    label: ({ label }) => label,
    choose: searchKeyword,
  });

  const nextSearch = latest(view.signal);
  const nextSuggestions = latest(view.signal);
  let lastSignal = nextSearch();
  let keywords: KeywordItem[] = [];
  let lastFound: Search | undefined;

  async function suggest(): Promise<void> {
    const signal = nextSuggestions();
    const isTooShort = input.value.trim().length < SHORTEST_TEXT;
    message.textContent = '';
    if (isTooShort) keywords = [];
    offerFitting();
    if (isTooShort) return;
    const request = { ProfessionId: 0, strName: input.value, TableType: 2 } as const;
    // No overlay: it would block the user while they type.
    const reply = await callServer(GetKeywordsForGlblSrch, request, {
      signal,
      overlay: false,
      failText: null,
    });
    if (reply?.[0] !== '1') return;
    keywords = labelled(rowsIn(reply[1]));
    offerFitting();
  }

  /** Filters the last suggestions, which may still match while the next ones load. */
  function offerFitting(): void {
    const text = input.value.trim().toLowerCase();
    suggestions.offer(keywords.filter(({ label }) => label.toLowerCase().includes(text)));
  }

  function searchText(): void {
    const text = input.value.trim();
    if (text) {
      const keyword = keywordNamed(keywords, text);
      search(keywordSearchOf({ text, keywordId: keyword?.SID ?? 0, professionId: keyword?.PID ?? -1 }));
    } else {
      message.textContent = m_arrNLMsgs.msgEnterPrfsn;
      input.focus();
    }
  }

  /** Searches a keyword that was picked from a list. */
  function searchKeyword({ label, SID, PID }: KeywordItem): void {
    input.value = trimmed(label);
    if (SID || PID) search(keywordSearchOf({ text: input.value, keywordId: SID, professionId: PID }));
    else searchText();
  }

  /** A new search aborts the previous one. */
  async function search(what: Search): Promise<void> {
    const signal = nextSearch();
    lastSignal = signal;
    nextSuggestions();
    suggestions.offer([]);
    message.textContent = '';
    if (!lastFound) view.find('#lblSrchRsltsRcrdCnt').textContent = '';
    ManageScreenNavigations(view.page, what.visit);
    const from = await placeToSend('search', signal);
    if (!from || signal.aborted) return;
    const reply = await what.ask(positionFields(from), signal);
    if (signal.aborted) return;
    if (reply?.[0] !== '1') {
      message.textContent = m_strmsgAjaxError;
      return;
    }
    const rows = rowsIn(reply[1]);
    showAnswer(what, rows);
    if (rows.length > 0) askForContactsAndPlace(view);
    else if (input.value) setTimeout(() => signal.aborted || input.focus(), REFOCUS_AFTER);
  }

  function showAnswer(what: Search, rows: ProfessionalRow[]): void {
    const isFound = rows.length > 0;
    lastFound = isFound ? what : undefined;
    view.find('#lblSrchRsltsRcrdCnt').textContent = isFound ? '' : what.nobody;
    show(view.find('#divSearchResults'), what.draw(rows));
    answered(isFound);
    // Hides the phone's keyboard and moves screen readers to the results.
    if (isFound) view.find('#divSearchResults').focus({ preventScroll: true });
    else input.blur();
    window.scrollTo(0, 0);
  }

  input.addEventListener('input', suggest);
  view.find('#tblKwdSrch form').addEventListener('submit', (event) => {
    event.preventDefault();
    searchText();
  });

  return {
    search,
    searchKeyword,
    /** For requests made from the results: aborted when they are left or replaced. */
    signal: () => lastSignal,
    setLabel(text = BOX_LABEL): void {
      input.placeholder = text;
      input.ariaLabel = text;
    },
    /** Shows an error under the box. */
    tell(text: string): void {
      message.textContent = text;
    },
    /** Repeats the last search after a change of place, unless it found nobody. */
    repeat(): void {
      if (lastFound) search(lastFound);
    },
    /** Clears the results and aborts a pending search. */
    leave(): void {
      lastSignal = nextSearch();
      lastFound = undefined;
      message.textContent = '';
      show(view.find('#divSearchResults'), html``);
    },
  };
}

interface SearchArea {
  SlctdState?: string;
  SlctdCity?: string;
  SlctdArea?: string;
}

/** The stored search area, as requests send it. */
export function searchArea() {
  const area = readStored<SearchArea>('SlctdLctnInfo');
  return {
    State: trimmed(area?.SlctdState) || 'Telangana',
    City: trimmed(area?.SlctdCity),
    Area: trimmed(area?.SlctdArea),
  };
}

/** The fields of every search for a text. */
export function searchFields(text: string, UserType: number) {
  const coded = EncryptString(text);
  return { ...searchArea(), Specialization: coded, ProvName: coded, UserType, LatLongFlag: 1 } as const;
}

export function keywordSearchOf({ text, keywordId, professionId }: Keyword): Search {
  const request = {
    ...searchFields(text, professionId),
    ExtendedSrch: 0,
    GlobalProTypeID: keywordId,
    IsNewApk: m_nApkVersion,
  } as const;
  return {
    visit: 'ProfOrNameSrch',
    ask: (from, signal) => callServer(GetGlobalSearchResults, { ...request, ...from }, { signal }),
    draw: resultRows,
    nobody: m_arrNLMsgs.NoRslts,
  };
}
