// @vitest-environment node
import { describe, expect, test } from 'vitest';
import { MOST_POSTS } from '../../../server/workspace/wall/methods.ts';
import {
  AddSlctedMblCntctsAsClients,
  DeleteProfClientInfo,
  GetProfClientInfo,
  ManageProfClientInfo,
} from '../../../src/api/clients.ts';
import { pack } from '../../../src/api/fields.ts';
import type { RequestOf } from '../../../src/api/method.ts';
import {
  GetMyReferredUsersCount,
  GetSummaryOfRewards,
  ManageRedeemVoucherForUser,
} from '../../../src/api/rewards.ts';
import { DeleteUserBlogInfo, GetUserBlogInfoNew, ManageUserBlogInfo } from '../../../src/api/wall.ts';
import { DONE, REFUSED, testServer } from './testServer.ts';

/**
 * Checks clients, referral rewards and the wall through the API methods, mostly by making a change
 * and reading the list back, often as somebody else. One server and its data serve the whole file
 * and nothing is reset, so the tests make their own users. Clients and rewards are read per user,
 * but the wall is common to all, so its tests pick posts by position or id.
 */
const server = testServer();
const addProfessional = () => server.addUser({ professionId: 7, professionName: 'Doctor' });
const PICTURE = new File([Uint8Array.of(0xff, 0xd8, 0xff, 0xe0)], 'face.jpg');
const statusOf = async (url = '') => (await fetch(url)).status;

describe('clients', () => {
  type Changes = Partial<RequestOf<typeof ManageProfClientInfo>>;
  const CLIENT = { AutoID: 0, ClientName: 'Asha', Mobile: '9100000001', Email: '', Notes: '', ImgExt: '' };
  // Sends a whole client each time, so in an edit the fields left out of `changes` go back to
  // those of CLIENT. An `AutoID` of 0 adds a client, an existing id edits that one. `nWithImage` 0
  // also takes away a picture that is there.
  const saveClient = (user: number, changes: Changes = {}) =>
    server.call(user, ManageProfClientInfo, { ...CLIENT, nWithImage: 0, ...changes });
  const clientsOf = async (user: number) => (await server.call(user, GetProfClientInfo, {})).clients;

  test('only their professional sees, edits and deletes them', async () => {
    const [owner, other] = [addProfessional(), addProfessional()];
    await saveClient(owner);
    const [client] = await clientsOf(owner);
    const id = client?.ID ?? 0;

    expect(await clientsOf(other)).toEqual([]);
    expect(await saveClient(other, { AutoID: id, ClientName: 'Taken', nWithImage: 1 })).toEqual(REFUSED);
    expect(await server.call(other, DeleteProfClientInfo, { nAutoID: id })).toEqual(REFUSED);
    // A refusal alone doesn't prove that nothing was written, so the owner's list is compared with
    // the one from before.
    expect(await clientsOf(owner)).toEqual([client]);

    await saveClient(owner, { AutoID: id, Notes: '<i>x</i>' });
    expect(await clientsOf(owner)).toEqual([{ ...client, N: '<i>x</i>' }]);
    expect(await server.call(owner, DeleteProfClientInfo, { nAutoID: id })).toEqual(DONE);
    expect(await clientsOf(owner)).toEqual([]);
  });

  // Each row spoils one field of an otherwise valid client. Of the two numbers, one has ten digits
  // but starts with 5, the other has only nine.
  test.each<Changes>([
    { ClientName: ' ' },
    { Mobile: '5100000001' },
    { Mobile: '910000000' },
    { Email: 'a@b' },
  ])('one with %o is refused', async (changes) =>
    expect(await saveClient(addProfessional(), changes)).toEqual(REFUSED),
  );

  test('a plain user can’t add any', async () => {
    const user = server.addUser();
    expect(await saveClient(user)).toEqual(REFUSED);
    expect(
      await server.call(user, AddSlctedMblCntctsAsClients, { ClientInfo: pack([[1, 'Asha', '9100000001']]) }),
    ).toEqual(REFUSED);
  });

  test('contacts may share a number, but a repeated request adds nobody twice', async () => {
    const owner = addProfessional();
    const ClientInfo = pack([
      [2, 'ravi ', '9100000001'],
      [1, 'Asha', '9100000001'],
      [3, 'Zoë', '9100000002'],
    ]);
    for (const _attempt of [1, 2]) {
      expect(await server.call(owner, AddSlctedMblCntctsAsClients, { ClientInfo })).toEqual(DONE);
    }
    // Three clients after two identical requests: Asha and ravi share a number but differ in name,
    // so both stay. `ravi ` comes back trimmed and sorted without regard to case; by character
    // codes it would follow Zoë.
    expect((await clientsOf(owner)).map(({ DN }) => DN)).toEqual(['Asha', 'ravi', 'Zoë']);
  });

  test('a picture comes from its owner only, stays through an edit, and goes when it is removed', async () => {
    const owner = addProfessional();
    const addWithPicture = async (ClientName: string) => {
      const { picturePath } = await saveClient(owner, { ClientName, nWithImage: 1, ImgExt: '.jpg' });
      const query = `Mode=3&ClientFileImagePath=${picturePath}`;
      // The other professional tries first, which also shows that a foreign attempt doesn't use up
      // the path.
      expect((await server.upload(addProfessional(), query, PICTURE))[0]).toBe('0');
      expect((await server.upload(owner, query, PICTURE))[0]).toBe('1');
    };
    await addWithPicture('Asha');
    await addWithPicture('Zoë');
    const [client, other] = await clientsOf(owner);

    // Announces a new picture but never uploads it, so the old one must stay. The name falls back
    // to CLIENT's, which is this client's own, so the whole row stays equal.
    await saveClient(owner, { AutoID: client?.ID, nWithImage: 1, ImgExt: '.jpg' });
    expect(await clientsOf(owner)).toEqual([client, other]);
    expect(await statusOf(client?.IM)).toBe(200);

    await saveClient(owner, { AutoID: client?.ID });
    expect(await clientsOf(owner)).toMatchObject([{ IM: '' }, { IM: other?.IM }]);
    expect(await statusOf(client?.IM)).toBe(404);
  });
});

describe('rewards', () => {
  const REDEEMED = { status: '1', error: '0' };
  const ALL_TIME = { FromDate: '', ToDate: '' } as const;
  const refer = (referrerId: number, count: number, status = 'validated') =>
    Array.from({ length: count }, () =>
      server.insert('referrals', { referrerId, referredId: server.addUser(), status }),
    );
  const summaryOf = async (user: number) => (await server.call(user, GetSummaryOfRewards, ALL_TIME)).summary;
  const redeem = (user: number, tiers: number[], ExstngBalUsrCnt: number) =>
    server.call(user, ManageRedeemVoucherForUser, {
      TenUsers: tiers.includes(10) ? 1 : 0,
      TwentyUsers: tiers.includes(20) ? 1 : 0,
      FiftyUsers: tiers.includes(50) ? 1 : 0,
      ExstngBalUsrCnt,
    });

  test('a referral is validated once the referred user has the referrer’s number, and stays so', async () => {
    const referred = server.addUser({ name: 'Newcomer' });
    const referrer = server.addFriend(referred);
    server.insert('referrals', { referrerId: referrer, referredId: referred });
    // This referred user has an empty phone book, so the referral stays pending and isn't counted
    // below.
    refer(referrer, 1, 'pending');

    expect((await summaryOf(referrer)).Table).toEqual([{ CUC: 1, RUC: 0, B: 1 }]);
    // With the contact gone the condition no longer holds, so Newcomer can stay in the first table
    // only if the validation was stored.
    server.db.prepare('DELETE FROM contacts WHERE userId = ?').run(referred);
    expect((await server.call(referrer, GetMyReferredUsersCount, ALL_TIME)).referrals).toMatchObject({
      Table: [{ N: 'Newcomer' }],
      Table1: [{ N: 'Test User' }],
    });
  });

  test('vouchers are paid from the server’s own balance, one for each tier', async () => {
    const user = server.addUser({ mobile: '9100000900' });
    refer(user, 35);
    refer(user, 20, 'pending');
    // Together with the 20 pending referrals there would be 55, enough for this tier. The refusal
    // shows that only the 35 validated ones count, and the next one that claiming 500 doesn't
    // help.
    expect(await redeem(user, [50], 35)).toEqual(REFUSED);
    expect(await redeem(user, [50], 500)).toEqual(REFUSED);
    expect(await redeem(user, [], 35)).toEqual(REFUSED);
    // The tiers are added up: 10 + 20 takes 30 of the 35 and leaves 5.
    expect(await redeem(user, [10, 20], 35)).toEqual(REDEEMED);

    const { Table, Table1 } = await summaryOf(user);
    expect(Table).toEqual([{ CUC: 35, RUC: 30, B: 5 }]);
    expect(Table1).toMatchObject([
      { A: 350, UC: 20 },
      { A: 150, UC: 10 },
    ]);
    const texts = server.texts.filter(({ mobile }) => mobile === '9100000900').map(({ text }) => text);
    for (const { V } of Table1) expect(texts).toContainEqual(expect.stringContaining(V));
  });

  test('the same tier can be redeemed again, and a referred user who leaves takes no voucher back', async () => {
    const user = server.addUser();
    refer(user, 25);
    // The app may still show the balance of before, since its summary didn't load.
    expect(await redeem(user, [10], 25)).toEqual(REDEEMED);
    expect(await redeem(user, [10], 25)).toEqual(REDEEMED);
    // Of the 25, the first voucher leaves 15 and the second 5, too few for a third, though each
    // call claims 25.
    expect(await redeem(user, [10], 25)).toEqual(REFUSED);
    // Removes the users whose referrals paid for the two vouchers. The totals below must still
    // include those 20.
    server.db
      .prepare(
        `DELETE FROM users WHERE id IN (SELECT referredId FROM referrals WHERE referrerId = ? AND status = 'redeemed')`,
      )
      .run(user);
    const { Table, Table1 } = await summaryOf(user);
    expect(Table).toEqual([{ CUC: 25, RUC: 20, B: 5 }]);
    expect(new Set(Table1.map(({ V }) => V)).size).toBe(2);
  });
});

describe('the wall', () => {
  const post = (user: number, Notes: string, nWithImage: 0 | 1 = 0) =>
    server.call(user, ManageUserBlogInfo, {
      strBlogTitle: '',
      nCategoryID: 0,
      ImgExt: '',
      nWithImage,
      Notes,
    });
  // An `nId` of 0 asks for the list, newest first. A post's id asks for that post alone, and gives
  // an empty list once it is deleted.
  const wallOf = async (user: number, nId = 0) =>
    (await server.call(user, GetUserBlogInfoNew, { nId, nType: 0 })).posts;

  test('professionals post, everybody reads, and only the author deletes', async () => {
    const [author, reader] = [addProfessional(), server.addUser()];
    expect(await post(reader, 'Hello')).toEqual(REFUSED);
    expect(await post(author, ' <br> ')).toEqual(REFUSED);
    const { picturePath } = await post(author, 'One<br>“two”', 1);
    // The post is on the wall before its picture has come, with an empty address until then.
    expect((await wallOf(reader))[0]).toMatchObject({
      U: author,
      DN: 'Test User, Doctor',
      N: 'One\n“two”',
      IM: '',
    });

    await server.upload(author, `Mode=4&BlogFileImagePath=${picturePath}`, PICTURE);
    const [newest] = await wallOf(reader);
    const nAutoID = newest?.ID ?? 0;
    expect(await server.call(reader, DeleteUserBlogInfo, { nAutoID })).toEqual(REFUSED);
    expect(await wallOf(reader, nAutoID)).toEqual([newest]);
    expect(await statusOf(newest?.IM)).toBe(200);

    expect(await server.call(author, DeleteUserBlogInfo, { nAutoID })).toEqual({ status: '1', error: '0' });
    expect(await wallOf(reader, nAutoID)).toEqual([]);
    expect(await statusOf(newest?.IM)).toBe(404);
  });

  test('the list is bounded, but keeps the reader’s own older posts', async () => {
    const [early, busy] = [addProfessional(), addProfessional()];
    await post(early, 'Early');
    // These go in after `Early` but with time 0. They still push it behind them, so the order is
    // that of insertion, not of `createdAt`.
    for (let count = 0; count < MOST_POSTS; count++)
      server.insert('wallPosts', { userId: busy, text: 'More', createdAt: 0 });
    expect(await wallOf(busy)).toHaveLength(MOST_POSTS);
    // `toMatchObject` also compares the lengths of arrays, so exactly one post may follow the
    // bounded part.
    expect((await wallOf(early)).slice(MOST_POSTS)).toMatchObject([{ N: 'Early' }]);
  });
});
