/** State that belongs to one user and is cleared when another signs in on the same phone. */
import { type StoredKey, stored } from './store.ts';

const states = new Map<object, object>();

/** A folder's state for this run. Reset to these defaults on user change, except `lasting`. */
export function userState<State extends object>(state: State, lasting: (keyof State)[] = []): State {
  const defaults = structuredClone(state);
  for (const field of lasting) delete defaults[field];
  states.set(state, defaults);
  return state;
}

/** The record, places and counts that outlive a sign-out. */
const KEPT_FOR_RETURN: StoredKey[] = [
  'TotalUserInfo',
  'MapLctnInfo',
  'EPMapLctnInfo',
  'MapCFPLctnInfo',
  'SlctdLctnInfo',
  'WxNtfctnCount',
  'NLForProfDate',
  'KoviraTotalUsersCount',
  'KoviraFriendsCount',
  'KoviraFandFCount',
  'strPDirctCSCount',
];

export function forgetUser(): void {
  for (const key of KEPT_FOR_RETURN) stored.write(key, '');
  for (const [state, defaults] of states) Object.assign(state, structuredClone(defaults));
}
