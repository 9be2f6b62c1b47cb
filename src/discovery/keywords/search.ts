/** The keyword search of the search home and of the categories: the box with its suggestions, and the results. */

import './search.css';
import type { KeywordItem, ProfessionalRow } from '../../api/discovery.ts';
import { m_strmsgAjaxError } from '../../core/dialogs.ts';
import { html, type Markup, show } from '../../core/markup.ts';
import { m_arrNLMsgs } from '../../core/messages/discovery.ts';
import { latest, leaveVisible } from '../../core/signals.ts';
import { positionFields } from '../../places/geocoding/geocoder.ts';
import { Cmn_NLLoadLSLocationData, changePlace } from '../../places/header.ts';
import { searchStart } from '../../places/places.ts';
import { clearButton, type View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { askForContactsAndPlace } from '../contactsStep.ts';
import { showSearchArea } from '../searchArea/area.ts';
import { keywordSearchOf, type Search } from './request.ts';
import { suggestKeywords } from './suggestions.ts';

/** Time to read "no results" before the box gets the focus again. */
const REFOCUS_AFTER = 3000;

const BOX_LABEL = 'Search by Profession or Name';

const box = html`<form>
    <div class="clearableLanding">
      <input id="txtKeywords" data-longest="50" enterkeyhint="search" placeholder="${BOX_LABEL}"
        aria-label="${BOX_LABEL}" aria-describedby="lblSrchMandDiv">
      ${clearButton('txtKeywords')}
    </div>
    <button class="icon-button" aria-label="Search"><i class="icon" data-icon="search"></i></button>
  </form>
  <div class="search-area"></div>
  <p id="lblSrchMandDiv" class="error" role="alert"></p>`;

export const resultArea = html`<p id="lblSrchRsltsRcrdCnt" class="empty" role="status"></p>
  <div id="divSearchResults" role="region" aria-label="Results" tabindex="-1"></div>`;

/**
 * Renders a screen's search box, place and result area. Calls `answered` after each reply is shown, with whether it had
 * any rows.
 */
export function keywordSearch(view: View, answered: (isFound: boolean) => void) {
  view.find('#tblKwdSrch').classList.add('search-box');
  view.find('#divNLSearchResults').classList.add('search-results');
  show(view.find('#tblKwdSrch'), box);
  show(view.find('#divNLSearchResults'), resultArea);
  Cmn_NLLoadLSLocationData(view);
  const input = view.find<HTMLInputElement>('#txtKeywords');
  const message = view.find('#lblSrchMandDiv');
  const suggestions = suggestKeywords(input, view, searchKeyword);

  const nextSearch = latest(view);
  let lastAsked: Search | undefined;
  let lastFound: Search | undefined;
  // Another area may have somebody where this one had nobody.
  showSearchArea(view, { hidesDefault: true, changed: () => lastAsked && search(lastAsked) });

  function searchText(): void {
    const text = input.value.trim();
    if (text) {
      const keyword = suggestions.named(text);
      search(keywordSearchOf({ text, keywordId: keyword?.SID ?? 0, professionId: keyword?.PID ?? -1 }));
    } else {
      message.textContent = m_arrNLMsgs.msgEnterPrfsn;
      input.focus();
    }
  }

  /** Searches a keyword that was picked from a list. */
  function searchKeyword({ label, SID, PID }: KeywordItem): void {
    input.value = label;
    if (SID || PID) search(keywordSearchOf({ text: input.value, keywordId: SID, professionId: PID }));
    else searchText();
  }

  /** A new search aborts the previous one. */
  async function search(what: Search): Promise<void> {
    const signal = nextSearch();
    const searched = input.value;
    leaveVisible();
    lastAsked = what;
    suggestions.close();
    message.textContent = '';
    if (!lastFound) view.find('#lblSrchRsltsRcrdCnt').textContent = '';
    ManageScreenNavigations(view.page, what.visit);
    const from = await searchStart(signal);
    signal.throwIfAborted();
    if (!from) return;
    Cmn_NLLoadLSLocationData(view);
    const reply = await what.ask(positionFields(from), signal);
    if (!reply) {
      message.textContent = m_strmsgAjaxError;
      return;
    }
    showAnswer(what, reply.professionals, input.value !== searched);
    if (reply.professionals.length > 0) askForContactsAndPlace(view);
    else if (input.value) setTimeout(() => signal.aborted || input.focus(), REFOCUS_AFTER);
  }

  /** Whoever corrects the search meanwhile goes on typing. */
  function showAnswer(what: Search, rows: ProfessionalRow[], isCorrecting: boolean): void {
    const isFound = rows.length > 0;
    lastFound = isFound ? what : undefined;
    view.find('#lblSrchRsltsRcrdCnt').textContent = isFound ? '' : what.nobody;
    show(view.find('#divSearchResults'), what.draw(rows));
    answered(isFound);
    window.scrollTo(0, 0);
    if (isCorrecting) return;
    // Hides the phone's keyboard and moves screen readers to the results.
    if (isFound) view.find('#divSearchResults').focus({ preventScroll: true });
    else input.blur();
  }

  input.addEventListener('input', () => message.replaceChildren());
  view.find('#tblKwdSrch form').addEventListener('submit', (event) => {
    event.preventDefault();
    searchText();
  });

  return {
    search,
    searchKeyword,
    setLabel(text = BOX_LABEL): void {
      input.placeholder = text;
      input.ariaLabel = text;
    },
    /** Shows an error under the box. */
    tell: (error: Markup): void => show(message, error),
    /** Another place repeats the last search, unless that found nobody. */
    async OpenLocationInfoPopup(): Promise<void> {
      if ((await changePlace(view)) === 'other' && lastFound) search(lastFound);
    },
    /** Clears the results and aborts a pending search. */
    leave(): void {
      nextSearch();
      leaveVisible();
      lastAsked = undefined;
      lastFound = undefined;
      message.textContent = '';
      show(view.find('#divSearchResults'), html``);
    },
  };
}
