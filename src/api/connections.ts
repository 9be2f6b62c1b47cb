/** The people around a user. */
import { LoginTrkId, LogMobileNo, UserID } from './fields.ts';
import { method } from './method.ts';
import { fact, table, whole } from './replies.ts';

export const GetRecommendersCount = method(
  'GetRecommendersCount',
  { UserID, LoginTrkId, LogMobileNo },
  { overlay: false },
).returns({
  /** One row, with how many people recommend the user. */
  counts: fact(table({ IC: whole }, 'any status')),
});
