/** Classified posts: how many people they reach, and their categories. */
import { LoginTrkId, LogMobileNo, UserID } from './fields.ts';
import { method, type RowsReply } from './method.ts';

export interface UserCountsRow {
  /** Professionals known to the user through friends. */
  TOVIC: number;
  /** Everyone on Kovira. */
  PTU: number;
  /** The user's friends. */
  FC: number;
  /** Friends of those friends. */
  FAFC: number;
}

export const GetUsersAndFrndsCount = method(
  'GetUsersAndFrndsCount',
  { LoginTrkId, UserID, LogMobileNo },
  { slow: true, overlay: false },
).returns<RowsReply<UserCountsRow>>();

/** A category that a post can be made in. */
export interface ClassifiedCategoryRow {
  /** Category id. */
  ID: number;
  /** Name. */
  CN: string;
  /** Picture address. */
  CIMG: string;
  /** Which form the category's posts are written with. */
  CI: number;
}

export const GetQACategoryMaster = method(
  'GetQACategoryMaster',
  { LoginTrkId, UserID, LogMobileNo },
  { form: 'escaped', slow: true },
).returns<RowsReply<ClassifiedCategoryRow>>();

/** A category that the list of posts can be narrowed to. */
export interface FilterCategoryRow {
  /** Category id. */
  ID: number;
  /** Name. */
  CAN: string;
}

export const GetQADDLCategoryMaster = method(
  'GetQADDLCategoryMaster',
  { LoginTrkId, UserID, LogMobileNo },
  { form: 'escaped', slow: true },
).returns<RowsReply<FilterCategoryRow>>();
