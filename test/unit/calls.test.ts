import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { requestBody, requestText } from '../../src/api/envelope.ts';
import { LoginTrkId, LogMobileNo, text, UserID } from '../../src/api/fields.ts';
import { method, type StatusReply } from '../../src/api/method.ts';
import { m_strmsgAjaxError, OpenModalPopUp } from '../../src/core/dialogs.ts';
import { register } from '../../src/core/operations.ts';
import { callServer, noErrorIn, rowsIn, save } from '../../src/core/server.ts';
import { latest } from '../../src/core/signals.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { fakeServer, httpError, networkError, noAnswer } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';
import { testPhone } from './phone.ts';

const server = fakeServer();

const Save = method('Save', { LoginTrkId, UserID, Name: text(50), LogMobileNo }).returns<StatusReply>();
const showpage = vi.fn();
register({ showpage });

let phone: ReturnType<typeof testPhone>;
const isBusy = () => document.querySelector('.show-preloader') !== null;

beforeEach(() => {
  phone = testPhone();
  runOn(phone);
  Object.assign(core, { m_nEnv: Env.AndroidApp, m_nLoginTrkId: 7, m_strUserId: '12' });
  localStorage.clear();
  showHostPage();
  showpage.mockClear();
});
afterEach(() => vi.useRealTimers());

test('writes the request in the method’s order and form', () => {
  const record = { LogMobileNo: null, Name: 'O\'Neill "A\\B"\n', UserID: 12, LoginTrkId: 7 };
  expect(requestBody(requestText(Save, record))).toBe(
    String.raw`{strData:'{"LoginTrkId":7,"UserID":12,"Name":"O\'Neill \\"A\\\\B\\"\\n","LogMobileNo":null}'}`,
  );
  const escaped = method('Get', { UserId: text(9) }, { form: 'escaped' }).returns<StatusReply>();
  expect(requestText(escaped, { UserId: 5 })).toBe('%7B%22UserId%22%3A5%7D');
  expect(requestText(escaped, { UserId: ' é₹😀' })).toContain('%20%E9%u20B9%uD83D%uDE00');
});

test('returns the reply and hides the busy overlay', async () => {
  server.answerAll(['1', 'saved']);
  const call = callServer(Save, { Name: 'x' });
  expect(isBusy()).toBe(true);
  expect(await call).toEqual(['1', 'saved']);
  expect(isBusy()).toBe(false);
});

test.each([
  ['an error status', httpError],
  ['a network failure', networkError],
  ['a reply that isn’t JSON', new Response('<html>')],
  ['a reply without texts', new Response('{}')],
])('stays silent after %s', async (_name, failure) => {
  server.answerAll(failure);
  expect(await callServer(Save, { Name: 'x' })).toBeNull();
  expect(phone.toast).not.toHaveBeenCalled();
  expect(isBusy()).toBe(false);
});

test.each([
  ['{"Table":[{"ID":1},null,{"ID":2}]}', [{ ID: 1 }, { ID: 2 }]],
  ['{"Table":[7,"a",true,[],{"ID":1}]}', [{ ID: 1 }]],
  ['{"Table":null}', []],
  ['{"Table":"soon"}', []],
  ['null', []],
  ['{"Tab', []],
  ['', []],
  [undefined, []],
])('the data set %j has the rows %j', (text, rows) => {
  expect(rowsIn(text)).toEqual(rows);
});

test.each([
  ['tells', 'wifi', 1],
  ['doesn’t tell while the phone is offline', 'none', 0],
])('a call that takes too long: %s', async (_name, network, toasts) => {
  vi.useFakeTimers();
  phone = testPhone({ connectionType: () => network });
  runOn(phone);
  server.answerAll(noAnswer);
  const call = callServer(Save, { Name: 'x' });
  await vi.advanceTimersByTimeAsync(14_999);
  expect(isBusy()).toBe(true);
  await vi.advanceTimersByTimeAsync(1);
  expect(await call).toBeNull();
  expect(vi.mocked(phone.toast).mock.calls).toEqual(Array(toasts).fill([m_strmsgAjaxError]));
  expect(isBusy()).toBe(false);
});

describe('a session', () => {
  test('ends when the server says so, in any letter case', async () => {
    localStorage.setItem('TotalUserInfo', '[{}]');
    localStorage.setItem('WXLSyncedCntctsDS', '[{"DN":"Meera"}]');
    OpenModalPopUp('SuccessModal');
    server.answerAll(['0', 'No Session']);
    expect(await callServer(Save, { Name: 'x' })).toBeNull();
    expect(showpage).toHaveBeenCalledExactlyOnceWith('MLaunch.htm');
    expect(core.m_nLoginTrkId).toBe(0);
    expect(document.querySelector('dialog[open]')).toBeNull();
    const keys = ['WxLoginTrkId', 'WXUID', 'REGMOB', 'LSF', 'WXSIGNOUT', 'DirectProfCount', 'NLForProfDate'];
    expect(keys.map((key) => localStorage.getItem(key))).toEqual(['0', '', '', '0', 'false', '0', '']);
    expect(localStorage.getItem('TotalUserInfo')).toBe('[{}]');
    expect(localStorage.getItem('WXLSyncedCntctsDS')).toBe('');
  });

  test('continues after any other text', async () => {
    server.answerAll(['1', 'no sessions']);
    expect(await callServer(Save, { Name: 'x' })).toEqual(['1', 'no sessions']);
    expect(showpage).not.toHaveBeenCalled();
  });

  test('is needed before anything is sent', async () => {
    core.m_nLoginTrkId = 0;
    expect(await callServer(Save, { Name: 'x' })).toBeNull();
    expect(server.calls).toEqual([]);
    expect(showpage).toHaveBeenCalledOnce();
  });
});

test('the overlay stays until the last of overlapping calls has ended', async () => {
  const answer = server.hold('Save');
  const [load, save] = [callServer(Save, { Name: 'load' }), callServer(Save, { Name: 'save' })];
  await answer(['1']);
  await load;
  expect(isBusy()).toBe(true);
  await answer(['1']);
  await save;
  expect(isBusy()).toBe(false);
});

test('only the newest of several requests counts, and the overlay stays for it', async () => {
  const next = latest();
  const answer = server.hold('Save');
  const first = callServer(Save, { Name: 'first' }, { signal: next() });
  const second = callServer(Save, { Name: 'second' }, { signal: next() });
  expect(isBusy()).toBe(true);
  await answer(['1', 'old']);
  expect(await first).toBeNull();
  expect(isBusy()).toBe(true);
  await answer(['1', 'new']);
  expect(await second).toEqual(['1', 'new']);
  expect(isBusy()).toBe(false);
});

test.each([[['1', 'the record']], [['0', 'no session']]])(
  'the reply %j is dropped after the login changed',
  async (late) => {
    const answer = server.hold('Save');
    const calls = [callServer(Save, { Name: 'x' }), save(Save, { Name: 'x' })];
    core.m_nLoginTrkId = 8;
    await answer(late);
    await answer(late);
    expect(await Promise.all(calls)).toEqual([null, null]);
    expect(core.m_nLoginTrkId).toBe(8);
    expect(phone.toast).not.toHaveBeenCalled();
  },
);

describe('a save', () => {
  const toasts = () => vi.mocked(phone.toast).mock.calls.flat();

  test.each([
    ['a refusal', ['0']],
    ['an empty reply', []],
    ['an error status', httpError],
    ['a network failure', networkError],
    ['a time-out', noAnswer],
  ])('tells %s once, with its own text or the generic one', async (_name, failure) => {
    vi.useFakeTimers();
    server.answerAll(failure);
    const saves = Promise.all([
      save(Save, { Name: 'x' }, { failText: 'Not saved' }),
      save(Save, { Name: 'x' }),
    ]);
    await vi.advanceTimersByTimeAsync(15_000);
    expect(await saves).toEqual([null, null]);
    expect(toasts()).toEqual(['Not saved', m_strmsgAjaxError]);
  });

  test.each([
    [['1', '5'], undefined, true],
    [['1', '0'], noErrorIn(1), true],
    [['1', '2'], noErrorIn(1), false],
    [['0', '0'], noErrorIn(1), false],
    [['1', '31', '0'], noErrorIn(2), true],
    [['1', '0'], noErrorIn(2), false],
  ])('judges the reply %j by its rule', async (reply, isSaved, expected) => {
    server.answerAll(reply);
    expect(await save(Save, { Name: 'x' }, { isSaved })).toEqual(expected ? reply : null);
    expect(toasts()).toHaveLength(expected ? 0 : 1);
  });

  test('adds no toast to a refusal that the caller tells, or to the end of the session', async () => {
    const onRefusal = vi.fn();
    server.answerAll(['0', 'Too long']);
    await save(Save, { Name: 'x' }, { onRefusal });
    server.answerAll(['0', 'no session']);
    await save(Save, { Name: 'x' }, { onRefusal });
    await save(Save, { Name: 'signed out' });
    expect(onRefusal).toHaveBeenCalledExactlyOnceWith(['0', 'Too long']);
    expect(toasts()).toEqual([]);
  });
});
