/*
 * Checks the classifieds methods end to end: rows are written straight into the test server's
 * database, and the results are then read through API calls as a given user would get them. The
 * first test needs the sample posts, so it stands outside the describe block, whose `beforeEach`
 * deletes all posts and creates a new reader and poster. `list` is the usual way to look at the
 * outcome, and `byId` fetches one post. All tests share one server, so users and contacts of
 * earlier tests may still be in the tables.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { CENTRE } from '../../../samples/town.ts';
import type { Row } from '../../../server/database.ts';
import { dayOf } from '../../../server/dates.ts';
import { DAY } from '../../../server/seeding/seeder.ts';
import {
  Audience,
  Category,
  DeleteQorAdIDFromList,
  GetAllPostQsAds,
  GetFullPostDetailsOnNtfcn,
  GetMyQuestionsOrAds,
  GetQorAdResponseDetailed,
  GetShareQAMsg,
  UpdateQorAdFlagFromList,
} from '../../../src/api/classifieds.ts';
import type { RequestOf } from '../../../src/api/method.ts';
import { testServer } from './testServer.ts';

const server = testServer();
type Filters = Partial<RequestOf<typeof GetAllPostQsAds>>;

/**
 * Each post gets the same `createdAt` unless `columns` says otherwise, so "newest first" in these
 * tests rests on the order of insertion alone. `columns` is spread last and can therefore replace
 * the position at the centre, even with nulls.
 */
const addPost = (userId: number, title: string, columns: Row = {}) =>
  server.insert('posts', {
    userId,
    title,
    categoryId: Category.otherPosts,
    audience: Audience.everyone,
    createdAt: 0,
    ...CENTRE,
    ...columns,
  });

/**
 * Copies the mobile and name from the person's own user row, so that the contact matches that
 * user. REPLACE lets a second call change `hidden` on a contact that exists already. The arguments
 * of `run` follow the order of the question marks: owner, hidden, person.
 */
const addContact = (owner: number, person: number, hidden = 0) =>
  server.db
    .prepare(
      'REPLACE INTO contacts (userId, mobile, name, hidden) SELECT ?, mobile, name, ? FROM users WHERE id = ?',
    )
    .run(owner, hidden, person);

/**
 * The zeros switch no filter on, and whatever a test passes in `filters` overrides them. The
 * titles come in the order of the reply, which the tests compare exactly.
 */
async function list(userId: number, filters: Filters = {}) {
  const { latitude: Latitude, longitude: Longitude } = CENTRE;
  const request = {
    Latitude,
    Longitude,
    QAID: 0,
    RC: 0,
    CategoryType: 0,
    IsLocation: 0,
    FAndF: 0,
    Event: 0,
    AV: 39,
  } as const;
  const { posts, total } = await server.call(userId, GetAllPostQsAds, { ...request, ...filters });
  return { posts, titles: posts.map(({ QT }) => QT), total };
}

/**
 * A post that the user may not see still yields an object here, one with `ST` -1, rather than
 * undefined.
 */
const byId = async (userId: number, QorAdID: number) =>
  (await server.call(userId, GetFullPostDetailsOnNtfcn, { QorAdID })).posts[0];

test('the sample user finds every filter filled, and each sample picture loads', async () => {
  const user = server.sampleAccount('user');
  const selections: Filters[] = [
    ...Object.values(Category).map((CategoryType) => ({ CategoryType })),
    ...([1, 2, 3] as const).map((Event) => ({ CategoryType: Category.events, Event })),
    { FAndF: '1' },
    { FAndF: '2' },
    { IsLocation: '1' },
  ];
  const lists = await Promise.all(selections.map((filters) => list(user, filters)));
  // Keeps the filters whose list is empty, so that a failure prints the filters themselves and not
  // just a count.
  expect(selections.filter((_, index) => !lists[index]?.total)).toEqual([]);
  const posts = lists.flatMap(({ posts }) => posts);
  expect(new Set(posts.map(({ SV }) => SV)).size).toBe(3);
  // The same post turns up in several lists; the set has each picture fetched once.
  const addresses = new Set(posts.flatMap(({ I }) => I.map(({ IP }) => IP)));
  const statuses = await Promise.all([...addresses].map(async (address) => (await fetch(address)).status));
  // Comparing sets also fails when there are no pictures at all, since an empty set differs from
  // one that holds 200.
  expect(new Set(statuses)).toEqual(new Set([200]));
});

describe('without the sample posts', () => {
  let reader: number;
  let poster: number;

  beforeEach(() => {
    server.db.exec('DELETE FROM posts');
    reader = server.addUser();
    poster = server.addUser();
  });

  test('pages hold every post of the others once, newest first', async () => {
    const titles = Array.from({ length: 23 }, (_, index) => `Post ${index}`);
    for (const title of titles) addPost(poster, title);
    addPost(reader, 'Own');
    // Both fields carry the number of posts already shown. With 23 posts, the offsets 0, 10, 20
    // and 30 give pages of 10, 10, 3 and 0, while the total stays 23 even past the end. The
    // reader's own post is in neither.
    const pages = await Promise.all([0, 10, 20, 30].map((shown) => list(reader, { QAID: shown, RC: shown })));
    expect(pages.map(({ posts, total }) => [posts.length, total])).toEqual([
      [10, 23],
      [10, 23],
      [3, 23],
      [0, 23],
    ]);
    // The joined pages must equal the whole reversed list, so a post that was repeated or skipped
    // at a page boundary would show.
    expect(pages.flatMap((page) => page.titles)).toEqual(titles.toReversed());
    const own = await server.call(reader, GetMyQuestionsOrAds, { UserId: reader });
    expect(own.posts.map(({ QT }) => QT)).toEqual(['Own']);
  });

  test('a crowded place has the same nearby posts as a quiet one, and a total beyond each page', async () => {
    // 4990 m divided by 111,195 m per degree is about 0.0449 degrees north, just inside the 5 km
    // radius.
    addPost(poster, 'Edge', { latitude: CENTRE.latitude + 4990 / 111_195 });
    // About 4.4 km north and 4.2 km east: each offset alone is within 5 km, but the distance is
    // about 6.1 km. A search by a square box without a check of the distance would let this post
    // in.
    addPost(poster, 'Corner', { latitude: CENTRE.latitude + 0.04, longitude: CENTRE.longitude + 0.04 });
    expect(await list(reader, { IsLocation: 1 })).toMatchObject({ titles: ['Edge'], total: 1 });
    for (let count = 0; count < 1200; count += 1) addPost(poster, 'Crowd');
    // The total need not be exact on these pages, only larger than the end of the page. At 1190 it
    // has to exceed 1200, which the 1201 nearby posts just allow.
    for (const QAID of [0, 500, 1190]) {
      expect((await list(reader, { IsLocation: 1, QAID })).total).toBeGreaterThan(QAID + 10);
    }
    // "Edge" was inserted before the crowd, so it is the oldest and stands alone after 1200 newer
    // posts.
    expect(await list(reader, { IsLocation: 1, QAID: 1200 })).toMatchObject({
      titles: ['Edge'],
      total: 1201,
    });
  });

  test('a post for friends is served to nobody else, by any method', async () => {
    const friend = server.addFriend(poster);
    const friendOfFriend = server.addFriend(friend);
    // Adding the poster to one's own phone book must not help.
    addContact(reader, poster);
    const id = addPost(poster, 'Friends', { audience: Audience.friends });
    addPost(poster, 'Their friends', { audience: Audience.friendsOfFriends });
    expect((await list(friend)).titles).toEqual(['Their friends', 'Friends']);
    expect((await list(friendOfFriend)).titles).toEqual(['Their friends']);
    expect(await list(reader, { FAndF: 1 })).toMatchObject({ titles: [], total: 0 });

    expect(await byId(friend, id)).toMatchObject({ QT: 'Friends', ST: 1 });
    // The answer for a forbidden post must equal the one for an id that doesn't exist; otherwise
    // the reader could learn that the post is there.
    expect(await byId(reader, id)).toEqual(await byId(reader, id + 1000));
    expect(await byId(reader, id)).toMatchObject({ ST: -1 });
    const replies = await Promise.all([
      server.textsOf(reader, GetQorAdResponseDetailed, { QorAdID: id, QandRUserID: poster }),
      server.textsOf(reader, GetShareQAMsg, { QAId: id }),
      server.textsOf(reader, UpdateQorAdFlagFromList, { QAID: id, QAProfUserId: poster }),
    ]);
    expect(replies).toEqual([['0'], ['0'], ['0']]);
  });

  test('rows say how the poster is connected, and name only the reader’s visible friends', async () => {
    const friends = ['Zara', 'Amit', 'Hidden'].map((name) => server.addFriend(reader, { name }));
    // All four have the poster in their phone books, but "Stranger" is no friend of the reader and
    // so must not be named in `FF`.
    for (const knower of [...friends, server.addUser({ name: 'Stranger' })]) addContact(knower, poster);
    // Replaces the reader's contact for the third friend with a hidden one. That friend still
    // knows the poster, yet drops out of the names; the other two come sorted, although Zara was
    // added first.
    addContact(reader, friends[2] as number, 1);
    addPost(server.addUser(), 'Stranger');
    addPost(poster, 'Friend of friends');
    addPost(friends[0] as number, 'Friend');
    const { posts } = await list(reader);
    expect(posts.map(({ SFF, FF }) => [SFF, FF.map(({ PB }) => PB)])).toEqual([
      [1, []],
      [2, ['Amit', 'Zara']],
      [3, []],
    ]);
    expect((await list(reader, { FAndF: '1' })).titles).toEqual(['Friend']);
    expect((await list(reader, { FAndF: '2' })).titles).toEqual(['Friend of friends']);
  });

  // Expected titles are in order of insertion, so the test reverses the list before comparing. The
  // second row for other posts shows that `Event` has no effect outside events. In the last row
  // the coordinates 0.0 count as no position, which leaves even the post without coordinates in
  // the list.
  test.each<[Filters, string[]]>([
    [{ CategoryType: Category.events, Event: 1 }, ['ends today', 'starts today']],
    [{ CategoryType: Category.events, Event: 2 }, ['yesterday']],
    [{ CategoryType: Category.events, Event: 3 }, ['tomorrow']],
    [{ CategoryType: Category.otherPosts, Event: 1, IsLocation: '1' }, ['4.9 km east']],
    [
      { CategoryType: Category.otherPosts, IsLocation: '1', Latitude: '0.0', Longitude: '0.0' },
      ['4.9 km east', '5.1 km north', 'nowhere'],
    ],
  ])('the filters %j leave %j', async (filters, expected) => {
    const day = (offset: number) => dayOf(server.clock.now().getTime() + offset * DAY);
    const events = {
      yesterday: [-1, -1],
      'ends today': [-2, 0],
      'starts today': [0, 2],
      tomorrow: [1, 1],
    } as const;
    // Both ends of the range are inclusive: an event from two days ago until today and one from
    // today on are both current.
    for (const [title, [from, to]] of Object.entries(events)) {
      addPost(poster, title, { categoryId: Category.events, fromDate: day(from), toDate: day(to) });
    }
    // 0.0462 degrees is more than the 0.0459 of the next post but a shorter way, because degrees
    // of longitude shrink away from the equator. Measured as latitude it would be 5.1 km and
    // wrongly drop out.
    addPost(poster, '4.9 km east', { longitude: CENTRE.longitude + 0.0462 });
    addPost(poster, '5.1 km north', { latitude: CENTRE.latitude + 0.0459 });
    addPost(poster, 'nowhere', { latitude: null, longitude: null });
    const { titles, total } = await list(reader, filters);
    expect([titles.toReversed(), total]).toEqual([expected, expected.length]);
  });

  test('a report and hiding count for their user alone, and may be repeated', async () => {
    const hidden = addPost(poster, 'Hidden');
    const reported = addPost(poster, 'Reported');
    // Hides the same post twice and then an id that doesn't exist, while the report is sent three
    // times. Every reply has to be the same success.
    for (const QAID of [hidden, hidden, reported + 1000]) {
      expect(await server.call(reader, DeleteQorAdIDFromList, { QAID })).toEqual({ status: '1', error: '0' });
      expect(
        await server.call(reader, UpdateQorAdFlagFromList, { QAID: reported, QAProfUserId: poster }),
      ).toEqual({ status: '1', error: '0' });
    }
    expect(await list(reader)).toMatchObject({ posts: [{ QT: 'Reported', S: 1 }], total: 1 });
    expect(await list(server.addUser())).toMatchObject({ posts: [{ S: 0 }, { S: 0 }] });
  });

  test('replies come in their order; only another user’s opening is a view', async () => {
    const QorAdID = addPost(poster, 'Post');
    for (const text of ['First', 'Second'])
      server.insert('postReplies', { postId: QorAdID, userId: reader, text, createdAt: 0 });
    const request = { QorAdID, QandRUserID: poster };
    const { replies } = await server.call(reader, GetQorAdResponseDetailed, request);
    expect(replies).toMatchObject([{ QA: 'First', UID: reader, PT: 0, IU: '' }, { QA: 'Second' }]);
    // The reader opens the post twice and the poster once, yet `VC` ends at 1. `RC` counts the two
    // replies, and `SHC` the one request for the text to share.
    await server.call(reader, GetQorAdResponseDetailed, { QorAdID });
    await server.call(poster, GetQorAdResponseDetailed, request);
    await server.call(reader, GetShareQAMsg, { QAId: QorAdID });
    expect(await byId(reader, QorAdID)).toMatchObject({ RC: 2, VC: 1, SHC: 1 });
  });
});
