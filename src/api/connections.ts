/** The people around a user. */
import { LoginTrkId, LogMobileNo, UserID } from './fields.ts';
import { method, type RowsReply } from './method.ts';

export interface RecommendersCountRow {
  /** How many people recommend the user. */
  IC: number;
}

export const GetRecommendersCount = method(
  'GetRecommendersCount',
  { UserID, LoginTrkId, LogMobileNo },
  { overlay: false },
).returnsTexts<RowsReply<RecommendersCountRow>>();
