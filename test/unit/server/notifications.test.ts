// @vitest-environment node
import { beforeEach, expect, test } from 'vitest';
import { multiline, sendNotice } from '../../../server/notifications/notices.ts';
import { DAY } from '../../../server/seeding/seeder.ts';
import { ActivateUser26, ManageRegUserInfoNew16 } from '../../../src/api/account.ts';
import { UpdateSecurityType } from '../../../src/api/directConnects.ts';
import {
  DeleteUserNotifications,
  GetNotificationDetails,
  GetNotificationsCount,
  ManageUserNotifications,
} from '../../../src/api/notifications.ts';
import { ManageReviewInfo } from '../../../src/api/reviews.ts';
import { html } from '../../../src/core/markup.ts';
import { DONE, NOBODY, testServer } from './testServer.ts';

const server = testServer();
let me: number;

beforeEach(() => {
  // Every test gets a new user, so notices left by earlier tests on the shared server don't count
  // towards its lists.
  me = server.addUser({ name: 'Me' });
});

test('reads and deletes nobody else’s notices', async () => {
  const notice = (userId: number) => server.insert('notices', { userId, text: 'Hello', createdAt: 0 });
  const other = server.addUser({ name: 'Other' });
  // The third notice belongs to the other user; its id is sent along with the own ones to see that
  // it is passed over.
  const [first, second, foreign] = [notice(me), notice(me), notice(other)];
  const unread = async (userId = me) => (await server.call(userId, GetNotificationsCount, {})).unread;

  await server.call(me, ManageUserNotifications, {
    Mobile: '',
    nNotificationStatus: 1,
    strNotificationIds: `${first},${foreign},`,
  });
  // Of the two own notices one was marked as read, which leaves 1. The other user's notice is
  // untouched although its id was in the list.
  expect([await unread(), await unread(other)]).toEqual([1, 1]);
  for (const nID of [second, foreign]) await server.call(me, DeleteUserNotifications, { nID });
  expect([await unread(), await unread(other)]).toEqual([0, 1]);
});

test('a notice arrives unread, with the user’s text escaped and its line breaks kept', async () => {
  const from = server.addUser();
  // The name goes through the `html` template, which escapes it. `multiline` does the same for the
  // message but lets its line breaks through, so the image tag ends up as harmless text while the
  // break stays markup.
  const markup = html`<b>${'<i>Ravi'}</b>: ${multiline('a & b<br><img src=x onerror="alert(1)">')}`;
  const id = sendNotice({ db: server.db, now: server.clock.now() }, { to: me, from, markup });
  expect(server.db.prepare('SELECT senderId, audio, text FROM notices WHERE id = ?').get(id)).toEqual({
    senderId: from,
    audio: 0,
    text: '<b>&lt;i&gt;Ravi</b>: a &amp; b<br>&lt;img src=x onerror=&quot;alert(1)&quot;&gt;',
  });
  expect((await server.call(me, GetNotificationsCount, {})).unread).toBe(1);
});

const inbox = async () => (await server.call(me, GetNotificationDetails, {})).notices;

test('lists the user’s own notices, newest first; no user passes as Kovira, not even a deleted one', async () => {
  // The impostor's name differs from Kovira in its case and the blanks around it, so the
  // comparison has to ignore both.
  const [ravi, impostor] = [server.addUser({ name: 'Ravi' }), server.addUser({ name: ' kovira ' })];
  // All four notices get the same `now`, so their order in the list can't come from the time
  // alone.
  const context = { db: server.db, now: server.clock.now() };
  sendNotice(context, { to: me, markup: html`Welcome` });
  sendNotice(context, { to: me, from: ravi, audioPath: 'uploads/a.webm' });
  sendNotice(context, { to: me, from: impostor, markup: html`Pay here` });
  sendNotice(context, { to: ravi, markup: html`Not mine` });
  // The impostor is listed as "Kovira user". A notice without a sender is the one that carries the
  // plain name Kovira, and the notice to Ravi is absent.
  expect(await inbox()).toMatchObject([
    { PN: 'Kovira user', T: 1, S: 0 },
    { PN: 'Ravi', T: 2, MSG: `${server.url}/Kovira/uploads/a.webm` },
    { PN: 'Kovira', MSG: 'Welcome', IU: '' },
  ]);

  // The impostor's notice must go with the account. If it stayed without a sender, it would be
  // shown as one from Kovira.
  server.db.prepare('DELETE FROM users WHERE id = ?').run(impostor);
  expect((await inbox()).map(({ PN }) => PN)).toEqual(['Ravi', 'Kovira']);
});

test('a long list is cut, but not at the cost of an old unread notice', async () => {
  for (let createdAt = 0; createdAt < 400; createdAt++) {
    // Just the oldest notice, with time 0, is unread.
    server.insert('notices', { userId: me, text: String(createdAt), read: createdAt ? 1 : 0, createdAt });
  }
  const texts = (await inbox()).map(({ MSG }) => MSG);
  // The 300 newest would end at '100'. The list ends at '0' instead, so the unread notice takes a
  // place within the limit rather than extending it.
  expect([texts.length, texts[0], texts.at(-1)]).toEqual([300, '399', '0']);
});

/**
 * Reads the table directly, so looking at the notices makes no call to the server and the list is
 * in the order of sending.
 */
const noticesOf = (userId: number) =>
  server.db.prepare('SELECT text FROM notices WHERE userId = ? ORDER BY id').pluck().all(userId);

test('friends hear once that somebody has joined, under the name in their own phone book', async () => {
  const [mobile, hider] = ['9811300001', server.addUser()];
  server.insert('contacts', { userId: me, mobile, name: '<b>Ravi' });
  // This user has the same number in the phone book, but hidden, and therefore hears nothing.
  server.insert('contacts', { userId: hider, mobile, name: 'Ravi', hidden: 1 });
  // Goes through the whole sign-in twice with the same number; the second round must not send the
  // notice again.
  for (const _ of ['joining', 'signing in again']) {
    const request = { UserId: 0, Mobile: mobile, Email: '', AcceptTAndC: 1, UpdNameFlag: 0 } as const;
    const { user: UserId } = await server.call(NOBODY, ManageRegUserInfoNew16, request);
    // The code is taken from the last text message sent, so no other message may be sent between
    // the request and this line.
    const OTP = /\d{6}/.exec(server.texts.at(-1)?.text ?? '')?.[0] ?? '';
    const activation = { UserId, OTP, MobileNo: mobile, RefMobileNo: '', RegID: null } as const;
    expect(await server.call(NOBODY, ActivateUser26, activation)).toEqual(DONE);
  }
  // The name comes from the phone book entry, as the new account has none yet, and is escaped
  // because the user typed it.
  expect([me, hider].map(noticesOf)).toEqual([['Your friend &lt;b&gt;Ravi has joined Kovira.'], []]);
});

test('a review and a recommendation each send one notice, and none to an unregistered user', async () => {
  const reviewer = server.addFriend(me, { name: 'Ravi' });
  const doctor = server.addUser({ name: 'Dr. Rao', professionId: 7 });
  // Can be reviewed and recommended like the doctor, but has no account that could receive
  // notices.
  const listed = server.addUser({ name: 'Listed', professionId: 7, registered: 0 });
  for (const id of [doctor, listed]) {
    server.insert('connections', { userId: reviewer, professionalId: id, createdAt: 0 });
    // Recommends, withdraws and recommends again, and saves the review three times. Repeating
    // either must not repeat its notice.
    for (const SecurityType of [1, 0, 1] as const) {
      await server.call(reviewer, UpdateSecurityType, {
        PrfsnlUserId: id,
        ProfessionType: 7,
        SecurityType,
        TableType: 1,
      });
      await server.call(reviewer, ManageReviewInfo, {
        nProfessionType: 0,
        PreferedUserId: id,
        nRating: 4,
        strReview: 'Good',
        nAnmsUsr: 0,
        nAutoID: 0,
        nActionFlag: 1,
      });
    }
  }
  expect([doctor, listed, reviewer].map(noticesOf)).toEqual([
    ['Ravi recommends you.', 'Ravi reviewed you.'],
    [],
    [],
  ]);
  // The reviewer's friend hears of both reviews, also of the one about the unregistered
  // professional, and once for each despite three saves.
  expect(noticesOf(me)).toEqual([
    `Ravi reviewed <a data-profile="${doctor}">Dr. Rao</a>.`,
    `Ravi reviewed <a data-profile="${listed}">Listed</a>.`,
  ]);
});

test('new connections are told once a week, each once, and go with the professional', async () => {
  const ravi = { name: 'Ravi', mobile: '9811300002' };
  const friend = server.addFriend(me, ravi);
  const [other, hidden] = ['Meena', 'Hidden'].map((name) => server.addFriend(me, { name }));
  // A friend whose entry is hidden in the phone book must not be a source of news.
  server.db.prepare("UPDATE contacts SET hidden = 1 WHERE userId = ? AND name = 'Hidden'").run(me);
  const professional = (name: string) => server.addUser({ name, professionId: 7 });
  const [rao = 0, iyer, khan, own] = ['Dr. Rao', 'Dr. <Iyer>', 'Dr. Khan', 'Own'].map(professional);
  // Puts the friend into this professional's own phone book, so that the professional, too, has a
  // friend whose recommendations are news.
  server.insert('contacts', { userId: rao, ...ravi });
  const follow = (userId = 0, professionalId = 0) =>
    server.insert('connections', { userId, professionalId, createdAt: 0 });
  const recommend = (userId = 0, PrfsnlUserId = 0, SecurityType: 0 | 1 = 1) =>
    server.call(userId, UpdateSecurityType, { PrfsnlUserId, ProfessionType: 7, SecurityType, TableType: 1 });
  // Lets days pass and then makes a call, after which due news has been written. One user's call
  // is enough: Dr. Rao makes none here and still has news in the end.
  const newsAfter = async (days: number) => {
    server.passTime(days * DAY);
    await server.call(me, GetNotificationsCount, {});
    return noticesOf(me);
  };

  for (const id of [rao, own]) follow(friend, id);
  // The user already has this professional, so a friend's recommendation of them is no news.
  follow(me, own);
  follow(other, rao);
  follow(other, iyer);
  follow(hidden, khan);
  // Following alone gives no news, and this first round starts the week that is measured next.
  await newsAfter(8);
  for (const id of [rao, own]) await recommend(friend, id);
  await recommend(hidden, khan);
  // Six days after the last round is too early; one day more completes the week.
  expect(await newsAfter(6)).toEqual([]);
  const newsOf = (id = 0, name = '') =>
    `<b>New connections: 1</b><br><a data-profile="${id}">${name}</a> is now connected to you through friends.`;
  const first = newsOf(rao, 'Dr. Rao');
  // Dr. Rao alone is left: Own is already connected, Dr. Khan is recommended by a hidden friend,
  // and nobody has recommended Dr. Iyer yet.
  expect(await newsAfter(1)).toEqual([first]);
  // The same round tells Dr. Rao about Own, through the shared friend, but not about themselves.
  expect(noticesOf(rao)).toEqual(['Ravi recommends you.', newsOf(own, 'Own')]);

  await recommend(other, rao);
  // Withdrawing and renewing a recommendation, like a second friend's, doesn't make a connection
  // new again.
  for (const isOn of [0, 1] as const) await recommend(friend, rao, isOn);
  expect(await newsAfter(7)).toEqual([first]);

  follow(friend, khan);
  await recommend(friend, khan);
  // The day between them makes Dr. Iyer's recommendation the newer of the two, and the news names
  // the newest.
  server.passTime(DAY);
  await recommend(other, iyer);
  // Although almost three weeks have passed, there is one notice for both connections. Dr. Khan
  // counts now, since a friend who isn't hidden recommends them.
  expect((await newsAfter(20)).slice(1)).toEqual([
    `<b>New connections: 2</b><br><a data-profile="${iyer}">Dr. &lt;Iyer&gt;</a> is now connected to you through friends, among others.`,
  ]);
  // The notice names Dr. Iyer and goes with the account, although it also counted Dr. Khan. The
  // earlier one about Dr. Rao stays.
  server.db.prepare('DELETE FROM users WHERE id = ?').run(iyer);
  expect(noticesOf(me)).toEqual([first]);
});
