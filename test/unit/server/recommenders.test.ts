/*
 * Checks what passes between a professional and the people around them: who recommended them, who
 * viewed them, what they send and what their shared card reveals. Connections and locations are
 * written straight to the database, while views and messages are made through the API as a client
 * would. The results are then read back through the API, or from the notices table where the
 * stored text matters. Two rules recur: private numbers stay hidden from those not entitled to
 * them, and user text is escaped before it goes into markup.
 */
import { expect, test } from 'vitest';
import { DAY } from '../../../server/seeding/seeder.ts';
import { GetRecommendersCount } from '../../../src/api/connections.ts';
import {
  GetFullProfessionalDetails,
  GetOthersShareFullProfessionalDetails,
} from '../../../src/api/discovery.ts';
import {
  GetMyProfSrchdViewersDetails,
  GetPastRecommendersMessge,
  GetRecmdUsersDetails,
  ManageSendRecommendersMessage,
} from '../../../src/api/recommenders.ts';
import { DONE, REFUSED, testServer } from './testServer.ts';

const server = testServer();

const addProfessional = (columns = {}) => server.addUser({ professionId: 7, ...columns });
const cardRequest = (PrfsnlUserId: number) =>
  ({ PrfsnlUserId, ProfessionType: 0, TableType: 1, Mode: 0 }) as const;

/**
 * Makes the user follow the professional and, unless told otherwise, recommend them. The user id
 * doubles as createdAt, giving each user's connection its own time. Returning the id lets a call
 * wrap addUser.
 */
function connect(userId: number, professionalId: number, recommended = 1): number {
  server.insert('connections', { userId, professionalId, recommended, followed: 1, createdAt: userId });
  return userId;
}

test('recommenders match their count, and only private numbers are masked', async () => {
  const professional = addProfessional();
  connect(server.addUser({ name: 'Stranger', mobile: '9111122222' }), professional);
  connect(server.addFriend(professional, { mobile: '9111133333' }), professional);
  const colleague = connect(addProfessional({ name: 'Colleague', mobile: '9111144444' }), professional);
  server.insert('locations', {
    userId: colleague,
    area: 'Alwal',
    city: 'Secunderabad',
    contactNumbers: '9111155555',
  });
  // A follower who doesn't recommend must appear neither in the list nor in the count of 3.
  connect(server.addUser({ name: 'Follower' }), professional, 0);

  // The colleague shows the contact number of the location instead of the private mobile. The
  // friend's mobile is visible to a friend, and the stranger's is masked.
  expect((await server.call(professional, GetRecmdUsersDetails, {})).recommenders).toMatchObject([
    { N: 'Colleague', M: '9111155555', P: 1, L: [{ LC: 'Secunderabad', A: 'Alwal' }] },
    { N: 'Friend', M: '9111133333', P: 0, L: [] },
    { N: 'Stranger', M: '**********' },
  ]);
  expect((await server.call(professional, GetRecommendersCount, {})).counts).toEqual([{ IC: 3 }]);
});

test('the viewers of the last seven days are listed once each, the latest first', async () => {
  const [professional, early, twice, once] = [
    addProfessional(),
    server.addUser(),
    server.addUser(),
    addProfessional(),
  ];
  // The views fall on days 0, 1.5, 3, 4.5 and 6, and the list is read on day 7.5. Early is then
  // too old, and twice counts by its view 3 days ago, ahead of once at 4.5. The professional's
  // view of their own card is left out.
  for (const viewer of [early, twice, once, twice, professional]) {
    await server.call(viewer, GetFullProfessionalDetails, cardRequest(professional));
    server.passTime(1.5 * DAY);
  }
  const { viewers } = await server.call(professional, GetMyProfSrchdViewersDetails, { ProfessionType: 0 });
  expect(viewers).toMatchObject([
    { PUI: twice, PT: 0 },
    { PUI: once, PT: 7 },
  ]);
});

test('a message reaches the inboxes of recommenders only, escaped', async () => {
  const [professional, unknown] = [addProfessional(), addProfessional()];
  const recommender = connect(server.addUser(), professional);
  connect(server.addUser(), professional, 0);
  const send = (user: number, SendMsgText: string) =>
    server.call(user, ManageSendRecommendersMessage, { SendMsgText });
  const past = async (user: number) => (await server.call(user, GetPastRecommendersMessge, {})).messages;

  expect(await send(professional, '  ')).toEqual(REFUSED);
  // A professional without recommenders is refused, and nothing is kept among their past messages,
  // as the end of the test checks.
  expect(await send(unknown, 'To nobody')).toEqual(REFUSED);
  expect(await send(professional, '<b>Offer<br>today')).toEqual(DONE);

  // The line break survives as markup while the other tag is escaped. A single row also shows that
  // the mere follower got no notice.
  expect(server.db.prepare('SELECT userId, text FROM notices WHERE senderId = ?').all(professional)).toEqual([
    { userId: recommender, text: expect.stringMatching(/^&lt;b&gt;Offer<br>today<br><a /) },
  ]);
  await send(professional, 'Second');
  // The sender reads back plain text, with the tag as typed and the break as a newline, the latest
  // message first.
  expect((await past(professional)).map(({ MSG }) => MSG)).toEqual(['Second', '<b>Offer\ntoday']);
  expect(await past(unknown)).toEqual([]);
});

test('a shared card escapes its texts and gives a contact number, never a private one', async () => {
  const user = server.addUser();
  const cardOf = (id: number) =>
    server.call(user, GetOthersShareFullProfessionalDetails, { ...cardRequest(id), Environment: 2 });
  const userId = addProfessional({ name: '<b>Ravi', mobile: '9222200000' });
  server.insert('locations', { userId, contactNumbers: '9222211111' });
  const { card: registered } = await cardOf(userId);
  // The s flag lets the dot cross line breaks, since the name and the number may stand on
  // different lines of the card.
  expect(registered).toMatch(/&lt;b&gt;Ravi.*9222211111/s);
  // This professional is the user's friend and has no contact number. The card is meant to be
  // passed on, so it must leave the mobile out even so.
  const { card: listed } = await cardOf(
    server.addFriend(user, { professionId: 7, registered: 0, mobile: '9222233333' }),
  );
  expect(listed).toContain('Friend');
  expect(listed).not.toContain('9222233333');
  // The user has no profession, so there is no card to share.
  expect(await cardOf(user)).toBeUndefined();
});
