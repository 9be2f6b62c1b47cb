import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { SimulatedFiles } from '../../simulator/files.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { GetMobAppVersionName } from '../../src/device/appVersion.ts';
import { cmn_CopyText } from '../../src/device/clipboard.ts';
import { ManageFileSystem } from '../../src/device/files.ts';
import { createRecorder, deleteRecording, getRecordPermissionInfo } from '../../src/device/recording.ts';
import { openSmsComposer } from '../../src/device/sms.ts';
import { addToast } from '../../src/platform/browser.ts';
import type { Device, Recording } from '../../src/platform/phone.ts';
import { testPhone } from './phone.ts';

let files: SimulatedFiles;
let screen: AbortController;

function android(device: Partial<Device> = {}) {
  const phone = testPhone({ device: { files, ...device } as Device });
  runOn(phone);
  return phone;
}

const text = (content: string) => new Blob([content]);

beforeEach(() => {
  core.m_nEnv = Env.AndroidApp;
  files = new SimulatedFiles(() => {});
  screen = new AbortController();
});
afterEach(() => vi.useRealTimers());

test('a toast takes the place of an equal one, and of those that have been read', () => {
  vi.useFakeTimers();
  const shown = document.createElement('div');
  const texts = () => [...shown.children].map(({ textContent }) => textContent);
  for (const toast of ['Not allowed', 'Failed', 'Not allowed']) {
    addToast(shown, toast);
    vi.advanceTimersByTime(1500);
  }
  expect(texts()).toEqual(['Failed', 'Not allowed']);
  vi.advanceTimersByTime(1000);
  addToast(shown, 'Saved');
  expect(texts()).toEqual(['Saved']);
  vi.advanceTimersByTime(8999);
  expect(texts()).toEqual(['Saved']);
  vi.advanceTimersByTime(1);
  expect(texts()).toEqual([]);
});

test.each([
  [Env.AndroidApp, '?'],
  [Env.IosApp, '&'],
])('the SMS link of environment %i has each number once and the text encoded', (env, separator) => {
  const phone = android();
  core.m_nEnv = env;
  openSmsComposer(['9000000003', '9000000004?body=', '9000000003', ''], 'A&B #₹\ud83d');
  expect(phone.openOutside).toHaveBeenCalledWith(
    `sms:9000000003;9000000004${separator}body=A%26B%20%23%E2%82%B9`,
  );
});

test('only a text that reached the clipboard is confirmed', async () => {
  const phone = android();
  await cmn_CopyText('', 'Nothing');
  vi.mocked(phone.copy).mockRejectedValueOnce(new Error('refused'));
  await cmn_CopyText('K1', 'Refused');
  await cmn_CopyText('K2', 'Voucher');
  expect(vi.mocked(phone.toast).mock.calls).toEqual([['Voucher Copied']]);
});

test('the version name is Android’s alone, and survives a failure', async () => {
  const phone = android({ versionName: vi.fn().mockResolvedValueOnce('39.1').mockRejectedValue('gone') });
  expect([await GetMobAppVersionName(), await GetMobAppVersionName()]).toEqual(['39.1', '39.1']);
  core.m_nEnv = Env.IosApp;
  expect(await GetMobAppVersionName()).toBe('');
  expect(vi.mocked(phone.toast).mock.calls).toEqual([['Error:gone']]);
});

describe('the file store', () => {
  test('runs requests in order, past one that fails and one that never answers', async () => {
    vi.useFakeTimers();
    android();
    vi.spyOn(files, 'read').mockReturnValueOnce(new Promise(() => {}));
    const results = Promise.all([
      ManageFileSystem.read('Kovira', 'silent'),
      ManageFileSystem.read('Kovira', 'missing'),
      ManageFileSystem.write('Kovira/Log', 'log', text('a')),
      ManageFileSystem.write('Kovira/Log', 'log', text('b')),
      ManageFileSystem.read('Kovira/Log', 'log').then((content) => content?.text()),
    ]);
    await vi.runAllTimersAsync();
    expect(await results).toEqual([undefined, undefined, true, true, 'b']);
  });

  test('refuses an empty folder level, an empty file, and deleting anything but the recording', async () => {
    android();
    expect(await ManageFileSystem.createFolder('Kovira//Record')).toBeUndefined();
    await ManageFileSystem.write('Kovira', 'empty', text(''));
    expect(await ManageFileSystem.read('Kovira', 'empty')).toBeUndefined();
    await ManageFileSystem.write('Kovira', 'kept', text('x'));
    expect(await ManageFileSystem.delete('Kovira', 'kept')).toBe(false);
    await ManageFileSystem.write('Kovira/Record', 'RecordedAudioFile.mp3', text('x'));
    expect([await deleteRecording(), await deleteRecording()]).toEqual([true, false]);
  });
});

describe('recording', () => {
  test('is not available without a file store', async () => {
    android({ files: undefined });
    expect(await createRecorder(screen.signal, () => {})).toBeUndefined();
  });

  test('does not ask for the microphone after the screen was left', async () => {
    vi.useFakeTimers();
    const request = vi.fn();
    android({ permissions: { status: async () => 'not requested', request } } as unknown as Device);
    const isAllowed = getRecordPermissionInfo(screen.signal);
    await vi.advanceTimersByTimeAsync(2000);
    screen.abort();
    await vi.runAllTimersAsync();
    expect(await isAllowed).toBe(false);
    expect(request).not.toHaveBeenCalled();
  });

  test('turns off a microphone that comes on after the screen was left', async () => {
    let turnOn = (_: Recording) => {};
    const record = vi.fn(() => new Promise<Recording>((resolve) => (turnOn = resolve)));
    android({ record });
    const listener = vi.fn();
    const recorder = await createRecorder(screen.signal, listener);
    const doubleTap = Promise.all([recorder?.start(), recorder?.start()]);
    screen.abort();
    const stop = vi.fn(async () => text('late'));
    turnOn({ stop });
    expect(await doubleTap).toEqual([false, false]);
    expect(await recorder?.file()).toBeUndefined();
    expect([record, stop, listener].map(({ mock }) => mock.calls.length)).toEqual([1, 1, 0]);
  });

  test('never hands out an older file in place of a recording that could not be stored', async () => {
    android({ record: async () => ({ stop: async () => text('voice') }) });
    await ManageFileSystem.write('Kovira/Record', 'RecordedAudioFile.mp3', text('the previous user'));
    const listener = vi.fn();
    const recorder = await createRecorder(screen.signal, listener);
    expect(await recorder?.file()).toBeUndefined();
    vi.spyOn(files, 'write').mockRejectedValue(new Error('full'));
    await recorder?.start();
    expect(await recorder?.file()).toBeUndefined();
    expect(listener).toHaveBeenLastCalledWith('failed');
  });

  test('can be started again after the microphone has failed', async () => {
    const record = vi.fn().mockRejectedValueOnce(new Error('busy')).mockResolvedValue({ stop: vi.fn() });
    android({ record });
    const recorder = await createRecorder(screen.signal, () => {});
    expect([await recorder?.start(), await recorder?.start()]).toEqual([false, true]);
  });
});
