/** A professional's audience: who viewed the profile, who recommends it, and messages to those. */
import { listed } from './discovery.ts';
import { LoginTrkId, LogMobileNo, lines, oneOf, UserID, UserId } from './fields.ts';
import { method } from './method.ts';
import { jsonRows, multiline, number, type Row, string, table, whole } from './replies.ts';

/** A person's area and city; "[]" when they aren't known. */
export const placeList = jsonRows({ LC: string, A: string });
export type PlaceList = ReturnType<typeof placeList.read>;

const PROFILE_VIEWER = {
  /** User id. */
  PUI: whole,
  /** Name, may be empty. */
  PUN: string,
  /** Date and time of the last view. */
  D: string,
  L: placeList,
  /** Title. */
  TTL: string,
  /** Business name. */
  BN: string,
  /** Profession id, 0 for someone who isn't a professional. */
  PT: whole,
  T: listed,
  /** Picture address, may be empty. */
  IU: string,
  /** 2: a full-size picture exists. */
  IC: number,
};
export type ProfileViewerRow = Row<typeof PROFILE_VIEWER>;

export const GetMyProfSrchdViewersDetails = method(
  'GetMyProfSrchdViewersDetails',
  { LoginTrkId, UserID, ProfessionType: oneOf(0), LogMobileNo },
  { slow: true },
).returns({ viewers: table(PROFILE_VIEWER) });

const RECOMMENDER = {
  /** User id. */
  ID: whole,
  /** Name, may be empty. */
  N: string,
  /** Picture address, may be empty. */
  IU: string,
  /** 2: a full-size picture exists. */
  IC: number,
  /** Above 0: a professional. */
  P: number,
  L: placeList,
  /** Mobile number. A masked one starts with "*". */
  M: string,
};
export type RecommenderRow = Row<typeof RECOMMENDER>;

export const GetRecmdUsersDetails = method('GetRecmdUsersDetails', {
  UserId,
  LoginTrkId,
  LogMobileNo,
}).returns({ recommenders: table(RECOMMENDER, 'any status') });

const RECOMMENDER_MESSAGE = {
  /** Message id. */
  I: whole,
  MSG: multiline,
  /** When it was sent, ready to show. */
  D: string,
};
export type RecommenderMessageRow = Row<typeof RECOMMENDER_MESSAGE>;

export const GetPastRecommendersMessge = method('GetPastRecommendersMessge', {
  UserID,
  LoginTrkId,
  LogMobileNo,
}).returns({ messages: table(RECOMMENDER_MESSAGE, 'any status') });

export const LONGEST_MESSAGE = 350;

export const ManageSendRecommendersMessage = method(
  'ManageSendRecommendersMessage',
  { LoginTrkId, UserId, SendMsgText: lines(LONGEST_MESSAGE), LogMobileNo },
  { form: 'escaped' },
).returns();
