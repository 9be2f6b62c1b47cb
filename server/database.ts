/** The server's data: one SQLite file, or memory when no file is given. */
import { createHash } from 'node:crypto';
import { renameSync } from 'node:fs';
import Database from 'better-sqlite3';

export type Db = Database.Database;

export type Row = Readonly<Record<string, string | number | null>>;

export interface Schema {
  /** SQL that creates every table. */
  readonly tables: string;
  seed(db: Db): void;
}

/**
 * Opens the data, for this process alone. A new database gets its tables and sample data; a file with other tables is
 * set aside.
 */
export function openDatabase(schema: Schema, file = ':memory:'): Db {
  const version = schemaVersion(schema.tables);
  let db = connect(file);
  if (db.pragma('user_version', { simple: true }) === version) {
    refuseDamaged(db);
    compact(db, file);
  } else {
    if (db.prepare('SELECT 1 FROM sqlite_schema').get()) {
      // Its log isn't kept. On a full disk this fails, and so does the start.
      db.pragma('wal_checkpoint(TRUNCATE)');
      db.close();
      setAside(file);
      db = connect(file);
    }
    db.transaction(() => {
      db.exec(schema.tables);
      schema.seed(db);
      db.pragma(`user_version = ${version}`);
    })();
  }
  return db;
}

/** Adds a row and returns its id. The table's and the columns' names must come from the code. */
export function insert(db: Db, table: string, row: Row): number {
  const columns = Object.keys(row);
  const sql = `INSERT INTO ${table} (${columns.join(', ')}) VALUES (@${columns.join(', @')})`;
  return Number(db.prepare(sql).run(row).lastInsertRowid);
}

/** Changes the rows that have the values of `where`; false when there is none. The names must come from the code. */
export function update(db: Db, table: string, changes: Row, where: Row): boolean {
  const equal = (row: Row) => Object.keys(row).map((column) => `${column} = ?`);
  const sql = `UPDATE ${table} SET ${equal(changes).join(', ')} WHERE ${equal(where).join(' AND ')}`;
  return db.prepare(sql).run(...Object.values(changes), ...Object.values(where)).changes > 0;
}

/** Reads all tables and indexes: a damaged page would else be noticed only by whoever needs it. */
function refuseDamaged(db: Db): void {
  const finding = String(db.pragma('quick_check(1)', { simple: true }));
  if (finding === 'ok') return;
  db.close();
  throw Object.assign(new Error(finding.split('\n').at(-1)), { code: 'SQLITE_CORRUPT' });
}

/** Erases the copies that moved rows leave in unused parts of pages. When the disk has no room for that, they stay. */
function compact(db: Db, file: string): void {
  try {
    try {
      db.exec('VACUUM');
    } finally {
      // What a failed one has written would fill the disk.
      db.pragma('wal_checkpoint(TRUNCATE)');
    }
  } catch (error) {
    console.warn(`Deleted data may remain in ${file}: ${(error as Error).message}.`);
  }
}

/** A hash of the SQL without its comments and layout. */
function schemaVersion(tables: string): number {
  const statements = tables.replace(/--.*/g, '').replace(/\s+/g, ' ');
  return createHash('sha256').update(statements).digest().readInt32BE();
}

function setAside(file: string): void {
  const kept = `${file}.${new Date().toISOString().replace(/\D/g, '')}.old`;
  renameSync(file, kept);
  console.warn(
    `The data is from another version of Kovira. It is kept as ${kept}; starting with a new town.`,
  );
}

function connect(file: string): Db {
  // Nobody else may use the file, so there is nobody to wait for.
  const db = new Database(file, { timeout: 0 });
  db.pragma('locking_mode = EXCLUSIVE');
  db.pragma('journal_mode = WAL');
  // Overwrites what is deleted.
  db.pragma('secure_delete = ON');
  db.pragma('foreign_keys = ON');
  // So that REPLACE runs the delete triggers too, which remove a row's files.
  db.pragma('recursive_triggers = ON');
  cacheStatements(db);
  return db;
}

/** Makes `db.prepare` compile each SQL text once, so that code can prepare a statement where it runs it. */
function cacheStatements(db: Db): void {
  const compile = db.prepare.bind(db);
  const statements = new Map<string, Database.Statement>();
  db.prepare = ((sql: string) => {
    const statement = statements.get(sql) ?? compile(sql);
    statements.set(sql, statement);
    // Its previous user may have switched the form of its rows.
    return statement.reader ? statement.pluck(false).raw(false).expand(false) : statement;
  }) as Db['prepare'];
}
