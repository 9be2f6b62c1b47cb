/** The user's own record: fetched at sign-in and after every save that changes it. */

import { type BusinessLocationRow, GetUserDetails_21, type UserDetailsRow } from '../../api/account.ts';
import type { KeywordItem } from '../../api/discovery.ts';
import type { ProfessionRow } from '../../api/places.ts';
import { type CallOptions, callServer } from '../../core/server.ts';
import { checkMobileRegExpr } from '../../core/text.ts';
import { ownRecord, storeFacts } from '../../core/user.ts';
import { expectDeletion } from '../afterDeletion.ts';
import { account } from '../state.ts';
import { friendsCountSignal, GetPplUsersAndFrndsCountInfo } from './counts.ts';

export interface FetchedRecord {
  user: UserDetailsRow;
  /** The name of the user's profession; none for a plain user. */
  profession: string | undefined;
  keywords: KeywordItem[];
  /** The main address: a professional's business, or a plain user's home. */
  address: BusinessLocationRow | undefined;
  /** All professions there are. */
  professions: ProfessionRow[];
}

/** How many saves have changed the record. */
let changes = 0;

/** Fetches the record and stores it; undefined if it didn't arrive. */
export async function fetchUserRecord(options?: CallOptions): Promise<FetchedRecord | undefined> {
  const before = changes;
  const counted = friendsCountSignal();
  const reply = await callServer(GetUserDetails_21, { IsNewApk: 1 }, options);
  // A late reply may be older than what was saved meanwhile.
  if (reply && before !== changes) return fetchUserRecord(options);
  const [user] = reply?.record.Table ?? [];
  if (!reply || !user) return undefined;
  // The record shows that a deletion confirmed in an earlier run failed. One of this run may still go through.
  if (!account.isDeletionConfirmed) expectDeletion(false);
  // The friends may have been counted again meanwhile.
  const { FC, FAFC } = (counted.aborted && ownRecord()) || user;
  storeRecord({ ...user, FC, FAFC });
  const { Table1, Table2, Table3 } = reply.record;
  return {
    user,
    profession: Table1[0]?.PNAME,
    keywords: Table2,
    address: Table3.find(({ ULI }) => ULI > 0),
    professions: reply.professions.filter(({ PN }) => PN),
  };
}

/** Where the server has no name, e-mail address or usable number, the keys keep theirs. */
function storeRecord(user: UserDetailsRow): void {
  const { N, E, M, UT } = user;
  storeFacts({ UT, ...(N && { N }), ...(E && { E }), ...(checkMobileRegExpr(M) && { M }) }, user);
}

/** Applies a saved change to the stored record, since fetching it again, as the next hub does, can fail. */
export function changeOwnRecord(saved: Partial<UserDetailsRow>): void {
  changes += 1;
  storeFacts(saved);
  account.m_isGetUserDetailsCalled = 0;
}

/** Fetches the record and the counts. */
export async function loadUser(options?: CallOptions): Promise<FetchedRecord | undefined> {
  GetPplUsersAndFrndsCountInfo();
  const record = await fetchUserRecord(options);
  if (record) account.m_isGetUserDetailsCalled = 1;
  return record;
}

/** The same once per run, until a save changes the record. Undefined if that was done before, or failed. */
export async function loadUserOnce(options?: CallOptions): Promise<FetchedRecord | undefined> {
  return account.m_isGetUserDetailsCalled ? undefined : loadUser(options);
}
