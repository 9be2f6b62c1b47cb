import { beforeEach, expect, test, vi } from 'vitest';
import { GetPplUsersAndFrndsCountInfo } from '../../src/account/user/counts.ts';
import { fetchUserRecord } from '../../src/account/user/record.ts';
import { core, runOn } from '../../src/core/state.ts';
import { stored } from '../../src/core/store.ts';
import {
  countDirect,
  countThroughFriends,
  GetUserTovisCount,
  NL_ValidateAndGetCountInfo,
} from '../../src/discovery/searchHome/counts.ts';
import { GetNotificationsCount, resetUnread } from '../../src/notifications/bell.ts';
import { HOME } from '../../src/shell/navigation.ts';
import { shell } from '../../src/shell/state.ts';
import { View } from '../../src/shell/view.ts';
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

async function fetchTiles(): Promise<void> {
  const root = document.createElement('div');
  root.innerHTML = '<b id="lblToviDirctProsCount"></b><b id="lblToviConnectCount"></b>';
  vi.useFakeTimers();
  const fetched = NL_ValidateAndGetCountInfo(new View('MNewLanding.htm', root));
  await vi.advanceTimersByTimeAsync(2000);
  vi.useRealTimers();
  await fetched;
}

const countFriends = GetPplUsersAndFrndsCountInfo;

test.each([
  ['GetNotificationsCount', 'the inbox', GetNotificationsCount, resetUnread, 'WxNtfctnCount', '0'],
  ['GetUsersAndFrndsCount', 'a newer one', countFriends, countFriends, 'KoviraFriendsCount', '2'],
  ['GetUserDetails_21', 'a newer count', fetchUserRecord, countFriends, 'TotalUserInfo', '"FC":2'],
  ['GetUserTovisCount', 'a newer count', GetUserTovisCount, countFriends, 'TovisConnectCount', '2'],
  ['GetUsersAndFrndsCount', 'a list', countFriends, () => countThroughFriends()(2), 'TovisConnectCount', '2'],
  ['GetUserTovisDirctCount', 'a list', fetchTiles, () => countDirect()(2), 'DirectProfCount', '2'],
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
