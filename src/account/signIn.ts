/** The sign-in, from an accepted code to the first screen. */
import type { ActivationReply } from '../api/account.ts';
import { whileHeld } from '../core/busy.ts';
import { m_strmsgAjaxError, ShowToastMessage } from '../core/dialogs.ts';
import { perform } from '../core/operations.ts';
import { core, phone } from '../core/state.ts';
import { stored } from '../core/store.ts';
import { isProfessional, ownRecord } from '../core/user.ts';
import { forgetUser } from '../core/userState.ts';
import { callgetstrFCMTokenNo } from '../shell/pushToken.ts';
import { showpage } from '../shell/screens.ts';
import { isOnboarded } from './onboarding/isOnboarded.ts';
import { account } from './state.ts';
import { fetchUserRecord } from './user/record.ts';

type Outcome = 'done' | 'noLogin' | 'noRecord';

/**
 * Signs in with the reply's login and opens the first screen. Without the user's record the app can't tell a known
 * user from a new one, so then nobody is signed in, and the same reply can be tried again.
 */
export async function signIn({ login }: ActivationReply): Promise<Outcome> {
  const id = Number(login);
  if (!(id > 0)) return 'noLogin';
  if (!ownRecord()) forgetUser();
  core.m_nLoginTrkId = id;
  // The code is used up, even if the session ends at once.
  account.codeRequest = undefined;
  if (!(await whileHeld(fetchRecordWithRetry))) {
    core.m_nLoginTrkId = 0;
    return 'noRecord';
  }
  stored.write('WxLoginTrkId', String(id));
  phone.device?.analytics?.identify(core.m_strUserId);
  await openFirstScreen();
  // Only now: Android drops a permission prompt while another is open, and the first screen may depend on one.
  callgetstrFCMTokenNo();
  return 'done';
}

async function fetchRecordWithRetry(): Promise<boolean> {
  const options = { slow: true, failText: null };
  if (await fetchUserRecord(options)) return true;
  ShowToastMessage(m_strmsgAjaxError);
  return (await fetchUserRecord(options)) !== undefined;
}

async function openFirstScreen(): Promise<void> {
  if (!isProfessional()) await showpage('MUTOP.htm');
  else if (await whileHeld(() => isOnboarded({ onlyAgain: true })))
    await perform('ValidateProfUserDetailsPage');
  else await showpage('MUserValidation.htm');
}
