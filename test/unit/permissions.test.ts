import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { m_arrMsgs } from '../../src/core/messages/common.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { cmn_checkAvailability } from '../../src/device/permissions.ts';
import type { PermissionStatus, Phone } from '../../src/platform/phone.ts';

const silence = () => new Promise<never>(() => {});
const failure = () => Promise.reject(new Error('The phone can’t do this.'));
const SETTINGS = 1;
const NOT_NOW = 2;

interface Circumstances {
  status: PermissionStatus | 'fails' | 'silent';
  answer?: PermissionStatus | 'fails' | 'silent';
  locationOn?: boolean;
  accuracy?: 'done' | 'failed' | 'declined';
  button?: number;
}

let asked: string[];

function phoneThat({ status, answer, locationOn = true, accuracy = 'declined', button }: Circumstances) {
  const say = (what: PermissionStatus | 'fails' | 'silent' = 'silent') => {
    if (what === 'fails') return failure();
    return what === 'silent' ? silence() : Promise.resolve(what);
  };
  const permissions = {
    status: () => say(status),
    request: (of: string) => {
      asked.push(`request ${of}`);
      return say(answer);
    },
    isLocationOn: async () => locationOn,
    improveAccuracy: async () => accuracy,
    openSettings: async (page: string) => {
      asked.push(`settings ${page}`);
    },
  };
  const confirm = (message: string) => {
    asked.push(message);
    return button === undefined ? silence() : Promise.resolve(button);
  };
  runOn({ device: { permissions, confirm } } as unknown as Phone);
}

/** The result after a simulated minute. */
async function answerOf(check: Promise<boolean | null>): Promise<boolean | null | undefined> {
  let answer: boolean | null | undefined;
  check.then((result) => {
    answer = result;
  });
  await vi.advanceTimersByTimeAsync(60_000);
  return answer;
}

beforeEach(() => {
  vi.useFakeTimers();
  asked = [];
  core.m_nEnv = Env.AndroidApp;
});
afterEach(() => {
  // Lets any "Not Now" expire.
  vi.advanceTimersByTime(300_000);
  vi.useRealTimers();
});

const { msgLocationLocMsg, msgIOSInvitesCtnsMsg, msgHomeCtnsMsg } = m_arrMsgs;
const prompt = ['request location'];

test.each<[string, Circumstances, answer: boolean | null, asked: string[], silently?: boolean]>([
  ['granted', { status: 'granted' }, true, []],
  ['granted in use', { status: 'granted in use' }, true, []],
  ['granted, with the position turned off', { status: 'granted', locationOn: false }, false, []],
  ['never asked, then granted', { status: 'not requested', answer: 'granted' }, true, prompt],
  ['refused once, then again', { status: 'denied once', answer: 'denied always' }, false, prompt],
  ['refused for good', { status: 'denied always', button: NOT_NOW }, null, [msgLocationLocMsg]],
  [
    'refused for good, on the way to the settings',
    { status: 'denied always', button: SETTINGS },
    null,
    [msgLocationLocMsg, 'settings app'],
  ],
  ['an explanation left open', { status: 'denied always' }, null, [msgLocationLocMsg]],
  ['a failed prompt', { status: 'not requested', answer: 'fails' }, false, prompt],
  ['a prompt without an answer', { status: 'not requested', answer: 'silent' }, false, prompt],
  ['a phone that fails', { status: 'fails' }, false, []],
  ['a phone that says nothing', { status: 'silent' }, false, []],
  [
    'turned on together with the permission',
    { status: 'not requested', answer: 'granted', locationOn: false, accuracy: 'done' },
    true,
    prompt,
  ],
  ['never asked, at the start', { status: 'not requested', answer: 'granted' }, false, [], true],
  ['refused for good, at the start', { status: 'denied always' }, false, [], true],
])('the position: %s', async (_, circumstances, answer, questions, silently = false) => {
  phoneThat(circumstances);
  expect(await answerOf(cmn_checkAvailability('location', { silently }))).toBe(answer);
  expect(asked).toEqual(questions);
});

describe('the phone book', () => {
  test('any refusal is explained with the text for the reason and the system', async () => {
    core.m_nEnv = Env.IosApp;
    phoneThat({ status: 'not requested', answer: 'denied once', button: SETTINGS });
    expect(await answerOf(cmn_checkAvailability('contacts', { reason: 'invitations' }))).toBe(false);
    expect(asked).toEqual(['request contacts', msgIOSInvitesCtnsMsg, 'settings app']);
  });

  test('after "Not Now" nothing is asked for five minutes', async () => {
    phoneThat({ status: 'denied once', answer: 'denied once', button: NOT_NOW });
    expect(await answerOf(cmn_checkAvailability('contacts'))).toBe(false);
    expect(await answerOf(cmn_checkAvailability('contacts'))).toBeNull();
    expect(asked).toEqual(['request contacts', msgHomeCtnsMsg]);

    await vi.advanceTimersByTimeAsync(300_000);
    await answerOf(cmn_checkAvailability('contacts'));
    expect(asked).toHaveLength(4);
  });
});

test('two screens that need the position at once ask the user once', async () => {
  phoneThat({ status: 'not requested', answer: 'granted' });
  const checks = [cmn_checkAvailability('location'), cmn_checkAvailability('location')];
  expect(await Promise.all(checks.map(answerOf))).toEqual([true, true]);
  expect(asked).toEqual(prompt);
});

test('a browser has no phone book, and asks for the position itself', async () => {
  runOn({} as Phone);
  expect(await cmn_checkAvailability('location')).toBe(true);
  expect(await cmn_checkAvailability('contacts')).toBe(false);
});
