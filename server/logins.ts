/** Logins: the only proof of who is calling. The database stores only their hashes. */
import { createHash, randomInt } from 'node:crypto';
import type { Db } from './database.ts';

const HALF = 2 ** 26;

/** A new login id, a number that the app can hold exactly. */
export function createLogin(db: Db, userId: number, now: Date): number {
  const id = randomInt(1, HALF) * HALF + randomInt(HALF);
  db.prepare('INSERT INTO logins VALUES (?, ?, ?)').run(fingerprint(id), userId, now.getTime());
  return id;
}

export function ownsLogin(db: Db, userId: number, login: number): boolean {
  const query = db.prepare('SELECT 1 FROM logins WHERE hash = ? AND userId = ?');
  return query.get(fingerprint(login), userId) !== undefined;
}

function fingerprint(login: number): string {
  return createHash('sha256').update(String(login)).digest('hex');
}
