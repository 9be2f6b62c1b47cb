/** The start of a signed-in user: from the restored login to the first screen. */
import { isOnboarded } from '../account/onboarded.ts';
import { GetUserDetails } from '../account/userRecord.ts';
import { isFromEarlierDay } from '../core/globals.ts';
import { core, Env, isApp } from '../core/state.ts';
import { stored } from '../core/store.ts';
import { syncAllowedContacts } from '../device/contacts.ts';
import { GetProfsConnectedCount } from '../discovery/professionalsCount.ts';
import { HOME } from '../shell/navigation.ts';
import { showpage } from '../shell/screens.ts';
import { cmn_OnMessageRecieved } from './push.ts';

export async function startSignedIn(): Promise<void> {
  if (core.m_nEnv === Env.AndroidApp) syncAllowedContacts();
  if (core.m_nEnv === Env.IosApp) fnGetDateTime(true);
  cmn_OnMessageRecieved();
  GetProfsConnectedCount();
  // Without this module the profession of the last run stays.
  const professions = await import('../places/professions.ts').catch(() => undefined);
  await professions?.GetUserProfessionType();
  // The reply may have ended the session; the intro is then opening.
  if (core.m_nLoginTrkId > 0) await PreparePageNavigation();
}

async function PreparePageNavigation(): Promise<void> {
  core.m_nIsProfession = Number.parseInt(stored.read('nIsProfession') ?? '', 10) > 0 ? 1 : 0;
  if (!isApp()) return showpage(HOME);
  const isReady = await isOnboarded();
  await showpage(isReady ? HOME : 'MUserValidation.htm');
  if (isReady) fnGetDateTime(false);
}

/** The daily refresh of the phone book and the user's record. */
export async function fnGetDateTime(force: boolean): Promise<void> {
  if (!force && !isFromEarlierDay(stored.read('WXLSyncDate'))) return;
  await Promise.all([syncAllowedContacts(), GetUserDetails()]);
}
