import { beforeEach, expect, test, vi } from 'vitest';
import { fakeServer } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';
import { testPhone } from './phone.ts';

const server = fakeServer();

/** Loads fresh modules each time, since the gate passes only once per run. */
async function startApp(device: object = {}) {
  vi.resetModules();
  const { runOn, core, Env } = await import('../../src/core/state.ts');
  const gate = await import('../../src/core/gate.ts');
  const phone = testPhone({ device: { exit: vi.fn(), minimise: vi.fn(), ...device } as never });
  runOn(phone);
  core.m_nEnv = Env.AndroidApp;
  const start = vi.fn();
  gate.whenGatePasses(start);
  return { ...gate, start, phone, core };
}

beforeEach(() => {
  vi.useFakeTimers();
  showHostPage();
});

const popup = () => document.querySelector('#divVersionUpdate') as HTMLDialogElement;
const buttons = () =>
  popup().open ? [...popup().querySelectorAll('button')].map((one) => one.textContent) : [];

test.each([
  ['passes this version', ['1', '0', '39', '1'], 1, []],
  ['passes with empty answers', ['1', '', '', ''], 1, []],
  ['passes without a version number', ['1', '0', 'abc', '1'], 1, []],
  ['offers a newer version', ['1', '0', '40', '1'], 0, ['Update Later', 'Update Now']],
  ['closes for maintenance', ['1', '0', '40', '0'], 0, ['Close']],
  ['demands an upgrade before all else', ['1', '1', '40', '0'], 0, ['Update Now']],
  ['waits after a refusal', ['0'], 0, []],
])('%s', async (_name, reply, starts, shown) => {
  server.answerAll(reply);
  const { ValidateAppVersion, start } = await startApp();
  await ValidateAppVersion();
  expect(start).toHaveBeenCalledTimes(starts);
  expect(buttons()).toEqual(shown);
});

test('starts once, however many answers pass', async () => {
  server.answerAll(['1', '0', '39', '1']);
  const { ValidateAppVersion, start } = await startApp();
  await Promise.all([ValidateAppVersion(), ValidateAppVersion()]);
  expect(start).toHaveBeenCalledOnce();
});

test.each([
  ['an unusable answer', ['0']],
  [
    'a maintenance notice, which stays without a button where nothing can close the app',
    ['1', '0', '39', '0'],
  ],
  ['a notice whose text fails to load', ['1', '0', '40', '1']],
])('retries after %s', async (_name, reply) => {
  server.answerAll(reply);
  const { ValidateAppVersion, start } = await startApp({ exit: undefined });
  if (reply[2] === '40') {
    vi.doMock('../../src/core/messages/common.ts', () => Promise.reject(new Error('not found')));
  }
  await ValidateAppVersion();
  expect([popup().open, buttons()]).toEqual([reply[3] === '0', []]);
  vi.doUnmock('../../src/core/messages/common.ts');
  server.answerAll(['1', '0', '39', '1']);
  await vi.advanceTimersByTimeAsync(5000);
  expect(start).toHaveBeenCalledOnce();
  expect(popup().open).toBe(false);
});

test.each([
  ['offer', ['1', '0', '40', '1'], { starts: 1, exits: 0, minimises: 0, open: false }],
  ['maintenance', ['1', '0', '39', '0'], { starts: 0, exits: 1, minimises: 0, open: true }],
  ['demand', ['1', '1', '39', '1'], { starts: 0, exits: 0, minimises: 1, open: true }],
])('back acts on the %s first', async (_name, reply, expected) => {
  server.answerAll(reply);
  const { ValidateAppVersion, MinimizeOrExitAppInVrsnUpgrde, start, phone } = await startApp();
  await ValidateAppVersion();
  expect(MinimizeOrExitAppInVrsnUpgrde()).toBe(false);
  expect({
    starts: start.mock.calls.length,
    exits: vi.mocked(phone.device?.exit)?.mock.calls.length,
    minimises: vi.mocked(phone.device?.minimise)?.mock.calls.length,
    open: popup().open,
  }).toEqual(expected);
});
