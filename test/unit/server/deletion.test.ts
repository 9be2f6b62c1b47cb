// @vitest-environment node
/** These tests read the schema's own metadata, so they also cover every table that is added later. */
import { cpSync, mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { startServer } from '../../../server/server.ts';
import { Audience, ManagePostAQuestionMessage, postActionRecord } from '../../../src/api/classifieds.ts';
import { InsertUserLocationImages } from '../../../src/api/places.ts';
import { DeleteKoviraAccount } from '../../../src/api/profile.ts';
import { ManageReviewInfo } from '../../../src/api/reviews.ts';
import { DONE, NOBODY, testServer } from './testServer.ts';

const folder = mkdtempSync(join(tmpdir(), 'kovira-'));
afterAll(() => rmSync(folder, { recursive: true }));
const dataFolder = join(folder, 'data');
const server = testServer({ dataFolder });

/** Integer columns with such a name hold a user's id. */
const NAMES_A_USER =
  /(user|professional|owner|author|sender|recipient|receiver|viewer|friend|follower|inviter|invitee|poster|asker|replier|reviewer|referrer)Id$|By(Id)?$/i;

interface Column {
  table: string;
  name: string;
  type: string;
  required: number;
  /** The table that its foreign key points to. */
  parent: string | null;
  onDelete: string | null;
}

function allColumns(): Column[] {
  return server.db
    .prepare<[], Column>(
      `SELECT t.name AS "table", c.name, c.type, c."notnull" AS required, k."table" AS parent, k.on_delete AS onDelete
       FROM sqlite_schema AS t JOIN pragma_table_info(t.name) AS c
       LEFT JOIN pragma_foreign_key_list(t.name) AS k ON k."from" = c.name
       WHERE t.type = 'table' AND t.name NOT LIKE 'sqlite_%'`,
    )
    .all();
}

const label = ({ table, name }: Column) => `${table}.${name}`;
const holdsUser = ({ name, type, parent }: Column) =>
  parent === 'users' || (type === 'INTEGER' && NAMES_A_USER.test(name));

function columnsHolding(value: number | string, columns: Column[]): string[] {
  return columns
    .filter(({ table, name }) => server.db.prepare(`SELECT 1 FROM "${table}" WHERE "${name}" = ?`).get(value))
    .map(label);
}

test('every column that names a user, or a row that goes with a user, cascades or is cleared', () => {
  const columns = allColumns();
  expect(columns.filter((column) => holdsUser(column) && !column.parent).map(label)).toEqual([]);

  // A set is iterated with what is added on the way.
  const deleted = new Set(['users']);
  const blocking: string[] = [];
  for (const table of deleted) {
    for (const column of columns.filter(({ parent }) => parent === table)) {
      if (column.onDelete === 'CASCADE') deleted.add(column.table);
      else if (column.onDelete !== 'SET NULL' || column.required) blocking.push(label(column));
    }
  }
  expect(blocking).toEqual([]);
  expect([...deleted]).toEqual(expect.arrayContaining(['files', 'logins', 'locationPictures']));
});

test('every cascade has an index, so that a deletion reads no whole table', () => {
  const scans = allColumns()
    .filter(({ onDelete }) => onDelete === 'CASCADE')
    .filter(({ table, name }) => {
      const plan = server.db.prepare(`EXPLAIN QUERY PLAN SELECT 1 FROM "${table}" WHERE "${name}" = 1`).all();
      return JSON.stringify(plan).includes('SCAN');
    });
  expect(scans.map(label)).toEqual([]);
});

test.each(['doctor', 'user'] as const)('a deleted %s leaves no row and no file behind', async (account) => {
  const { db } = server;
  const me = server.sampleAccount(account);
  const picture = new File([Buffer.from('\x89PNG\r\n\x1a\n', 'latin1')], 'photo.png');
  const LocationId = db.prepare('SELECT id FROM locations WHERE userId = ?').pluck().get(me) as number;
  const request = { LocationId, LIAutoID: 0, ImageExtension: '.png' };
  const { folder, name } = await server.call(me, InsertUserLocationImages, request);
  expect((await server.upload(me, `Mode=2&LFileImagePath=${folder}${name}`, picture))[0]).toBe('1');
  expect((await server.upload(me, 'Mode=1', picture))[0]).toBe('1');
  const paths = db.prepare('SELECT path FROM files WHERE userId = ?').pluck().all(me) as string[];
  const userColumns = allColumns().filter(holdsUser);
  const textColumns = allColumns().filter(({ type }) => type === 'TEXT');
  const others = () => db.prepare('SELECT count(*) FROM users WHERE id <> ?').pluck().get(me);
  const othersBefore = others();

  expect(await server.textsOf(NOBODY, DeleteKoviraAccount, { UserID: me })).toEqual(['0', 'no session']);
  expect(columnsHolding(me, userColumns).length).toBeGreaterThan(5);
  expect(await server.call(me, DeleteKoviraAccount, {})).toEqual(DONE);

  expect(columnsHolding(me, userColumns)).toEqual([]);
  expect(db.pragma('foreign_key_check')).toEqual([]);
  expect(others()).toBe(othersBefore);
  for (const path of paths) {
    expect(columnsHolding(path, textColumns)).toEqual([]);
    expect((await fetch(`${server.url}/Kovira/${path}`)).status).toBe(404);
  }
});

test('what a deleted user wrote leaves the notices of others at once, and all files by the next start', async () => {
  const me = server.addUser({ name: 'Dr. Quill', email: 'quill@example.com', professionId: 7 });
  const place = { area: 'Alwal', city: 'Secunderabad', state: 'Telangana', pincode: '' };
  server.insert('homeAddresses', { userId: me, address: '7 Inkwell Lane', ...place });
  server.insert('clients', { professionalId: me, name: 'A', mobile: '9811100001', notes: 'Fears needles' });
  const photo = `\x89PNG\r\n\x1a\n${'my own face '.repeat(5000)}`;
  await server.upload(me, 'Mode=1', new File([Buffer.from(photo, 'latin1')], 'photo.png'));
  const post = { categoryId: 2, audience: Audience.everyone, createdAt: 0, title: 'Antique desk' };
  const postId = server.insert('posts', { userId: me, ...post });

  const reader = server.addUser();
  const friend = server.addFriend(reader);
  for (const user of [reader, friend]) {
    await server.call(user, ManagePostAQuestionMessage, postActionRecord('reply', postId, 'Is it oak?'));
  }
  const review = {
    nRating: 5,
    strReview: '',
    nProfessionType: 0,
    nAnmsUsr: 0,
    nAutoID: 0,
    nActionFlag: 1,
  } as const;
  await server.call(friend, ManageReviewInfo, { PreferedUserId: me, ...review });

  const texts = ['Quill', 'quill@', 'Inkwell', 'Fears needles', 'my own face', 'Antique desk'];
  const foundIn = (place: string) => {
    const files = readdirSync(place).map((file) => readFileSync(join(place, file)));
    return texts.filter((text) => files.some((file) => file.includes(text)));
  };
  const notices = server.db.prepare('SELECT text FROM notices WHERE userId = ? ORDER BY id').pluck();
  expect(foundIn(dataFolder)).toEqual(texts);
  expect(notices.all(reader)).toEqual([
    expect.stringContaining('Antique desk'),
    expect.stringContaining('Dr. Quill'),
  ]);
  await server.call(me, DeleteKoviraAccount, {});
  expect(notices.all(reader)).toEqual([]);
  // Copies of a row can stay where it was stored before, but files never move.
  expect(foundIn(dataFolder)).not.toContain('my own face');
  const restarted = join(folder, 'restarted');
  cpSync(dataFolder, restarted, { recursive: true });
  await (await startServer({ dataFolder: restarted })).close();
  expect(foundIn(restarted)).toEqual([]);
});

test('a typed keyword goes with its last user', async () => {
  const keywordId = server.insert('keywords', { professionId: 7, name: 'Ravi of Lake Road' });
  const exists = () => Boolean(server.db.prepare('SELECT 1 FROM keywords WHERE id = ?').get(keywordId));
  const users = [server.addUser(), server.addUser()];
  for (const userId of users) server.insert('userKeywords', { userId, keywordId });
  server.db.prepare('INSERT INTO questionKeywords SELECT min(id), ?, 9 FROM questions').run(keywordId);
  for (const userId of users) await server.call(userId, DeleteKoviraAccount, {});
  expect(exists()).toBe(true);
  server.db.prepare('DELETE FROM questionKeywords WHERE keywordId = ?').run(keywordId);
  await server.call(server.addUser(), DeleteKoviraAccount, {});
  expect(exists()).toBe(false);
});
