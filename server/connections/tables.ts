/**
 * Keeps one connections row per user and professional, so writers must update or ignore a repeated
 * pair, while profileViews gains a row per visit. With foreign keys on, deleting either person
 * removes their rows from both tables.
 */
export const tables = `
CREATE TABLE connections (
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  professionalId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  followed INTEGER NOT NULL DEFAULT 0,
  recommended INTEGER NOT NULL DEFAULT 0,
  createdAt INTEGER NOT NULL,
  recommendedAt INTEGER, -- for the first time
  PRIMARY KEY (userId, professionalId)
) STRICT, WITHOUT ROWID;
CREATE INDEX connectionsByProfessional ON connections (professionalId, recommended);

CREATE TABLE profileViews (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  professionalId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  viewerId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  createdAt INTEGER NOT NULL
) STRICT;
CREATE INDEX viewsByProfessional ON profileViews (professionalId, createdAt);
CREATE INDEX viewsByViewer ON profileViews (viewerId);
`;
