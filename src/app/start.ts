/** The start of a signed-in user: from the restored login to the first screen. */
import './index.ts';
import { isOnboarded } from '../account/onboarding/isOnboarded.ts';
import { fetchUserRecord } from '../account/user/record.ts';
import { isFromEarlierDay, serverTimeKnown } from '../core/globals.ts';
import { watchLogin } from '../core/session.ts';
import { core, Env, isApp, phone } from '../core/state.ts';
import { stored } from '../core/store.ts';
import { syncAllowedContacts } from '../device/contacts.ts';
import { cmn_checkAvailability } from '../device/permissions.ts';
import { GetProfsConnectedCount } from '../discovery/professionalsCount.ts';
import { GetUserTovisCount } from '../discovery/searchHome/counts.ts';
import { HOME } from '../shell/navigation.ts';
import { showpage } from '../shell/screens.ts';
import { reportedUser } from '../shell/visits.ts';
import { cmn_OnMessageRecieved } from './push.ts';

export async function startSignedIn(): Promise<void> {
  refreshAtStart();
  phone.device?.analytics?.start(reportedUser(), watchLogin());
  cmn_OnMessageRecieved();
  GetProfsConnectedCount();
  // Without this module the profession of the last run stays.
  const professions = await import('../places/professions.ts').catch(() => undefined);
  await professions?.GetUserProfessionType();
  // The reply may have ended the session; the intro is then opening.
  if (core.m_nLoginTrkId > 0) await PreparePageNavigation();
}

/** Opens the first screen. */
async function PreparePageNavigation(): Promise<void> {
  if (!isApp()) return showpage(HOME);
  const isReady = await isOnboarded();
  await showpage(isReady ? HOME : 'MUserValidation.htm');
  if (isReady) refreshDaily();
}

/** iOS refreshes at every start, Android only once it may read the phone book. */
async function refreshAtStart(): Promise<void> {
  if (core.m_nEnv === Env.IosApp || (await cmn_checkAvailability('contacts', { silently: true })))
    fnGetDateTime();
}

/** Waits for the server's date, which may arrive after the first screen. */
async function refreshDaily(): Promise<void> {
  await serverTimeKnown;
  if (isFromEarlierDay(stored.read('WXLSyncDate'))) fnGetDateTime();
}

/** Refreshes the phone book, the user's record and the number of professionals known through friends. */
function fnGetDateTime(): void {
  if (core.m_nLoginTrkId <= 0) return;
  syncAllowedContacts();
  // The first screen needs nothing of it.
  fetchUserRecord({ overlay: false });
  GetUserTovisCount();
}
