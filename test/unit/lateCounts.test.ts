import { beforeEach, expect, test, vi } from 'vitest';
import { GetPplUsersAndFrndsCountInfo } from '../../src/account/user/counts.ts';
import { fetchUserRecord } from '../../src/account/user/record.ts';
import { core, runOn } from '../../src/core/state.ts';
import { stored } from '../../src/core/store.ts';
import { ManagePreferredProviders } from '../../src/discovery/favourite.ts';
import { GetUserTovisDirctCount, keepDirect } from '../../src/discovery/searchHome/counts.ts';
import { GetNotificationsCount, resetUnread } from '../../src/notifications/bell.ts';
import { HOME } from '../../src/shell/navigation.ts';
import { shell } from '../../src/shell/state.ts';
import { dataSet, fakeServer } from './fakeServer.ts';
import { testPhone } from './phone.ts';

const server = fakeServer();

beforeEach(() => {
  localStorage.clear();
  runOn(testPhone());
  Object.assign(core, { m_nLoginTrkId: 5, m_strUserId: '1', m_strServerDtTime: '26/12/2025 10:00:00' });
  shell.m_strCurrPage = HOME;
  stored.write('REGMOB', '9000000001');
  stored.write('TotalUserInfo', JSON.stringify([{ M: '9000000001', FC: 0 }]));
});

const counts = (number: number) => ['1', dataSet({ TOVIC: number, PTU: number, FC: number, FAFC: number })];
const late: Record<string, string[]> = {
  GetUsersAndFrndsCount: counts(9),
  GetUserDetails_21: ['1', '', '', dataSet({ M: '9000000001', FC: 9 }), '', ''],
};

const countFriends = GetPplUsersAndFrndsCountInfo;

test.each([
  ['GetNotificationsCount', 'the inbox', GetNotificationsCount, resetUnread, 'WxNtfctnCount', '0'],
  ['GetUsersAndFrndsCount', 'a newer one', countFriends, countFriends, 'KoviraFriendsCount', '2'],
  ['GetUserDetails_21', 'a newer count', fetchUserRecord, countFriends, 'TotalUserInfo', '"FC":2'],
  ['GetUserTovisDirctCount', 'a list', GetUserTovisDirctCount, () => keepDirect(2), 'DirectProfCount', '2'],
] as const)('%s that was asked before %s changes no count', async (method, _, ask, change, key, expected) => {
  const answerLate = server.hold(method);
  const asked = ask().catch(() => {});
  await vi.waitUntil(() => server.requests(method).length > 0, 15_000);
  server.answer('GetUsersAndFrndsCount', counts(2));
  await change();
  await answerLate(late[method] ?? ['1', '9']);
  await asked;
  expect(stored.read(key)).toContain(expected);
});

test('the direct connects are counted again after somebody was followed', async () => {
  server.answer('ManageUserPreferredProviders', ['1']);
  server.answer('GetUserTovisDirctCount', ['1', '6']);
  await ManagePreferredProviders(7, 0, 0);
  await expect.poll(() => stored.read('DirectProfCount')).toBe('6');
});
