/** A professional's audience: who viewed the profile, who recommends it, and messages to those. */
import type { Listing, LocationEntry } from './discovery.ts';
import { LoginTrkId, LogMobileNo, lines, oneOf, UserID, UserId } from './fields.ts';
import { type Json, method, type RowsReply, type StatusReply } from './method.ts';

/** A person's area and city; "[]" when they aren't known. */
export type PlaceList = Json<Pick<LocationEntry, 'LC' | 'A'>[]>;

export interface ProfileViewerRow {
  /** User id. */
  PUI: number;
  /** Name, may be empty. */
  PUN: string;
  /** Date and time of the last view. */
  D: string;
  L: PlaceList;
  /** Title. */
  TTL: string;
  /** Business name. */
  BN: string;
  /** Profession id, 0 for someone who isn't a professional. */
  PT: number;
  T: Listing;
  /** Picture address, may be empty. */
  IU: string;
  /** 2: a full-size picture exists. */
  IC: number;
}

export const GetMyProfSrchdViewersDetails = method(
  'GetMyProfSrchdViewersDetails',
  { LoginTrkId, UserID, ProfessionType: oneOf(0), LogMobileNo },
  { slow: true },
).returnsTexts<RowsReply<ProfileViewerRow>>();

export interface RecommenderRow {
  /** User id. */
  ID: number;
  /** Name, may be empty. */
  N: string;
  /** Picture address, may be empty. */
  IU: string;
  /** 2: a full-size picture exists. */
  IC: number;
  /** Above 0: a professional. */
  P: number;
  L: PlaceList;
  /** Mobile number. A masked one starts with "*". */
  M: string;
}

export const GetRecmdUsersDetails = method('GetRecmdUsersDetails', {
  UserId,
  LoginTrkId,
  LogMobileNo,
}).returnsTexts<RowsReply<RecommenderRow>>();

export interface RecommenderMessageRow {
  /** Message id. */
  I: number;
  MSG: string;
  /** When it was sent, ready to show. */
  D: string;
}

export const GetPastRecommendersMessge = method('GetPastRecommendersMessge', {
  UserID,
  LoginTrkId,
  LogMobileNo,
}).returnsTexts<RowsReply<RecommenderMessageRow>>();

export const LONGEST_MESSAGE = 350;

export const ManageSendRecommendersMessage = method(
  'ManageSendRecommendersMessage',
  { LoginTrkId, UserId, SendMsgText: lines(LONGEST_MESSAGE), LogMobileNo },
  { form: 'escaped' },
).returnsTexts<StatusReply>();
