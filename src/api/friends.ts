/** The user's friends, the professionals whom they recommend, and the user's followers. */
import { PROFESSIONAL } from './discovery.ts';
import { coordinate, id, LoginTrkId, LogMobileNo, oneOf, UserID, UserId } from './fields.ts';
import { method } from './method.ts';
import { addressPart } from './places.ts';
import { placeList } from './recommenders.ts';
import { number, numberOr, type Row, string, table, whole } from './replies.ts';

/** What the rows of friends and of followers have in common. */
const PERSON = {
  /** User id. */
  I: whole,
  /** Name. */
  N: string,
  /** Picture address, may be empty. */
  IR: string,
  /** 2: a full-size picture exists. */
  IC: number,
};
export type PersonRow = Row<typeof PERSON>;

const FRIEND = {
  ...PERSON,
  /** How many professionals this friend recommends. */
  C: whole,
};
export type FriendRow = Row<typeof FRIEND>;

/** The friends who aren't hidden, and their number. */
export const GetFriendsDetails = method('GetFriendsDetails', {
  UserId,
  LoginTrkId,
  LogMobileNo,
}).returns({ friends: table(FRIEND), total: whole });

const FRIENDS_PROFESSIONAL = {
  ...PROFESSIONAL,
  /** The distance as it is shown, "1.5 km"; empty when it isn't known. */
  LD: string,
};
export type FriendsProfessionalRow = Row<typeof FRIENDS_PROFESSIONAL>;

/** The professionals whom one friend recommends. */
export const GetUserFriendsResults = method(
  'GetUserFriendsResults',
  {
    LoginTrkId,
    UserID,
    FrndUserId: id,
    City: addressPart,
    Area: addressPart,
    Latitude: coordinate,
    Longitude: coordinate,
    State: addressPart,
    LogMobileNo,
  },
  { form: 'escaped', slow: true },
).returns({ professionals: table(FRIENDS_PROFESSIONAL), total: whole });

const FRIEND_VISIBILITY = {
  /** Name. */
  FN: string,
  /** User id. */
  FUID: whole,
  /** Picture address, may be empty. */
  IU: string,
  /** 2: a full-size picture exists. */
  IC: number,
  /** 0 visible, 1 hidden. A friend without either is only counted. */
  H: numberOr(-1),
};
export type FriendVisibilityRow = Row<typeof FRIEND_VISIBILITY>;

/** All friends, the hidden ones included. */
export const GetUserFriendsList = method(
  'GetUserFriendsList',
  { LoginTrkId, UserId },
  { form: 'escaped', slow: true, overlay: false },
).returns({ friends: table(FRIEND_VISIBILITY) });

export const FriendAction = { hide: 1, show: 2 } as const;
export type FriendAction = (typeof FriendAction)[keyof typeof FriendAction];

/** Hides or shows a friend. */
export const ManageUserFrnds = method(
  'ManageUserFrnds',
  { LoginTrkId, UserId, FUserId: id, Action: oneOf(...Object.values(FriendAction)) },
  { form: 'escaped', slow: true, overlay: false },
).returns({ error: string });

const FOLLOWER = {
  ...PERSON,
  /** Above 0: the follower is a professional. */
  P: number,
  /** The follower's places; the list shows the first. */
  L: placeList,
};
export type FollowerRow = Row<typeof FOLLOWER>;

/** The people who follow the user. */
export const GetFandFDetails = method('GetFandFDetails', { UserId, LoginTrkId, LogMobileNo }).returns({
  followers: table(FOLLOWER, 'any status'),
});
