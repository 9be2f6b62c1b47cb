// @vitest-environment node
import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { type Db, insert, openDatabase, type Schema } from '../../../server/database.ts';
import { seedAll } from '../../../server/seeding/seeder.ts';
import type { Subsystem } from '../../../server/subsystem.ts';

const schema = (tables: string, name: string): Schema => ({
  tables,
  seed: (db) => void insert(db, 'things', { name }),
});
const names = (db: Db) => db.prepare('SELECT name FROM things').pluck().all();

test('a data file is reused until the tables change; then it is kept under another name', () => {
  const folder = mkdtempSync(join(tmpdir(), 'kovira-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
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
