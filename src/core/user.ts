/** The user who is signed in. */
import { USER, type UserDetailsRow } from '../api/account.ts';
import { jsonRows, whole } from '../api/replies.ts';
import { stored } from './store.ts';

const storedRecord = jsonRows(USER);

/** The keys that repeat facts of the user's record, for the requests and screens that need only those. */
const REPEATED = [
  ['UName', 'N'],
  ['Email', 'E'],
  ['REGMOB', 'M'],
  ['PTYPE', 'UT'],
  ['nIsProfession', 'UT'],
] as const;

/** The user's stored record. One left over from another number is ignored. */
export function ownRecord(): UserDetailsRow | undefined {
  const [user] = storedRecord.read(stored.read('TotalUserInfo'));
  return user?.M === stored.read('REGMOB') ? user : undefined;
}

/** Whether the user is a professional. Only the stored key says so. */
export function isProfessional(): boolean {
  return whole.read(stored.read('nIsProfession')) > 0;
}

/** Stores facts about the user, in the record and in the keys that repeat them. */
export function storeFacts(facts: Partial<UserDetailsRow>, record = ownRecord()): void {
  if (record) stored.write('TotalUserInfo', JSON.stringify([{ ...record, ...facts }]));
  for (const [key, fact] of REPEATED) {
    if (facts[fact] !== undefined) stored.write(key, String(facts[fact]));
  }
}
