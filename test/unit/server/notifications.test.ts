// @vitest-environment node
import { beforeEach, expect, test } from 'vitest';
import { multiline, sendNotice } from '../../../server/notifications/notices.ts';
import {
  DeleteUserNotifications,
  GetNotificationsCount,
  ManageUserNotifications,
} from '../../../src/api/notifications.ts';
import { html } from '../../../src/core/markup.ts';
import { testServer } from './testServer.ts';

const server = testServer();
let me: number;

beforeEach(() => {
  me = server.addUser({ name: 'Me' });
});

test('reads and deletes nobody else’s notices', async () => {
  const notice = (userId: number) => server.insert('notices', { userId, text: 'Hello', createdAt: 0 });
  const other = server.addUser({ name: 'Other' });
  const [first, second, foreign] = [notice(me), notice(me), notice(other)];
  const unread = async (userId = me) => (await server.call(userId, GetNotificationsCount, {}))[1];

  await server.call(me, ManageUserNotifications, {
    Mobile: '',
    nNotificationStatus: 1,
    strNotificationIds: `${first},${foreign},`,
  });
  expect([await unread(), await unread(other)]).toEqual(['1', '1']);
  for (const nID of [second, foreign]) await server.call(me, DeleteUserNotifications, { nID });
  expect([await unread(), await unread(other)]).toEqual(['0', '1']);
});

test('a notice arrives unread, with the user’s text escaped and its line breaks kept', async () => {
  const from = server.addUser();
  const markup = html`<b>${'<i>Ravi'}</b>: ${multiline('a & b<br><img src=x onerror="alert(1)">')}`;
  const id = sendNotice({ db: server.db, now: server.clock.now() }, { to: me, from, markup });
  expect(server.db.prepare('SELECT senderId, audio, text FROM notices WHERE id = ?').get(id)).toEqual({
    senderId: from,
    audio: 0,
    text: '<b>&lt;i&gt;Ravi</b>: a &amp; b<br>&lt;img src=x onerror=&quot;alert(1)&quot;&gt;',
  });
  expect(await server.call(me, GetNotificationsCount, {})).toEqual(['1', '1']);
});
