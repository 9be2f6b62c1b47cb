// @vitest-environment node
import { expect, test } from 'vitest';
import { tithiAt } from '../../../server/notifications/calendar.ts';
import {
  type NewPost,
  usersToTellOfPost,
  usersToTellOfReply,
} from '../../../server/notifications/preferences.ts';
import { DAY } from '../../../server/seeding/seeder.ts';
import { GetNotificationsCount } from '../../../src/api/notifications.ts';
import { GetSystemNotifications, ManageSystemNtfctns } from '../../../src/api/preferences.ts';
import { testServer } from './testServer.ts';

/**
 * Created once as the file loads and used by every test here, so each test adds its own users
 * rather than relying on those of another.
 */
const server = testServer();

const preferencesOf = async (user: number) =>
  (await server.call(user, GetSystemNotifications, {})).preferences[0];

/**
 * The contact goes one way: userId's list gains friendId, not the reverse. INSERT names no
 * columns, so the SELECT must keep the table's column order, and an unknown friendId inserts
 * nothing without an error.
 */
function befriend(userId: number, friendId: number, hidden = 0): void {
  server.db
    .prepare('INSERT INTO contacts SELECT ?, mobile, name, ? FROM users WHERE id = ?')
    .run(userId, hidden, friendId);
}

/** A user who lives this far north of 10° N, 70° E and wants to hear of events nearby. */
async function neighbour(kilometres: number): Promise<number> {
  const userId = server.addUser();
  const place = { address: '', area: '', city: '', state: '', pincode: '', longitude: 70 };
  // Moving along one meridian turns distance into latitude alone: 49 km is 49 / 111.195, or about
  // 0.44 degrees, giving 10.44.
  server.insert('homeAddresses', { userId, ...place, latitude: 10 + kilometres / 111.195 });
  await server.call(userId, ManageSystemNtfctns, { NBPostEvents: '1' });
  return userId;
}

test('a save changes the given preferences of its own user and keeps the rest', async () => {
  const [me, other] = [server.addUser(), server.addUser()];
  const defaults = await preferencesOf(me);
  // Boolean keeps the string '0', so this counts preferences that hold a value, whether on or off.
  // With no row the count is 0 and the test fails.
  expect(Object.values(defaults ?? {}).filter(Boolean)).toHaveLength(21);

  await server.call(me, ManageSystemNtfctns, { WhenFrndPostClsfd: '0', NBPostOnlineSales: '1' });
  // This save leaves out the two preferences saved before, which must survive it. The reply uses
  // other keys than the request, such as ENOTH for ENPostOthers.
  await server.call(me, ManageSystemNtfctns, { ENPostOthers: '0' });
  expect(await preferencesOf(me)).toEqual({ ...defaults, WFPC: '0', NBOS: '1', ENOTH: '0' });
  expect(await preferencesOf(other)).toEqual(defaults);
});

test('a new post notifies its audience, by relation, category and distance', async () => {
  const [posterId, near, far, friend] = [
    await neighbour(0),
    await neighbour(49),
    await neighbour(51),
    await neighbour(1),
  ];
  const [hiding, second] = [await neighbour(1), server.addUser()];
  befriend(friend, posterId);
  befriend(posterId, friend);
  befriend(hiding, posterId, 1);
  befriend(second, friend);
  // Far is in the poster's contacts without having the poster in its own, which must not count as
  // a friendship that gets it told.
  befriend(posterId, far);
  const event: NewPost = { posterId, category: 6, audience: 'everyone', latitude: 10, longitude: 70 };
  const told = (change: Partial<NewPost> = {}) => usersToTellOfPost(server.db, { ...event, ...change });

  // Near qualifies by distance at 49 km while far, at 51, does not. Hiding lives 1 km away but has
  // hidden the poster, and the poster's own home is at 0 km, yet neither is told.
  expect(told()).toEqual([friend, second, near]);
  expect(told({ audience: 'friendsOfFriends' })).toEqual([friend, second]);
  expect(told({ audience: 'friends' })).toEqual([friend]);
  expect(told({ latitude: null, longitude: null })).toEqual([friend, second]);

  await server.call(friend, ManageSystemNtfctns, { WhenFrndPostClsfd: '0' });
  await server.call(second, ManageSystemNtfctns, { ENPostEvents: '0' });
  // Friend also lives 1 km away with nearby events on, but having turned off friends' posts isn't
  // told as a neighbour instead.
  expect(told()).toEqual([near]);
  // Second turned off events alone, so another category reaches it again, while near had turned on
  // nearby events alone.
  expect(told({ category: 7 })).toEqual([second]);
});

test('a reply notifies the poster and the thread as they chose, and never its author', async () => {
  const [posterId, replierId, earlier] = [server.addUser(), server.addUser(), server.addUser()];
  const told = () =>
    usersToTellOfReply(server.db, {
      posterId,
      replierId,
      earlierRepliers: [earlier, posterId, replierId, earlier],
    });
  // The list of earlier repliers holds a duplicate, the poster and the author, so the result shows
  // that each person is told at most once.
  expect(told()).toEqual([posterId, earlier]);

  await server.call(posterId, ManageSystemNtfctns, { WhenSomoneRplytoPost: '0' });
  // The poster is still among the earlier repliers, but the thread preference must not bring back
  // what the poster turned off.
  expect(told()).toEqual([earlier]);
  await server.call(earlier, ManageSystemNtfctns, { WhenNewPostToThrd: '0' });
  expect(told()).toEqual([]);
});

test('the calendar arrives once a day, for those who turned it on', async () => {
  const [me, other] = [server.addUser(), server.addUser()];
  const unread = async (user: number) => (await server.call(user, GetNotificationsCount, {})).unread;
  await server.call(me, ManageSystemNtfctns, { TBD: '1' });
  await server.call(other, ManageSystemNtfctns, { TBD: '0' });
  server.passTime(DAY);
  // Reading the count twice shows that asking neither adds another calendar notice nor clears the
  // first.
  expect([await unread(me), await unread(me), await unread(other)]).toEqual([1, 1, 0]);
});

test.each([
  ['Holi', '2024-03-25', 'Purnima (full moon)'],
  ['Rama Navami', '2024-04-17', 'Shukla Paksha Navami'],
  ['Janmashtami', '2024-08-26', 'Krishna Paksha Ashtami'],
  ['Diwali', '2024-11-01', 'Amavasya (new moon)'],
])('the tithi of %s', (_, date, tithi) => {
  // The offset fixes the instant whatever the machine's time zone: 06:00 on 2024-03-25 in India is
  // 00:30 UTC that day.
  expect(tithiAt(Date.parse(`${date}T06:00+05:30`))).toBe(tithi);
});
