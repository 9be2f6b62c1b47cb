// @vitest-environment node
import { beforeEach, expect, test } from 'vitest';
import {
  DeleteUserNotifications,
  GetNotificationsCount,
  ManageUserNotifications,
} from '../../../src/api/notifications.ts';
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
