/** The user who is signed in. */
import type { UserDetailsRow } from '../api/account.ts';
import { whole } from '../api/replies.ts';
import { readStored, stored } from './store.ts';

/** The user's stored record. One left over from another number is ignored. */
export function ownRecord(): UserDetailsRow | undefined {
  const user = readStored<UserDetailsRow[]>('TotalUserInfo')?.[0];
  return user?.M === stored.read('REGMOB') ? user : undefined;
}

/** Whether the user is a professional. Only the stored key says so. */
export function isProfessional(): boolean {
  return whole.read(stored.read('nIsProfession')) > 0;
}

/** Keeps the id of the user's profession, or 1 where only the fact is known; 0 for a plain user. */
export function keepProfession(id: number | string): void {
  stored.write('nIsProfession', String(whole.read(id)));
}

/** Changes some fields of the stored record. */
export function mergeIntoOwnRecord(changes: Partial<UserDetailsRow>): void {
  const user = ownRecord();
  if (user) stored.write('TotalUserInfo', JSON.stringify([{ ...user, ...changes }]));
}
