/**
 * Who may see a post. The poster's phone book decides, never the reader's: anybody can add a number to their own. A
 * friend whom the poster has hidden doesn't count.
 */
import { Audience } from '../../src/api/classifieds.ts';
import type { Db } from '../database.ts';

/** The SQL condition under which the user `@userId` may see a row of `posts`. For one user and many posts. */
export const MAY_SEE_POST = `(
  posts.audience = ${Audience.everyone} OR posts.userId = @userId
  OR posts.userId IN (SELECT userId FROM visibleFriends WHERE friendId = @userId)
  OR (posts.audience = ${Audience.friendsOfFriends} AND posts.userId IN (
    SELECT userId FROM friendsOfFriends WHERE friendId = @userId
  ))
)`;

/** The same rule for one post and many users: it walks the poster's network once, not each user's. */
export function inAudience(db: Db, post: { posterId: number; audience: number }, users: number[]): number[] {
  if (post.audience === Audience.everyone) return users;
  const readers = db.prepare<[object], number>(
    `SELECT @posterId UNION SELECT friendId FROM visibleFriends WHERE userId = @posterId
     UNION SELECT friendId FROM friendsOfFriends WHERE userId = @posterId AND @audience = ${Audience.friendsOfFriends}`,
  );
  const audience = new Set(readers.pluck().all(post));
  return users.filter((userId) => audience.has(userId));
}
