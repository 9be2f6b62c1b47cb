/*
 * Checks the life of a classified post on a test server: saving, replies, notices and pictures,
 * and who may do what. Requests go through `send`, which lays the fields of a test over a complete
 * advertisement, so one call creates, updates, answers or deletes. Results are then read straight
 * from the database, which shows what a refusal left behind. The tests share one server but create
 * their own users and posts, apart from one that uses a sample account.
 */
import { describe, expect, test } from 'vitest';
import {
  Audience,
  DeleteQorAdImages,
  ManagePostAQuestionMessage,
  PostAction,
  postActionRecord,
} from '../../../src/api/classifieds.ts';
import { escapeText } from '../../../src/api/envelope.ts';
import type { RequestOf } from '../../../src/api/method.ts';
import { REFUSED, testServer } from './testServer.ts';

const server = testServer();

type Request = Partial<RequestOf<typeof ManagePostAQuestionMessage>>;

const AD = {
  QId: 0,
  Action: PostAction.create,
  QorACategory: 'Sell Online',
  QorATitle: 'Teak dining table',
  QuestionText: 'Six chairs + a bench<br>Hardly used',
  ShareVal: Audience.everyone,
  Latitude: 17.45,
  Longitude: 78.5,
} as const;

/**
 * A request without an Action creates a post, as the defaults do; records from `postActionRecord`
 * replace the action and the post's id.
 */
const send = (user: number, request: Request) =>
  server.call(user, ManagePostAQuestionMessage, { ...AD, ...request });
/**
 * The id is turned into a number, since the queries below look posts up by it.
 */
const post = async (user: number, request: Request = {}) => Number((await send(user, request)).postId);
const reply = async (user: number, postId: number, text = 'Is it still there?') =>
  (await send(user, postActionRecord('reply', postId, text))).status;

/**
 * `pluck` gives the bare values of the first column instead of row objects, so results compare
 * directly with plain lists.
 */
const column = (sql: string, ...values: number[]) =>
  server.db
    .prepare(sql)
    .pluck()
    .all(...values);
const stored = (postId: number) => server.db.prepare('SELECT * FROM posts WHERE id = ?').get(postId);
const noticesOf = (user: number) => column('SELECT text FROM notices WHERE userId = ? ORDER BY id', user);
const picturesOf = (postId: number) =>
  server.db
    .prepare<[number], { id: number; path: string }>(
      'SELECT id, path FROM postPictures WHERE postId = ? ORDER BY id',
    )
    .all(postId);

/**
 * Copies the name and number of one account into the other's phone book. This works in one
 * direction; the entry's own phone book stays as it is.
 */
function addToPhoneBook(owner: number, entry: number): void {
  server.db
    .prepare('INSERT INTO contacts (userId, mobile, name) SELECT ?, mobile, name FROM users WHERE id = ?')
    .run(owner, entry);
}

/**
 * `addFriend` enters the new user in the phone book of `of`, and the second step enters `of` in
 * theirs. Both directions are needed for the friends' audience.
 */
function mutualFriend(of: number, name = 'Friend'): number {
  const friend = server.addFriend(of, { name });
  addToPhoneBook(friend, of);
  return friend;
}

/**
 * With `replaced` 0 the picture is added, with the id of a picture it takes that one's place.
 * `strData` can be passed whole to send something other than the usual object.
 */
async function upload(
  user: number,
  postId: number,
  replaced = 0,
  strData = JSON.stringify({ PQAAutoID: replaced }),
) {
  const file = new File([new Uint8Array([0xff, 0xd8, 0xff, 0xe0])], 'photo.jpg');
  const query = `Mode=5&strData=${encodeURI(escapeText(strData))}&POSTID=${postId}`;
  return (await server.upload(user, query, file))[0];
}

describe('saving', () => {
  // Each row spoils one field of an otherwise valid advertisement. The last changes just the
  // action, because the default id is already 0.
  test.each<[string, Request]>([
    ['an unknown category', { QorACategory: 'Your Posts' }],
    ['a blank title', { QorATitle: '  ' }],
    ['no audience', { ShareVal: 0 }],
    ['an update of post 0', { Action: PostAction.update }],
  ])('%s is refused', async (_name, request) => {
    const user = server.addUser();
    expect(await send(user, request)).toEqual(REFUSED);
    expect(column('SELECT id FROM posts WHERE userId = ?', user)).toEqual([]);
  });

  test('only the owner can update a post, disable its replies or delete it', async () => {
    const owner = server.addUser();
    const id = await post(owner);
    const before = stored(id);
    // Deleting stands last, as the owner's first two changes can be checked only while the post
    // exists.
    const changes = [
      postActionRecord('disableReplies', id),
      { Action: PostAction.update, QId: id, Price: '450' },
      postActionRecord('delete', id),
    ];
    // A mutual friend may see the post and reply to it, so a refusal here is due to ownership and
    // not to the audience.
    const friend = mutualFriend(owner);
    for (const change of changes) expect(await send(friend, change)).toEqual(REFUSED);
    expect(stored(id)).toEqual(before);

    for (const change of changes.slice(0, 2)) await send(owner, change);
    // Replies stay disabled although the update came afterwards, and disabling them has left the
    // text intact.
    expect(stored(id)).toMatchObject({ price: '450', repliesDisabled: 1, text: AD.QuestionText });
    await send(owner, postActionRecord('delete', id));
    expect(stored(id)).toBeUndefined();
  });

  // The first two categories store a rounded place, 17.4521234 becoming 17.45 and 78.5024321
  // becoming 78.5, while an advertisement keeps the exact one.
  test.each([
    ['Ask a Question', 17.45, 78.5],
    ['Other Posts', 17.45, 78.5],
    ['Sell Online', 17.4521234, 78.5024321],
  ])('a post of the category %s is placed at %d, %d', async (QorACategory, latitude, longitude) => {
    const place = { Latitude: 17.4521234, Longitude: 78.5024321 };
    const user = server.addUser();
    const id = await post(user, { QorACategory, ...place });
    expect(stored(id)).toMatchObject({ latitude, longitude });
    // An update goes through the same rounding; otherwise editing a question would reveal the
    // exact place.
    await send(user, { Action: PostAction.update, QId: id, QorACategory, ...place });
    expect(stored(id)).toMatchObject({ latitude, longitude });
  });

  // The short composer numbers its choices differently from the stored audience, so its 1 and 2
  // have to be translated.
  test.each([
    [1, Audience.friendsOfFriends],
    [2, Audience.friends],
  ] as const)('the short composer’s share value %i is the audience %i', async (ShareVal, audience) => {
    const request = { QId: 0, Action: PostAction.create, QuestionText: 'Happy Diwali<br>to all', ShareVal };
    // Calls the server directly, because `send` would add the title, category and place that are
    // to be derived here. The title is the text before the first line break, and the area and
    // rounded position come from the user's home.
    const { postId } = await server.call(server.sampleAccount('user'), ManagePostAQuestionMessage, request);
    expect(stored(Number(postId))).toMatchObject({
      audience,
      categoryId: 8,
      title: 'Happy Diwali',
      area: 'Malkajgiri',
      // Not the exact position of the home.
      latitude: 17.45,
      longitude: 78.53,
    });
  });
});

// The lists name who is in. A hidden contact is left out of both friends' audiences but belongs to
// everyone, as does somebody who merely has the poster's number.
test.each([
  [Audience.friends, ['friend']],
  [Audience.friendsOfFriends, ['friend', 'friendOfFriend']],
  [Audience.everyone, ['friend', 'friendOfFriend', 'admirer', 'hidden']],
])('only the audience %i hears of a post and can reply', async (ShareVal, audience) => {
  const poster = server.addUser();
  const friend = mutualFriend(poster);
  // Has the poster's number, but the poster doesn't have theirs.
  const admirer = server.addUser();
  addToPhoneBook(admirer, poster);
  const hidden = mutualFriend(poster, 'Hidden');
  server.db.prepare('UPDATE contacts SET hidden = 1 WHERE userId = ? AND name = ?').run(poster, 'Hidden');
  // A common friend doesn't bring them back.
  addToPhoneBook(friend, hidden);
  // The friend of a friend is connected to `friend` alone, and so is reached through one step in
  // between.
  const people = { friend, friendOfFriend: mutualFriend(friend), admirer, hidden };
  const id = await post(poster, { ShareVal });
  for (const [name, user] of Object.entries(people)) {
    const isIn = audience.includes(name);
    // The notices are counted before the same person replies. This order matters: whoever has
    // replied also hears of later replies, so counting afterwards could give more than 1.
    expect([noticesOf(user).length, await reply(user, id)], name).toEqual(isIn ? [1, '1'] : [0, '0']);
  }
});

test('a blank reply, and one to a closed or deleted post, is refused', async () => {
  const [poster, reader] = [server.addUser(), server.addUser()];
  const id = await post(poster);
  // Blanks and line breaks alone are no reply, even while the post is still open.
  expect(await reply(reader, id, ' \n')).toBe('0');
  await send(poster, postActionRecord('disableReplies', id));
  expect(await reply(reader, id)).toBe('0');
  await send(poster, postActionRecord('delete', id));
  expect(await reply(reader, id)).toBe('0');
  // The refused replies must not have told the poster anything either.
  expect(noticesOf(poster)).toEqual([]);
});

test('notices link to the post, escape names and titles, and follow the preferences', async () => {
  const poster = server.addUser({ name: '<b>Raj' });
  const [friend, silenced] = [mutualFriend(poster), mutualFriend(poster)];
  // Turns off both preferences, so that this friend hears neither of the new post nor of replies
  // to it.
  for (const name of ['WFPC', 'WNPT'])
    server.insert('noticePreferences', { userId: silenced, name, wanted: 0 });
  const id = await post(poster, { QorATitle: '<img src=x> for sale' });
  // An update announces nothing: the friend's list below still has a single notice of the posting.
  await send(poster, { Action: PostAction.update, QId: id, QorATitle: '<img src=x> for sale' });
  // The order decides who hears what. The friend replies after the silenced one and before the
  // poster, and so hears of the poster's reply alone.
  for (const user of [silenced, friend, poster]) await reply(user, id);

  const link = `<a data-post="${id}">&lt;img src=x&gt; for sale</a>`;
  expect(noticesOf(friend)).toEqual([
    `&lt;b&gt;Raj posted a classified: ${link}`,
    `&lt;b&gt;Raj replied to a post you replied to: ${link}`,
  ]);
  // Two replies, not three, because the poster's own doesn't count. The lines are equal since both
  // friends have the default name.
  expect(noticesOf(poster)).toEqual(Array(2).fill(`Friend replied to your post: ${link}`));
  expect(noticesOf(silenced)).toEqual([]);
});

describe('pictures', () => {
  test('a post takes six; one can be replaced in place or deleted, and its file goes with it', async () => {
    const user = server.addUser();
    const id = await post(user);
    const answers = [];
    // Seven attempts, of which the last is refused: six times '1', then '0'.
    for (let count = 0; count < 7; count++) answers.push(await upload(user, id));
    expect(answers.join('')).toBe('1111110');

    const before = picturesOf(id);
    // Replacing works although the post is full, as the number of pictures stays the same.
    expect(await upload(user, id, before[0]?.id)).toBe('1');
    await server.call(user, DeleteQorAdImages, { QAId: String(id), QAImgAutoId: before[5]?.id ?? 0 });
    const after = picturesOf(id);
    // The replaced picture keeps its id, and thus its place, but has a new path. The empty
    // fallback would fail this check rather than pass it, since every path contains an empty
    // string.
    expect(after).toEqual([
      { id: before[0]?.id, path: expect.not.stringContaining(before[0]?.path ?? '') },
      ...before.slice(1, 5),
    ]);

    const files = () => column('SELECT path FROM files WHERE userId = ?', user);
    // Five files are left after seven accepted uploads, so neither the replaced nor the deleted
    // picture leaves one behind. Both lists are sorted because a replacement changes the order of
    // the files.
    expect(files().sort()).toEqual(after.map(({ path }) => path).sort());
    await send(user, postActionRecord('delete', id));
    expect(files()).toEqual([]);
  });

  test('nobody else can add, replace or delete one, also not through a post of their own', async () => {
    const [owner, other] = [server.addUser(), server.addUser()];
    const [id, othersPost] = [await post(owner), await post(other)];
    await upload(owner, id);
    const before = picturesOf(id);
    const QAImgAutoId = before[0]?.id ?? 0;

    expect(await upload(other, id)).toBe('0');
    // Even the owner is refused when the data is valid JSON but not an object.
    expect(await upload(owner, id, 0, 'null')).toBe('0');
    // Tries the owner's picture id with the owner's post and then with the other user's own post.
    // The second passes a check of the post's owner alone, so the picture must also belong to the
    // post named.
    for (const QAId of [id, othersPost]) {
      expect(await upload(other, QAId, QAImgAutoId)).toBe('0');
      expect(await server.call(other, DeleteQorAdImages, { QAId, QAImgAutoId })).toEqual(REFUSED);
    }
    expect(picturesOf(id)).toEqual(before);
  });
});
