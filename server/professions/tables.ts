/**
 * Defines professions and the tree of categories above the keywords. A keyword's name is unique
 * within its profession regardless of case: 'dentist' can't join 'Dentist' there, but may exist
 * under another profession. Deletes don't cascade, so children must go first.
 */
export const tables = `
CREATE TABLE professions (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  name TEXT NOT NULL,
  keywordsMandatory INTEGER NOT NULL DEFAULT 1
) STRICT;

-- Categories contain sub-categories, which contain keywords.
CREATE TABLE categories (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  name TEXT NOT NULL UNIQUE
) STRICT;
CREATE TABLE subCategories (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  categoryId INTEGER NOT NULL REFERENCES categories,
  name TEXT NOT NULL,
  UNIQUE (categoryId, name)
) STRICT;
CREATE TABLE keywords (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  professionId INTEGER NOT NULL REFERENCES professions,
  subCategoryId INTEGER REFERENCES subCategories, -- none for a keyword that a professional typed
  name TEXT NOT NULL COLLATE NOCASE,
  UNIQUE (professionId, name)
) STRICT;
`;
