/**
 * Defines the classifieds' storage: the categories, the posts filed under them, and what hangs on
 * a post, namely pictures, replies, hidings and reports. Those four refer to the post with ON
 * DELETE CASCADE, so they go with it, and posts go with their user in the same way. Coordinates
 * are the only columns that may be null; an optional text is '' when unset. The paired primary
 * keys of hidings and reports allow one row for each user and post. The indexes that start with a
 * post's id let a cascade find its rows without scanning the table.
 */
export const tables = `
CREATE TABLE classifiedCategories (
  id INTEGER PRIMARY KEY, -- also the number of the category's form
  name TEXT NOT NULL, -- for those who post
  shownName TEXT NOT NULL, -- for those who read
  picture TEXT NOT NULL
) STRICT;

-- Ids grow with time, so the newest post has the highest. A deleted post's id is never used again.
CREATE TABLE posts (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  categoryId INTEGER NOT NULL REFERENCES classifiedCategories,
  audience INTEGER NOT NULL, -- 1 friends, 2 also their friends, 3 everyone
  createdAt INTEGER NOT NULL,
  repliesDisabled INTEGER NOT NULL DEFAULT 0,
  views INTEGER NOT NULL DEFAULT 0,
  shares INTEGER NOT NULL DEFAULT 0,
  latitude REAL,
  longitude REAL,
  fromDate TEXT NOT NULL DEFAULT '', -- yyyy-MM-dd; also the day from which a rental is available
  toDate TEXT NOT NULL DEFAULT '',
  fromTime TEXT NOT NULL DEFAULT '', -- HH:mm
  toTime TEXT NOT NULL DEFAULT '',
  eventLength INTEGER NOT NULL DEFAULT 0, -- 1 timed, 2 all day
  title TEXT NOT NULL,
  text TEXT NOT NULL DEFAULT '',
  state TEXT NOT NULL DEFAULT '',
  city TEXT NOT NULL DEFAULT '',
  area TEXT NOT NULL DEFAULT '',
  address TEXT NOT NULL DEFAULT '',
  price TEXT NOT NULL DEFAULT '',
  unit TEXT NOT NULL DEFAULT '',
  contact1 TEXT NOT NULL DEFAULT '',
  contact2 TEXT NOT NULL DEFAULT '',
  contact3 TEXT NOT NULL DEFAULT '',
  company TEXT NOT NULL DEFAULT '',
  jobTitle TEXT NOT NULL DEFAULT '',
  qualification TEXT NOT NULL DEFAULT '',
  experience TEXT NOT NULL DEFAULT '',
  salaryFrom TEXT NOT NULL DEFAULT '',
  salaryTo TEXT NOT NULL DEFAULT '',
  jobContact TEXT NOT NULL DEFAULT ''
) STRICT;
CREATE INDEX postsByUser ON posts (userId);
CREATE INDEX postsByPlace ON posts (latitude, longitude);
-- Holds all that a list filters by, so that counting its posts doesn't read their texts.
CREATE INDEX postsByCategory ON posts (categoryId, id, audience, userId, latitude, longitude, fromDate, toDate);

-- Shown in the order of their ids.
CREATE TABLE postPictures (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  postId INTEGER NOT NULL REFERENCES posts ON DELETE CASCADE,
  path TEXT NOT NULL
) STRICT;
CREATE INDEX picturesByPost ON postPictures (postId);

CREATE TABLE postReplies (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  postId INTEGER NOT NULL REFERENCES posts ON DELETE CASCADE,
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  text TEXT NOT NULL,
  createdAt INTEGER NOT NULL
) STRICT;
CREATE INDEX postRepliesByPost ON postReplies (postId);
CREATE INDEX postRepliesByUser ON postReplies (userId);

CREATE TABLE hiddenPosts (
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  postId INTEGER NOT NULL REFERENCES posts ON DELETE CASCADE,
  PRIMARY KEY (userId, postId)
) STRICT, WITHOUT ROWID;
CREATE INDEX hiddenPostsByPost ON hiddenPosts (postId);

CREATE TABLE postReports (
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  postId INTEGER NOT NULL REFERENCES posts ON DELETE CASCADE,
  createdAt INTEGER NOT NULL,
  PRIMARY KEY (userId, postId)
) STRICT, WITHOUT ROWID;
CREATE INDEX postReportsByPost ON postReports (postId);
`;
