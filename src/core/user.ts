/** The user who is signed in. */
import type { UserDetailsRow } from '../api/account.ts';
import { readStored, stored } from './store.ts';

/** The user's stored record. One left over from another number is ignored. */
export function ownRecord(): UserDetailsRow | undefined {
  const user = readStored<UserDetailsRow[]>('TotalUserInfo')?.[0];
  return user?.M === stored.read('REGMOB') ? user : undefined;
}

/** Changes some fields of the stored record. */
export function updateOwnRecord(changes: Partial<UserDetailsRow>): void {
  const user = ownRecord();
  if (user) stored.write('TotalUserInfo', JSON.stringify([{ ...user, ...changes }]));
}
