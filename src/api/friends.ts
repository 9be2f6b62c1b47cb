/** The user's friends, the professionals whom they recommend, and the user's followers. */
import type { ProfessionalRow } from './discovery.ts';
import { coordinate, id, LoginTrkId, LogMobileNo, oneOf, UserID, UserId } from './fields.ts';
import { type DataSet, type Json, method, type RowsReply } from './method.ts';
import { addressPart } from './places.ts';
import type { PlaceList } from './recommenders.ts';

/** What the rows of friends and of followers have in common. */
export interface PersonRow {
  /** User id. */
  I: number;
  /** Name. */
  N: string;
  /** Picture address, may be empty. */
  IR: string;
  /** 2: a full-size picture exists. */
  IC: number;
}

export interface FriendRow extends PersonRow {
  /** How many professionals this friend recommends. */
  C: number;
}

/** The friends who aren't hidden, and their number. */
export const GetFriendsDetails = method('GetFriendsDetails', {
  UserId,
  LoginTrkId,
  LogMobileNo,
}).returnsTexts<readonly [status?: string, rows?: Json<DataSet<FriendRow>>, total?: string]>();

export interface FriendsProfessionalRow extends Omit<ProfessionalRow, 'LD'> {
  /** The distance as it is shown, "1.5 km"; empty when it isn't known. */
  LD: string;
}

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
).returnsTexts<readonly [status: string, rows?: Json<DataSet<FriendsProfessionalRow>>, total?: string]>();

export interface FriendVisibilityRow {
  /** Name. */
  FN: string;
  /** User id. */
  FUID: number;
  /** Picture address, may be empty. */
  IU: string;
  /** 2: a full-size picture exists. */
  IC: number;
  /** 0 visible, 1 hidden. */
  H: number;
}

/** All friends, the hidden ones included. */
export const GetUserFriendsList = method(
  'GetUserFriendsList',
  { LoginTrkId, UserId },
  { form: 'escaped', slow: true, overlay: false },
).returnsTexts<RowsReply<FriendVisibilityRow> | readonly []>();

export const FriendAction = { hide: 1, show: 2 } as const;
export type FriendAction = (typeof FriendAction)[keyof typeof FriendAction];

/** Hides or shows a friend. Only status "1" with failure "0" means that it was saved. */
export const ManageUserFrnds = method(
  'ManageUserFrnds',
  { LoginTrkId, UserId, FUserId: id, Action: oneOf(...Object.values(FriendAction)) },
  { form: 'escaped', slow: true, overlay: false },
).returnsTexts<readonly [status: string, failure?: string]>();

export interface FollowerRow extends PersonRow {
  /** Above 0: the follower is a professional. */
  P: number;
  /** The follower's places; the list shows the first. */
  L: PlaceList;
}

/** The people who follow the user. */
export const GetFandFDetails = method('GetFandFDetails', { UserId, LoginTrkId, LogMobileNo }).returnsTexts<
  RowsReply<FollowerRow>
>();
