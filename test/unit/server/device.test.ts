// @vitest-environment node

import { expect, test } from 'vitest';
import { SAMPLE_ACCOUNTS } from '../../../samples/accounts.ts';
import { GetUserDetails_21 } from '../../../src/api/account.ts';
import { SyncContactsNew } from '../../../src/api/device.ts';
import { DONE, testServer } from './testServer.ts';

const server = testServer();

const recordOf = async (user: number) => (await server.call(user, GetUserDetails_21, { IsNewApk: 1 })).record;

test('friends are the registered people in the phone book, however long it is', async () => {
  const me = server.addUser({ mobile: '9811100008', name: '' });
  const contact = (MN: string) => ({ ID: 1, DN: 'Contact’s name', MN, EID: '', DOB: '' });
  const strangers = Array.from({ length: 5000 }, (_, index) => contact(`70000${10_000 + index}`));
  const friends = [SAMPLE_ACCOUNTS.user.mobile, SAMPLE_ACCOUNTS.doctor.mobile].map(contact);
  expect(await server.call(me, SyncContactsNew, {}, [...strangers, ...friends])).toEqual(DONE);
  expect((await recordOf(me)).Table[0]?.FC).toBe(2);
  await server.call(me, SyncContactsNew, {}, friends.slice(1));
  expect((await recordOf(me)).Table[0]?.FC).toBe(1);
  server.db.prepare('UPDATE contacts SET hidden = 1 WHERE userId = ?').run(me);
  await server.call(me, SyncContactsNew, {}, friends);
  expect((await recordOf(me)).Table[0]?.FC).toBe(1);
});
