// @vitest-environment node

import { describe, expect, onTestFinished, test, vi } from 'vitest';
import type { Context, Handler } from '../../../server/method.ts';
import * as subsystems from '../../../server/subsystems.ts';
import {
  GetUserDetails_21,
  InsertUserNameAndAddress,
  keywordText,
  ManageUTPUserDetails,
} from '../../../src/api/account.ts';
import { GetQACategoryMaster } from '../../../src/api/classifieds.ts';
import { AddSlctedMblCntctsAsClients } from '../../../src/api/clients.ts';
import { SyncContactsNew } from '../../../src/api/device.ts';
import { GetKeywordsForGlblSrch, GetSearchByCategory } from '../../../src/api/discovery.ts';
import { requestBody, requestText } from '../../../src/api/envelope.ts';
import type { Method } from '../../../src/api/method.ts';
import { GetUserAddress, ManageUserAddress } from '../../../src/api/places.ts';
import { GetMyReferredUsersCount, GetSummaryOfRewards } from '../../../src/api/rewards.ts';
import { ManageScreenNavigationInfo } from '../../../src/api/shell.ts';
import { furnish } from './rights/belongings.ts';
import { emptiest, METHOD_ROWS } from './rights/requests.ts';
import { NOBODY, testServer } from './testServer.ts';

const server = testServer();
/**
 * Some subsystems have no `methods`, hence the default. Tests that loop over this list cover a new
 * method as soon as its subsystem lists it.
 */
const handlers = Object.values(subsystems).flatMap(({ methods = [] }) => methods);
/**
 * Compares by identity, so it needs the same method object that the server registers. Spying on
 * the result works because the server calls `answer` on this very handler.
 */
const handlerOf = (wanted: Method) => handlers.find(({ method }) => method === wanted) as Handler;

describe('the wire form', () => {
  // The texts hold what could break the quoting of the body: both kinds of quotes, backslashes,
  // line breaks, percent sequences, and one that looks like the end of `strData` followed by a
  // second one.
  test.each([
    `O'Neill "A\\B"`,
    `','strData':'x`,
    'two\nlines\tand ₹ é 😀',
    '%41 %u0041 + $Token$ <img src=x onerror=alert(1)>',
    '\\',
  ])('brings %j unchanged to the server, plain and escaped', async (text) => {
    const me = server.addUser();
    // The spy still runs the real `answer`; it only records the request as it arrives after
    // decoding. The second method below is checked by the row it stores instead.
    const answer = vi.spyOn(handlerOf(GetKeywordsForGlblSrch), 'answer');
    await server.call(me, GetKeywordsForGlblSrch, { ProfessionId: 0, strName: text, TableType: 2 });
    expect(answer).toHaveBeenLastCalledWith(expect.objectContaining({ strName: text }), expect.anything());
    const visit = { SubPageName: '', UserAgent: '', DeviceType: 3, AppVersion: 39 };
    await server.call(me, ManageScreenNavigationInfo, { PageName: text, ...visit });
    const stored = server.db.prepare('SELECT page, userId FROM visits ORDER BY id DESC').get();
    expect(stored).toEqual({ page: text, userId: me });
  });

  // The bodies fail at different depths: nothing at all, no `strData`, inner text that is broken
  // JSON, inner JSON that is an array, and a field that holds an object. Each has to end in 400,
  // not in a failure of the server.
  test.each([
    '',
    '{}',
    '{"strData":"{}"}',
    `{strData:'{'}`,
    `{strData:'[1]'}`,
    `{strData:'{"UserID":{"a":1}}'}`,
  ])('rejects the body %j', async (body) => {
    const address = `${server.url}/Kovira/Index.aspx/${GetUserAddress.name}`;
    expect((await fetch(address, { method: 'POST', body })).status).toBe(400);
  });
});

describe('a bad request gets 400 and changes nothing', () => {
  // SQLite counts the rows written through a connection since it was opened, so two readings show
  // whether anything was written in between, whatever the table.
  const changes = () => server.db.prepare('SELECT total_changes()').pluck().get() as number;

  test('no field of any method takes a value of another type or of any size', () => {
    // A string of a million digits tests two things at once: text without a limit on length, and
    // numbers sent as text without a limit on size.
    const huge = '9'.repeat(1_000_000);
    const accepted = handlers.flatMap(({ method }) =>
      Object.entries(method.fields)
        .filter(([, field]) => [true, {}, [], 1e300, huge].some((value) => field.read(value) !== undefined))
        .map(([name]) => `${method.name}.${name}`),
    );
    expect(accepted).toEqual([]);
  });

  test('while the emptiest valid request never makes a method fail', async () => {
    for (const { method } of handlers) {
      // A new user for each method keeps the effects of one call from changing the outcome of the
      // next.
      const user = server.addUser();
      // Only methods that take contacts get an empty list; for the others the expression yields
      // their falsy `contacts`.
      const response = await server.post(user, method, emptiest(method), method.contacts && []);
      expect(response.status, method.name).toBeLessThan(500);
    }
  });

  const keywords = keywordText(
    Array.from({ length: 1000 }, (_, at) => ({ PID: 0, SID: 0, label: `k${at}` })),
  );
  const contact = { ID: 1, DN: 'Asha', MN: '9811100001', EID: '', DOB: '' };

  // Each request changes a valid one in the named field only, and the reply has to name that
  // field. Field names repeat, so `%#` adds the index of the case to the title. In the last two
  // cases one bad entry is enough to have the whole list refused, the good contact included.
  test.each<[field: string, method: Method, request: object, contacts?: unknown]>([
    ['PageName', ManageScreenNavigationInfo, { PageName: 'x'.repeat(301) }],
    ['DeviceType', ManageScreenNavigationInfo, { DeviceType: 1.5 }],
    ['UName', InsertUserNameAndAddress, { City: 'C', UName: 'x'.repeat(51) }],
    ['UName', InsertUserNameAndAddress, { City: 'C', UName: undefined }],
    ['Area', ManageUserAddress, { City: 'C', Area: null }],
    ['Latitude', ManageUserAddress, { City: 'C', Latitude: 'north' }],
    ['SpcltztnInfo', ManageUTPUserDetails, { UserName: 'A', ProfessionType: 7, SpcltztnInfo: keywords }],
    ['Type', GetSearchByCategory, { Type: 3 }],
    ['strContactsJson', SyncContactsNew, {}],
    ['strContactsJson', SyncContactsNew, {}, [contact, null]],
    ['strContactsJson', SyncContactsNew, {}, [contact, { ...contact, DN: null }]],
  ])('%s (%#)', async (field, method, request, contacts = undefined) => {
    const user = server.addUser();
    const before = changes();
    // The order matters: the case's fields come last and replace the valid values, also where they
    // are null or undefined.
    const response = await server.post(user, method, { ...emptiest(method), ...request }, contacts);
    expect([response.status, await response.text()]).toEqual([400, `Invalid field: ${field}`]);
    // The one change is the login that `post` creates.
    expect(changes()).toBe(before + 1);
  });
});

test('only the phone book and lists of clients may be long', async () => {
  // 300,000 blanks are too long for most methods. The two that accept the length still can't use
  // the content, but they answer with something other than 413, which is all that is compared.
  const body = `{strData:'${' '.repeat(300_000)}'}`;
  const statuses = await Promise.all(
    Object.values(subsystems)
      .flatMap(({ methods = [] }) => methods)
      .map(async ({ method: { name } }) => {
        const { status } = await fetch(`${server.url}/Kovira/Index.aspx/${name}`, { method: 'POST', body });
        return status === 413 ? '' : name;
      }),
  );
  // Sorted, so that the order of the subsystems doesn't matter.
  expect(statuses.filter(Boolean).sort()).toEqual([AddSlctedMblCntctsAsClients.name, SyncContactsNew.name]);
});

// Only http and https are taken from the header. Another word, or no header, falls back to http,
// so that a header can't put a scheme of its own into the addresses.
test.each([
  ['https', 'https'],
  ['http', 'http'],
  ['javascript', 'http'],
  [undefined, 'http'],
])('behind a proxy that was reached by %s, pictures have %s addresses', async (forwarded, scheme) => {
  const user = server.addUser();
  // The request is built by hand, login included, because the test has to set a header of its own.
  const request = { UserID: user, LoginTrkId: server.login(user), LogMobileNo: null };
  const response = await fetch(`${server.url}/Kovira/Index.aspx/${GetQACategoryMaster.name}`, {
    method: 'POST',
    headers: forwarded ? { 'X-Forwarded-Proto': forwarded } : {},
    body: requestBody(requestText(GetQACategoryMaster, request)),
  });
  // The second entry of `d` is itself JSON text, so it is parsed once more.
  const [category] = JSON.parse((await response.json()).d[1]).Table;
  expect(category?.CIMG).toContain(`${server.url.replace('http', scheme)}/Kovira/`);
});

test('a method answers only the owner of the login', async () => {
  const [me, other] = [server.addUser(), server.addUser()];
  // Each identity replaces part of a valid one: another user's id with my login, no login in two
  // forms, and no user. The reply is the same each time and doesn't tell which part was wrong.
  for (const identity of [{ UserID: other }, { LoginTrkId: 0 }, { LoginTrkId: null }, { UserID: 0 }]) {
    expect(await server.textsOf(me, GetUserAddress, identity)).toEqual(['0', 'no session']);
  }
});

test('a method that fails changes nothing', async () => {
  const me = server.addUser();
  // Writes first and throws afterwards, so the old name can only survive if the write is rolled
  // back.
  vi.spyOn(handlerOf(ManageUserAddress), 'answer').mockImplementationOnce((_request, { db }) => {
    db.prepare("UPDATE users SET name = 'Half' WHERE id = ?").run(me);
    throw new Error('Fails on purpose');
  });
  vi.spyOn(console, 'error').mockImplementationOnce(() => {});
  expect((await server.post(me, ManageUserAddress, emptiest(ManageUserAddress))).status).toBe(500);
  expect(server.db.prepare('SELECT name FROM users WHERE id = ?').pluck().get(me)).toBe('Test User');
});

function replaceDueWork(...work: ((context: Context) => void)[]): void {
  const { dueWork } = subsystems.notifications;
  subsystems.notifications.dueWork = work;
  onTestFinished(() => {
    subsystems.notifications.dueWork = dueWork;
  });
}

test('due work runs before a call is answered, at the server’s time', async () => {
  const me = server.addUser();
  const due = server.clock.now().getTime() + 1000;
  replaceDueWork(({ db, now }) => {
    // The work is offered at every call and decides by `now` whether it is due. The first call
    // leaves the name alone; after the clock has moved on by 1000 ms, the next one changes it
    // before its answer is read.
    if (now.getTime() >= due) db.prepare("UPDATE users SET name = 'Due' WHERE id = ?").run(me);
  });
  const name = async () => (await server.call(me, GetUserDetails_21, { IsNewApk: 1 })).record.Table[0]?.N;
  expect(await name()).toBe('Test User');
  server.passTime(1000);
  expect(await name()).toBe('Due');
});

test('due work that fails is undone, unsent texts included; other such work and the call go on', async () => {
  const me = server.addUser();
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  // Leaves two traces before it throws, a changed name and a text. The first must be rolled back
  // and the second never sent.
  const dueWork = vi.fn(({ db, sendText }: Context) => {
    db.prepare("UPDATE users SET name = 'Half' WHERE id = ?").run(me);
    sendText('9811100001', 'Sent with every call');
    throw new Error('Fails on purpose');
  });
  const otherWork = vi.fn();
  // The failing work comes first, so the other one runs only if a failure doesn't end the round.
  replaceDueWork(dueWork, otherWork);
  for (let calls = 0; calls < 2; calls += 1) {
    const { record } = await server.call(me, GetUserDetails_21, { IsNewApk: 1 });
    expect(record.Table[0]?.N).toBe('Test User');
  }
  expect(server.texts).toEqual([]);
  expect(dueWork, 'it rests after a failure').toHaveBeenCalledOnce();
  expect(otherWork).toHaveBeenCalledTimes(2);
  expect(error).toHaveBeenLastCalledWith(expect.objectContaining({ message: 'Fails on purpose' }));
});

test('what only reads still works when the disk is full', async () => {
  // They first count the friends who have joined since.
  const writing = [GetSummaryOfRewards, GetMyReferredUsersCount].map(({ name }) => name);
  // Readers are picked by name: everything that starts with "Get" except the two above.
  const reading = METHOD_ROWS.filter(({ method: { name } }) => /^Get/.test(name) && !writing.includes(name));
  const furnished = () => furnish(server.db, server.addUser({ professionId: 7 }));
  const [own, other] = [furnished(), furnished()];
  // Created before writing is switched off, since a login is a row too. The requests carry it
  // themselves and are posted as NOBODY.
  const login = server.login(own.user);
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // From here on SQLite refuses every write on this connection, much as it would on a full disk.
  // The setting outlives the test unless it is switched off again.
  server.db.pragma('query_only = ON');
  onTestFinished(() => void server.db.pragma('query_only = OFF'));
  // Rows marked `adds` build their request from the other user's belongings, the rest from the
  // sender's own.
  for (const { method, request, adds, contacts } of reading) {
    const sent = { UserId: own.user, LoginTrkId: login, ...request(adds ? other : own, own) };
    const { status } = await server.post(NOBODY, method, sent, contacts);
    expect(status, method.name).toBe(200);
  }
});
