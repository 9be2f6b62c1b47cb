/**
 * SQLite writes changes into a log, and a checkpoint copies the changed pages from there into the data file. A deleted
 * row is overwritten (`secure_delete`), but when rows move to another page, copies of them stay behind in the unused
 * part of the old one. So these checkpoints also clear that part of every page they copy. Unlike `VACUUM`, that needs no
 * room on the disk, and takes no longer the more data there is.
 */
import { closeSync, fsyncSync, openSync, readSync, writeSync } from 'node:fs';
import type Database from 'better-sqlite3';
import { resting } from './resting.ts';

// Both files are described at https://sqlite.org/fileformat2.html.
const LOG_HEADER = 32;
const FRAME_HEADER = 24;
const DATA_HEADER = 100;
/** The length of the header by the first byte, for pages with rows or index entries. */
const PAGE_HEADERS: Readonly<Record<number, number>> = { 2: 12, 5: 12, 10: 8, 13: 8 };
/** The other pages begin with a page number. In a file of up to so many pages, its first byte is none of these. */
const MOST_PAGES = 2 ** 25 - 1;

/** The `application_id` of a file whose pages have all been cleared. Earlier versions didn't do that. */
const CLEARED = 0x4b6f7669;

/** In pages. SQLite's own limit is the same. */
const LONGEST_LOG = 1000;

export class Checkpoints {
  readonly #db: Database.Database;
  /** Stays open as long as the database is: closing it would release SQLite's lock on the file. */
  readonly #data: number;
  #mustErase = false;

  constructor(db: Database.Database) {
    this.#db = db;
    this.#data = openSync(db.name, 'r+');
    db.pragma('wal_autocheckpoint = 0');
  }

  /** Copies the log's pages once they are many. */
  readonly run = resting(() => {
    if (this.#db.inTransaction) return;
    const { log, checkpointed } = this.#logState();
    const isLong = log > LONGEST_LOG && checkpointed < log;
    if (isLong || this.#mustErase) this.#copyPages(log);
    if (this.#mustErase) this.#forgetOldPages();
  });

  /** Leaves nothing in the files of what was deleted. When that fails, as it can on a full disk, `run` tries again. */
  erase(): void {
    this.#mustErase = true;
    this.run(true);
  }

  /** Call it after the database was closed. */
  close(): void {
    closeSync(this.#data);
  }

  #logState(): { log: number; checkpointed: number } {
    return this.#db.prepare('PRAGMA wal_checkpoint(NOOP)').get() as { log: number; checkpointed: number };
  }

  #read(setting: string): number {
    return Number(this.#db.pragma(setting, { simple: true }));
  }

  #copyPages(count: number): void {
    const isCleared = this.#read('application_id') === CLEARED;
    const pages = isCleared ? this.#pagesInLog(count) : upTo(this.#read('page_count'));
    this.#db.pragma('wal_checkpoint(PASSIVE)');
    this.#clear(pages);
    if (!isCleared) this.#db.pragma(`application_id = ${CLEARED}`);
  }

  /** The log keeps pages that were copied, and SQLite's memory has them as they were before they were cleared. */
  #forgetOldPages(): void {
    this.#db.pragma('wal_checkpoint(TRUNCATE)');
    this.#db.pragma('shrink_memory');
    this.#mustErase = false;
  }

  #pagesInLog(count: number): Set<number> {
    const pages = new Set<number>();
    const frameLength = FRAME_HEADER + this.#read('page_size');
    const page = Buffer.alloc(4);
    const log = openSync(`${this.#db.name}-wal`, 'r');
    for (let frame = 0; frame < count; frame += 1) {
      readSync(log, page, 0, page.length, LOG_HEADER + frame * frameLength);
      pages.add(page.readUInt32BE());
    }
    closeSync(log);
    return pages;
  }

  #clear(pages: Iterable<number>): void {
    if (this.#read('page_count') > MOST_PAGES) return;
    const page = Buffer.alloc(this.#read('page_size'));
    const zeros = Buffer.alloc(page.length);
    for (const number of pages) {
      const start = (number - 1) * page.length;
      if (readSync(this.#data, page, 0, page.length, start) < page.length) continue;
      const [from, to] = unusedPart(page, number === 1 ? DATA_HEADER : 0);
      if (page.compare(zeros, 0, to - from, from, to) === 0) continue;
      writeSync(this.#data, zeros, 0, to - from, start + from);
    }
    fsyncSync(this.#data);
  }
}

function* upTo(last: number): Iterable<number> {
  for (let page = 1; page <= last; page += 1) yield page;
}

/** It lies between the list of the page's cells, which follows the header, and the first cell. */
function unusedPart(page: Buffer, header: number): [from: number, to: number] {
  const headerLength = PAGE_HEADERS[page[header] ?? 0];
  if (!headerLength) return [0, 0];
  const cells = page.readUInt16BE(header + 3);
  return [header + headerLength + 2 * cells, page.readUInt16BE(header + 5)];
}
