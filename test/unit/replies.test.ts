/** What the app makes of replies in any form, for every method that src/api describes. */
import { expect, test, vi } from 'vitest';
import { InsertUserNameAndAddress } from '../../src/api/account.ts';
import { readReply } from '../../src/api/envelope.ts';
import type { Method } from '../../src/api/method.ts';
import { DeleteUserNotifications } from '../../src/api/notifications.ts';
import { EP_GetMobileOtp16 } from '../../src/api/profile.ts';
import type { Kind } from '../../src/api/replies.ts';
import { describedMethods } from './describedMethods.ts';
import { replyOf } from './fakeServer.ts';

type Row = Record<string, unknown>;

/**
 * However a value is damaged, it reads as if it were missing; and that is of the type that a good one has. A boolean is
 * a number, and no text.
 */
function checkValue(read: (value: unknown) => unknown, name: string): void {
  const missing = read(undefined);
  for (const damaged of [null, {}, [], [null, 7]])
    expect(read(damaged), `${name}: ${JSON.stringify(damaged)}`).toEqual(missing);
  const isText = read('x') === 'x';
  for (const flag of [true, false])
    expect(read(flag), `${name}: ${flag}`).toEqual(isText ? missing : read(Number(flag)));
  expect([missing, 'x'], `${name}: a text`).toContainEqual(read('x'));
  expect(missing, name).not.toBeNaN();
  if (missing !== undefined) expect(typeof missing, name).toBe(typeof read('7'));
}

/** Checks the columns of a list, of which `read` gives the first row, and the lists within them. */
function checkColumns(read: (row: Row) => Row | undefined, name: string): void {
  const missing = read({}) ?? {};
  expect(Object.keys(missing), name).not.toEqual([]);
  for (const [column, value] of Object.entries(missing)) {
    const readColumn = (given: unknown) => read({ [column]: given })?.[column];
    checkValue(readColumn, `${name}.${column}`);
    const firstOf = (list: unknown) => (readColumn(list) as Row[])[0];
    if (Array.isArray(value))
      checkColumns((row) => firstOf([row]) ?? firstOf(JSON.stringify([row])), `${name}.${column}`);
  }
}

/** A slot holds a value, one list or several lists by their names. */
function checkSlot(kind: Kind, name: string): void {
  const read = (value: unknown) => kind.read(value, '1');
  const lists = read('{}');
  const firstOf = (list: unknown) => Object.values(read(JSON.stringify(list)) as object).flat()[0];
  if (typeof lists !== 'object') checkValue(read, name);
  else if (Array.isArray(lists)) checkColumns((row) => firstOf({ Table: [row] }) ?? firstOf([row]), name);
  else for (const list in lists) checkColumns((row) => firstOf({ [list]: [row] }), `${name}.${list}`);
}

test.each(describedMethods)('$name reads what is missing, unset or damaged as nothing', (method) => {
  // Some rows tell when they were read.
  vi.useFakeTimers({ toFake: ['performance'] });
  for (const [name, kind] of Object.entries(method.slots)) checkSlot(kind, name);
  const missing = readReply(method, ['1']);
  for (const unset of [null, '', 'null'])
    expect(readReply(method, ['1', ...Array(6).fill(unset)]), `${unset}`).toEqual(missing);
  expect(readReply(method, Array(7).fill(true))).toEqual(readReply(method, Array(7).fill('1')));
});

test('a refusal counts as no reply where it says nothing about what was asked', () => {
  const silent = describedMethods.filter((method) => !readReply(method, ['0', 'Not now']));
  expect(silent.map(({ name }) => name).sort()).toEqual([
    'GetFullPostDetailsOnNtfcn',
    'GetKeywordsToDisplayGlblSrch',
    'GetLnchProfessionalsConnectedCount',
    'GetMyReferredUsersCount',
    'GetNotificationsCount',
    'GetOthersShareFullProfessionalDetails',
    'GetProfessionalsConnectedCount',
    'GetQACategoryMaster',
    'GetQADDLCategoryMaster',
    'GetQAPropertyRentalsDDL',
    'GetQARealEstateSalesDDL',
    'GetRecommendersCount',
    'GetSearchByCategory',
    'GetShareFullProfessionalDetails',
    'GetSummaryOfRewards',
    'GetUserDetails_21',
    'GetUserRatingsForProfessional',
    'GetUserTovisCount',
    'GetUserTovisDirctCount',
    'GetUsersAndFrndsCount',
  ]);
});

interface Judged {
  method: Method;
  success: string[];
  refusal: string[];
}

test.each<Judged>([
  { method: InsertUserNameAndAddress, success: ['2'], refusal: ['0'] },
  { method: DeleteUserNotifications, success: ['2'], refusal: ['0'] },
  // Without a reason, the code was sent.
  { method: EP_GetMobileOtp16, success: ['0'], refusal: ['0', '', 'Too many codes'] },
  { method: EP_GetMobileOtp16, success: ['1'], refusal: ['1', '2'] },
])('$method.name has succeeded after $success, but not after $refusal', ({ method, success, refusal }) => {
  const isSaved = (texts: string[]) => method.isSaved(replyOf(method, ...texts));
  expect([isSaved(success), isSaved(refusal)]).toEqual([true, false]);
});

test('the slots of a reply have their order on the wire', () => {
  // App and local server share the descriptions, so nothing else would notice a wrong order.
  const orders = describedMethods.map(({ name, slots }) => [name, Object.keys(slots).slice(1)] as const);
  const several = orders.filter(([, names]) => names.length > 1);
  expect(Object.fromEntries(several.map(([name, names]) => [name, names.join(' ')]))).toEqual({
    ActivateUser26: 'session login existingLogin existingEmail profession',
    EP_GetMobileOtp16: 'outcome reason life',
    GetAllPostQsAds: 'posts radius total',
    GetFriendsDetails: 'friends total',
    GetFullProfessionalDetails: 'card maxPhotos',
    GetGlobalSearchResults: 'professionals total',
    GetLocationsImageDetails: 'pictures pictureLimit',
    GetOtherUsrRvwsForPrfsnal: 'hasMore reviews',
    GetSearchResults: 'professionals total',
    GetSummaryOfRewards: 'summary mayRedeem',
    GetTovisProfessionalsWithData: 'professionals total',
    GetUserDetails_21: 'session professions record unused searchProfessions',
    GetUserFriendsResults: 'professionals total',
    GetUserLocationsDetailsNew: 'locations pictureLimit',
    GetUserLocationsInfo: 'locations pictureLimit',
    GetUserRatingsForProfessional: 'unused ratings',
    InsertUserLocationImages: 'unused folder name',
    ManagePostAQuestionMessage: 'unused postId',
    ManageProfClientInfo: 'unused picturePath',
    ManageRegUserInfoNew16: 'error user wasRegistered life',
    ManageReviewInfo: 'reviewId error',
    ManageUserBlogInfo: 'unused picturePath',
    ResendOTPInfo16: 'session reason life',
    ValidateAppVersionNew: 'mandatory current running',
  });
});
