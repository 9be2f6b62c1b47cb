import { describe, expect, test } from 'vitest';
import { GetUserDetails_21, keywordText } from '../../../src/api/account.ts';
import { GetUsersAndFrndsCount } from '../../../src/api/classifieds.ts';
import { GetRecommendersCount } from '../../../src/api/connections.ts';
import {
  GetCntsWOPros,
  GetDirectConnectsInfo,
  InsertSelfProdessionalsDataNew,
  UpdateSecurityType,
} from '../../../src/api/directConnects.ts';
import { GetUserTovisCount, GetUserTovisDirctCount, type KeywordItem } from '../../../src/api/discovery.ts';
import {
  FriendAction,
  GetFandFDetails,
  GetFriendsDetails,
  GetUserFriendsList,
  GetUserFriendsResults,
  ManageUserFrnds,
} from '../../../src/api/friends.ts';
import { GetFlwRegisteredMobNos, GetRegisteredMobNos } from '../../../src/api/invitations.ts';
import { GetRecmdUsersDetails } from '../../../src/api/recommenders.ts';
import { DONE, REFUSED, testServer } from './testServer.ts';

const server = testServer();

const SAVED = { status: '1', error: '0' };
const NOWHERE = { City: '', Area: '', State: '', Latitude: '0.0', Longitude: '0.0' };

const addProfessional = (name = 'Professional') => server.addUser({ name, professionId: 7 });
const mobileOf = (id: number) =>
  server.db.prepare('SELECT mobile FROM users WHERE id = ?').pluck().get(id) as string;
const addContact = (userId: number, mobile: string, name = 'Contact') =>
  server.insert('contacts', { userId, mobile, name });

function connect(userId: number, professionalId: number, recommended = 1, followed = 1): void {
  server.insert('connections', { userId, professionalId, recommended, followed, createdAt: 0 });
}

function recommend(userId: number, PrfsnlUserId: number, SecurityType: 0 | 1) {
  return server.call(userId, UpdateSecurityType, {
    PrfsnlUserId,
    ProfessionType: 7,
    SecurityType,
    TableType: 1,
  });
}

const directConnects = async (user: number) =>
  (await server.call(user, GetDirectConnectsInfo, { ProfessionType: 0 })).connects;
const friendsResults = (user: number, FrndUserId: number, place = NOWHERE) =>
  server.call(user, GetUserFriendsResults, { FrndUserId, ...place });

/** Every figure that a user's friends go into. */
async function throughFriends(user: number) {
  const { friends, total } = await server.call(user, GetFriendsDetails, {});
  const [counts] = (await server.call(user, GetUsersAndFrndsCount, {})).counts;
  const [record] = (await server.call(user, GetUserDetails_21, { IsNewApk: 1 })).record.Table;
  return {
    recommendedByEach: friends.map(({ C }) => C),
    friends: [total, counts?.FC, record?.FC],
    friendsOfFriends: counts?.FAFC,
    professionals: [Number((await server.call(user, GetUserTovisCount, {})).count), counts?.TOVIC],
  };
}

describe('recommending', () => {
  test('switched off, it leaves the recommenders, the friend’s count and list and the tile, but stays a connect', async () => {
    const user = server.addUser();
    const friend = server.addFriend(user);
    const [kept, dropped] = [addProfessional('A'), addProfessional('B')];
    connect(friend, kept);
    connect(friend, dropped);
    const recommenders = async () => [
      (await server.call(dropped, GetRecommendersCount, {})).counts[0]?.IC,
      (await server.call(dropped, GetRecmdUsersDetails, {})).recommenders.length,
    ];
    expect(await throughFriends(user)).toMatchObject({ recommendedByEach: [2], professionals: [2, 2] });
    expect(await recommenders()).toEqual([1, 1]);

    expect(await recommend(friend, dropped, 0)).toEqual(DONE);
    expect(await throughFriends(user)).toMatchObject({ recommendedByEach: [1], professionals: [1, 1] });
    expect((await friendsResults(user, friend)).professionals.map(({ UI }) => UI)).toEqual([kept]);
    expect(await recommenders()).toEqual([0, 0]);
    expect((await directConnects(friend)).map(({ ST }) => ST)).toEqual([1, 0]);
    expect(Number((await server.call(friend, GetUserTovisDirctCount, {})).count)).toBe(2);
  });

  test('changes only the caller’s own connection', async () => {
    const [user, stranger, professional] = [server.addUser(), server.addUser(), addProfessional()];
    connect(user, professional);
    expect(await recommend(stranger, professional, 0)).toEqual(REFUSED);
    expect(await recommend(stranger, professional, 1)).toEqual(REFUSED);
    expect(await directConnects(user)).toMatchObject([{ ST: 1 }]);
  });
});

describe('friends', () => {
  test('a hidden friend leaves every list and count except the one that can show them again', async () => {
    const user = server.addUser();
    const friend = server.addFriend(user, { name: 'A' });
    const other = server.addFriend(user, { name: 'B' });
    server.addFriend(friend);
    // Not even as a friend of a friend.
    addContact(other, mobileOf(friend));
    connect(friend, addProfessional());
    const before = await throughFriends(user);
    expect(before).toEqual({
      recommendedByEach: [1, 0],
      friends: [2, 2, 2],
      friendsOfFriends: 1,
      professionals: [1, 1],
    });

    expect(
      await server.call(user, ManageUserFrnds, { FUserId: friend, Action: FriendAction.hide }),
    ).toMatchObject(SAVED);
    expect(await throughFriends(user)).toEqual({
      recommendedByEach: [0],
      friends: [1, 1, 1],
      friendsOfFriends: 0,
      professionals: [0, 0],
    });
    expect(await friendsResults(user, friend)).toEqual(REFUSED);
    expect((await server.call(user, GetUserFriendsList, {})).friends.map(({ H }) => H)).toEqual([1, 0]);
    expect((await throughFriends(other)).recommendedByEach).toEqual([1]);

    await server.call(user, ManageUserFrnds, { FUserId: friend, Action: FriendAction.show });
    expect(await throughFriends(user)).toEqual(before);
  });

  test('a stranger can be neither read nor hidden', async () => {
    const [user, stranger] = [server.addUser(), server.addUser()];
    connect(stranger, addProfessional());
    expect(await friendsResults(user, stranger)).toEqual(REFUSED);
    expect(await server.call(user, ManageUserFrnds, { FUserId: stranger, Action: 1 })).toEqual(REFUSED);
  });

  test('count and list both leave out the caller; the distance is a text, and empty without a position', async () => {
    const [user, professional] = [addProfessional(), addProfessional()];
    const friend = server.addFriend(user);
    server.insert('locations', { userId: professional, main: 1, latitude: 17.4, longitude: 78.5 });
    connect(friend, user);
    connect(friend, professional);
    expect((await throughFriends(user)).recommendedByEach).toEqual([1]);
    const near = await friendsResults(user, friend, { ...NOWHERE, Latitude: '17.41', Longitude: '78.5' });
    expect(near).toMatchObject({ professionals: [{ UI: professional, LD: '1.1 km' }], total: 1 });
    expect((await friendsResults(user, friend)).professionals).toMatchObject([{ LD: '' }]);
  });

  test('followers are those who follow, whether or not they recommend', async () => {
    const [professional, follower] = [addProfessional(), server.addUser()];
    connect(follower, professional, 0, 1);
    connect(server.addUser(), professional, 1, 0);
    expect((await server.call(professional, GetFandFDetails, {})).followers).toMatchObject([
      { I: follower, P: 0 },
    ]);
  });
});

describe('listing a contact', () => {
  const keyword = (name: string) =>
    server.db
      .prepare('SELECT name AS label, professionId AS PID, id AS SID FROM keywords WHERE name = ?')
      .get(name) as KeywordItem;
  const offered = async (user: number) =>
    (await server.call(user, GetCntsWOPros, {})).contacts.map(({ M }) => M);

  function list(user: number, mobile: string, changes = {}) {
    return server.call(user, InsertSelfProdessionalsDataNew, {
      ProType: 0,
      Keywords: keywordText([keyword('Plumber')]),
      ProfUserId: Number(mobile),
      Mobile: Number(mobile),
      ProfUserName: 'Ramesh',
      ...NOWHERE,
      Address: '',
      ...changes,
    });
  }

  test('makes a recommended connect; a second user adds keywords but replaces nothing', async () => {
    const [first, second, mobile] = [server.addUser(), server.addUser(), '9555000001'];
    addContact(first, mobile);
    addContact(second, mobile);
    expect(await offered(first)).toEqual([mobile]);
    expect(await list(first, mobile, { Area: 'Alwal', City: ' Secunderabad' })).toMatchObject(SAVED);
    expect(await list(first, mobile)).toMatchObject(SAVED);
    expect(await offered(first)).toEqual([]);
    expect(await directConnects(first)).toMatchObject([
      { PUN: 'Ramesh', PSP: 'Plumber', PCON: mobile, ST: 1, T: 2 },
    ]);

    await list(second, mobile, {
      ProfUserName: 'Crook',
      Area: 'Elsewhere',
      Keywords: keywordText([keyword('Electrician')]),
    });
    expect(await directConnects(second)).toMatchObject([
      { PUN: 'Ramesh', PSP: 'Plumber, Electrician', L: [{ LC: 'Secunderabad', A: 'Alwal' }] },
    ]);
  });

  test('is refused for a registered user, a number outside the phone book, and an unknown keyword', async () => {
    const user = server.addUser();
    server.addFriend(user, { mobile: '9555000002' });
    addContact(user, '9555000004');
    expect(await list(user, '9555000002')).toEqual(REFUSED);
    expect(await list(user, '9555000003')).toEqual(REFUSED);
    expect(
      await list(user, '9555000004', { Keywords: keywordText([{ PID: 7, SID: 0, label: 'Made up' }]) }),
    ).toEqual(REFUSED);
    expect(await offered(user)).toEqual(['9555000004']);
    expect(await directConnects(user)).toEqual([]);
  });
});

describe('invitations', () => {
  test('only the registered numbers of the caller’s own phone book are given out', async () => {
    const user = server.addUser();
    const friend = server.addFriend(user);
    server.addFriend(user, { registered: 0 });
    addContact(user, '9555000005');
    expect((await server.call(user, GetRegisteredMobNos, {})).numbers).toEqual([{ MN: mobileOf(friend) }]);
  });

  test('a professional is offered neither recommenders, hidden friends nor themselves', async () => {
    const professional = addProfessional();
    connect(server.addFriend(professional, { name: 'Recommender' }), professional);
    connect(server.addFriend(professional, { name: 'Follower' }), professional, 0);
    await server.call(professional, ManageUserFrnds, { FUserId: server.addFriend(professional), Action: 1 });
    addContact(professional, mobileOf(professional), 'Me');
    addContact(professional, '9555000006', 'Not on Kovira');
    const offered = (await server.call(professional, GetFlwRegisteredMobNos, {})).candidates;
    expect(offered.map(({ DN }) => DN).sort()).toEqual(['Follower', 'Not on Kovira']);
  });
});
