/**
 * Defines the storage for notices, for what users want to be told, and for what has been sent
 * already. A notice goes when its recipient, its sender or the user it mentions is deleted, given
 * enforced foreign keys. A missing preference row means the default, not a refusal, so queries
 * must allow for it. The primary key of calendarDays admits each day once.
 */
export const tables = `
CREATE TABLE notices (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  senderId INTEGER REFERENCES users ON DELETE CASCADE, -- none for a notice of Kovira itself
  mentionedId INTEGER REFERENCES users ON DELETE CASCADE, -- another user whom the text names or quotes
  audio INTEGER NOT NULL DEFAULT 0, -- whether the text is the path of a recording
  text TEXT NOT NULL,
  read INTEGER NOT NULL DEFAULT 0,
  createdAt INTEGER NOT NULL
) STRICT;
CREATE INDEX noticesByUser ON notices (userId, read, createdAt DESC, id DESC);
CREATE INDEX noticesBySender ON notices (senderId);
CREATE INDEX noticesByMentioned ON notices (mentionedId) WHERE mentionedId IS NOT NULL;

-- Only what a user has saved; any other preference has its default.
CREATE TABLE noticePreferences (
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  name TEXT NOT NULL,
  wanted INTEGER NOT NULL,
  PRIMARY KEY (userId, name)
) STRICT, WITHOUT ROWID;
CREATE INDEX usersByPreference ON noticePreferences (name) WHERE wanted = 1;

-- The days whose calendar notice was sent, counted from 1970.
CREATE TABLE calendarDays (day INTEGER PRIMARY KEY) STRICT;

-- When users were last told of their new connections.
CREATE TABLE connectionNews (toldAt INTEGER NOT NULL) STRICT;
`;
