/** Who is signed in, and how a session ends. */

import { NO_SESSION } from '../api/method.ts';
import { whole } from '../api/replies.ts';
import { openDialogs } from './dialogs.ts';
import { perform } from './operations.ts';
import { core } from './state.ts';
import { type StoredKey, stored, storedForRun } from './store.ts';

/** The login kept from an earlier run; 0 when there is none. */
export function EvaluateAndGetLgnTrkId(): number {
  return whole.read(stored.read('WxLoginTrkId'));
}

/** Whether someone is signed in. If not, opens the intro. */
export function ValidateLoginTrkId(): boolean {
  if (core.m_nLoginTrkId > 0) return true;
  RedirectToLgnPgToReLgn();
  return false;
}

/** Returns a test for whether the login has ended or changed since this call. */
export function watchLogin(): () => boolean {
  const login = core.m_nLoginTrkId;
  return () => core.m_nLoginTrkId !== login;
}

/** Whether the server still accepts the login, by a reply's second slot. If not, ends the session. */
export function ValidateSession(slot: unknown): boolean {
  if (typeof slot !== 'string' || slot.toLowerCase() !== NO_SESSION) return true;
  endSession();
  return false;
}

/** Call it when the server knows the login no longer. */
export function endSession(): void {
  core.m_nLoginTrkId = 0;
  stored.write('WxLoginTrkId', '0');
  RedirectToLgnPgToReLgn();
}

/** Fires "end" when a session ends, before the intro opens. */
export const session = new EventTarget();

/** Clears what belongs to the login and opens the intro. */
function RedirectToLgnPgToReLgn(): void {
  storedForRun.write('DRSSNEXPRD', '1');
  DisposeLclStorageVals();
  session.dispatchEvent(new Event('end'));
  for (const dialog of openDialogs()) if (dialog.id !== 'divSwitchOffline') dialog.close();
  perform('showpage', 'MLaunch.htm');
}

/** What each key holds once nobody is signed in. Places and the user's record stay, for the next sign-in. */
const signedOut: Partial<Record<StoredKey, string>> = {
  LMWXMSMSInfoDS: '',
  LSF: '0',
  LUM: '',
  PTYPE: '',
  nIsProfession: '',
  PRClientDate: '',
  Email: '',
  UName: '',
  nIsFlotDivClosed: '0',
  TovisConnectCount: '0',
  EPImagePath: '',
  WXSIGNOUT: 'false',
  REGMOB: '',
  WXUID: '',
  NLForTovisDate: '',
  DirectProfCount: '0',
  NLForProfDate: '',
  PRBClientDate: '',
  ProfDtlsPageDate: '',
  objServerInfo: '',
  QAEMapLctnInfo: '',
  WXLSyncCntcts: '',
  WXLSyncDate: '',
  WXLSyncedCntctsDS: '',
};

function DisposeLclStorageVals(): void {
  for (const [key, value] of Object.entries(signedOut)) stored.write(key as StoredKey, value);
}
