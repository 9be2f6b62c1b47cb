/**
 * Stores phone numbers and derives friendship from them through three stacked views. A contact
 * therefore becomes a friend once a user with that mobile is registered, with no row to update,
 * and only for the book's owner. The last view excludes people by friends, not visibleFriends, so
 * a hidden friend doesn't return as a friend's friend.
 */
export const tables = `
-- The phone book as it was last sent. Friends are the registered users in it.
CREATE TABLE contacts (
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  mobile TEXT NOT NULL,
  name TEXT NOT NULL,
  hidden INTEGER NOT NULL DEFAULT 0,
  PRIMARY KEY (userId, mobile)
) STRICT, WITHOUT ROWID;
CREATE INDEX contactsByMobile ON contacts (mobile);
CREATE VIEW friends AS
  SELECT contacts.userId, users.id AS friendId, contacts.hidden
  FROM contacts JOIN users ON users.mobile = contacts.mobile
  WHERE users.registered = 1 AND users.id <> contacts.userId;
-- A hidden friend is in no list or count of the user's friends, and nobody is known through them.
CREATE VIEW visibleFriends AS SELECT userId, friendId FROM friends WHERE hidden = 0;
-- Friends of the user's friends who are neither the user nor friends already.
-- Filter it by a bound id: joined to another table's column, it is computed for every user first.
CREATE VIEW friendsOfFriends AS
  SELECT DISTINCT near.userId, far.friendId
  FROM visibleFriends AS near JOIN visibleFriends AS far ON far.userId = near.friendId
  WHERE far.friendId <> near.userId AND NOT EXISTS (
    SELECT 1 FROM friends WHERE friends.userId = near.userId AND friends.friendId = far.friendId
  );
`;
