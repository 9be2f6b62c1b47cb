// @vitest-environment node
import { beforeEach, describe, expect, test } from 'vitest';
import type { Row } from '../../../server/database.ts';
import {
  ActivateUser26,
  GetUserDetails_21,
  keywordText,
  ManageRegUserInfoNew16,
  ResendMode,
  ResendOTPInfo16,
} from '../../../src/api/account.ts';
import { GetProfClientInfo } from '../../../src/api/clients.ts';
import { GetDirectConnectsInfo } from '../../../src/api/directConnects.ts';
import { GetUserTovisCount, GetUserTovisDirctCount } from '../../../src/api/discovery.ts';
import { GetFriendsDetails } from '../../../src/api/friends.ts';
import { GetUserLocationsInfo, ManageUserAddress, Profession } from '../../../src/api/places.ts';
import {
  EP_GetMobileOtp16,
  type ProfileSaveRequest,
  SendGiftVoucherToProfessional,
  UpdateUserDetails21,
} from '../../../src/api/profile.ts';
import { GetRequestForServiceNew, GetRFSResponseDetailed } from '../../../src/api/questions.ts';
import { ManageSendRecommendersMessage } from '../../../src/api/recommenders.ts';
import { FIRST_PAGE, GetOtherUsrRvwsForPrfsnal } from '../../../src/api/reviews.ts';
import { NOBODY, REFUSED, testServer } from './testServer.ts';

const server = testServer();

const recordOf = async (user: number) => (await server.call(user, GetUserDetails_21, { IsNewApk: 1 })).record;

describe('saving the profile', () => {
  // A complete request that the server accepts as it stands, so a test that overrides one field
  // knows which field caused the outcome. Its Mobile differs from the users' registered numbers,
  // which shows whether a save overwrites them.
  const profile: ProfileSaveRequest = {
    UserName: 'Kiran Rao',
    ProfessionType: Profession.other,
    ProfCategoryName: 'Potter',
    BusnsName: 'Clay Works',
    Title: 'Owner',
    Mobile: '9811100099',
    Email: 'kiran@example.com',
    ContactNo: '9811100001',
    Address: '1 Kiln Road',
    Area: 'Tarnaka',
    City: 'Secunderabad',
    State: 'Telangana',
    StateCityArea: 'Tarnaka, Secunderabad, Telangana',
    LandMark: '',
    SelfDesc: 'Pots\nand vases',
    ELatitude: '17.4284',
    ELongitude: '78.5386',
    Pincode: '500017',
    CurrLctnFlag: 0,
    UpdateFlag: 0,
    LAutoID: 0,
    ProfessionInfo: '',
    SpcltztnInfo: keywordText([{ PID: 0, SID: 0, label: 'Pottery' }]),
  };
  // Every value but the city and state differs from the profile's address, so a reply reveals
  // which of the two it came from.
  const home = {
    Area: 'Karkhana',
    City: 'Secunderabad',
    State: 'Telangana',
    Pincode: '500009',
    Address: 'My home',
    Latitude: 17.46,
    Longitude: 78.5,
  };
  const saveAs = async (user: number, changes: Partial<ProfileSaveRequest> = {}) =>
    (await server.call(user, UpdateUserDetails21, { ...profile, ...changes })).status;

  test('changes neither the registered number nor another user’s address', async () => {
    const victim = server.sampleAccount('tailor');
    const before = await recordOf(victim);
    const me = server.addUser({ mobile: '9811100020' });
    // The request points at the victim's address by its ULI. It still succeeds, but must write to
    // the caller's own address.
    expect(await saveAs(me, { UpdateFlag: 1, LAutoID: before.Table3[0]?.ULI })).toBe('1');
    expect(await recordOf(victim)).toEqual(before);
    expect(await recordOf(me)).toMatchObject({
      Table: [{ N: 'Kiran Rao', M: '9811100020', E: profile.Email, SD: profile.SelfDesc, UCN: 'Potter' }],
      Table2: [{ label: 'Pottery' }],
      Table3: [{ ULCN: 'Clay Works', ULLA: '17.4284', ULP: '500017' }],
    });
  });

  test.each([{ UserName: ' ' }, { SpcltztnInfo: '' }, { ProfessionType: 999 }])(
    'is refused and changes nothing with %o',
    async (changes) => {
      // The doctor already has a full listing, so a save that wrote some fields before refusing
      // would show up in the comparison.
      const doctor = server.sampleAccount('doctor');
      const before = await recordOf(doctor);
      expect(await saveAs(doctor, changes)).toBe('0');
      expect(await recordOf(doctor)).toEqual(before);
    },
  );

  test('without a profession ends the listing, and the home is private again', async () => {
    const [me, other] = [server.addUser(), server.addUser()];
    await server.call(me, ManageUserAddress, home);
    await saveAs(me, { ProfessionType: 0 });
    // The user had no profession before this save either, so it must leave the saved home as it
    // is.
    expect((await recordOf(me)).Table3).toMatchObject([{ ULA: 'My home' }]);

    await saveAs(me);
    // A second location beside the one from the profile. Below, the empty object matches whatever
    // it holds, but the array must still have exactly two entries.
    server.insert('locations', { userId: me });
    const seenByOther = () => server.call(other, GetUserLocationsInfo, { LctnUserID: me, TableType: 1 });
    expect((await seenByOther()).locations).toMatchObject([{ LA: '1 Kiln Road' }, {}]);

    expect(await saveAs(me, { ProfessionType: 0 })).toBe('1');
    // The home saved before the listing comes back in place of 1 Kiln Road, so it has to be kept
    // while the business address is shown.
    expect(await recordOf(me)).toMatchObject({
      Table: [{ UT: 0, UCN: '', SD: '' }],
      Table2: [],
      Table3: [{ ULA: 'My home', ULCN: '', ULCON: '' }],
    });
    expect(await seenByOther()).toEqual(REFUSED);
    // Ending the listing doesn't wipe the user's locations: a row remains, although the other user
    // is now refused.
    expect(server.db.prepare('SELECT 1 FROM locations WHERE userId = ?').all(me)).toHaveLength(1);
  });

  test('without a profession hides reviews, connections and responses until the user lists again', async () => {
    const [me, fan] = [server.addUser(), server.addUser()];
    const friend = server.addFriend(fan);
    await saveAs(me);
    const own = { professionalId: me, createdAt: 0 };
    server.insert('reviews', { ...own, userId: friend, rating: 4 });
    // The rows go straight into the tables, in amounts that make each of the seven counts below 1
    // while the professional is listed.
    for (const userId of [fan, friend]) server.insert('connections', { ...own, userId, recommended: 1 });
    const question = server.db.prepare('SELECT * FROM questions').get() as Row;
    // Copying an existing question fills the columns this test doesn't care about, and the null id
    // makes the database assign a new one.
    const RFSID = server.insert('questions', { ...question, id: null, userId: fan });
    server.insert('questionResponses', { questionId: RFSID, professionalId: me, respondedAt: 0 });

    // Views the same professional through seven different requests. A missing friend or question
    // turns into NaN, which equals neither 0 nor 1, so an empty list can't pass as a hidden count.
    async function countsSeenByFan(): Promise<number[]> {
      const reviewsRequest = { ProviderId: me, nProfessionType: 0, ...FIRST_PAGE };
      return [
        (await server.call(fan, GetOtherUsrRvwsForPrfsnal, reviewsRequest)).reviews.length,
        (await server.call(fan, GetDirectConnectsInfo, { ProfessionType: 0 })).connects.length,
        Number((await server.call(fan, GetUserTovisDirctCount, {})).count),
        Number((await server.call(fan, GetUserTovisCount, {})).count),
        Number((await server.call(fan, GetFriendsDetails, {})).friends[0]?.C),
        Number((await server.call(fan, GetRequestForServiceNew, {})).questions[0]?.CN),
        (await server.call(fan, GetRFSResponseDetailed, { RFSID })).responses.length,
      ];
    }
    await saveAs(me, { ProfessionType: 0 });
    expect(await countsSeenByFan()).toEqual(Array(7).fill(0));
    // Both connections recommend this user, so the refusal comes from the missing listing and not
    // from a lack of recipients.
    expect(await server.call(me, ManageSendRecommendersMessage, { SendMsgText: 'Hello' })).toEqual(REFUSED);
    await saveAs(me);
    // The ones after listing again prove that the zeros came from hiding and that the rows were
    // kept.
    expect(await countsSeenByFan()).toEqual(Array(7).fill(1));
  });

  test('without a profession keeps the clients, but sends them no scheduled message', async () => {
    const professionalId = server.addUser();
    await saveAs(professionalId);
    server.insert('clients', { professionalId, name: 'Client', mobile: '9811100040' });
    const sendAt = server.clock.now().getTime() + 1000;
    server.insert('clientMessages', { professionalId, kind: 1, text: 'Sale', createdAt: 0, sendAt });
    await saveAs(professionalId, { ProfessionType: 0 });
    // The message falls due while the user is unlisted: sendAt is 1000 ms ahead and the clock
    // moves just as far. Listing again afterwards must not send it late.
    server.passTime(1000);
    await saveAs(professionalId);
    expect((await server.call(professionalId, GetProfClientInfo, {})).clients).toHaveLength(1);
    expect(server.texts.filter(({ mobile }) => mobile === '9811100040')).toEqual([]);
  });

  test('earns a professional one voucher, and a plain user none', async () => {
    const me = server.addUser();
    const ask = async () => (await server.call(me, SendGiftVoucherToProfessional, {})).status;
    // Asking as a plain user must not use up the voucher that the same user can earn later.
    expect(await ask()).toBe('0');
    await saveAs(me);
    expect([await ask(), await ask()]).toEqual(['1', '0']);
  });
});

describe('changing the number', () => {
  let me: number;
  let mobile = '9811300000';
  beforeEach(() => {
    me = server.addUser();
    // Each test gets an unused number. The step of 10 leaves room for the flood test, which takes
    // eight numbers in a row from here.
    mobile = String(Number(mobile) + 10);
  });

  // Finds the first six digits in the latest text to that number, or '' if there is none. A later
  // code to the same number replaces this result, so a test that needs an earlier code must store
  // it first.
  const lastCode = (to = mobile) =>
    /\d{6}/.exec(server.texts.findLast((text) => text.mobile === to)?.text ?? '')?.[0] ?? '';
  // One request serves both halves of the change: IsActivation 0 asks for a code to be sent, 1
  // checks the code given.
  const step = (user: number, ChngdMobileNo: string, IsActivation: 0 | 1, MobileOTP = '') =>
    server.call(user, EP_GetMobileOtp16, {
      ChngdMobileNo,
      MobileUpdateFlg: IsActivation ? 0 : 1,
      IsActivation,
      MobileOTP,
    });
  const send = (to = mobile) => step(me, to, 0);
  const verify = async (code: string, user = me, to = mobile) => (await step(user, to, 1, code)).outcome;
  // Leaves a registration half done: a code has been texted, but the number isn't registered until
  // signIn succeeds with it.
  const startRegistration = async () =>
    (
      await server.call(NOBODY, ManageRegUserInfoNew16, {
        UserId: 0,
        Mobile: mobile,
        Email: '',
        AcceptTAndC: 1,
        UpdNameFlag: 0,
      })
    ).user;
  const signIn = async (UserId: string, OTP: string) =>
    (
      await server.call(NOBODY, ActivateUser26, {
        UserId,
        OTP,
        MobileNo: mobile,
        RefMobileNo: '',
        RegID: null,
      })
    ).status;

  test('a number that only asked for a code is free; an account’s or a listing’s is taken', async () => {
    server.addUser({ mobile: '9811100031' });
    // Not registered, but with a profession, so the number belongs to a listing and counts as
    // taken.
    server.addUser({ mobile: '9811100032', registered: 0, professionId: Profession.other });
    for (const taken of ['9811100031', '9811100032']) expect((await send(taken)).outcome).toBe('2');

    await startRegistration();
    expect(await send()).toEqual({ status: '1', life: 60 });
    // The second time, and then from the start, as after a lost reply.
    expect([await verify(lastCode()), await verify(lastCode())]).toEqual(['0', '0']);
    // The number is now the user's own, and asking for it again must not be answered with '2' as
    // if someone else had it.
    expect(await send()).toEqual({ status: '1', life: 60 });
    expect(await verify(lastCode())).toBe('0');
    expect((await recordOf(me)).Table).toMatchObject([{ M: mobile }]);
  });

  test('a code is good for its user, its number and its purpose only', async () => {
    const newcomer = await startRegistration();
    const signInCode = lastCode();
    // The user hasn't asked for a change yet, so even a genuine code texted to this number gives
    // '-3'.
    expect(await verify(signInCode)).toBe('-3');
    await send();
    const code = lastCode();
    expect(await verify(code, server.addUser())).toBe('-3');
    expect(await verify(code, NOBODY)).toBe('no session');
    expect(await verify(code, me, '9811100033')).toBe('-3');
    // The two codes can turn out equal by chance. The checks inside need different ones: with
    // equal codes the sign-in would succeed.
    if (code !== signInCode) {
      // Here a change is pending and only the code is wrong, which gives '-2' instead of '-3'.
      expect(await verify(signInCode)).toBe('-2');
      expect(await signIn(newcomer, code)).toBe('0');
    }
    // None of the failed attempts above used up the code.
    expect(await verify(code)).toBe('0');
  });

  test('a number that was registered while its code was on the way stays with its owner', async () => {
    await send();
    // Stored before the registration starts, because that texts another code to the same number
    // and lastCode would then return it.
    const code = lastCode();
    const owner = await startRegistration();
    expect(await signIn(owner, lastCode())).toBe('1');
    // The number was free when this code was sent, so its availability has to be decided again
    // when the code is checked.
    expect(await verify(code)).toBe('-3');
    expect((await recordOf(Number(owner))).Table).toMatchObject([{ M: mobile }]);
  });

  test('an expired code is sent again to the new number, for the login’s owner only', async () => {
    const resend = (user: number) =>
      server.call(user, ResendOTPInfo16, { Mode: ResendMode.numberChange, MobileNo: '9811100034' });
    // Without an earlier request there is nothing to send again.
    expect(await resend(me)).toEqual(REFUSED);
    await send();
    // This is exactly the life of 60 seconds that send reports, so a code is already expired when
    // its full life has passed.
    server.passTime(60_000);
    expect(await verify(lastCode())).toBe('-3');
    expect(await resend(NOBODY)).toMatchObject({ status: '0', session: 'no session' });
    expect(await resend(me)).toEqual({ status: '1', life: 60 });
    // The number named in the resend request gets nothing. The code goes to the one the user asked
    // to change to, as the next check confirms.
    expect(lastCode('9811100034')).toBe('');
    expect(await verify(lastCode())).toBe('0');
  });

  test('one user can’t flood many numbers with codes', async () => {
    const numbers = Array.from({ length: 8 }, (_, at) => String(Number(mobile) + at));
    for (const number of numbers) await send(number);
    // An empty code is falsy, so the filter keeps the numbers that got a text: five of the eight.
    expect(numbers.filter((number) => lastCode(number))).toHaveLength(5);
  });
});
