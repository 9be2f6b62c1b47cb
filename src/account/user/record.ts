/** The user's own record: fetched at sign-in and after every save that changes it. */

import {
  GetUserDetails_21,
  type UserDetailsReply,
  type UserDetailsRow,
  type UserRecord,
} from '../../api/account.ts';
import { type CallOptions, callServer, recordsIn } from '../../core/server.ts';
import { parseJson, stored } from '../../core/store.ts';
import { checkMobileRegExpr } from '../../core/text.ts';
import { keepProfession, mergeIntoOwnRecord } from '../../core/user.ts';
import { numberOf, textOf } from '../../core/values.ts';
import { SEARCH_HOME } from '../../shell/navigation.ts';
import { showpage } from '../../shell/screens.ts';
import { shell } from '../../shell/state.ts';
import { account } from '../state.ts';
import { GetPplUsersAndFrndsCountInfo } from './counts.ts';

export type FetchedRecord = UserRecord & { professions: UserDetailsReply[2] };

/** How many saves have changed the record. */
let changes = 0;

/** Fetches the record and stores it; undefined if it didn't arrive. */
export async function fetchUserRecord(options: CallOptions): Promise<FetchedRecord | undefined> {
  const before = changes;
  const reply = await callServer(GetUserDetails_21, { IsNewApk: 1 }, options);
  // A late reply may be older than what was saved meanwhile.
  if (reply && before !== changes) return fetchUserRecord(options);
  const record = parseJson<UserRecord>(reply?.[3]);
  const Table = recordsIn(record?.Table);
  if (!record || Table.length === 0) {
    account.m_isGetUserDetailsCalled = 0;
    return undefined;
  }
  SuccessGetUserDetails(Table);
  return { ...record, Table, professions: reply?.[2] };
}

/** Applies a saved change to the stored record, since fetching it again, as the next hub does, can fail. */
export function changeOwnRecord(saved: Partial<UserDetailsRow>): void {
  changes += 1;
  if (saved.N) stored.write('UName', saved.N);
  mergeIntoOwnRecord(saved);
  account.m_isGetUserDetailsCalled = 0;
}

/** True if the record arrived and the user may go on. If it lacks what the current screen needs, opens the onboarding. */
export async function GetUserDetails(signal?: AbortSignal): Promise<boolean> {
  const page = shell.m_strCurrPage;
  const record = await fetchUserRecord({ signal });
  if (!record) return false;
  // A late reply must not close a screen that didn't ask for it.
  if (page !== shell.m_strCurrPage || !isIncomplete(record)) return true;
  await showpage('MUserValidation.htm');
  return false;
}

/** Fetches the record and the counts once per run. False if that was done before, or failed. */
export async function loadUserOnce(signal?: AbortSignal): Promise<boolean> {
  if (account.m_isGetUserDetailsCalled) return false;
  account.m_isGetUserDetailsCalled = 1;
  GetPplUsersAndFrndsCountInfo();
  return GetUserDetails(signal);
}

/** Stores a record that has arrived. */
function SuccessGetUserDetails(Table: UserRecord['Table']): void {
  const [user] = Table;
  if (textOf(user?.N)) stored.write('UName', textOf(user?.N));
  if (textOf(user?.E)) stored.write('Email', textOf(user?.E));
  // The number may have been changed on another phone, or by a request whose reply got lost.
  if (checkMobileRegExpr(textOf(user?.M))) stored.write('REGMOB', textOf(user?.M));
  stored.write('TotalUserInfo', JSON.stringify(Table));
  keepProfession(numberOf(user?.UT));
}

function isIncomplete({ Table, Table3 }: UserRecord): boolean {
  const hasName = Boolean(Table[0]?.N);
  if (shell.m_strCurrPage === 'MUTOP.htm') return !hasName || !Table3?.[0]?.ULI;
  return shell.m_strCurrPage === SEARCH_HOME && !hasName;
}
