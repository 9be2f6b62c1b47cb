// @vitest-environment node
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { request as httpRequest } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, describe, expect, test } from 'vitest';
import { SAMPLE_ACCOUNTS } from '../../samples/accounts.ts';
import { type Server, startServer } from '../../server/server.ts';
import {
  ActivateUser26,
  type ActivationReply,
  type ActivationRequest,
  GetUserDetails_21,
  InsertUserNameAndAddress,
  keywordText,
  type ListingRequest,
  ManageRegUserInfoNew16,
  ManageUTPUserDetails,
  ResendMode,
  ResendOTPInfo16,
  type UserRecord,
} from '../../src/api/account.ts';
import { SyncContactsNew } from '../../src/api/device.ts';
import { GetKeywordsForGlblSrch } from '../../src/api/discovery.ts';
import { escapeText, requestBody, requestText } from '../../src/api/envelope.ts';
import type { Identity, Method, Slots } from '../../src/api/method.ts';
import {
  GetLocationsImageDetails,
  GetUserAddress,
  GetUserLocationsDetailsNew,
  GetUserLocationsInfo,
  ManageUserAddress,
} from '../../src/api/places.ts';
import { ManageScreenNavigationInfo } from '../../src/api/shell.ts';

const folder = mkdtempSync(join(tmpdir(), 'kovira-'));
const appFolder = join(folder, 'app');
let server: Server;
let now: number;

beforeAll(async () => {
  mkdirSync(join(appFolder, 'assets'), { recursive: true });
  writeFileSync(join(appFolder, 'index.html'), '<meta name="kovira-settings" content="{}"><p>App</p>');
  writeFileSync(join(appFolder, 'assets', 'app-1.js'), 'start()');
  writeFileSync(join(folder, 'secret.txt'), 'secret');
  server = await startServer({ appFolder, keepLog: true });
});
afterAll(async () => {
  await server.close();
  rmSync(folder, { recursive: true });
});
beforeEach(() => {
  now = Date.now();
  server.clock.now = () => new Date(now);
});

async function ask<Request extends object, Reply extends Slots>(
  method: Method<Request, Reply>,
  request: Request & Partial<Omit<Identity, keyof Request>>,
  contacts?: object[],
): Promise<Reply> {
  const { LoginTrkId = 0, UserId = 0 } = request as Partial<Identity>;
  const record = { LoginTrkId, UserId, UserID: UserId, LogMobileNo: null, ...request };
  const text = requestText(method as unknown as Method, record);
  const body = requestBody(text, contacts && escapeText(JSON.stringify(contacts)));
  const response = await fetch(`${server.url}/Kovira/Index.aspx/${method.name}`, { method: 'POST', body });
  expect(response.status).toBe(200);
  return (await response.json()).d;
}

async function requestCode(mobile: string): Promise<{ user: string; code: string }> {
  const [, failure, user = ''] = await ask(ManageRegUserInfoNew16, {
    UserId: 0,
    Mobile: mobile,
    Email: '',
    AcceptTAndC: 1,
    UpdNameFlag: 0,
  });
  expect(failure).toBe('0');
  return { user, code: lastCode(mobile) };
}

function lastCode(mobile: string): string {
  return /\d{6}/.exec(server.texts.findLast((text) => text.mobile === mobile)?.text ?? '')?.[0] ?? '';
}

function enterCode(mobile: string, user: string, code: string): Promise<ActivationReply> {
  const request: ActivationRequest = {
    UserId: user,
    OTP: code,
    MobileNo: mobile,
    RefMobileNo: '',
    RegID: null,
  };
  return ask(ActivateUser26, request);
}

async function signIn(mobile: string) {
  const { user, code } = await requestCode(mobile);
  const [status, , login] = await enterCode(mobile, user, code);
  expect(status).toBe('1');
  return { LoginTrkId: Number(login), UserId: Number(user) };
}

async function recordOf(identity: Partial<Identity>): Promise<UserRecord> {
  return JSON.parse((await ask(GetUserDetails_21, { IsNewApk: 1, ...identity }))[3] ?? '');
}

describe('the wire form', () => {
  test.each([
    `O'Neill "A\\B"`,
    `','strData':'x`,
    'two\nlines\tand ₹ é 😀',
    '%41 %u0041 + $Token$ <img src=x onerror=alert(1)>',
    '\\',
  ])('brings %j unchanged to the server, plain and escaped', async (text) => {
    const me = await signIn('9811100001');
    await ask(GetKeywordsForGlblSrch, { ProfessionId: 0, strName: text, TableType: 2, ...me });
    expect(server.log.at(-1)?.request.strName).toBe(text);
    const visit = { SubPageName: '', UserAgent: '', DeviceType: 3, AppVersion: 39 };
    await ask(ManageScreenNavigationInfo, { PageName: text, ...visit, ...me });
    const stored = server.db.prepare('SELECT page, userId FROM visits ORDER BY id DESC').get();
    expect(stored).toEqual({ page: text, userId: me.UserId });
  });

  test.each([
    '',
    '{}',
    '{"strData":"{}"}',
    `{strData:'{'}`,
    `{strData:'[1]'}`,
    `{strData:'{"UserID":{"a":1}}'}`,
  ])('refuses the body %j', async (body) => {
    const address = `${server.url}/Kovira/Index.aspx/${GetUserAddress.name}`;
    expect((await fetch(address, { method: 'POST', body })).status).toBe(400);
  });
});

describe('one-time codes', () => {
  const mobile = '9811100002';

  test('work once, and a new one replaces the last', async () => {
    const { user, code } = await requestCode(mobile);
    const again = await ask(ResendOTPInfo16, {
      MobileNo: mobile,
      Mode: ResendMode.registration,
      UserID: Number(user),
    });
    expect(again).toEqual(['1', '', '', '60']);
    const newer = lastCode(mobile);
    if (newer !== code) expect((await enterCode(mobile, user, code))[0]).toBe('0');
    expect((await enterCode(mobile, user, newer))[0]).toBe('1');
    expect((await enterCode(mobile, user, newer))[0]).toBe('0');
  });

  test('end after a minute', async () => {
    const { user, code } = await requestCode(mobile);
    now += 60_000;
    expect(await enterCode(mobile, user, code)).toEqual([
      '0',
      '',
      expect.stringContaining('no longer valid'),
    ]);
  });

  test('end after five wrong tries, which a new code doesn’t renew', async () => {
    const { user, code } = await requestCode(mobile);
    const wrong = code === '000000' ? '000001' : '000000';
    for (let tries = 0; tries < 5; tries += 1) {
      expect(await enterCode(mobile, user, wrong)).toEqual([
        '0',
        '',
        expect.stringContaining('not the code'),
      ]);
    }
    expect((await enterCode(mobile, user, code))[0]).toBe('0');
    const { code: newer } = await requestCode(mobile);
    expect((await enterCode(mobile, user, newer))[0]).toBe('0');
    now += 60_000;
    const { code: later } = await requestCode(mobile);
    expect((await enterCode(mobile, user, later))[0]).toBe('1');
  });

  test('open no other account', async () => {
    const victim = await requestCode('9811100003');
    const { code } = await requestCode(mobile);
    expect((await enterCode(mobile, victim.user, code))[0]).toBe('0');
  });
});

test('answers only the login’s owner, and shows nobody’s home to others', async () => {
  const me = await signIn('9811100004');
  const other = await signIn('9811100005');
  const place = {
    Area: 'A',
    City: 'C',
    State: 'S',
    Pincode: '500009',
    Address: 'Home',
    Latitude: 17.4,
    Longitude: 78.5,
  };
  expect(await ask(ManageUserAddress, { ...place, ...other })).toEqual(['1']);
  const stolen = [
    { ...other, LoginTrkId: me.LoginTrkId },
    { ...other, LoginTrkId: 0 },
    { LoginTrkId: me.LoginTrkId, UserId: 0 },
  ];
  for (const identity of stolen) expect(await ask(GetUserAddress, identity)).toEqual(['0', 'no session']);

  const [home] = (await recordOf(other)).Table3;
  expect(home).toMatchObject({ ULA: 'Home', ULAR: 'A' });
  const theirs = { LctnUserID: other.UserId };
  expect((await ask(GetUserLocationsDetailsNew, { ...theirs, ...me }))[0]).toBe('0');
  expect((await ask(GetUserLocationsInfo, { ...theirs, TableType: 1, ...me }))[0]).toBe('0');
  server.db.prepare("INSERT INTO locationPictures (locationId, path) VALUES (?, 'x.svg')").run(home?.ULI);
  const [, pictures] = await ask(GetLocationsImageDetails, { LocationID: home?.ULI ?? 0, ...me });
  expect(pictures).toBe('{"Table":[]}');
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
    const me = await signIn('9811100006');
    expect(await ask(InsertUserNameAndAddress, { ...place, UName: ' ', ...me })).toEqual(['0']);
    const nowhere = { ...place, Area: '', City: '', Latitude: '0.0', Longitude: '0.0' };
    expect(await ask(InsertUserNameAndAddress, { ...nowhere, UName: 'Asha', ...me })).toEqual(['0']);
    expect((await recordOf(me)).Table[0]).toMatchObject({ N: '', ISL: 0, UT: 0 });

    expect(await ask(InsertUserNameAndAddress, { ...place, UName: ' Asha ', ...me })).toEqual(['1']);
    const record = await recordOf(me);
    expect(record.Table[0]).toMatchObject({ N: 'Asha', ISL: 1, UT: 0, M: '9811100006' });
    expect(record.Table1).toEqual([]);
    expect(record.Table3).toMatchObject([{ ULC: 'Secunderabad', ULLA: '17.45221332', ULLO: '78.50247697' }]);
  });

  test('a listing sent twice is one business, with ids for typed keywords and a home', async () => {
    const me = await signIn('9811100007');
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
    expect((await ask(ManageUTPUserDetails, { ...listing, SpcltztnInfo: '', ...me }))[0]).toBe('0');
    for (let taps = 0; taps < 2; taps += 1) {
      expect(await ask(ManageUTPUserDetails, { ...listing, ...me })).toEqual(['1', '0']);
    }

    const record = await recordOf(me);
    expect(record.Table[0]).toMatchObject({ N: 'Asha', UT: 10, UCN: 'Home services', ISL: 1 });
    expect(record.Table1).toEqual([{ PID: 10, PNAME: 'Home Service Provider' }]);
    expect(record.Table2.map(({ label }) => label)).toEqual(['Electrician', 'Kite maker', 'kite  maker']);
    expect(record.Table2.every(({ SID }) => SID > 0)).toBe(true);
    const [, locations, limit] = await ask(GetUserLocationsDetailsNew, { LctnUserID: `${me.UserId}`, ...me });
    expect(JSON.parse(locations ?? '')).toMatchObject([
      {
        LID: record.Table3[0]?.ULI,
        CN: listing.BusnsName,
        LCNJ: [{ LCNJ: '9811100007' }, { LCNJ: '04027840000' }],
      },
    ]);
    expect(Number(limit)).toBeGreaterThan(0);
  });

  test('friends are the registered people in the phone book, however long it is', async () => {
    const me = await signIn('9811100008');
    const contact = (MN: string) => ({ ID: 1, DN: 'Contact’s name', MN, EID: '', DOB: '' });
    const strangers = Array.from({ length: 5000 }, (_, index) => contact(`70000${10_000 + index}`));
    const friends = [SAMPLE_ACCOUNTS.user.mobile, SAMPLE_ACCOUNTS.doctor.mobile].map(contact);
    expect(await ask(SyncContactsNew, me, [...strangers, ...friends])).toEqual(['1']);
    expect((await recordOf(me)).Table[0]?.FC).toBe(2);
    await ask(SyncContactsNew, me, friends.slice(1));
    expect((await recordOf(me)).Table[0]?.FC).toBe(1);
  });
});

describe('pages', () => {
  /** Sends the path and the host as they stand here, which `fetch` wouldn't. */
  const get = (path: string, host = 'localhost:1') =>
    new Promise<{ status?: number; text: string }>((resolve, reject) => {
      httpRequest(server.url, { path, headers: { host } }, (response) => {
        let text = '';
        response.on('data', (chunk) => {
          text += chunk;
          if (response.headers['content-type'] === 'text/event-stream') response.destroy();
        });
        response.on('close', () => resolve({ status: response.statusCode, text }));
      })
        .on('error', reject)
        .end();
    });

  test('the app learns where its server is, and nothing outside its folder is served', async () => {
    const { text } = await get('/');
    expect(text).toContain('&quot;server&quot;:&quot;/Kovira&quot;');
    expect(text).toContain('<p>App</p>');
    expect((await get('/assets/app-1.js')).text).toBe('start()');
    for (const path of ['/../secret.txt', '/%2e%2e/secret.txt', '/assets/..%2f..%2fsecret.txt', '/assets']) {
      expect(await get(path), path).toEqual({ status: 404, text: '' });
    }
    expect((await get('/', 'a"><script>')).status).toBe(400);
  });

  test('text messages are shown to this machine’s own pages only', async () => {
    const { code } = await requestCode('9811100009');
    expect((await get('/simulator/texts', 'elsewhere.example')).status).toBe(403);
    expect((await get('/simulator/texts')).text).toContain(code);
  });
});
