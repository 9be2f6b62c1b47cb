/** The search home: the keyword search, the categories, and how many professionals the user knows already. */
import '../../screens/MNewLanding.css';
import { loadUserOnce } from '../../account/userRecord.ts';
import { GetServerDateTime } from '../../core/globals.ts';
import { show } from '../../core/markup.ts';
import { perform } from '../../core/operations.ts';
import { Cmn_NLLoadLSLocationData, changePlace } from '../../places/header.ts';
import markup from '../../screens/MNewLanding.htm?raw';
import { showFooter } from '../../shell/footer.ts';
import { HOME } from '../../shell/navigation.ts';
import { type Screen, showpage, type View } from '../../shell/screens.ts';
import { shell } from '../../shell/state.ts';
import { askForContactsAndPlace } from '../contactsStep.ts';
import { keywordSearch } from '../keywordSearch.ts';
import { professionalsBanner } from '../professionalsCount.ts';
import { discovery } from '../state.ts';
import { NL_ValidateAndGetCountInfo, showCounts } from './counts.ts';
import { throughFriends } from './throughFriends.ts';

export const searchHome: Screen = { markup, open };

function open(view: View) {
  shell.m_nMinimizetheApp = 0;
  const screen = view.find('.screen');
  const search = keywordSearch(view, showAnswer);
  show(view.find('#spnProfCount'), professionalsBanner());
  showFooter(view);
  Cmn_NLLoadLSLocationData(view);
  showCounts(view);

  /** How far the home was scrolled when an answer took its place. */
  let scrolled = 0;

  /** Shows the answer of a search in place of the home's own parts. */
  function showAnswer(): void {
    if (!screen.matches('.answer')) scrolled = window.scrollY;
    screen.classList.add('answer');
  }

  function back(): void | Promise<void> {
    if (!screen.matches('.answer')) return showpage(HOME);
    search.leave();
    showCounts(view);
    screen.classList.remove('answer');
    window.scrollTo(0, scrolled);
  }

  return {
    async start() {
      loadUser(view);
      perform('callgetstrFCMTokenNo');
      await GetServerDateTime();
      await askForContactsAndPlace(view);
      await NL_ValidateAndGetCountInfo(view);
    },
    back,
    signal: search.signal,
    taps: {
      async OpenLocationInfoPopup() {
        if (await changePlace(view)) search.repeat();
      },
      cmn_SBCNavigation(tile: number) {
        discovery.m_nSBCNavigationID = tile;
        return showpage('MSBC.htm');
      },
      NavigateToTovisConnectScreen() {
        view.find<HTMLInputElement>('#txtKeywords').value = '';
        search.search(throughFriends());
      },
    },
  };
}

/** The record may tell that the user has become a professional, or open the onboarding where it lacks a name. */
async function loadUser(view: View): Promise<void> {
  if (await loadUserOnce(view.signal)) showFooter(view);
}
