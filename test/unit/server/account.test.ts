// @vitest-environment node
import { beforeEach, describe, expect, test } from 'vitest';
import {
  ActivateUser26,
  GetUserDetails_21,
  InsertUserNameAndAddress,
  keywordText,
  type ListingRequest,
  ManageRegUserInfoNew16,
  ManageUTPUserDetails,
  ResendMode,
  ResendOTPInfo16,
} from '../../../src/api/account.ts';
import { GetUserLocationsDetailsNew } from '../../../src/api/places.ts';
import { DONE, NOBODY, REFUSED, testServer } from './testServer.ts';

const server = testServer();

async function requestCode(mobile: string): Promise<{ user: string; code: string }> {
  const { error, user } = await server.call(NOBODY, ManageRegUserInfoNew16, {
    UserId: 0,
    Mobile: mobile,
    Email: '',
    AcceptTAndC: 1,
    UpdNameFlag: 0,
  });
  expect(error).toBe('0');
  return { user, code: lastCode(mobile) };
}

function lastCode(mobile: string): string {
  return /\d{6}/.exec(server.texts.findLast((text) => text.mobile === mobile)?.text ?? '')?.[0] ?? '';
}

const enterCode = (MobileNo: string, UserId: string, OTP: string) =>
  server.call(NOBODY, ActivateUser26, { UserId, OTP, MobileNo, RefMobileNo: '', RegID: null });

const resend = (MobileNo: string, UserID: string) =>
  server.call(NOBODY, ResendOTPInfo16, { MobileNo, Mode: ResendMode.registration, UserID });

const recordOf = async (user: number) => (await server.call(user, GetUserDetails_21, { IsNewApk: 1 })).record;

const refusedBecause = (reason: string) =>
  expect.objectContaining({ status: '0', login: expect.stringContaining(reason) });

describe('one-time codes', () => {
  let mobile = '9811200000';
  beforeEach(() => {
    mobile = String(Number(mobile) + 1);
  });

  test('work once, and a new one replaces the last', async () => {
    const { user, code } = await requestCode(mobile);
    expect(await resend(mobile, user)).toEqual({ status: '1', life: 60 });
    const newer = lastCode(mobile);
    if (newer !== code) expect(await enterCode(mobile, user, code)).toEqual(REFUSED);
    expect(await enterCode(mobile, user, newer)).toEqual(DONE);
    expect(await enterCode(mobile, user, newer)).toEqual(REFUSED);
  });

  test('expire after a minute', async () => {
    const { user, code } = await requestCode(mobile);
    server.passTime(60_000);
    expect(await enterCode(mobile, user, code)).toEqual(refusedBecause('no longer valid'));
  });

  test('are blocked for a minute after five wrong tries, however many new ones are requested', async () => {
    const { user, code } = await requestCode(mobile);
    const wrong = code === '000000' ? '000001' : '000000';
    for (let tries = 0; tries < 5; tries += 1) {
      expect(await enterCode(mobile, user, wrong)).toEqual(refusedBecause('not the code'));
    }
    const blocked = refusedBecause('Please wait');
    expect(await enterCode(mobile, user, code)).toEqual(blocked);
    for (let step = 0; step < 3; step += 1) {
      const { code: newer } = await requestCode(mobile);
      expect(await enterCode(mobile, user, newer)).toEqual(blocked);
      server.passTime(20_000);
    }
    for (let tries = 0; tries < 5; tries += 1) await enterCode(mobile, user, wrong);
    expect(await enterCode(mobile, user, wrong)).toEqual(blocked);
    server.passTime(60_000);
    const { code: later } = await requestCode(mobile);
    expect(await enterCode(mobile, user, later)).toEqual(DONE);
  });

  test('to one number are limited, and its owner can still sign in', async () => {
    const sent = () => server.texts.filter((text) => text.mobile === mobile).length;
    const flood = () => Promise.all(Array.from({ length: 20 }, () => requestCode(mobile)));
    await flood();
    expect(sent()).toBe(5);
    server.passTime(60_000);
    await flood();
    const { user, code } = await requestCode(mobile);
    expect(await resend(mobile, user)).toMatchObject({
      status: '0',
      reason: expect.stringContaining('Too many codes'),
    });
    expect(sent()).toBe(6);
    expect(await enterCode(mobile, user, code)).toEqual(DONE);
  });

  test('give a login for their own account', async () => {
    const { user, code } = await requestCode(mobile);
    const { login: LoginTrkId } = await enterCode(mobile, user, code);
    const request = { IsNewApk: 1, LoginTrkId, UserId: user } as const;
    const { record } = await server.call(NOBODY, GetUserDetails_21, request);
    expect(record.Table).toMatchObject([{ M: mobile }]);
  });

  test('open no other account', async () => {
    const victim = await requestCode('9811100003');
    const { code } = await requestCode(mobile);
    expect(await enterCode(mobile, victim.user, code)).toEqual(REFUSED);
  });
});

test('the id of a deleted user is never given out again', async () => {
  const { user } = await requestCode('9811100010');
  server.db.prepare('DELETE FROM users WHERE id = ?').run(user);
  expect((await requestCode('9811100011')).user).not.toBe(user);
});

describe('after the sign-in', () => {
  const place = {
    Area: 'Karkhana',
    City: ' Secunderabad',
    State: 'Telangana',
    Pincode: '',
    Address: '7 Park Lane',
    Latitude: 17.45221332,
    Longitude: '78.50247697',
  };

  test('an individual’s name and home are saved together, and only when both are there', async () => {
    const me = server.addUser({ mobile: '9811100006', name: '' });
    expect(await server.call(me, InsertUserNameAndAddress, { ...place, UName: ' ' })).toEqual(REFUSED);
    const nowhere = { ...place, Area: '', City: '', Latitude: '0.0', Longitude: '0.0' };
    expect(await server.call(me, InsertUserNameAndAddress, { ...nowhere, UName: 'Asha' })).toEqual(REFUSED);
    expect((await recordOf(me)).Table[0]).toMatchObject({ N: '', ISL: 0, UT: 0 });

    expect(await server.call(me, InsertUserNameAndAddress, { ...place, UName: ' Asha ' })).toEqual(DONE);
    const record = await recordOf(me);
    expect(record.Table[0]).toMatchObject({ N: 'Asha', ISL: 1, UT: 0, M: '9811100006' });
    expect(record.Table1).toEqual([]);
    expect(record.Table3).toMatchObject([{ ULC: 'Secunderabad', ULLA: '17.45221332', ULLO: '78.50247697' }]);
  });

  test('a listing sent twice is one business, with ids for typed keywords, and no home', async () => {
    const me = server.addUser({ mobile: '9811100007', name: '' });
    const { Latitude: ELatitude, Longitude: ELongitude, ...names } = place;
    const electrician = server.db
      .prepare("SELECT id FROM keywords WHERE name = 'Electrician'")
      .pluck()
      .get() as number;
    const listing: ListingRequest = {
      ...names,
      UserName: 'Asha',
      ProfessionType: 10,
      BusnsName: "Asha's $Token$ <b>",
      Title: 'Owner',
      Mobile: '9811100007',
      Email: '',
      ContactNo: '9811100007,04027840000',
      StateCityArea: '',
      LandMark: '',
      SelfDesc: '',
      ELatitude,
      ELongitude,
      CurrLctnFlag: 1,
      UpdateFlag: 0,
      LAutoID: 0,
      SpcltztnInfo: keywordText([
        { PID: 10, SID: electrician, label: 'Electrician' },
        { PID: 0, SID: 0, label: 'Kite maker' },
        { PID: 0, SID: 0, label: 'kite $WXMRowSep$maker' },
      ]),
      ProfCategoryName: 'Home services',
    };
    expect(await server.call(me, ManageUTPUserDetails, { ...listing, SpcltztnInfo: '' })).toEqual(REFUSED);
    for (let taps = 0; taps < 2; taps += 1) {
      expect(await server.call(me, ManageUTPUserDetails, { ...listing })).toEqual({
        status: '1',
        error: '0',
      });
    }

    const record = await recordOf(me);
    expect(record.Table[0]).toMatchObject({ N: 'Asha', UT: 10, UCN: 'Home services', ISL: 0 });
    expect(record.Table1).toEqual([{ PID: 10, PNAME: 'Home Service Provider' }]);
    expect(record.Table2.map(({ label }) => label)).toEqual(['Electrician', 'Kite maker', 'kite  maker']);
    expect(record.Table2.every(({ SID }) => SID > 0)).toBe(true);
    const listed = await server.call(me, GetUserLocationsDetailsNew, { LctnUserID: `${me}` });
    expect(listed.locations).toMatchObject([
      {
        LID: record.Table3[0]?.ULI,
        CN: listing.BusnsName,
        LCNJ: [{ LCNJ: '9811100007' }, { LCNJ: '04027840000' }],
      },
    ]);
    expect(listed.pictureLimit).toBeGreaterThan(0);
  });
});

test('the user’s record doesn’t compute the friends of every user', async () => {
  const users = server.db.transaction(() => Array.from({ length: 5000 }, () => server.addUser()))();
  server.db
    .prepare(
      `INSERT INTO contacts (userId, mobile, name) SELECT owner.id, friend.mobile, '' FROM users AS owner
       JOIN users AS friend ON friend.id BETWEEN owner.id + 1 AND owner.id + 30 WHERE owner.id >= ?`,
    )
    .run(users[0]);
  const started = process.cpuUsage();
  expect((await recordOf(users[0] ?? 0)).Table[0]).toMatchObject({ FC: 30, FAFC: 60 });
  // A few milliseconds; computing the view for everybody takes many seconds.
  expect(process.cpuUsage(started).user / 1000).toBeLessThan(1000);
});
