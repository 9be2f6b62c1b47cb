/** Shows professionals their own card as others see it: on request, and at intervals after sign-in. */

import { GetPplUsersAndFrndsCountInfo } from '../../account/user/counts.ts';
import { Listing } from '../../api/discovery.ts';
import { core } from '../../core/state.ts';
import { stored } from '../../core/store.ts';
import markup from '../../screens/MProfUserDetails.htm?raw';
import { SEARCH_HOME } from '../../shell/navigation.ts';
import { openOver, showpage } from '../../shell/screens.ts';
import { ServerContent } from '../../shell/serverContent.ts';
import type { Screen } from '../../shell/view.ts';
import { GetFullProfessionalDetails, loadCard } from './card.ts';

const DAYS_BETWEEN_VIEWS = 15;

/** The first screen after a professional has signed in. */
export async function ValidateProfUserDetailsPage(): Promise<void> {
  const now = new Date();
  if (!isViewDue(now)) return showpage(SEARCH_HOME);
  stored.write('ProfDtlsPageDate', String(now.setMilliseconds(0)));
  GetPplUsersAndFrndsCountInfo();
  await showpage('MProfUserDetails.htm');
}

function isViewDue(now: Date): boolean {
  const due = new Date(Number.parseInt(stored.read('ProfDtlsPageDate') ?? '', 10));
  due.setDate(due.getDate() + DAYS_BETWEEN_VIEWS);
  return !(now < due);
}

/** The screen under the card, which is seen only if the card doesn't load. */
export const ownView: Screen = {
  markup,
  open(view) {
    const request = { PrfsnlUserId: ownId(), ProfessionType: 0, TableType: Listing.registered };
    const card = new ServerContent(view.find('.content'), view, {
      load: (signal) => loadCard(request, 'MProfUserDetails', { signal }),
      shown: (loaded) => void openOver('MFullDetails.htm', loaded),
    });
    return { start: card.open, back: () => showpage(SEARCH_HOME) };
  },
};

/** Opens the professional's own card, as users see it. */
export function GetUserViewOfYourProfile(): Promise<void> {
  return GetFullProfessionalDetails(ownId(), 0, 0, 'MProLanding');
}

function ownId(): number {
  return Number(core.m_strUserId);
}
