import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { cmn_OnMessageRecieved } from '../../src/app/push.ts';
import { register } from '../../src/core/operations.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { stored } from '../../src/core/store.ts';
import type { Phone, PushMessage, PushService } from '../../src/platform/phone.ts';
import type { Page } from '../../src/shell/pages.ts';
import { callgetstrFCMTokenNo } from '../../src/shell/pushToken.ts';
import { registerScreens } from '../../src/shell/screens.ts';
import { shell } from '../../src/shell/state.ts';
import { fakeServer } from './fakeServer.ts';
import { testPhone } from './phone.ts';

const server = fakeServer(['1', '']);
const sent = () => server.requests('ManageZorDevIdNew');

const listeners: ((message: PushMessage) => void)[] = [];
let allowed: boolean;
let badge: number;
let done: string[];

vi.mock('../../src/notifications/bell.ts', () => ({
  GetNotificationsCount: async () => void done.push('count'),
  fnNotificationNavigation: async () => void done.push('inbox'),
}));

const push: PushService = {
  isAllowed: async () => allowed,
  requestPermission: async () => false,
  token: async () => 'token',
  onMessage: (handler) => listeners.push(handler),
  badge: async () => badge,
  setBadge: (count) => {
    badge = count;
  },
};

beforeEach(() => {
  vi.useFakeTimers();
  runOn(testPhone({ device: { push } as Phone['device'] }));
  core.m_nEnv = Env.AndroidApp;
  core.m_nLoginTrkId = 5;
  localStorage.clear();
  allowed = true;
  badge = 0;
  done = [];
  register({ cmn_OnMessageRecieved });
  registerScreens({
    'MQandR.htm': async () => {
      done.push(`post ${shell.m_strNtfPostId}`);
      return { markup: '', open: () => ({}) };
    },
  });
});
afterEach(() => void vi.useRealTimers());

describe('registering the phone', () => {
  test('sends the previous token along, and subscribes once', async () => {
    await callgetstrFCMTokenNo();
    await callgetstrFCMTokenNo();
    expect(sent().map(({ OldZorDevID, NewZorDevID }) => [OldZorDevID, NewZorDevID])).toEqual([
      [null, 'token'],
      ['token', 'token'],
    ]);
    expect(listeners).toHaveLength(1);
  });

  test.each([[['0']], [['1', 'no session']]])('a refusal, %j, keeps nothing', async (refusal) => {
    server.answerAll(refusal);
    await callgetstrFCMTokenNo();
    expect(stored.read('WXPushToken')).toBeNull();
  });

  test('callers at the same time share one call', async () => {
    await Promise.all([callgetstrFCMTokenNo(), callgetstrFCMTokenNo()]);
    expect(sent()).toHaveLength(1);
  });

  test('nothing is sent without permission or login', async () => {
    allowed = false;
    await callgetstrFCMTokenNo();
    allowed = true;
    core.m_nLoginTrkId = 0;
    await callgetstrFCMTokenNo();
    expect(sent()).toEqual([]);
  });
});

describe('a message', () => {
  const notice = { messageType: 'notification' };
  const home = 'MBookmarkLanding.htm';

  test.each<[string, PushMessage, page: Page | '', done: string[]]>([
    ['a notice that wasn’t tapped', notice, home, ['count']],
    ['a tapped notice', { ...notice, PostId: 0, tap: true }, 'MEditProfile.htm', ['inbox']],
    ['a post that wasn’t tapped', { PostId: 57 }, home, ['count']],
    ['a tapped post', { PostId: '57', tap: true }, home, ['count', 'post 57']],
    ['a tapped post, in the middle of something', { PostId: 57, tap: true }, 'MEditProfile.htm', ['count']],
    ['anything else', { PostId: 'x', tap: true }, home, []],
  ])('%s', async (_, message, page, expected) => {
    cmn_OnMessageRecieved();
    shell.m_strCurrPage = page;
    for (const receive of listeners) receive(message);
    await vi.advanceTimersByTimeAsync(2000);
    expect(done).toEqual(expected);
  });

  test('that is tapped during a sign-in leaves the user there', async () => {
    cmn_OnMessageRecieved();
    core.m_nLoginTrkId = 0;
    shell.m_strCurrPage = 'MRegistration.htm';
    for (const receive of listeners) receive({ ...notice, tap: true });
    await vi.advanceTimersByTimeAsync(2000);
    expect(done).toEqual([]);
  });

  test('that starts the app waits for the first screen', async () => {
    cmn_OnMessageRecieved();
    shell.m_strCurrPage = '';
    for (const receive of listeners) receive({ ...notice, tap: true });
    await vi.advanceTimersByTimeAsync(20_000);
    expect(done).toEqual([]);
    shell.m_strCurrPage = home;
    await vi.advanceTimersByTimeAsync(100);
    expect(done).toEqual(['inbox']);
  });
});
