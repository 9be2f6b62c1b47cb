/**
 * The notices that no preference turns off: a friend joins, somebody reviews or recommends a professional, and each
 * week the professionals whom friends have newly recommended.
 */

import { html } from '../../src/core/markup.ts';
import { isRegistered } from '../account/users.ts';
import type { Call, Context } from '../method.ts';
import { DAY } from '../seeding/seeder.ts';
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

const WEEK = 7 * DAY;

interface News {
  /** Whom to tell. */
  to: number;
  /** The latest of the new connections. */
  professionalId: number;
  count: number;
}

/**
 * A professional is new when the first friend recommends them, unless the user knows them directly. With `max`, SQLite
 * takes the ungrouped column from the same row.
 */
const NEW_CONNECTIONS = `
  WITH known AS (
    SELECT friendship.userId, professionalId, min(recommendedAt) AS since
    FROM connections JOIN visibleFriends AS friendship ON friendId = connections.userId
    WHERE recommended = 1
      AND professionalId IN (SELECT professionalId FROM connections WHERE recommendedAt >= @toldAt)
    GROUP BY friendship.userId, professionalId HAVING since >= @toldAt
  )
  SELECT userId AS "to", professionalId, max(since), count(*) AS count
  FROM known JOIN users ON users.id = professionalId
  WHERE professionId IS NOT NULL AND professionalId <> userId AND NOT EXISTS (
    SELECT 1 FROM connections AS own WHERE own.userId = known.userId AND own.professionalId = users.id
  )
  GROUP BY userId`;

/** Tells each user, once a week, of the professionals who are newly connected to them through friends. */
export function announceNewConnections(context: Context): void {
  const { db, now } = context;
  const toldAt = db.prepare('SELECT toldAt FROM connectionNews').pluck().get() as number;
  if (now.getTime() < toldAt + WEEK) return;
  db.prepare('UPDATE connectionNews SET toldAt = ?').run(now.getTime());
  for (const { to, professionalId, count } of db.prepare<[object], News>(NEW_CONNECTIONS).all({ toldAt })) {
    const latest = profileLink(professionalId, nameOf(db, professionalId));
    const markup = html`<b>New connections: ${count}</b><br>${latest} is now connected to you through friends${count > 1 && ', among others'}.`;
    sendNotice(context, { to, mentions: professionalId, markup });
  }
}
