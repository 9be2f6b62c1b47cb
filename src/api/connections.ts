/** The people around a user. */

import { LoginTrkId, LogMobileNo, UserID } from './fields.ts';
import { method } from './method.ts';
import { type Row, table, whole } from './replies.ts';

const RECOMMENDERS_COUNT = {
  /** How many people recommend the user. */
  IC: whole,
};
export type RecommendersCountRow = Row<typeof RECOMMENDERS_COUNT>;

export const GetRecommendersCount = method(
  'GetRecommendersCount',
  { UserID, LoginTrkId, LogMobileNo },
  { overlay: false },
).returns({ counts: table(RECOMMENDERS_COUNT) });
