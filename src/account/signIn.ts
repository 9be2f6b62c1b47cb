/** From an accepted code into the app. */
import type { ActivationReply } from '../api/account.ts';
import { perform } from '../core/operations.ts';
import { core } from '../core/state.ts';
import { stored } from '../core/store.ts';
import { ownRecord } from '../core/user.ts';
import { forgetUser } from '../core/userState.ts';
import { callgetstrFCMTokenNo } from '../shell/pushToken.ts';
import { showpage } from '../shell/screens.ts';
import { isOnboarded } from './onboarded.ts';
import { account } from './state.ts';
import { GetUserDetails } from './userRecord.ts';

/** Signs the user in whom the reply names, and opens the first screen. False when it names no login. */
export async function signIn([, , login, , , profession]: ActivationReply): Promise<boolean> {
  const id = Number(login);
  if (!(id > 0)) return false;
  if (!ownRecord()) forgetUser();
  account.codeRequest = undefined;
  core.m_nLoginTrkId = id;
  stored.write('WxLoginTrkId', String(id));
  core.m_nIsProfession = Number.parseInt(profession ?? '', 10) || 0;
  stored.write('nIsProfession', String(core.m_nIsProfession));
  callgetstrFCMTokenNo();

  await GetUserDetails();
  // The answer may have ended the session; the intro is then on its way.
  if (core.m_nLoginTrkId > 0) await openFirstScreen();
  return true;
}

async function openFirstScreen(): Promise<void> {
  if (core.m_nIsProfession <= 0) await showpage('MUTOP.htm');
  else if (await isOnboarded()) await perform('ValidateProfUserDetailsPage');
  else await showpage('MUserValidation.htm');
}
