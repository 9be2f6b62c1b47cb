/**
 * Defines the storage for questions, their keywords, the professionals asked and the users who
 * have hidden one. A question keeps its own copy of the asker's name, contact details and place,
 * apart from the user's row. A questionResponses row exists before there is any response;
 * respondedAt changes from null to a time once one is given, and a professional has at most one
 * row per question. With foreign keys enforced, deleting a user or question removes its dependent
 * rows.
 */
export const tables = `
CREATE TABLE questions (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  text TEXT NOT NULL,
  name TEXT NOT NULL,
  email TEXT NOT NULL,
  mobile TEXT NOT NULL, -- empty unless the asker shares it
  address TEXT NOT NULL,
  area TEXT NOT NULL,
  city TEXT NOT NULL,
  state TEXT NOT NULL,
  latitude REAL,
  longitude REAL,
  open INTEGER NOT NULL DEFAULT 1,
  createdAt INTEGER NOT NULL
) STRICT;
CREATE INDEX questionsByUser ON questions (userId);

CREATE TABLE questionKeywords (
  questionId INTEGER NOT NULL REFERENCES questions ON DELETE CASCADE,
  keywordId INTEGER NOT NULL REFERENCES keywords ON DELETE CASCADE,
  position INTEGER NOT NULL,
  PRIMARY KEY (questionId, keywordId)
) STRICT, WITHOUT ROWID;
CREATE INDEX questionsByKeyword ON questionKeywords (keywordId);

-- One row for each professional whom the question was routed to.
CREATE TABLE questionResponses (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  questionId INTEGER NOT NULL REFERENCES questions ON DELETE CASCADE,
  professionalId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  text TEXT NOT NULL DEFAULT '',
  respondedAt INTEGER, -- none until the professional responds
  UNIQUE (professionalId, questionId)
) STRICT;
CREATE INDEX responsesByQuestion ON questionResponses (questionId, respondedAt);

CREATE TABLE hiddenQuestions (
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  questionId INTEGER NOT NULL REFERENCES questions ON DELETE CASCADE,
  PRIMARY KEY (userId, questionId)
) STRICT, WITHOUT ROWID;
CREATE INDEX hidersByQuestion ON hiddenQuestions (questionId);
`;
