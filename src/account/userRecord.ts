/** The user's own record: fetched at sign-in and after every save that changes it. */
import { GetUserDetails_21, type UserRecord } from '../api/account.ts';
import { callServer } from '../core/server.ts';
import { core } from '../core/state.ts';
import { parseJson, stored } from '../core/store.ts';
import { showpage } from '../shell/screens.ts';
import { shell } from '../shell/state.ts';
import { account } from './state.ts';
import { GetPplUsersAndFrndsCountInfo } from './userCounts.ts';

/**
 * Fetches the record and keeps it. True when it has come and the user may go on; where it lacks what the screen
 * on show needs, the onboarding opens instead.
 */
export async function GetUserDetails(signal?: AbortSignal): Promise<boolean> {
  const reply = await callServer(GetUserDetails_21, { IsNewApk: 1 }, { signal });
  const record = parseJson<UserRecord>(reply?.[3]);
  if (!record?.Table?.[0]) {
    account.m_isGetUserDetailsCalled = 0;
    return false;
  }
  SuccessGetUserDetails(record);
  if (!isIncomplete(record)) return true;
  await showpage('MUserValidation.htm');
  return false;
}

/** What whichever hub opens first in a run fetches; false when there was nothing to do or it didn't work. */
export async function loadUserOnce(signal?: AbortSignal): Promise<boolean> {
  if (account.m_isGetUserDetailsCalled) return false;
  account.m_isGetUserDetailsCalled = 1;
  GetPplUsersAndFrndsCountInfo();
  return GetUserDetails(signal);
}

function SuccessGetUserDetails({ Table }: UserRecord): void {
  const [user] = Table;
  if (user?.N) stored.write('UName', user.N);
  if (user?.E) stored.write('Email', user.E);
  stored.write('TotalUserInfo', JSON.stringify(Table));
  core.m_nIsProfession = Number(user?.UT) > 0 ? 1 : 0;
}

function isIncomplete({ Table, Table3 }: UserRecord): boolean {
  const hasName = Boolean(Table[0]?.N);
  if (shell.m_strCurrPage === 'MUTOP.htm') return !hasName || !Table3?.[0]?.ULI;
  return shell.m_strCurrPage === 'MNewLanding.htm' && !hasName;
}
