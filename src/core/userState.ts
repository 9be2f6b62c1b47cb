/** What belongs to one user, and is gone before another one of the same phone is let in. */
import { type StoredKey, stored } from './store.ts';

const states = new Map<object, object>();

/** A folder's state for this run, given with its defaults. Another user's sign-in brings them back, but for some. */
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
