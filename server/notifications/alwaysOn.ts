/** The notices that no preference turns off: a friend joins, somebody reviews or recommends a professional. */

import { html } from '../../src/core/markup.ts';
import { isRegistered } from '../account/users.ts';
import type { Call, Context } from '../method.ts';
import { nameOf, profileLink, sendNotice } from './notices.ts';

/** A new user has no name yet, so each friend reads the one from their own phone book. */
export function announceJoining(userId: number, context: Context): void {
  const friends = context.db.prepare<[number], { to: number; name: string }>(
    `SELECT userId AS "to", contacts.name FROM contacts JOIN users USING (mobile)
     WHERE users.id = ? AND userId <> users.id AND NOT hidden`,
  );
  for (const { to, name } of friends.all(userId)) {
    sendNotice(context, { to, from: userId, markup: html`Your friend ${name} has joined Kovira.` });
  }
}

/** Tells the professional and the reviewer's friends of the caller's first review. */
export function announceReview(professionalId: number, call: Call): void {
  const { db, userId: from } = call;
  if (professionalId === from) return;
  const reviewer = nameOf(db, from);
  if (isRegistered(db, professionalId)) {
    sendNotice(call, { to: professionalId, from, markup: html`${reviewer} reviewed you.` });
  }
  const markup = html`${reviewer} reviewed ${profileLink(professionalId, nameOf(db, professionalId))}.`;
  const friends = db.prepare<[number, number], number>(
    'SELECT userId FROM visibleFriends WHERE friendId = ? AND userId <> ?',
  );
  for (const to of friends.pluck().all(from, professionalId)) {
    sendNotice(call, { to, from, mentions: professionalId, markup });
  }
}

/** Not repeated while the first notice is in the inbox, however often the caller flips the switch. */
export function announceRecommendation(to: number, call: Call): void {
  const { db, userId: from } = call;
  const markup = html`${nameOf(db, from)} recommends you.`;
  const told = db.prepare('SELECT 1 FROM notices WHERE userId = ? AND senderId = ? AND text = ?');
  if (to !== from && isRegistered(db, to) && !told.get(to, from, markup.text)) {
    sendNotice(call, { to, from, markup });
  }
}
