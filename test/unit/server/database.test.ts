// @vitest-environment node
import { cpSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { expect, onTestFinished, test, vi } from 'vitest';
import { type Db, insert, openDatabase, type Schema } from '../../../server/database.ts';
import { seedAll } from '../../../server/seeding/seeder.ts';
import type { Subsystem } from '../../../server/subsystem.ts';

const schema = (tables: string, name: string): Schema => ({
  tables,
  seed: (db) => void insert(db, 'things', { name }),
});
const names = (db: Db) => db.prepare('SELECT name FROM things').pluck().all();

function temporaryFolder(): string {
  const folder = mkdtempSync(join(tmpdir(), 'kovira-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  return folder;
}

test('a data file is reused until the tables change; then it is kept under another name', () => {
  const folder = temporaryFolder();
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const namesIn = (file: string, used: Schema) => {
    const db = openDatabase(used, join(folder, file));
    const found = names(db);
    db.close();
    return found;
  };

  const first = schema('CREATE TABLE things (name TEXT); -- a comment', 'first');
  expect(namesIn('data', first)).toEqual(['first']);
  expect(namesIn('data', schema('CREATE TABLE things (name TEXT); -- reworded', 'second'))).toEqual([
    'first',
  ]);
  expect(warn).not.toHaveBeenCalled();

  expect(namesIn('data', schema('CREATE TABLE things (name TEXT, size INT);', 'third'))).toEqual(['third']);
  const [kept = ''] = readdirSync(folder).filter((file) => file !== 'data');
  expect(warn.mock.calls).toEqual([[expect.stringContaining(kept)]]);
  expect(namesIn(kept, first)).toEqual(['first']);
});

test('a file that is in use is neither opened nor set aside', () => {
  const file = join(temporaryFolder(), 'data');
  const used = schema('CREATE TABLE things (name TEXT);', 'first');
  const db = openDatabase(used, file);
  for (const tables of [used.tables, 'CREATE TABLE things (name TEXT, size INT);']) {
    expect(() => openDatabase(schema(tables, 'second'), file)).toThrow(
      expect.objectContaining({ code: 'SQLITE_BUSY' }),
    );
  }
  insert(db, 'things', { name: 'saved' });
  for (let signals = 0; signals < 2; signals += 1) db.close();
  expect(names(openDatabase(used, file))).toEqual(['first', 'saved']);
});

test('a file with a damaged page is refused, and stays as it is', () => {
  const file = join(temporaryFolder(), 'data');
  const used = schema('CREATE TABLE things (name TEXT);', 'x'.repeat(100_000));
  openDatabase(used, file).close();
  const damaged = readFileSync(file).fill(0, 10 * 4096, 11 * 4096);
  writeFileSync(file, damaged);
  expect(() => openDatabase(used, file)).toThrow(expect.objectContaining({ code: 'SQLITE_CORRUPT' }));
  expect(readFileSync(file).equals(damaged)).toBe(true);
});

test('after the next start a deleted row leaves no trace in the files, not even where it was stored before it grew', () => {
  const folder = temporaryFolder();
  const things = schema('CREATE TABLE things (id INTEGER PRIMARY KEY, name TEXT);', 'first');
  const db = openDatabase(things, join(folder, 'data'));
  const ids = Array.from({ length: 200 }, (_, index) => index + 1);
  for (const size of [1, 11, 21, 31, 41]) {
    for (const id of ids.map((_, turn) => ((turn * 37) % ids.length) + 1)) {
      db.prepare('REPLACE INTO things VALUES (?, ?)').run(id, `person ${id}!`.repeat(size));
    }
  }
  const isKept = (id: number) => id % 2 === 0;
  for (const id of ids) if (!isKept(id)) db.prepare('DELETE FROM things WHERE id = ?').run(id);

  const afterKill = temporaryFolder();
  cpSync(folder, afterKill, { recursive: true });
  const found = () => {
    const files = readdirSync(afterKill).map((file) => readFileSync(join(afterKill, file)));
    return ids.filter((id) => files.some((file) => file.includes(`person ${id}!`)));
  };
  const restart = () => {
    const restarted = openDatabase(things, join(afterKill, 'data'));
    expect(names(restarted)).toEqual(names(db));
    return restarted;
  };

  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(Database.prototype, 'exec').mockImplementationOnce(() => {
    throw new Error('disk is full');
  });
  restart().close();
  expect(warn).toHaveBeenCalledWith(expect.stringContaining('disk is full'));
  expect(found()).not.toEqual(ids.filter(isKept));

  restart();
  expect(found()).toEqual(ids.filter(isKept));
});

test('a cached statement doesn’t keep the row form of its previous use', () => {
  const db = openDatabase(schema('CREATE TABLE things (name TEXT);', 'one'));
  expect(names(db)).toEqual(['one']);
  expect(db.prepare('SELECT name FROM things').all()).toEqual([{ name: 'one' }]);
});

test('a subsystem is seeded after those it needs, and their draws don’t change its own', () => {
  const drawsAfter = (otherDraws: number) => {
    const draws: number[] = [];
    const other: Subsystem = {
      seed({ pick }) {
        for (let count = 0; count < otherDraws; count += 1) draws.push(pick.next());
      },
    };
    const own: Subsystem = { seedAfter: [other], seed: ({ pick }) => void draws.push(pick.next()) };
    seedAll({} as Db, { own, other }, new Date());
    return draws;
  };
  const [alone] = drawsAfter(0);
  expect(drawsAfter(2).indexOf(alone ?? 0)).toBe(2);
});
