/**
 * Creates the table of reports that users make about professionals. A report goes when either
 * account is deleted, and each side has an index.
 */
export const tables = `
CREATE TABLE reports (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  professionalId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  wrong TEXT NOT NULL, -- what is wrong, such as "name, address"
  remarks TEXT NOT NULL,
  createdAt INTEGER NOT NULL
) STRICT;
CREATE INDEX reportsByUser ON reports (userId);
CREATE INDEX reportsByProfessional ON reports (professionalId);
`;
