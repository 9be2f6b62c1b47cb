/** What many subsystems ask about a user. */
import type { Db } from '../database.ts';

export function isProfessional(db: Db, id: number): boolean {
  return db.prepare('SELECT 1 FROM users WHERE id = ? AND professionId IS NOT NULL').get(id) !== undefined;
}

/** False for a professional who was only listed by somebody else, and so has no inbox. */
export function isRegistered(db: Db, id: number): boolean {
  return db.prepare('SELECT registered FROM users WHERE id = ?').pluck().get(id) === 1;
}

/** Empty until the user has given one. */
export function storedName(db: Db, id: number): string {
  return db.prepare<[number], string>('SELECT name FROM users WHERE id = ?').pluck().get(id) ?? '';
}

export function isMobileNumber(text: string): boolean {
  return /^[6-9]\d{9}$/.test(text);
}

export function userCount(db: Db, of: 'registered' | 'professionals'): number {
  return db.prepare(`SELECT ${of} FROM userCounts`).pluck().get() as number;
}
