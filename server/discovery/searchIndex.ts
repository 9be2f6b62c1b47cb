/** One narrow row for each professional, with all that a search matches and sorts by. Triggers keep it current. */

export const searchIndexTable = `
CREATE TABLE searchIndex (
  userId INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE,
  latitude REAL, -- of the main location
  longitude REAL,
  words TEXT NOT NULL DEFAULT '' -- the name, the profession, the keywords and the businesses, in lower case
) STRICT;
`;

/** SQL for the id of the location that lists and cards show of a user. */
export const shownLocationOf = (user: string) =>
  `(SELECT id FROM locations WHERE userId = ${user} ORDER BY main DESC, id LIMIT 1)`;

/**
 * `user` is an SQL expression such as `new.id`, set into trigger text. Recomputes the whole row
 * instead of patching it, and changes nothing for a user without a row. A user without locations
 * gets null coordinates, and `concat_ws` skips nulls, so missing keywords or businesses don't
 * blank the other words.
 */
const refresh = (user: string) => `
  UPDATE searchIndex SET
    (latitude, longitude) = (SELECT latitude, longitude FROM locations WHERE id = ${shownLocationOf(user)}),
    words = lower(concat_ws(' ',
      (SELECT concat_ws(' ', users.name, professionName, professions.name)
        FROM users JOIN professions ON professions.id = professionId WHERE users.id = ${user}),
      (SELECT group_concat(name, ' ') FROM userKeywords JOIN keywords ON id = keywordId WHERE userId = ${user}),
      (SELECT group_concat(business, ' ') FROM locations WHERE userId = ${user})))
  WHERE userId = ${user};`;

/**
 * Deletes first, so that the insert can't clash with the old row's key. Whoever has lost their
 * profession stays out, and the refresh then finds no row. A fresh row holds only defaults until
 * the refresh fills it.
 */
const RELIST = `
  DELETE FROM searchIndex WHERE userId = new.id;
  INSERT INTO searchIndex (userId) SELECT new.id WHERE new.professionId IS NOT NULL;
  ${refresh('new.id')}`;

/**
 * These run after the change, so the subqueries already see its result: a deleted keyword is gone
 * from `words`. Deletions use `old`, as they have no `new` row.
 */
export const searchIndexTriggers = `
CREATE TRIGGER indexNewUser AFTER INSERT ON users WHEN new.professionId IS NOT NULL BEGIN ${RELIST} END;
CREATE TRIGGER indexChangedUser AFTER UPDATE OF name, professionId, professionName ON users BEGIN ${RELIST} END;
CREATE TRIGGER indexNewKeyword AFTER INSERT ON userKeywords BEGIN ${refresh('new.userId')} END;
CREATE TRIGGER indexDeletedKeyword AFTER DELETE ON userKeywords BEGIN ${refresh('old.userId')} END;
CREATE TRIGGER indexNewLocation AFTER INSERT ON locations BEGIN ${refresh('new.userId')} END;
CREATE TRIGGER indexChangedLocation AFTER UPDATE ON locations BEGIN ${refresh('new.userId')} END;
CREATE TRIGGER indexDeletedLocation AFTER DELETE ON locations BEGIN ${refresh('old.userId')} END;
`;
