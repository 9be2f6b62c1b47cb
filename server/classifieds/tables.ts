export const tables = `
CREATE TABLE classifiedCategories (
  id INTEGER PRIMARY KEY, -- also the number of the category's form
  name TEXT NOT NULL,
  picture TEXT NOT NULL
) STRICT;
`;
