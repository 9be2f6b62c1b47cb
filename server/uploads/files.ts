/**
 * Stored files. They live in the database, and each belongs to a user and to the one cell that holds its path. Triggers
 * delete a file when that cell changes or its row is deleted, also by a cascade, so no method ever deletes one itself.
 */
import { randomBytes } from 'node:crypto';
import type { Format, Upload } from '../../src/api/uploads.ts';
import { type Db, insert } from '../database.ts';
import type { Call } from '../method.ts';

export const tables = `
CREATE TABLE files (
  path TEXT PRIMARY KEY,
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  cellTable TEXT NOT NULL,
  cellColumn TEXT NOT NULL,
  cellRow INTEGER NOT NULL,
  awaitedMode TEXT, -- set while the path is reserved and its file hasn't arrived
  type TEXT,
  content BLOB
) STRICT;
CREATE INDEX filesByUser ON files (userId);
CREATE INDEX filesByCell ON files (cellTable, cellRow);
`;

/** `face.jpg` and `face_original.jpg` are the same picture: this server keeps every file at full size. */
export const ORIGINAL_SUFFIX = '_original';

/** An uploaded file whose size and format have been checked. */
export interface ReceivedFile extends Format {
  readonly content: Buffer;
}

/** The cell that holds a file's path. The names must come from the code, and the row must be the caller's. */
export interface Cell {
  readonly table: string;
  readonly column: string;
  readonly id: number;
}

/** Stores a file and writes its path into the cell, which deletes the file that was there. Returns the path. */
export function storeFile(call: Call, cell: Cell, file: ReceivedFile): string {
  const path = addPath(call, cell, file.extension, null);
  fill(call.db, path, cell, file);
  return path;
}

/**
 * The path that a save hands out for the upload that follows it. The cell keeps its old file until the new one
 * arrives. The path is good for this user and this kind of upload, once, and until the cell gets another.
 */
export function reservePath(call: Call, upload: Upload, cell: Cell, announcedExtension: string): string {
  call.db
    .prepare(
      'DELETE FROM files WHERE cellTable = ? AND cellColumn = ? AND cellRow = ? AND awaitedMode IS NOT NULL',
    )
    .run(cell.table, cell.column, cell.id);
  const extension = /^\.(jpeg|png)$/.test(announcedExtension) ? announcedExtension : '.jpg';
  return addPath(call, cell, extension, upload.mode);
}

/** Stores a file under a reserved path; false when the path wasn't handed out to this user for this upload. */
export function storeReserved(
  { db, userId }: Call,
  upload: Upload,
  path: string,
  file: ReceivedFile,
): boolean {
  const cell = db
    .prepare<[string, number, string], Cell>(
      `SELECT cellTable AS "table", cellColumn AS "column", cellRow AS id FROM files
       WHERE path = ? AND userId = ? AND awaitedMode = ?`,
    )
    .get(path, userId, upload.mode);
  if (cell) fill(db, path, cell, file);
  return cell !== undefined;
}

export function readFile(db: Db, path: string): { type: string; content: Buffer } | undefined {
  return db
    .prepare<[string], { type: string; content: Buffer }>(
      'SELECT type, content FROM files WHERE path = ? AND awaitedMode IS NULL',
    )
    .get(path.replace(ORIGINAL_SUFFIX, ''));
}

/** Files are served without a login, so their names can't be guessed. */
function addPath({ db, userId }: Call, cell: Cell, extension: string, awaitedMode: string | null): string {
  const path = `uploads/${randomBytes(16).toString('hex')}${extension}`;
  watchColumn(db, cell);
  insert(db, 'files', {
    path,
    userId,
    cellTable: cell.table,
    cellColumn: cell.column,
    cellRow: cell.id,
    awaitedMode,
  });
  return path;
}

function fill(db: Db, path: string, { table, column, id }: Cell, { type, content }: ReceivedFile): void {
  db.prepare('UPDATE files SET type = ?, content = ?, awaitedMode = NULL WHERE path = ?').run(
    type,
    content,
    path,
  );
  const { changes } = db.prepare(`UPDATE ${table} SET ${column} = ? WHERE rowid = ?`).run(path, id);
  if (changes === 0) throw new Error(`${table} has no row ${id} to hold a file`);
}

/** The triggers are created with a column's first file, so that a new table can't be without them. */
function watchColumn(db: Db, { table, column }: Cell): void {
  const ofRow = `cellTable = '${table}' AND cellColumn = '${column}' AND cellRow = old.rowid`;
  db.exec(`
    CREATE TRIGGER IF NOT EXISTS ${table}_${column}_deleted AFTER DELETE ON ${table}
    BEGIN DELETE FROM files WHERE ${ofRow}; END;
    CREATE TRIGGER IF NOT EXISTS ${table}_${column}_replaced AFTER UPDATE OF ${column} ON ${table}
    WHEN new.${column} IS NOT old.${column}
    BEGIN DELETE FROM files WHERE ${ofRow} AND path = old.${column}; END;
  `);
}
