/** The search home: the keyword search, the categories, and how many professionals the user knows already. */
import '../../screens/MNewLanding.css';
import { loadUserOnce } from '../../account/user/record.ts';
import { GetServerDateTime } from '../../core/globals.ts';
import { show } from '../../core/markup.ts';
import { isApp } from '../../core/state.ts';
import { stored } from '../../core/store.ts';
import { isProfessional } from '../../core/user.ts';
import { GetUserProfessionType } from '../../places/professions.ts';
import markup from '../../screens/MNewLanding.htm?raw';
import { showFooter } from '../../shell/footer.ts';
import { HOME } from '../../shell/navigation.ts';
import { Panes } from '../../shell/panes.ts';
import { callgetstrFCMTokenNo } from '../../shell/pushToken.ts';
import { showpage, top } from '../../shell/screens.ts';
import { shell } from '../../shell/state.ts';
import type { Screen, View } from '../../shell/view.ts';
import { askForContactsAndPlace } from '../contactsStep.ts';
import { keywordSearch } from '../keywords/search.ts';
import { professionalsBanner } from '../professionalsCount.ts';
import { allCategories } from './allCategories.ts';
import { followCounts, NL_ValidateAndGetCountInfo } from './counts.ts';
import { throughFriends } from './throughFriends.ts';

/** `allCategories` starts on the list of all categories. */
export const searchHome: Screen<{ allCategories: boolean } | undefined> = { markup, open };

function open(view: View, args = { allCategories: false }) {
  shell.m_nMinimizetheApp = 0;
  const panes = new Panes(view, ['home', 'results', 'categories']);
  /** Where back leads from the results. */
  let searchedFrom: 'home' | 'categories' = 'home';
  const search = keywordSearch(view, () => panes.show('results'));
  show(view.find('#spnProfCount'), professionalsBanner());
  showFooter(view);
  followCounts(view);

  function back(): void | Promise<void> {
    if (panes.current === 'home') return showpage(HOME);
    search.leave();
    returnTo(panes.current === 'results' ? searchedFrom : 'home');
  }

  function returnTo(pane: typeof searchedFrom): void {
    searchedFrom = pane;
    search.setLabel(pane === 'categories' ? 'Enter search term' : undefined);
    panes.returnTo(pane);
  }

  return {
    async start() {
      if (args.allCategories) {
        returnTo('categories');
        allCategories(view.find('#divPopSrchLinks'), panes).open();
      }
      loadUser(view);
      ValidateAndGetProfessionType(view);
      callgetstrFCMTokenNo();
      await GetServerDateTime();
      // The counts don't wait for the user's answers. Contacts that were just allowed change them.
      NL_ValidateAndGetCountInfo(view);
      if (isApp()) await askForContactsAndPlace(view);
      await NL_ValidateAndGetCountInfo(view);
    },
    back,
    taps: {
      OpenLocationInfoPopup: search.OpenLocationInfoPopup,
      cmn_SBCNavigation: (tile: number) => showpage('MSBC.htm', { tile }),
      NL_PopularSearch: search.searchKeyword,
      NavigateToTovisConnectScreen() {
        view.find<HTMLInputElement>('#txtKeywords').value = '';
        search.search(throughFriends());
      },
    },
  };
}

/** The record may show that the user is now a professional. Without a name it opens the onboarding. */
async function loadUser(view: View): Promise<void> {
  const record = await loadUserOnce({ signal: view.signal });
  if (record && !record.user.N && top()?.view === view) await showpage('MUserValidation.htm');
  else if (record) showFooter(view);
}

/** Asks for the profession of a user who has none, until the server has once answered that there is none. */
async function ValidateAndGetProfessionType(view: View): Promise<void> {
  if (isProfessional() || stored.read('PRClientDate')) return;
  const isAnswered = await GetUserProfessionType({ overlay: false });
  if (isProfessional()) showFooter(view);
  else if (isAnswered) stored.write('PRClientDate', String(Date.now()));
}
