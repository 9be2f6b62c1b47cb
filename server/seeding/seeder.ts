/** Fills a new database with the sample town, the same every time. */
import { createHash } from 'node:crypto';
import { SAMPLE_ACCOUNTS } from '../../samples/accounts.ts';
import { type Db, insert, type Row } from '../database.ts';
import type { Subsystem } from '../subsystem.ts';
import { type Chance, chance } from './chance.ts';

export const DAY = 24 * 60 * 60 * 1000;

export interface SampleUser {
  readonly id: number;
  readonly mobile: string;
  readonly name: string;
  /** 0 for a professional who was only listed by others. */
  readonly registered: number;
  readonly professionId: number | null;
}

/** What a subsystem seeds with. The functions that return users need `seedAfter: [account]`. */
export interface Seeder {
  readonly db: Db;
  readonly now: Date;
  /** The subsystem's own random stream: its draws don't change the data of others. */
  readonly pick: Chance;
  insert(table: string, row: Row): number;
  /** A random time within the last days, in milliseconds. */
  daysAgo(most: number): number;
  /** All users except the sample accounts, which get their data on purpose and not at random. */
  townspeople(): SampleUser[];
  sampleAccount(name: keyof typeof SAMPLE_ACCOUNTS): SampleUser;
  userWithMobile(mobile: string): SampleUser;
}

export function seedAll(db: Db, subsystems: Readonly<Record<string, Subsystem>>, now: Date): void {
  const waiting = new Map(Object.entries(subsystems).map(([name, subsystem]) => [subsystem, name]));
  const seed = (subsystem: Subsystem) => {
    const name = waiting.get(subsystem);
    if (name === undefined) return;
    waiting.delete(subsystem);
    subsystem.seedAfter?.forEach(seed);
    subsystem.seed?.(seeder(db, name, now));
  };
  Object.values(subsystems).forEach(seed);
}

const USERS = 'SELECT id, mobile, name, registered, professionId FROM users';

function seeder(db: Db, name: string, now: Date): Seeder {
  const pick = chance(createHash('sha256').update(name).digest().readInt32BE());
  const accounts: string[] = Object.values(SAMPLE_ACCOUNTS).map(({ mobile }) => mobile);
  const userWithMobile = (mobile: string) => {
    const user = db.prepare<[string], SampleUser>(`${USERS} WHERE mobile = ?`).get(mobile);
    if (!user) throw new Error(`${name} is seeded before the user ${mobile} exists`);
    return user;
  };
  return {
    db,
    now,
    pick,
    insert: (table, row) => insert(db, table, row),
    daysAgo: (most) => Math.round(now.getTime() - pick.next() * most * DAY),
    townspeople: () =>
      db
        .prepare<[], SampleUser>(`${USERS} ORDER BY id`)
        .all()
        .filter(({ mobile }) => !accounts.includes(mobile)),
    sampleAccount: (account) => userWithMobile(SAMPLE_ACCOUNTS[account].mobile),
    userWithMobile,
  };
}
