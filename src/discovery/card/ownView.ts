/** Shows professionals their own card as others see it: on request, and at intervals after sign-in. */

import { GetPplUsersAndFrndsCountInfo } from '../../account/user/counts.ts';
import { core } from '../../core/state.ts';
import { stored } from '../../core/store.ts';
import markup from '../../screens/MProfUserDetails.htm?raw';
import { SEARCH_HOME } from '../../shell/navigation.ts';
import { showpage } from '../../shell/screens.ts';
import type { Screen } from '../../shell/view.ts';
import { GetFullProfessionalDetails } from './card.ts';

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

/** The empty screen under the card. */
export const ownView: Screen = {
  markup,
  open: () => ({
    start: () => openOwnCard('MProfUserDetails'),
    back: () => showpage(SEARCH_HOME),
  }),
};

/** Opens the professional's own card, as users see it. */
export function GetUserViewOfYourProfile(): Promise<void> {
  return openOwnCard('MProLanding');
}

function openOwnCard(subPage: string): Promise<void> {
  return GetFullProfessionalDetails(Number(core.m_strUserId), 0, 0, subPage);
}
