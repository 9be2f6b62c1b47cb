import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { GetUserDetails_21 } from '../../src/api/account.ts';
import { requestBody, requestText } from '../../src/api/envelope.ts';
import { LoginTrkId, LogMobileNo, text, UserID } from '../../src/api/fields.ts';
import { method } from '../../src/api/method.ts';
import { string } from '../../src/api/replies.ts';
import { m_strmsgAjaxError, OpenModalPopUp } from '../../src/core/dialogs.ts';
import { register } from '../../src/core/operations.ts';
import { callServer, save } from '../../src/core/server.ts';
import { latest } from '../../src/core/signals.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { fakeServer, httpError, networkError, noAnswer } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';
import { testPhone } from './phone.ts';

const server = fakeServer();

const Save = method('Save', { LoginTrkId, UserID, Name: text(50), LogMobileNo }).returns({ detail: string });
/** How a call ends once the user has left. */
const LEFT = expect.objectContaining({ name: 'AbortError' });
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
  const escaped = method('Get', { UserId: text(9) }, { form: 'escaped' }).returns({ detail: string });
  expect(requestText(escaped, { UserId: 5 })).toBe('%7B%22UserId%22%3A5%7D');
  expect(requestText(escaped, { UserId: ' é₹😀' })).toContain('%20%E9%u20B9%uD83D%uDE00');
});

test('returns the reply and hides the busy overlay', async () => {
  server.answerAll(['1', 'saved']);
  const call = callServer(Save, { Name: 'x' });
  expect(isBusy()).toBe(true);
  expect(await call).toEqual({ status: '1', detail: 'saved' });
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

test.each([
  ['15 seconds, so that a late record holds up no screen', {}, 15_000],
  ['45 seconds where nothing goes on without it', { slow: true }, 45_000],
])('a call ends after %s', async (_, options, limit) => {
  vi.useFakeTimers();
  server.answerAll(noAnswer);
  const call = callServer(GetUserDetails_21, { IsNewApk: 1 }, options);
  await vi.advanceTimersByTimeAsync(limit - 1);
  expect(isBusy()).toBe(true);
  await vi.advanceTimersByTimeAsync(1);
  expect([await call, isBusy()]).toEqual([null, false]);
});

describe('a session', () => {
  test('ends when the server says so, in any letter case', async () => {
    localStorage.setItem('TotalUserInfo', '[{}]');
    localStorage.setItem('WXLSyncedCntctsDS', '[{"DN":"Meera"}]');
    OpenModalPopUp('SuccessModal');
    server.answerAll(['0', 'No Session']);
    await expect(callServer(Save, { Name: 'x' })).rejects.toThrow(LEFT);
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
    expect(await callServer(Save, { Name: 'x' })).toMatchObject({ detail: 'no sessions' });
    expect(showpage).not.toHaveBeenCalled();
  });

  test('is needed before anything is sent', async () => {
    core.m_nLoginTrkId = 0;
    await expect(callServer(Save, { Name: 'x' })).rejects.toThrow(LEFT);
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
  await expect(first).rejects.toThrow(LEFT);
  expect(isBusy()).toBe(true);
  await answer(['1', 'old']);
  await answer(['1', 'new']);
  expect(await second).toMatchObject({ detail: 'new' });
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
    for (const call of calls) await expect(call).rejects.toThrow(LEFT);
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
    [{ error: string }, ['1', '0'], true],
    [{ error: string }, ['1', '2'], false],
    [{ error: string }, ['0', '0'], false],
    [{ id: string, error: string }, ['1', '31', '0'], true],
    [{ id: string, error: string }, ['1', '0'], false],
    [{ id: string }, ['1', '5'], true],
  ])('judges by the error in a reply of %o: %j', async (slots, reply, expected) => {
    server.answerAll(reply);
    expect(Boolean(await save(method('Save', {}).returns(slots), {}))).toBe(expected);
    expect(toasts()).toHaveLength(expected ? 0 : 1);
  });

  test('adds no toast to a refusal that the caller tells, or to the end of the session', async () => {
    const onRefusal = vi.fn();
    server.answerAll(['0', 'Too long']);
    await save(Save, { Name: 'x' }, { onRefusal });
    server.answerAll(['0', 'no session']);
    await expect(save(Save, { Name: 'x' }, { onRefusal })).rejects.toThrow(LEFT);
    await expect(save(Save, { Name: 'signed out' })).rejects.toThrow(LEFT);
    expect(onRefusal).toHaveBeenCalledExactlyOnceWith({ status: '0', detail: 'Too long' });
    expect(toasts()).toEqual([]);
  });
});
