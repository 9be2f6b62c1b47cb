// @vitest-environment node
import { beforeEach, expect, test } from 'vitest';
import { CENTRE } from '../../../samples/town.ts';
import { GetUsersAndFrndsCount } from '../../../src/api/classifieds.ts';
import {
  CategoryLevel,
  Follow,
  GetFullProfessionalDetails,
  GetGlobalSearchResults,
  GetKeywordsForGlblSrch,
  GetSearchByCategory,
  GetSearchResults,
  GetSpecNameAndProfName,
  GetUserTovisCount,
  GetUserTovisDirctCount,
  type GlobalSearchRequest,
  ManageReportIncorrectData,
  ManageUserPreferredProviders,
  type ProfessionalRow,
  Relation,
} from '../../../src/api/discovery.ts';
import { hidePlus } from '../../../src/api/envelope.ts';
import { GetUserCntctsProCount, GetUserCntsPrfrdPros } from '../../../src/api/references.ts';
import { EncryptString } from '../../../src/core/text.ts';
import { DONE, REFUSED, testServer } from './testServer.ts';

const server = testServer();
let me: number;

beforeEach(() => {
  me = server.addUser({ name: 'Me' });
});

function professional(name: string, metresNorth = 0, business = ''): number {
  const userId = server.addUser({ name, professionId: 7 });
  const latitude = CENTRE.latitude + metresNorth / 111_195;
  server.insert('locations', { userId, main: 1, business, latitude, longitude: CENTRE.longitude });
  return userId;
}

function recommend(userId: number, professionalId: number): void {
  server.insert('connections', { userId, professionalId, recommended: 1, createdAt: 0 });
}

async function search(text: string, request: Partial<GlobalSearchRequest> = {}): Promise<ProfessionalRow[]> {
  const reply = await server.call(me, GetGlobalSearchResults, {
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
  expect(reply).toEqual(DONE);
  return reply.professionals;
}

const follow = (PreferedUserId: number, nPreferredFlag: Follow) =>
  server.call(me, ManageUserPreferredProviders, {
    PreferedUserId,
    UserType: 0,
    nPreferredFlag,
    TableType: 1,
  });

const openCard = (PrfsnlUserId: number) =>
  server.call(me, GetFullProfessionalDetails, { PrfsnlUserId, ProfessionType: 0, TableType: 1, Mode: 2 });

test('lists friends’ recommendations first, then known professionals, then the nearest', async () => {
  const far = professional('Gita Orbison', 3000);
  const near = professional('Hari', 1500, 'ORBISON & Sons');
  const known = professional('Orbison Known', 5000);
  const recommended = professional('Orbison Recommended', 9000);
  const hiddenOnly = professional('Orbison Hidden', 8000);
  server.addUser({ name: 'Orbison, no professional' });
  recommend(server.addFriend(me), hiddenOnly);
  server.db.prepare('UPDATE contacts SET hidden = 1 WHERE userId = ?').run(me);
  recommend(server.addFriend(me), recommended);
  recommend(server.addUser({ name: 'Stranger' }), recommended);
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
  expect(found[0]?.PB).toEqual([{ PB: 'Friend', PBMN: expect.any(String) }]);
  expect((await search('sons  orbison')).map(({ UI }) => UI)).toEqual([near]);
});

test('shows a follow in the list, on the card and in every count until it is undone', async () => {
  const direct = professional('Quillon');
  recommend(server.addFriend(me), direct);
  recommend(server.addFriend(me), direct);
  recommend(server.addFriend(me), me);
  const seen = async () => {
    const [row] = await search('quillon');
    const [card] = (await openCard(direct)).card.Table;
    const [counts] = (await server.call(me, GetUsersAndFrndsCount, {})).counts;
    expect(card).toMatchObject({ PF: row?.PF, TRec: row?.TRec, PB: row?.PB });
    expect((await server.call(me, GetUserTovisCount, {})).count).toBe(counts?.TOVIC);
    return [row?.PF, row?.TAT, (await server.call(me, GetUserTovisDirctCount, {})).count, counts?.TOVIC];
  };

  expect(await seen()).toEqual([0, Relation.recommendedByFriends, 0, 1]);
  expect(await follow(direct, Follow.follow)).toEqual(DONE);
  expect(await seen()).toEqual([1, Relation.knownToUser, 1, 1]);
  expect(await follow(direct, Follow.unfollow)).toEqual(DONE);
  expect(await seen()).toEqual([0, Relation.recommendedByFriends, 0, 1]);
  expect(await follow(me, Follow.follow)).toEqual(REFUSED);
});

test('keeps the recommendation of a professional who is no longer followed', async () => {
  const dentist = professional('Quillona');
  recommend(me, dentist);
  const seen = async () => (await openCard(dentist)).card.Table[0];
  await follow(dentist, Follow.follow);
  expect(await seen()).toMatchObject({ PF: 1, TRec: 1 });
  await follow(dentist, Follow.unfollow);
  expect(await seen()).toMatchObject({ PF: 0, TRec: 1 });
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
    (await server.call(me, GetSearchByCategory, { Type, CN: hidePlus(CN), SCN: hidePlus(SCN) })).categories;
  const categories = (await browse(CategoryLevel.categories)).map(({ N }) => N);
  expect(categories).toEqual(expect.arrayContaining(TILES));
  for (const category of TILES) {
    const [subCategory] = await browse(CategoryLevel.subCategories, category);
    const keywords = await browse(CategoryLevel.keywords, category, subCategory?.N);
    const found = await Promise.all(
      keywords.map(({ N, I = 0, CI = 0 }) => search(N, { GlobalProTypeID: I, UserType: CI })),
    );
    expect(found.flat().length, category).toBeGreaterThan(0);
  }

  const categoryId = server.insert('categories', { name: 'Tom + Jerry' });
  const subCategoryId = server.insert('subCategories', { categoryId, name: 'Hair + "Nails"' });
  server.insert('keywords', { professionId: 5, subCategoryId, name: 'C++' });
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
  expect(found?.L).toMatchObject([{ CN: text }]);

  server.insert('keywords', { professionId: 9, name: text });
  const suggestions = await server.call(me, GetKeywordsForGlblSrch, {
    ProfessionId: 0,
    strName: ` ${text}`,
    TableType: 2,
  });
  expect(suggestions.keywords.map(({ label }) => label)).toEqual([text]);
});

test('tells a professional who opened the card, and opens nobody else’s', async () => {
  const id = professional('Viewed');
  const views = () =>
    server.db.prepare('SELECT viewerId FROM profileViews WHERE professionalId = ?').pluck().all(id);
  expect(await openCard(id)).toEqual(DONE);
  await server.call(id, GetFullProfessionalDetails, {
    PrfsnlUserId: id,
    ProfessionType: 0,
    TableType: 1,
    Mode: 10,
  });
  expect(views()).toEqual([me]);
  expect(await openCard(server.addFriend(me))).toEqual(REFUSED);
});

test('hides an unregistered professional’s number from users who don’t have it', async () => {
  const mobile = '9123456780';
  const userId = server.addUser({ name: 'Listed Lutenist', professionId: 4, registered: 0, mobile });
  server.insert('locations', { userId, main: 1 });
  expect(await search('lutenist')).toMatchObject([{ CON: '' }]);
  server.insert('contacts', { userId: me, mobile, name: 'Lute' });
  expect(await search('lutenist')).toMatchObject([{ CON: mobile }]);
});

test('gives a professional’s contact number, never the registered one', async () => {
  const mobile = '9123456781';
  const userId = server.addUser({ name: 'Private Piper', professionId: 4, mobile });
  server.insert('locations', { userId, main: 1, contactNumbers: '04027700000,9123456782' });
  const found = await search('piper');
  expect(found).toMatchObject([{ CON: '04027700000' }]);
  expect(JSON.stringify([found, await openCard(userId)])).not.toContain(mobile);
});

test('accepts a report with a tick or a remark', async () => {
  const ticks = { RIDProfession: 0, RIDAddress: 0, RIDCity: 0, RIDPhoneNo: 0, RIDArea: 0 } as const;
  const report = (RIDName: 0 | 1, RIDRemarks: string) =>
    server.call(me, ManageReportIncorrectData, {
      ...ticks,
      RIDName,
      RIDRemarks,
      RIDProfUserID: professional('Wrong'),
      Action: 0,
      ID: 0,
    });
  expect(await report(1, '')).toEqual(DONE);
  expect(await report(0, 'Moved away')).toEqual(DONE);
  expect(await report(0, '  ')).toEqual(REFUSED);
});

test('a search within a profession finds and suggests only its professionals', async () => {
  const doctor = professional('Quilon & Co');
  const advocate = server.addUser({ name: 'Quilon & Partners', professionId: 2 });
  const found = async (UserType: number) => {
    const text = EncryptString('quilon &');
    const place = { State: 'Telangana', City: '', Area: '', Latitude: '17.4', Longitude: '78.5' };
    const request = { ...place, Specialization: text, ProvName: text, UserType, LatLongFlag: 1 } as const;
    return (await server.call(me, GetSearchResults, request)).professionals.map(({ UI }) => UI);
  };
  expect([await found(7), await found(2), await found(0)]).toEqual([
    [doctor],
    [advocate],
    [doctor, advocate],
  ]);
  expect(await search('quilon', { UserType: 2 })).toMatchObject([{ UI: advocate }]);

  const { suggestions } = await server.call(me, GetSpecNameAndProfName, { ProfessionId: 7 });
  const labels = suggestions.map(({ label }) => label);
  expect(labels).toEqual(expect.arrayContaining(['Dentist', 'Quilon & Co']));
  expect(labels).not.toContain('Quilon & Partners');
});

test('references count and list what visible friends recommend, and nobody else’s', async () => {
  const [friend, hidden, stranger] = [server.addFriend(me), server.addFriend(me), server.addUser()];
  server.db
    .prepare('UPDATE contacts SET hidden = 1 WHERE mobile = (SELECT mobile FROM users WHERE id = ?)')
    .run(hidden);
  server.db.prepare('UPDATE users SET professionId = 7 WHERE id = ?').run(me);
  const doctor = professional('Doctor');
  const listed = server.addUser({ professionId: 7, registered: 0 });
  const advocate = server.addUser({ professionId: 2 });
  for (const id of [doctor, listed, advocate, me]) recommend(friend, id);
  for (const id of [hidden, stranger]) recommend(id, doctor);
  server.insert('connections', {
    userId: friend,
    professionalId: professional('Private'),
    followed: 1,
    createdAt: 0,
  });

  expect((await server.call(me, GetUserCntctsProCount, {})).contacts).toMatchObject([
    { I: friend, T: 7, C: 2 },
    { I: friend, T: 2, C: 1 },
  ]);
  const list = (UCUserId: number) => server.call(me, GetUserCntsPrfrdPros, { UCUserId, ProfessionType: 7 });
  expect((await list(friend)).professionals).toMatchObject([
    { PUI: doctor, PT: 7, TT: 1 },
    { PUI: listed, PT: 7, TT: 2, PCON: '' },
  ]);
  expect([await list(hidden), await list(stranger)]).toEqual([REFUSED, REFUSED]);
});

test('the search and the number of users follow every change of a professional', async () => {
  const { db } = server;
  const registered = async () => (await server.call(me, GetUsersAndFrndsCount, {})).counts[0]?.PTU;
  const id = professional('Quirin', 1000, 'Xylo Works');
  const keywordId = server.insert('keywords', { professionId: 7, name: 'Zither' });
  const steps: [change: string, found: string, lost: string, metres?: number][] = [
    [`UPDATE users SET name = 'Quentin' WHERE id = ${id}`, 'quentin xylo', 'quirin'],
    [`INSERT INTO userKeywords (userId, keywordId) VALUES (${id}, ${keywordId})`, 'quentin ZITHER', ''],
    [`DELETE FROM userKeywords WHERE userId = ${id}`, 'quentin', 'zither'],
    [`UPDATE locations SET business = 'Yarrow' WHERE userId = ${id}`, 'yarrow', 'xylo'],
    [`INSERT INTO locations (userId, business) VALUES (${id}, 'Annexe')`, 'yarrow annexe', 'yarrowannexe'],
    [`UPDATE locations SET latitude = latitude + 1000.0 / 111195 WHERE userId = ${id}`, 'yarrow', '', 2000],
    [`DELETE FROM locations WHERE userId = ${id} AND main = 1`, 'annexe', 'yarrow', 0],
    [`UPDATE users SET professionId = NULL, registered = 0 WHERE id = ${id}`, '', 'quentin'],
    [`UPDATE users SET professionId = 7, registered = 1 WHERE id = ${id}`, 'quentin annexe', '', 0],
    [`DELETE FROM users WHERE id = ${id}`, '', 'quentin'],
  ];
  for (const [change, found, lost, metres = 1000] of steps) {
    db.exec(change);
    expect(await search(found), change).toMatchObject(found ? [{ UI: id, LD: metres }] : []);
    expect(await search(lost), change).toEqual([]);
    expect(await registered(), change).toBe(db.prepare('SELECT sum(registered) FROM users').pluck().get());
  }
});
