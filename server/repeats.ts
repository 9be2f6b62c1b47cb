/**
 * When the reply to a save is lost, the user is told to try again. That must neither save twice nor fail because it is
 * done already. So the answer to each user's last save is kept for a while, and the same request gets it again.
 */
import { createHash } from 'node:crypto';
import { GetMyQuestionsOrAds, GetQorAdResponseDetailed } from '../src/api/classifieds.ts';
import {
  GetFreeTextNftnHistoryNew,
  GetMediaNftnHistoryNew,
  GetProCornerHistory,
} from '../src/api/clientMessages.ts';
import { SyncContactsNew } from '../src/api/device.ts';
import type { Method, Slots } from '../src/api/method.ts';
import { ManageUserNotifications } from '../src/api/notifications.ts';
import { GetUserLocationsDetailsNew } from '../src/api/places.ts';
import { GetRequestForServiceNew } from '../src/api/questions.ts';
import { GetPastRecommendersMessge } from '../src/api/recommenders.ts';
import { ManageZorDevIdNew } from '../src/api/shell.ts';
import { GetUserBlogInfoNew } from '../src/api/wall.ts';
import type { Db } from './database.ts';
import type { Call, Context } from './method.ts';

export const tables = `
CREATE TABLE lastSaves (
  userId INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE,
  requestHash TEXT NOT NULL,
  answer TEXT NOT NULL, -- as JSON
  savedAt INTEGER NOT NULL
) STRICT;
`;

const KEPT_FOR = 10 * 60_000;

/** The app sends these by itself, also between two attempts of a save. */
const BACKGROUND = [SyncContactsNew, ManageZorDevIdNew, ManageUserNotifications].map(({ name }) => name);

/**
 * Lists of what the user has sent or added. Once the last save was seen there, the same request means another one. The
 * list of clients is none of them, since it is also opened while a message to them is written.
 */
const SENT_LISTS = [
  GetMyQuestionsOrAds,
  GetQorAdResponseDetailed,
  GetPastRecommendersMessge,
  GetRequestForServiceNew,
  GetUserBlogInfoNew,
  GetUserLocationsDetailsNew,
  GetProCornerHistory,
  GetFreeTextNftnHistoryNew,
  GetMediaNftnHistoryNew,
].map(({ name }) => name);

/** Every method for signed-in users, but for those that read. They are named "Get…", and may still count a view. */
function isSave({ name, login }: Method): boolean {
  return login && !name.startsWith('Get') && !BACKGROUND.includes(name);
}

/** Runs any method, a save only once. */
export function runOnce(method: Method, call: Call, request: string, run: () => Slots): Slots {
  if (SENT_LISTS.includes(method.name)) forgetLastSave(call);
  return isSave(method) ? saveOnce(call, [method.name, request], run) : run();
}

/**
 * Runs a save, unless the caller's last one was the same request. What was refused or changed nothing, such as sending
 * a code, runs again. Call it in the save's transaction. The request includes the login, so its hash can't be guessed.
 */
export function saveOnce(
  { db, userId, now }: Call,
  request: readonly (string | Buffer)[],
  save: () => Slots,
): Slots {
  const hash = createHash('sha256');
  for (const part of request) hash.update(part);
  const requestHash = hash.digest('hex');
  const earlier = db
    .prepare<[number, string], string>('SELECT answer FROM lastSaves WHERE userId = ? AND requestHash = ?')
    .pluck()
    .get(userId, requestHash);
  if (earlier) return JSON.parse(earlier);

  const changesBefore = changes(db);
  const answer = save();
  if (answer[0] === '1' && changes(db) > changesBefore) {
    // Nothing is kept for an account that the save has deleted.
    db.prepare('REPLACE INTO lastSaves SELECT id, ?, ?, ? FROM users WHERE id = ?').run(
      requestHash,
      JSON.stringify(answer),
      now.getTime(),
      userId,
    );
  }
  return answer;
}

/** Due work, which runs before every call. The table is short, since it only holds the last minutes. */
export function forgetOldSaves({ db, now }: Context): void {
  db.prepare('DELETE FROM lastSaves WHERE savedAt <= ?').run(now.getTime() - KEPT_FOR);
}

/** Lets the next save run, even if it is the same as the last. */
export function forgetLastSave({ db, userId }: Call): void {
  db.prepare('DELETE FROM lastSaves WHERE userId = ?').run(userId);
}

function changes(db: Db): number {
  return db.prepare<[], number>('SELECT total_changes()').pluck().get() as number;
}
