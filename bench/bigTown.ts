/** Grows the sample town. The new people have as many contacts, connections and reviews as the townspeople. */
import type { Db } from '../server/database.ts';

export const PROFESSIONALS = 100_000;
export const POSTS = 100_000;
const QUESTIONS = 20_000;
/** New rows get ids above this, and each copies one of the sample rows. */
const BASE = 1_000_000;

/** The table `numbers(n)`, from 1. */
const upTo = (last: number) =>
  `WITH RECURSIVE numbers(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < ${last})`;
/** A repeatable pseudo-random number below the limit. */
const scatter = (seed: string, limit: number) =>
  `((${seed}) * (${seed}) % 1000003 * 7919 + (${seed}) * 104729) % ${limit}`;
const somebody = (seed: string) => `(${BASE + 1} + ${scatter(seed, PROFESSIONALS)})`;
/** Up to about 5 km from the original. */
const moved = (degrees: string, seed: string) => `${degrees} + (${scatter(seed, 9973)} - 4986) / 1e5`;

/** Fills the temporary table `copies(copy, original)`. */
function pair(db: Db, count: number, originals: string): void {
  db.exec(`
    DROP TABLE IF EXISTS temp.originals; DROP TABLE IF EXISTS temp.copies;
    CREATE TEMP TABLE originals AS SELECT id AS original FROM ${originals};
    CREATE TEMP TABLE copies AS ${upTo(count)} SELECT ${BASE} + n AS copy, original
      FROM numbers JOIN originals ON originals.rowid = 1 + n % (SELECT count(*) FROM originals)`);
}

/** Inserts the rows whose `key` names an original again for its copies. `changed` gives other values as SQL. */
function copyRows(db: Db, table: string, key: string, changed: Record<string, string> = {}): void {
  const columns = db.prepare<[string], string>('SELECT name FROM pragma_table_info(?)').pluck().all(table);
  const values: Record<string, string> = { id: 'NULL', [key]: 'copy', ...changed };
  db.exec(`INSERT OR IGNORE INTO ${table} (${columns})
    SELECT ${columns.map((name) => values[name] ?? name)} FROM copies CROSS JOIN ${table} ON ${key} = original`);
}

export function growTown(db: Db): void {
  const position = { latitude: moved('latitude', 'copy'), longitude: moved('longitude', 'copy + 7') };
  db.transaction(() => {
    pair(db, PROFESSIONALS, 'users WHERE professionId IS NOT NULL');
    copyRows(db, 'users', 'id', { mobile: `'7' || (100000000 + copy)` });
    copyRows(db, 'userKeywords', 'userId');
    copyRows(db, 'locations', 'userId', position);
    copyRows(db, 'homeAddresses', 'userId', position);
    copyRows(db, 'contacts', 'userId', {
      mobile: `'7' || (100000000 + ${somebody('copy + mobile % 99991')})`,
    });
    copyRows(db, 'connections', 'professionalId', { userId: somebody('copy + userId * 613') });
    copyRows(db, 'reviews', 'professionalId', { userId: somebody('copy + userId * 613') });
    copyRows(db, 'profileViews', 'professionalId', { viewerId: somebody('copy + viewerId * 613') });
    db.exec(`INSERT INTO logins SELECT copy, copy, 0 FROM copies;
      INSERT INTO deviceTokens SELECT copy, copy, '', 1 FROM copies`);

    pair(db, POSTS, 'posts');
    copyRows(db, 'posts', 'id', { userId: somebody('copy'), ...position });
    copyRows(db, 'postPictures', 'postId');
    copyRows(db, 'postReplies', 'postId', { userId: somebody('copy + id') });

    pair(db, QUESTIONS, 'questions');
    copyRows(db, 'questions', 'id', { userId: somebody('copy') });
    copyRows(db, 'questionKeywords', 'questionId');
    copyRows(db, 'questionResponses', 'questionId', { professionalId: somebody('copy + id') });
  })();
}
