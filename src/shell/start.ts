/** From a passed version gate to the first screen. */
import { perform, registerLazily } from '../core/operations.ts';
import { EvaluateAndGetLgnTrkId, ValidateLoginTrkId } from '../core/session.ts';
import { core, Env, isApp } from '../core/state.ts';
import { readStored, stored, storedForRun } from '../core/store.ts';
import { ownRecord } from '../core/user.ts';
import { HOME } from './navigation.ts';
import { prepare, showpage } from './screens.ts';

/** Fetches the home screen while the server is asked whether this version may run. */
export function prepareFirstScreen(): void {
  if (EvaluateAndGetLgnTrkId() > 0) prepare(HOME);
}

/** The header step: who was signed in last. */
export function AssignConCallBackForHdr(): void {
  core.m_strUserId = storedForRun.read('WXUID') || stored.read('WXUID') || '';
  if (core.m_nEnv === Env.AndroidApp) perform('syncAllowedContacts');
}

/** Restores the login and opens the first screen; without a login that is the intro. */
export async function WXM_ManagePageLoad(): Promise<void> {
  core.m_nLoginTrkId = EvaluateAndGetLgnTrkId();
  if (!ValidateLoginTrkId()) return;
  if (core.m_nEnv === Env.IosApp) perform('fnGetDateTime', true);
  if (isApp()) perform('cmn_OnMessageRecieved');
  await perform('GetUserProfessionType');
  // The answer may have ended the session; the intro is then on its way.
  if (core.m_nLoginTrkId > 0) await PreparePageNavigation();
}

async function PreparePageNavigation(): Promise<void> {
  core.m_nIsProfession = Number.parseInt(stored.read('nIsProfession') ?? '', 10) > 0 ? 1 : 0;
  if (!isApp()) return showpage(HOME);
  const isReady = await isOnboarded();
  await showpage(isReady ? HOME : 'MUserValidation.htm');
  if (isReady) perform('fnGetDateTime', false);
}

/**
 * Whether the app knows who the user is and where to look for professionals. Nothing is asked here: a position that
 * isn't allowed yet counts as missing.
 */
export async function isOnboarded(): Promise<boolean> {
  if (!cmn_IsUserNameAndLctnExists()) return false;
  if (readStored('MapLctnInfo')) return true;
  const isLocated = await perform('cmn_checkAvailability', 'location', { silently: true });
  if (isLocated) perform('choosePlace', 'position', 'background');
  return isLocated ?? false;
}

/** Whether the user who is signed in has given a name and a home location. */
export function cmn_IsUserNameAndLctnExists(): boolean {
  const user = ownRecord();
  return Boolean(user?.N && Number(user.ISL));
}

declare module '../core/operations.ts' {
  interface Operations
    extends Pick<typeof import('./push.ts'), 'callgetstrFCMTokenNo' | 'cmn_OnMessageRecieved'> {}
}
registerLazily(['callgetstrFCMTokenNo', 'cmn_OnMessageRecieved'], () => import('./push.ts'));
