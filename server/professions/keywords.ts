/** Keywords as the app's keyword boxes read them. */
import type { KeywordItem } from '../../src/api/discovery.ts';
import type { Db } from '../database.ts';

/** Professionals can type keywords of their own, so the table has no bound. */
const LONGEST_LIST = 1000;

/** The condition that a keyword contains `@text`, in any case. */
export const CONTAINS_TEXT = 'instr(lower(name), lower(@text))';

/** `clauses` is the SQL after `FROM keywords`. */
export function keywordItems(db: Db, clauses: string, values: object, most = LONGEST_LIST): KeywordItem[] {
  return db
    .prepare<[object], KeywordItem>(
      `SELECT name AS label, professionId AS PID, id AS SID FROM keywords ${clauses} LIMIT ${most}`,
    )
    .all(values);
}
