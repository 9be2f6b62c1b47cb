/** The server's data: one SQLite file, or memory when no file is given. */
import Database from 'better-sqlite3';
import { distance } from './town.ts';

/**
 * Code that takes a Db counts on what openDatabase has set up. The foreign-key setting and the SQL
 * function distance belong to the connection and aren't stored in the file, so a connection opened
 * in another way lacks the function.
 */
export type Db = Database.Database;

/** Column names read as the code's own names, so a row needs no translation. Times are milliseconds. */
const TABLES = `
CREATE TABLE professions (
  id INTEGER PRIMARY KEY,
  name TEXT NOT NULL,
  keywordsMandatory INTEGER NOT NULL DEFAULT 1
) STRICT;

-- Categories hold sub-categories, and these the keywords by which people find a professional.
CREATE TABLE categories (
  id INTEGER PRIMARY KEY,
  name TEXT NOT NULL UNIQUE
) STRICT;
CREATE TABLE subCategories (
  id INTEGER PRIMARY KEY,
  categoryId INTEGER NOT NULL REFERENCES categories,
  name TEXT NOT NULL,
  UNIQUE (categoryId, name)
) STRICT;
CREATE TABLE keywords (
  id INTEGER PRIMARY KEY,
  professionId INTEGER NOT NULL REFERENCES professions,
  subCategoryId INTEGER REFERENCES subCategories, -- none for a keyword that a professional typed
  name TEXT NOT NULL COLLATE NOCASE,
  UNIQUE (professionId, name)
) STRICT;

-- A professional who was only listed by somebody else is a user who has not registered yet.
CREATE TABLE users (
  id INTEGER PRIMARY KEY,
  mobile TEXT NOT NULL UNIQUE,
  registered INTEGER NOT NULL DEFAULT 0,
  name TEXT NOT NULL DEFAULT '',
  email TEXT NOT NULL DEFAULT '',
  gender TEXT NOT NULL DEFAULT '',
  about TEXT NOT NULL DEFAULT '',
  picture TEXT NOT NULL DEFAULT '',
  hasOriginal INTEGER NOT NULL DEFAULT 0, -- whether a full-size copy of the picture exists
  professionId INTEGER REFERENCES professions, -- none for a plain user
  professionName TEXT NOT NULL DEFAULT '', -- as the professional typed it
  createdAt INTEGER NOT NULL
) STRICT;
CREATE INDEX usersByProfession ON users (professionId);
CREATE TABLE userKeywords (
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  keywordId INTEGER NOT NULL REFERENCES keywords,
  PRIMARY KEY (userId, keywordId)
) STRICT, WITHOUT ROWID;
CREATE INDEX usersByKeyword ON userKeywords (keywordId);

-- The login id itself is known to its owner alone.
CREATE TABLE logins (
  hash TEXT PRIMARY KEY,
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  createdAt INTEGER NOT NULL
) STRICT;
CREATE TABLE deviceTokens (
  token TEXT PRIMARY KEY,
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  deviceId TEXT NOT NULL,
  environment INTEGER NOT NULL
) STRICT;

CREATE TABLE homeAddresses (
  userId INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE,
  address TEXT NOT NULL,
  area TEXT NOT NULL,
  city TEXT NOT NULL,
  state TEXT NOT NULL,
  pincode TEXT NOT NULL,
  latitude REAL,
  longitude REAL
) STRICT;

-- Shown in the order: main address first, then by id.
CREATE TABLE locations (
  id INTEGER PRIMARY KEY,
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  main INTEGER NOT NULL DEFAULT 0,
  business TEXT NOT NULL DEFAULT '',
  title TEXT NOT NULL DEFAULT '',
  address TEXT NOT NULL DEFAULT '',
  landmark TEXT NOT NULL DEFAULT '',
  area TEXT NOT NULL DEFAULT '',
  city TEXT NOT NULL DEFAULT '',
  state TEXT NOT NULL DEFAULT '',
  pincode TEXT NOT NULL DEFAULT '',
  contactNumbers TEXT NOT NULL DEFAULT '', -- separated by commas
  latitude REAL,
  longitude REAL,
  pickedPlace INTEGER NOT NULL DEFAULT 0 -- whether the place came from the position or the map
) STRICT;
CREATE INDEX locationsByUser ON locations (userId, main DESC);
CREATE UNIQUE INDEX oneMainLocation ON locations (userId) WHERE main = 1;
CREATE TABLE locationPictures (
  id INTEGER PRIMARY KEY,
  locationId INTEGER NOT NULL REFERENCES locations ON DELETE CASCADE,
  path TEXT NOT NULL,
  hasOriginal INTEGER NOT NULL DEFAULT 0
) STRICT;
CREATE INDEX picturesByLocation ON locationPictures (locationId);

-- The phone book as it was last sent. Friends are the registered users in it.
CREATE TABLE contacts (
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  mobile TEXT NOT NULL,
  name TEXT NOT NULL,
  hidden INTEGER NOT NULL DEFAULT 0,
  PRIMARY KEY (userId, mobile)
) STRICT, WITHOUT ROWID;
CREATE VIEW friends AS
  SELECT contacts.userId, users.id AS friendId, contacts.hidden
  FROM contacts JOIN users ON users.mobile = contacts.mobile
  WHERE users.registered = 1 AND users.id <> contacts.userId;
-- Friends of the user's friends who are neither the user nor friends already.
CREATE VIEW friendsOfFriends AS
  SELECT DISTINCT near.userId, far.friendId
  FROM friends AS near JOIN friends AS far ON far.userId = near.friendId
  WHERE far.friendId <> near.userId AND NOT EXISTS (
    SELECT 1 FROM friends WHERE friends.userId = near.userId AND friends.friendId = far.friendId
  );

CREATE TABLE connections (
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  professionalId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  followed INTEGER NOT NULL DEFAULT 0,
  recommended INTEGER NOT NULL DEFAULT 0,
  createdAt INTEGER NOT NULL,
  PRIMARY KEY (userId, professionalId)
) STRICT, WITHOUT ROWID;
CREATE INDEX connectionsByProfessional ON connections (professionalId, recommended);
CREATE TABLE reviews (
  id INTEGER PRIMARY KEY,
  professionalId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  rating INTEGER NOT NULL CHECK (rating BETWEEN 1 AND 5),
  text TEXT NOT NULL DEFAULT '',
  createdAt INTEGER NOT NULL,
  reply TEXT NOT NULL DEFAULT '',
  repliedAt INTEGER,
  UNIQUE (professionalId, userId)
) STRICT;
CREATE TABLE profileViews (
  id INTEGER PRIMARY KEY,
  professionalId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  viewerId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  createdAt INTEGER NOT NULL
) STRICT;
CREATE INDEX viewsByProfessional ON profileViews (professionalId);

CREATE TABLE notices (
  id INTEGER PRIMARY KEY,
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  senderId INTEGER REFERENCES users ON DELETE SET NULL, -- none for a notice of Kovira itself
  audio INTEGER NOT NULL DEFAULT 0, -- whether the text is the address of a recording
  text TEXT NOT NULL,
  read INTEGER NOT NULL DEFAULT 0,
  createdAt INTEGER NOT NULL
) STRICT;
CREATE INDEX noticesByUser ON notices (userId);
CREATE TABLE reports (
  id INTEGER PRIMARY KEY,
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  professionalId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  wrong TEXT NOT NULL, -- what is wrong, such as "name, address"
  remarks TEXT NOT NULL,
  createdAt INTEGER NOT NULL
) STRICT;
CREATE TABLE visits (
  id INTEGER PRIMARY KEY,
  userId INTEGER, -- none before the sign-in
  page TEXT NOT NULL,
  subPage TEXT NOT NULL,
  userAgent TEXT NOT NULL,
  environment INTEGER NOT NULL,
  appVersion INTEGER NOT NULL,
  createdAt INTEGER NOT NULL
) STRICT;

CREATE TABLE classifiedCategories (
  id INTEGER PRIMARY KEY, -- also the number of the category's form
  name TEXT NOT NULL,
  picture TEXT NOT NULL
) STRICT;
`;

/**
 * Stored in the data file as user_version and compared for equality on opening. A change to TABLES
 * alone doesn't reach existing files, since the tables are created only at version 0; a new number
 * here makes openDatabase refuse those files. It must not be 0, which is what SQLite reports for a
 * new file.
 */
const VERSION = 1;

/** Opens the data file, or data that lives in memory, and creates the tables in an empty one. */
export function openDatabase(file = ':memory:'): Db {
  // Creates the file if there is none. With the default name each call gets a separate, empty
  // database that is gone once it is closed.
  const db = new Database(file);
  // Readers can go on while a write is under way. Recent commits may still be in the -wal file
  // beside the data file, so a copy of the data file alone can miss them. A database in memory
  // keeps its own journal mode.
  db.pragma('journal_mode = WAL');
  // SQLite ignores this setting inside a transaction, so it comes before the one below. The ON
  // DELETE rules depend on it: deleting a user also deletes their logins, contacts, connections
  // and reviews, while a notice they sent stays with an empty senderId. Visits have no such
  // reference and stay as they are.
  db.pragma('foreign_keys = ON');
  // In SQL: distance(latitude, longitude, latitude, longitude) in metres, null when a place is unknown.
  db.function('distance', { deterministic: true, varargs: true }, (...point: unknown[]) =>
    point.includes(null) ? null : distance(...(point as [number, number, number, number])),
  );
  // With simple the result is the bare number instead of a list of rows, as the strict comparisons
  // below need.
  const version = db.pragma('user_version', { simple: true });
  // There are three cases: 0 creates the tables, the current version goes straight to the return,
  // and any other number, higher or lower, is refused before a query can meet unexpected columns.
  if (version === 0) {
    // The tables and the version number are committed together. If creation fails halfway, the
    // file is still at 0 and has no tables, so the next opening can start again instead of failing
    // on a table that already exists.
    db.transaction(() => {
      // The views in this script store nothing. Friendship is worked out on each query and goes
      // one way: if A has the number of B, then B is a friend of A once B has registered, but A
      // becomes a friend of B only when B has A's number too.
      db.exec(TABLES);
      db.pragma(`user_version = ${VERSION}`);
    })();
  } else if (version !== VERSION) {
    throw new Error(`the data file was written by another version of Kovira (${version})`);
  }
  return db;
}
