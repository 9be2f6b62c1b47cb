import { Audience } from '../../src/api/classifieds.ts';

/** The users who have the user `@userId` in their phone book, and haven't hidden them. */
const KNOWS_USER = 'SELECT userId FROM visibleFriends WHERE friendId = @userId';

/**
 * The SQL condition under which the user `@userId` may see a row of `posts`. The poster's phone book decides, never the
 * reader's: anybody can add a number to their own.
 */
export const MAY_SEE_POST = `(
  posts.audience = ${Audience.everyone} OR posts.userId = @userId OR posts.userId IN (${KNOWS_USER})
  OR (posts.audience = ${Audience.friendsOfFriends} AND posts.userId IN (
    SELECT userId FROM visibleFriends WHERE friendId IN (${KNOWS_USER})
  ))
)`;
