import { beforeEach, describe, expect, test, vi } from 'vitest';
import { SimulatedFiles } from '../../simulator/files.ts';
import { InsertUserAddress, InsertUserNameAndAddress } from '../../src/account/addressSaves.ts';
import { codeEnd } from '../../src/account/countdown.ts';
import { KoviraAccountDeleteConfirm } from '../../src/account/deletion.ts';
import { saveListing } from '../../src/account/listing/save.ts';
import { isOnboarded } from '../../src/account/onboarding/isOnboarded.ts';
import { signIn } from '../../src/account/signIn.ts';
import { changeOwnRecord, fetchUserRecord, loadUserOnce } from '../../src/account/user/record.ts';
import { ActivateUser26, type ListingRequest } from '../../src/api/account.ts';
import { whole } from '../../src/api/replies.ts';
import { Answer, m_strmsgAjaxError } from '../../src/core/dialogs.ts';
import { m_arrMsgs } from '../../src/core/messages/common.ts';
import { register } from '../../src/core/operations.ts';
import { core, Env, phone, runOn } from '../../src/core/state.ts';
import { readStored, stored } from '../../src/core/store.ts';
import { isProfessional, ownRecord } from '../../src/core/user.ts';
import { ManageFileSystem } from '../../src/device/files.ts';
import { DESKTOP_PLACE } from '../../src/platform/desktop.ts';
import type { Device } from '../../src/platform/phone.ts';
import { registerScreens } from '../../src/shell/screens.ts';
import { shell } from '../../src/shell/state.ts';
import { dataSet, fakeServer, httpError, replyOf, type Answer as ServerAnswer } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';
import { testPhone } from './phone.ts';

vi.mock('../../src/device/permissions.ts', () => ({ cmn_checkAvailability: async () => false }));

const server = fakeServer();

const NUMBER = '9876543210';
const complete = { N: 'Asha', ISL: 1, M: NUMBER, UT: 7 };
const place = '{"Lat":17.4,"Lng":78.5}';
const recordReply = (user: object) => ['1', '', '', dataSet(user), '', ''];

let record: object | undefined;
let opened: string;

for (const page of ['MLaunch.htm', 'MUTOP.htm', 'MUserValidation.htm']) {
  registerScreens({ [page]: async () => ({ markup: '', open: () => ({}) }) });
}
register({
  async ValidateProfUserDetailsPage() {
    opened = 'the self-view';
  },
});

beforeEach(() => {
  showHostPage();
  localStorage.clear();
  stored.write('REGMOB', NUMBER);
  runOn(testPhone({ device: {} as Device }));
  core.m_nEnv = Env.AndroidApp;
  core.m_nLoginTrkId = 0;
  shell.m_strCurrPage = 'MRegistration.htm';
  opened = '';
  record = complete;
  server.answer('GetUserDetails_21', () => (record ? recordReply(record) : httpError));
});

const replyWith = (login: string | undefined, profession = 7) =>
  replyOf(ActivateUser26, '1', '', login, '', '', profession);
const signInAs = (profession: number) => signIn(replyWith('77', profession));

describe('the first screen after a sign-in is', () => {
  test.each([
    ['the choice of a user type, for a plain user', 0, { ...complete, UT: 0 }, place, 'MUTOP.htm'],
    ['the same when only the record says so', 7, { ...complete, UT: 0 }, place, 'MUTOP.htm'],
    ['the self-view, for a professional', 7, complete, place, 'the self-view'],
    ['the onboarding without a name', 7, { ...complete, N: '' }, place, 'MUserValidation.htm'],
    ['the onboarding without a home', 7, { ...complete, ISL: 0 }, place, 'MUserValidation.htm'],
    ['the onboarding without a position', 7, complete, '', 'MUserValidation.htm'],
  ])('%s', async (_name, profession, answer, position, expected) => {
    stored.write('TotalUserInfo', JSON.stringify([{ ...complete, N: '' }]));
    stored.write('MapLctnInfo', position);
    record = answer;
    expect(await signInAs(profession)).toBe('done');
    expect(opened || shell.m_strCurrPage).toBe(expected);
    expect(isProfessional()).toBe(answer.UT > 0);
  });

  test('the intro when the session has ended at once', async () => {
    server.answer('GetUserDetails_21', ['0', 'no session']);
    await expect(signInAs(7)).rejects.toThrow('session has ended');
    await expect.poll(() => shell.m_strCurrPage).toBe('MLaunch.htm');
    expect(opened).toBe('');
  });
});

test('a sign-in whose record fails is reported, and fetches it again before choosing a screen', async () => {
  stored.write('TotalUserInfo', JSON.stringify([{ ...complete, N: '' }]));
  stored.write('MapLctnInfo', place);
  const answer = server.hold('GetUserDetails_21');
  const outcome = signInAs(7);
  await answer(httpError);
  expect(phone.toast).toHaveBeenCalledOnce();
  await answer(recordReply(complete));
  expect([await outcome, opened]).toEqual(['done', 'the self-view']);
});

test('a record that didn’t come is asked for again by the next screen that needs it', async () => {
  core.m_nLoginTrkId = 77;
  record = undefined;
  expect(await loadUserOnce()).toBeUndefined();
  record = complete;
  expect(await loadUserOnce()).toMatchObject({ user: complete });
  expect(await loadUserOnce()).toBeUndefined();
});

test.each([
  ['stay for the same number', NUMBER, place],
  ['are gone for another one', '9123456789', ''],
])('the last user’s places %s', async (_name, lastNumber, kept) => {
  stored.write('TotalUserInfo', JSON.stringify([{ ...complete, M: lastNumber }]));
  stored.write('MapLctnInfo', place);
  record = undefined;
  await signInAs(7);
  expect(stored.read('MapLctnInfo')).toBe(kept);
  expect(Boolean(readStored('TotalUserInfo'))).toBe(kept !== '');
});

test('a record that was asked for before a save and arrives after it is fetched again', async () => {
  core.m_nLoginTrkId = 77;
  stored.write('TotalUserInfo', JSON.stringify([complete]));
  const answer = server.hold('GetUserDetails_21');
  const loaded = fetchUserRecord();
  changeOwnRecord({ N: 'Asha Rao' });
  await answer(recordReply(complete));
  expect(ownRecord()?.N).toBe('Asha Rao');
  await answer(recordReply({ ...complete, N: 'Asha Rao', FC: 3 }));
  const renewed = { N: 'Asha Rao', FC: 3 };
  expect([await loaded, ownRecord()]).toMatchObject([{ user: renewed }, renewed]);
});

test('the e-mail address is forgotten when the user empties it, not when the server has none', async () => {
  core.m_nLoginTrkId = 77;
  stored.write('Email', 'asha@example.com');
  await fetchUserRecord();
  expect([stored.read('Email'), ownRecord()?.E]).toEqual(['asha@example.com', '']);
  changeOwnRecord({ E: '' });
  expect(stored.read('Email')).toBe('');
});

test('a damaged number in the record isn’t taken for the user’s, which every request names', async () => {
  core.m_nLoginTrkId = 77;
  record = { ...complete, M: '98765' };
  await fetchUserRecord();
  expect(stored.read('REGMOB')).toBe(NUMBER);
});

test.each(['', '0', undefined])('no one is signed in by the login "%s"', async (login) => {
  expect(await signIn(replyWith(login))).toBe('noLogin');
  expect([core.m_nLoginTrkId, stored.read('WxLoginTrkId')]).toEqual([0, null]);
});

test.each([
  ['30', 30],
  ['', 60],
  ['0', 60],
  [undefined, 60],
  ['-5', 60],
  ['soon', 60],
])('a code with the lifetime "%s" is valid for %i seconds', (life, seconds) => {
  vi.useFakeTimers({ now: 0 });
  const end = codeEnd(whole.read(life));
  vi.setSystemTime(-3_600_000);
  expect(end.left, 'the clock was set back').toBe(seconds * 1000);
  vi.setSystemTime(seconds * 1000);
  expect(end.left, 'the phone slept').toBe(0);
  vi.useRealTimers();
});

describe('a restart asks for no name and home again, though the record didn’t arrive after', () => {
  const home = { ...DESKTOP_PLACE, area: 'Begumpet' };
  test.each([
    ['the onboarding', () => InsertUserNameAndAddress(' Asha ', home)],
    [
      'the listing of a business',
      async () => {
        await saveListing({ UserName: 'Asha', ProfCategoryName: 'Tailor' } as ListingRequest);
        await InsertUserAddress(home);
      },
    ],
  ])('%s', async (_name, join) => {
    server.answer('ManageUTPUserDetails', ['1', '0']);
    stored.write('TotalUserInfo', JSON.stringify([{ N: '', ISL: 0, M: NUMBER }]));
    stored.write('MapLctnInfo', place);
    core.m_nLoginTrkId = 77;
    record = undefined;
    expect(await isOnboarded()).toBe(false);
    await join();
    await loadUserOnce();
    expect([await isOnboarded(), stored.read('UName')]).toEqual([true, 'Asha']);
  });
});

describe('a deleted account leaves nothing on the phone', () => {
  const remains = () => JSON.stringify(localStorage).match(/Asha|17\.4|9876543210|push-token/);
  const told = () => vi.mocked(phone.toast).mock.calls.flat();
  const endSession = async () => {
    server.answer('GetUsersAndFrndsCount', httpError);
    server.answer('GetUserDetails_21', ['0', 'no session']);
    await expect(loadUserOnce()).rejects.toThrow('session has ended');
  };

  beforeEach(() => {
    runOn(testPhone({ device: { confirm: async () => Answer.Proceed } as unknown as Device }));
    stored.write('TotalUserInfo', JSON.stringify([complete]));
    stored.write('MapLctnInfo', place);
    stored.write('WXPushToken', 'push-token');
    core.m_nLoginTrkId = 77;
  });

  const FAILED = m_strmsgAjaxError;
  const DELETED = m_arrMsgs.msgSuccDeletedAccountMsg;
  /** Asks for the deletion. The session ends before its reply comes, or at the latest after it. */
  const deleteAccount = async (reply: ServerAnswer, endsEarly = false) => {
    const answer = server.hold('DeleteKoviraAccount');
    const deletion = KoviraAccountDeleteConfirm().catch(() => {});
    await vi.waitUntil(() => server.requests('DeleteKoviraAccount').length > 0, 15_000);
    if (endsEarly) await endSession();
    await answer(reply);
    await deletion;
    if (core.m_nLoginTrkId > 0) await endSession();
  };

  test.each<[string, boolean, ServerAnswer, string[]]>([
    ['when the reply comes', false, ['1'], [DELETED]],
    ['when the session ends before the reply comes', true, ['1'], []],
    ['when the reply says that the session had ended', false, ['0', 'no session'], []],
    ['when the session ends after the reply was lost', false, httpError, [FAILED]],
  ])('%s', async (_name, endsEarly, reply, toasts) => {
    await deleteAccount(reply, endsEarly);
    expect(told()).toEqual(toasts);
    expect([remains(), core.m_nLoginTrkId]).toEqual([null, 0]);
  });

  test('unless the deletion was refused, also after a first reply was lost', async () => {
    server.answer('DeleteKoviraAccount', httpError);
    await KoviraAccountDeleteConfirm();
    await deleteAccount(['0']);
    expect(told()).toEqual([FAILED, FAILED]);
    expect(stored.read('MapLctnInfo')).toBe(place);
  });

  test('also when a record that was under way arrives after the deletion', async () => {
    const sendRecord = server.hold('GetUserDetails_21');
    const loaded = fetchUserRecord();
    server.answer('DeleteKoviraAccount', httpError);
    await KoviraAccountDeleteConfirm();
    await sendRecord(recordReply(complete));
    await loaded;
    await endSession();
    expect(remains()).toBeNull();
  });

  test('but the next user’s data stays', async () => {
    await deleteAccount(httpError);
    core.m_nLoginTrkId = 78;
    stored.write('MapLctnInfo', place);
    await endSession();
    expect(stored.read('MapLctnInfo')).toBe(place);
  });

  test('an unsent voice recording included', async () => {
    const files = new SimulatedFiles(() => {});
    await files.createFolder('Kovira/Record');
    await files.write('Kovira/Record/RecordedAudioFile.mp3', new Blob(['Asha speaking']));
    runOn(testPhone({ device: { confirm: async () => Answer.Proceed, files } as unknown as Device }));
    server.answer('DeleteKoviraAccount', ['1']);
    await KoviraAccountDeleteConfirm();
    await expect.poll(() => ManageFileSystem.read('Kovira/Record', 'RecordedAudioFile.mp3')).toBeUndefined();
  });
});
