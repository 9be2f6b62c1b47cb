/**
 * Defines the tables for users, their keywords, vouchers and logins, and keeps the user totals up
 * to date. `count` writes the SQL that adds one user to the single row of `userCounts` or takes
 * one away, and the triggers on `users` run it. A change takes the old row away and adds the new
 * one: when a registered user gets a profession, `registered` goes down and up by 1, while
 * `professionals` goes down by 0 and up by 1. The brackets around IS NOT NULL make it a 1 or 0
 * before it is added.
 */
const count = (sign: '+' | '-', user: 'new' | 'old') => `
  UPDATE userCounts SET registered = registered ${sign} ${user}.registered,
    professionals = professionals ${sign} (${user}.professionId IS NOT NULL);`;

/**
 * The row of zeros in `userCounts` must exist before the first user is added: the triggers only
 * update, so without it they would count nothing.
 */
export const tables = `
-- A professional who was only listed by somebody else is a user who has not registered yet.
CREATE TABLE users (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  mobile TEXT NOT NULL UNIQUE,
  registered INTEGER NOT NULL DEFAULT 0,
  name TEXT NOT NULL DEFAULT '',
  email TEXT NOT NULL DEFAULT '',
  gender TEXT NOT NULL DEFAULT '',
  about TEXT NOT NULL DEFAULT '',
  picture TEXT NOT NULL DEFAULT '',
  hasOriginal INTEGER AS (picture <> ''), -- whether a full-size copy of the picture exists
  professionId INTEGER REFERENCES professions, -- none for a plain user
  professionName TEXT NOT NULL DEFAULT '', -- as the professional typed it
  createdAt INTEGER NOT NULL
) STRICT;
CREATE INDEX usersByProfession ON users (professionId, name);

-- One row. The home screens show these figures, and counting would read every user.
CREATE TABLE userCounts (registered INTEGER NOT NULL, professionals INTEGER NOT NULL) STRICT;
INSERT INTO userCounts VALUES (0, 0);
CREATE TRIGGER countNewUser AFTER INSERT ON users BEGIN ${count('+', 'new')} END;
CREATE TRIGGER countDeletedUser AFTER DELETE ON users BEGIN ${count('-', 'old')} END;
CREATE TRIGGER countChangedUser AFTER UPDATE OF registered, professionId ON users
BEGIN ${count('-', 'old')} ${count('+', 'new')} END;
CREATE TABLE userKeywords (
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  keywordId INTEGER NOT NULL REFERENCES keywords,
  position INTEGER NOT NULL DEFAULT 0, -- the order in which they were picked
  PRIMARY KEY (userId, keywordId)
) STRICT, WITHOUT ROWID;
CREATE INDEX usersByKeyword ON userKeywords (keywordId);

-- The professionals who are owed a welcome voucher.
CREATE TABLE giftVouchers (
  userId INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE,
  createdAt INTEGER NOT NULL
) STRICT;

-- Only the hash of a login id is stored.
CREATE TABLE logins (
  hash TEXT PRIMARY KEY,
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  createdAt INTEGER NOT NULL
) STRICT;
CREATE INDEX loginsByUser ON logins (userId);
`;
