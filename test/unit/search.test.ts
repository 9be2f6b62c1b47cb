import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { CENTRE } from '../../samples/town.ts';
import { createLogin } from '../../server/logins.ts';
import { type Server, startServer } from '../../server/server.ts';
import { GetUsersAndFrndsCount } from '../../src/api/classifieds.ts';
import {
  CategoryLevel,
  type CategoryRow,
  Follow,
  GetFullProfessionalDetails,
  GetGlobalSearchResults,
  GetKeywordsForGlblSrch,
  GetSearchByCategory,
  GetUserTovisCount,
  GetUserTovisDirctCount,
  type GlobalSearchRequest,
  hidePlus,
  ManageReportIncorrectData,
  ManageUserPreferredProviders,
  type ProfessionalRow,
  Relation,
} from '../../src/api/discovery.ts';
import { requestBody, requestText } from '../../src/api/envelope.ts';
import type { Method, Slots } from '../../src/api/method.ts';
import {
  DeleteUserNotifications,
  GetNotificationsCount,
  ManageUserNotifications,
} from '../../src/api/notifications.ts';
import { EncryptString } from '../../src/core/text.ts';

let server: Server;
let people = 0;
let me: number;

beforeAll(async () => {
  server = await startServer({ keepLog: true });
});
afterAll(() => server.close());
beforeEach(() => {
  me = person({ name: 'Me' });
});

function insert(table: string, row: Record<string, string | number>): number {
  const columns = Object.keys(row);
  const sql = `INSERT INTO ${table} (${columns}) VALUES (${columns.map((column) => `@${column}`)})`;
  return Number(server.db.prepare(sql).run(row).lastInsertRowid);
}

function person(columns: Record<string, string | number>): number {
  people += 1;
  return insert('users', { mobile: `1${people}`, registered: 1, createdAt: 0, ...columns });
}

function professional(name: string, metresNorth = 0, business = ''): number {
  const userId = person({ name, professionId: 7 });
  const latitude = CENTRE.latitude + metresNorth / 111_195;
  insert('locations', { userId, main: 1, business, latitude, longitude: CENTRE.longitude });
  return userId;
}

function friend(of: number, hidden = 0): number {
  const id = person({ name: 'Friend' });
  insert('contacts', { userId: of, mobile: `1${people}`, name: 'F', hidden });
  return id;
}

function recommend(userId: number, professionalId: number): void {
  insert('connections', { userId, professionalId, recommended: 1, createdAt: 0 });
}

/** Asks as the app does, over the wire. */
async function ask<Request extends object, Reply extends Slots>(
  method: Method<Request, Reply>,
  request: Request,
  userId = me,
): Promise<Reply> {
  const LoginTrkId = createLogin(server.db, userId, new Date());
  const record = { LoginTrkId, UserId: userId, UserID: userId, LogMobileNo: null, ...request };
  const body = requestBody(requestText(method as unknown as Method, record));
  const response = await fetch(`${server.url}/Kovira/Index.aspx/${method.name}`, { method: 'POST', body });
  return (await response.json()).d;
}

function rows<Row>(slot: string | undefined): Row[] {
  return JSON.parse(slot ?? '').Table;
}

async function search(text: string, request: Partial<GlobalSearchRequest> = {}): Promise<ProfessionalRow[]> {
  const reply = await ask(GetGlobalSearchResults, {
    Specialization: EncryptString(text),
    City: '',
    Area: '',
    ProvName: EncryptString(text),
    UserType: -1,
    Latitude: String(CENTRE.latitude),
    Longitude: String(CENTRE.longitude),
    State: 'Telangana',
    LatLongFlag: 1,
    ExtendedSrch: 0,
    GlobalProTypeID: 0,
    IsNewApk: 39,
    ...request,
  });
  expect(reply[0]).toBe('1');
  return rows(reply[1]);
}

const follow = (PreferedUserId: number, nPreferredFlag: Follow) =>
  ask(ManageUserPreferredProviders, { PreferedUserId, UserType: 0, nPreferredFlag, TableType: 1 });

const openCard = (PrfsnlUserId: number) =>
  ask(GetFullProfessionalDetails, { PrfsnlUserId, ProfessionType: 0, TableType: 1, Mode: 2 });

test('lists friends’ recommendations first, then known professionals, then the nearest', async () => {
  const far = professional('Gita Orbison', 3000);
  const near = professional('Hari', 1500, 'ORBISON & Sons');
  const known = professional('Orbison Known', 5000);
  const recommended = professional('Orbison Recommended', 9000);
  const hiddenOnly = professional('Orbison Hidden', 8000);
  person({ name: 'Orbison, no professional' });
  recommend(friend(me), recommended);
  recommend(friend(me, 1), hiddenOnly);
  recommend(person({ name: 'Stranger' }), recommended);
  await follow(known, Follow.follow);

  const found = await search('orbison');
  expect(found.map(({ UI, TAT, LD }) => [UI, TAT, LD])).toEqual([
    [recommended, Relation.recommendedByFriends, 9000],
    [known, Relation.knownToUser, 5000],
    [near, Relation.other, 1500],
    [far, Relation.other, 3000],
    [hiddenOnly, Relation.other, 8000],
  ]);
  expect(found[0]).toMatchObject({ TRec: 2, PF: 0 });
  expect(JSON.parse(found[0]?.PB ?? '')).toEqual([{ PB: 'Friend', PBMN: expect.any(String) }]);
  expect((await search('sons  orbison')).map(({ UI }) => UI)).toEqual([near]);
});

test('shows a follow in the list, on the card and in every count until it is taken back', async () => {
  const direct = professional('Quillon');
  recommend(friend(me), direct);
  recommend(friend(me), direct);
  recommend(friend(me), me);
  const seen = async () => {
    const [row] = await search('quillon');
    const [card] = rows<ProfessionalRow>((await openCard(direct))[1]);
    const [counts] = rows<{ TOVIC: number }>((await ask(GetUsersAndFrndsCount, {}))[1]);
    expect(card).toMatchObject({ PF: row?.PF, TRec: row?.TRec, PB: row?.PB });
    expect((await ask(GetUserTovisCount, {}))[1]).toBe(String(counts?.TOVIC));
    return [row?.PF, row?.TAT, (await ask(GetUserTovisDirctCount, {}))[1], counts?.TOVIC];
  };

  expect(await seen()).toEqual([0, Relation.recommendedByFriends, '0', 1]);
  expect(await follow(direct, Follow.follow)).toEqual(['1']);
  expect(await seen()).toEqual([1, Relation.knownToUser, '1', 1]);
  expect(await follow(direct, Follow.unfollow)).toEqual(['1']);
  expect(await seen()).toEqual([0, Relation.recommendedByFriends, '0', 1]);
  expect((await follow(me, Follow.follow))[0]).toBe('0');
});

const TILES = [
  'Doctors & Health Services',
  'Legal Services',
  'Arts & Entertainment',
  'Boutiques & Tailors',
  'Salons, Spas & Beauty',
  'Home Services',
];

test('leads from each tile of the home screen to people', async () => {
  const browse = async (Type: CategoryLevel, CN = '', SCN = '') =>
    rows<CategoryRow & { I: number; CI: number }>(
      (await ask(GetSearchByCategory, { Type, CN: hidePlus(CN), SCN: hidePlus(SCN) }))[1],
    );
  const categories = (await browse(CategoryLevel.categories)).map(({ N }) => N);
  expect(categories).toEqual(expect.arrayContaining(TILES));
  for (const category of TILES) {
    const [subCategory] = await browse(CategoryLevel.subCategories, category);
    const keywords = await browse(CategoryLevel.keywords, category, subCategory?.N);
    const found = await Promise.all(
      keywords.map(({ N, I, CI }) => search(N, { GlobalProTypeID: I, UserType: CI })),
    );
    expect(found.flat().length, category).toBeGreaterThan(0);
  }

  const categoryId = insert('categories', { name: 'Tom + Jerry' });
  const subCategoryId = insert('subCategories', { categoryId, name: 'Hair + "Nails"' });
  insert('keywords', { professionId: 5, subCategoryId, name: 'C++' });
  expect(await browse(CategoryLevel.keywords, 'Tom + Jerry', 'Hair + "Nails"')).toMatchObject([{ N: 'C++' }]);
});

test.each([
  `<img src=x onerror=alert(1)>`,
  `O'Neill "The \\ Fixer"`,
  `$Token$ $$PN$$`,
  `%41 100%`,
  `a_b`,
  `C++ & C# = fun`,
  `'; DROP TABLE users; --`,
  `రవి 😀 – é`,
])('finds and returns %s as it is', async (text) => {
  const id = professional(text, 0, text);
  const found = (await search(text)).find(({ UI }) => UI === id);
  expect(found).toMatchObject({ PN: text, BN: text });
  expect(JSON.parse(found?.L ?? '')).toMatchObject([{ CN: text }]);

  insert('keywords', { professionId: 9, name: text });
  const suggestions = await ask(GetKeywordsForGlblSrch, {
    ProfessionId: 0,
    strName: ` ${text}`,
    TableType: 2,
  });
  expect(rows<{ label: string }>(suggestions[1]).map(({ label }) => label)).toEqual([text]);
});

test('tells a professional who opened the card, and opens nobody else’s', async () => {
  const id = professional('Viewed');
  const views = () =>
    server.db.prepare('SELECT viewerId FROM profileViews WHERE professionalId = ?').pluck().all(id);
  expect((await openCard(id))[0]).toBe('1');
  await ask(GetFullProfessionalDetails, { PrfsnlUserId: id, ProfessionType: 0, TableType: 1, Mode: 10 }, id);
  expect(views()).toEqual([me]);
  expect((await openCard(friend(me)))[0]).toBe('0');
});

test('keeps the number of somebody who was only listed from those who don’t know it', async () => {
  const mobile = '9123456780';
  const userId = person({ name: 'Listed Lutenist', professionId: 4, registered: 0, mobile });
  insert('locations', { userId, main: 1 });
  expect(await search('lutenist')).toMatchObject([{ CON: '' }]);
  insert('contacts', { userId: me, mobile, name: 'Lute' });
  expect(await search('lutenist')).toMatchObject([{ CON: mobile }]);
});

test('takes a report that says something', async () => {
  const ticks = { RIDProfession: 0, RIDAddress: 0, RIDCity: 0, RIDPhoneNo: 0, RIDArea: 0 } as const;
  const report = (RIDName: 0 | 1, RIDRemarks: string) =>
    ask(ManageReportIncorrectData, {
      ...ticks,
      RIDName,
      RIDRemarks,
      RIDProfUserID: professional('Wrong'),
      Action: 0,
      ID: 0,
    });
  expect((await report(1, ''))[0]).toBe('1');
  expect((await report(0, 'Moved away'))[0]).toBe('1');
  expect((await report(0, '  '))[0]).toBe('0');
});

test('reads and deletes nobody else’s notices', async () => {
  const notice = (userId: number) => insert('notices', { userId, text: 'Hello', createdAt: 0 });
  const other = person({ name: 'Other' });
  const [first, second, foreign] = [notice(me), notice(me), notice(other)];
  const unread = async (userId = me) => (await ask(GetNotificationsCount, {}, userId))[1];

  await ask(ManageUserNotifications, {
    Mobile: '',
    nNotificationStatus: 1,
    strNotificationIds: `${first},${foreign},`,
  });
  expect([await unread(), await unread(other)]).toEqual(['1', '1']);
  for (const nID of [second, foreign]) await ask(DeleteUserNotifications, { nID });
  expect([await unread(), await unread(other)]).toEqual(['0', '1']);
});
