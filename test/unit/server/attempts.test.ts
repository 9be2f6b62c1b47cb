// @vitest-environment node
/** The reply to a save is lost, and the user tries again: the same request comes twice, under the same mark. */
import { beforeAll, describe, expect, onTestFinished, test, vi } from 'vitest';
import { ActivateUser26, ManageRegUserInfoNew16, ResendOTPInfo16 } from '../../../src/api/account.ts';
import { ManagePostAQuestionMessage, postActionRecord } from '../../../src/api/classifieds.ts';
import { SaveTextNotificatonData } from '../../../src/api/clientMessages.ts';
import { DeleteProfClientInfo, GetProfClientInfo, ManageProfClientInfo } from '../../../src/api/clients.ts';
import { SyncContactsNew } from '../../../src/api/device.ts';
import { Follow, ManageUserPreferredProviders } from '../../../src/api/discovery.ts';
import { ManageUserLocationsNew } from '../../../src/api/locations.ts';
import type { Method } from '../../../src/api/method.ts';
import { EP_GetMobileOtp16 } from '../../../src/api/profile.ts';
import { InsertRequestForServiceNew } from '../../../src/api/questions.ts';
import { ManageSendRecommendersMessage } from '../../../src/api/recommenders.ts';
import { ManageRedeemVoucherForUser } from '../../../src/api/rewards.ts';
import { ManageUserBlogInfo } from '../../../src/api/wall.ts';
import { type Belongings, furnish } from './rights/belongings.ts';
import { emptiest, METHOD_ROWS, UPLOAD_ROWS } from './rights/requests.ts';
import { NOBODY, testServer } from './testServer.ts';

const server = testServer();
const DAY = 24 * 60 * 60_000;
let own: Belongings;
let other: Belongings;
let login: number;

beforeAll(() => {
  const furnished = (mobile: string) => furnish(server.db, server.addUser({ mobile, professionId: 7 }));
  own = furnished('9100000901');
  other = furnished('9100000902');
  login = server.login(own.user);
});

/** As the app makes them. */
const newMark = () => crypto.getRandomValues(new Uint32Array(4)).join('-');

/** The mark stands in the address, after the method's name. */
const marked = (method: Method, mark = newMark()): Method => ({
  ...method,
  name: `${method.name}?attempt=${mark}`,
});
const send = (method: Method, request: object, contacts?: unknown) =>
  server.textsOf(own.user, method, { ...emptiest(method), LoginTrkId: login, ...request }, contacts);
const requestFor = (wanted: Method) =>
  METHOD_ROWS.find(({ method }) => method === wanted)?.request(own, own) ?? {};
const rowsIn = (table: string) => server.db.prepare(`SELECT count(*) FROM ${table}`).pluck().get() as number;

const FILES = {
  picture: new File([Buffer.from('\x89PNG\r\n\x1a\n', 'latin1')], 'photo.png'),
  audio: new File(['OggS'], 'voice.ogg'),
};
const SAVES: { name: string; attempt: (mark: string) => Promise<readonly string[]> }[] = [
  ...METHOD_ROWS.filter(
    // The deletion ends the login, so its second attempt is told that.
    ({ method }) => method.login && !/^Get|^Delete.*Account/.test(method.name) && !method.sendsCode,
  ).map(({ method, request, adds, contacts }) => ({
    name: method.name,
    attempt: (mark: string) => send(marked(method, mark), request(adds ? other : own, own), contacts),
  })),
  ...UPLOAD_ROWS.map(({ upload, request }) => ({
    name: `Mode=${upload.mode}`,
    attempt: (attempt: string) => {
      const fields = { Mode: upload.mode, ...request(own, own), LID: login, attempt };
      const query = new URLSearchParams(Object.entries(fields).map(([name, value]) => [name, `${value}`]));
      return server.upload(own.user, String(query), FILES[upload.media]);
    },
  })),
];

test.each(SAVES)('$name, sent again, changes nothing and gets the first answer (%#)', async ({ attempt }) => {
  const mark = newMark();
  server.db.exec('BEGIN');
  try {
    const first = await attempt(mark);
    expect(first[0]).toBe('1');
    // Meanwhile the clock is set back, and the user saves something else, also on a second phone.
    server.passTime(-DAY);
    await send(marked(ManageProfClientInfo), { ClientName: 'Gopal', Mobile: '9100000999' });
    await send(SyncContactsNew, { LoginTrkId: server.login(own.user) }, []);
    const written = server.db.prepare('SELECT total_changes()').pluck();
    const before = Number(written.get());
    expect(await attempt(mark)).toEqual(first);
    // The one row is a login that the test's server creates for each request.
    expect(written.get()).toBe(before + 1);
  } finally {
    server.passTime(DAY);
    server.db.exec('ROLLBACK');
  }
});

const reply = () => postActionRecord('reply', own.publicPost, 'Yes');
test.each<{ method: Method; table: string; request?: () => object }>([
  { method: ManageProfClientInfo, table: 'clients' },
  { method: SaveTextNotificatonData, table: 'clientMessages' },
  { method: ManageRedeemVoucherForUser, table: 'vouchers' },
  { method: ManageSendRecommendersMessage, table: 'recommenderMessages' },
  { method: ManageUserBlogInfo, table: 'wallPosts' },
  { method: InsertRequestForServiceNew, table: 'questions' },
  { method: ManageUserLocationsNew, table: 'locations' },
  { method: ManagePostAQuestionMessage, table: 'posts' },
  { method: ManagePostAQuestionMessage, table: 'postReplies', request: reply },
])('the same again under another mark, or under none, is one more of the $table', async (added) => {
  const { method, table, request = () => requestFor(method) } = added;
  // Enough for several vouchers.
  for (let count = 0; count < 40; count += 1) {
    server.insert('referrals', {
      referredId: server.addUser(),
      referrerId: own.user,
      status: 'validated',
    });
  }
  const before = rowsIn(table);
  const mark = newMark();
  for (const attempt of [marked(method, mark), marked(method), method, method, marked(method, mark)]) {
    expect((await send(attempt, request()))[0]).toBe('1');
  }
  expect(rowsIn(table)).toBe(before + 4);
});

test('following, leaving and following again each count', async () => {
  const follows = server.db
    .prepare('SELECT followed FROM connections WHERE userId = ? AND professionalId = ?')
    .pluck();
  for (const nPreferredFlag of [Follow.follow, Follow.unfollow, Follow.follow]) {
    await send(marked(ManageUserPreferredProviders), { PreferedUserId: other.user, nPreferredFlag });
    expect(follows.get(own.user, other.user) ?? 0).toBe(nPreferredFlag === Follow.follow ? 1 : 0);
  }
});

test('a refused save is tried anew', async () => {
  const remove = marked(DeleteProfClientInfo);
  expect(await send(remove, { nAutoID: 1_000_000 })).toEqual(['0']);
  const client = { id: 1_000_000, professionalId: own.user, name: 'Gopal', mobile: '9100000999' };
  server.insert('clients', client);
  expect((await send(remove, { nAutoID: 1_000_000 }))[0]).toBe('1');
});

test('an answer is kept for two minutes, for the login that made the save', async () => {
  const client = { ClientName: 'Gopal', Mobile: '9100000999' };
  const save = marked(ManageProfClientInfo);
  const before = rowsIn('clients');
  const secondPhone = server.login(own.user);
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  await send(save, client);
  await send(save, { ...client, LoginTrkId: secondPhone });
  expect(rowsIn('clients')).toBe(before + 2);
  vi.advanceTimersByTime(119_000);
  await send(save, client);
  expect(rowsIn('clients')).toBe(before + 2);
  vi.advanceTimersByTime(1000);
  await send(save, client);
  expect(rowsIn('clients')).toBe(before + 3);

  server.db.prepare('DELETE FROM logins WHERE userId = ?').run(own.user);
  expect(await send(save, client)).toEqual(['0', 'no session']);
  login = server.login(own.user);
});

test('what only reads is read anew, so that long lists don’t fill the memory', async () => {
  const count = async (method: Method) => (await send(method, {})).join().split('Gopal').length;
  const list = marked(GetProfClientInfo);
  const before = await count(list);
  await send(ManageProfClientInfo, { ClientName: 'Gopal', Mobile: '9100000999' });
  expect(await count(list)).toBeGreaterThan(before);
});

describe('codes', () => {
  const mobile = '9100000997';
  const codes = () =>
    server.texts.filter((text) => text.mobile === mobile).map(({ text }) => text.slice(0, 6));
  const callOpen = (method: Method, request: object) =>
    server.textsOf(NOBODY, method, { ...emptiest(method), ...request });

  test('an attempt to get one sends another, since the first may have expired', async () => {
    const registration = marked(ManageRegUserInfoNew16);
    await callOpen(registration, { Mobile: mobile });
    const [, , UserID] = await callOpen(registration, { Mobile: mobile });
    const resending = marked(ResendOTPInfo16);
    for (let count = 0; count < 2; count += 1) await callOpen(resending, { MobileNo: mobile, UserID });
    expect(codes()).toHaveLength(4);

    const numberChange = marked(EP_GetMobileOtp16);
    for (let count = 0; count < 2; count += 1) await send(numberChange, { ChngdMobileNo: mobile });
    expect(codes()).toHaveLength(6);
  });

  test('one signs in once, and a second attempt gets the same login', async () => {
    const [, , UserId] = await callOpen(ManageRegUserInfoNew16, { Mobile: mobile });
    const request = { UserId, MobileNo: mobile, OTP: codes().at(-1) };
    const verification = marked(ActivateUser26);
    const first = await callOpen(verification, request);
    expect(first.slice(0, 3)).toEqual(['1', '', expect.stringMatching(/^\d{9,}$/)]);
    server.passTime(60_000);
    expect(await callOpen(verification, request)).toEqual(first);
    expect((await callOpen(marked(ActivateUser26), request))[0]).toBe('0');
  });
});
