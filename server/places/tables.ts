/**
 * Defines where users live and work. A user has at most one home address but any number of
 * locations, and the partial unique index allows only one of these to be main, so another must
 * lose the mark before a new one gets it. Pictures belong to a location and go with it, as
 * locations go with their user. An empty path marks a picture without a file, which makes
 * `hasOriginal` 0.
 */
export const tables = `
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
  id INTEGER PRIMARY KEY AUTOINCREMENT,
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
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  locationId INTEGER NOT NULL REFERENCES locations ON DELETE CASCADE,
  path TEXT NOT NULL,
  hasOriginal INTEGER AS (path <> '') -- whether a full-size copy exists
) STRICT;
CREATE INDEX picturesByLocation ON locationPictures (locationId);
`;
