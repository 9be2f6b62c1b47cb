/**
 * Who may see a post. The poster's phone book decides, never the reader's: anybody can add a number to their own. A
 * friend whom the poster has hidden doesn't count.
 */
import { Audience } from '../../src/api/classifieds.ts';
import type { Db } from '../database.ts';

/** The users who have the user `@userId` as a friend. */
const KNOWS_USER = 'SELECT userId FROM visibleFriends WHERE friendId = @userId';

/** The SQL condition under which the user `@userId` may see a row of `posts`. For one user and many posts. */
export const MAY_SEE_POST = `(
  posts.audience = ${Audience.everyone} OR posts.userId = @userId OR posts.userId IN (${KNOWS_USER})
  OR (posts.audience = ${Audience.friendsOfFriends} AND posts.userId IN (
    SELECT userId FROM visibleFriends WHERE friendId IN (${KNOWS_USER})
  ))
)`;

/** The same rule for one post and many users: it walks the poster's network once, not each user's. */
export function inAudience(db: Db, post: { posterId: number; audience: number }, users: number[]): number[] {
  if (post.audience === Audience.everyone) return users;
  const readers = db.prepare<[object], number>(
    `WITH near AS (SELECT friendId FROM visibleFriends WHERE userId = @posterId)
     SELECT @posterId UNION SELECT friendId FROM near
     UNION SELECT friendId FROM visibleFriends WHERE @audience = ${Audience.friendsOfFriends} AND userId IN near`,
  );
  const audience = new Set(readers.pluck().all(post));
  return users.filter((userId) => audience.has(userId));
}
