/**
 * Creates the tables for push tokens and screen visits. A user can have several tokens, but a
 * token has one row; deleting a user deletes both kinds of rows.
 */
export const tables = `
CREATE TABLE deviceTokens (
  token TEXT PRIMARY KEY,
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  deviceId TEXT NOT NULL,
  environment INTEGER NOT NULL
) STRICT;
CREATE INDEX tokensByUser ON deviceTokens (userId);

CREATE TABLE visits (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  userId INTEGER REFERENCES users ON DELETE CASCADE, -- none before the sign-in
  page TEXT NOT NULL,
  subPage TEXT NOT NULL,
  userAgent TEXT NOT NULL,
  environment INTEGER NOT NULL,
  appVersion INTEGER NOT NULL,
  createdAt INTEGER NOT NULL
) STRICT;
CREATE INDEX visitsByUser ON visits (userId);
`;
