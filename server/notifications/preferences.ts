/** Notification preferences, and who wants to hear of a post or a reply. */

import {
  CATEGORY_CODES,
  GetSystemNotifications,
  ManageSystemNtfctns,
  PREFERENCES,
  type Preference,
  SAVE_FIELDS,
} from '../../src/api/preferences.ts';
import type { Db } from '../database.ts';
import { type Handler, handle } from '../method.ts';
import { METRES_AWAY } from '../places/distance.ts';

const NEARBY_METRES = 50_000;

export const preferenceMethods: Handler[] = [
  handle(GetSystemNotifications, (_request, { db, userId }) => {
    const values = PREFERENCES.map((name) => [name, Number(wants(db, userId, name))]);
    return { preferences: [Object.fromEntries(values) as Record<Preference, number>] };
  }),

  handle(ManageSystemNtfctns, (request, { db, userId }) => {
    const store = db.prepare('REPLACE INTO noticePreferences (userId, name, wanted) VALUES (?, ?, ?)');
    for (const name of PREFERENCES) {
      const value = request[SAVE_FIELDS[name]];
      if (value !== undefined) store.run(userId, name, Number(value));
    }
    return {};
  }),
];

/** Until users choose, they hear from the people they know. Strangers' posts and the calendar are opt-in. */
function wants(db: Db, userId: number, name: Preference): boolean {
  const stored = db.prepare('SELECT wanted FROM noticePreferences WHERE userId = ? AND name = ?').pluck();
  const wanted = stored.get(userId, name);
  return wanted === undefined ? !name.startsWith('NB') && name !== 'TBD' : wanted === 1;
}

export interface NewPost {
  readonly posterId: number;
  /** The category's id, 1 to 8. */
  readonly category: number;
  /** Who may see the post. Nobody else is told of it. */
  readonly audience: 'friends' | 'friendsOfFriends' | 'everyone';
  readonly latitude: number | null;
  readonly longitude: number | null;
}

/**
 * The users who want a notice about a new post, each once. Only the closest relation counts for a friend, so that
 * turning off "When a friend posts a classified" silences friends.
 */
export function usersToTellOfPost(db: Db, post: NewPost): number[] {
  const { posterId, audience } = post;
  const code = CATEGORY_CODES[post.category - 1] ?? 'OTH';
  const friends = usersWithFriend(db, posterId);
  const others = new Set([
    ...(audience === 'friends'
      ? []
      : extendedNetwork(db, posterId).filter((id) => wants(db, id, `EN${code}`))),
    ...(audience === 'everyone' ? nearbyWanting(db, `NB${code}`, post) : []),
  ]);
  for (const id of [posterId, ...friends.map((friend) => friend.id)]) others.delete(id);
  const told = friends.filter(({ id, hidden }) => !hidden && wants(db, id, 'WFPC'));
  return [...told.map(({ id }) => id), ...others];
}

export interface NewReply {
  readonly posterId: number;
  readonly replierId: number;
  /** The authors of the post's other replies. */
  readonly earlierRepliers: readonly number[];
}

/** The users who want a notice about a reply, each once: the poster and the others in the thread. */
export function usersToTellOfReply(db: Db, { posterId, replierId, earlierRepliers }: NewReply): number[] {
  return [...new Set([posterId, ...earlierRepliers])].filter(
    (id) => id !== replierId && wants(db, id, id === posterId ? 'WSRP' : 'WNPT'),
  );
}

/** The users who have this person in their phone book. */
function usersWithFriend(db: Db, friendId: number): { id: number; hidden: number }[] {
  return db
    .prepare<[number], { id: number; hidden: number }>(
      'SELECT userId AS id, hidden FROM friends WHERE friendId = ?',
    )
    .all(friendId);
}

/** The users for whom this person is a friend of a friend. */
function extendedNetwork(db: Db, personId: number): number[] {
  return db
    .prepare<[number], number>('SELECT userId FROM friendsOfFriends WHERE friendId = ?')
    .pluck()
    .all(personId);
}

function nearbyWanting(db: Db, name: Preference, { latitude, longitude }: NewPost): number[] {
  return db
    .prepare<[object], number>(
      `SELECT userId FROM noticePreferences JOIN homeAddresses USING (userId)
       WHERE name = @name AND wanted = 1 AND ${METRES_AWAY} <= ${NEARBY_METRES}`,
    )
    .pluck()
    .all({ name, latitude, longitude });
}
