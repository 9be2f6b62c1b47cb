/**
 * SQL that creates the reviews: one for each pair of professional and user, deleted with either of
 * them, and indexed for finding a user's own.
 */
export const tables = `
CREATE TABLE reviews (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  professionalId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  rating INTEGER NOT NULL CHECK (rating BETWEEN 1 AND 5),
  text TEXT NOT NULL DEFAULT '',
  createdAt INTEGER NOT NULL, -- an edit renews it
  reply TEXT NOT NULL DEFAULT '',
  repliedAt INTEGER,
  UNIQUE (professionalId, userId)
) STRICT;
CREATE INDEX reviewsByUser ON reviews (userId);
`;
