/** The people around a user. */
import { type DataSet, type Json, method } from './method.ts';

export interface RecommendersCountRow {
  /** How many people recommend the user. */
  IC: number;
}

export const GetRecommendersCount = method<
  object,
  readonly [status: string, rows?: Json<DataSet<RecommendersCountRow>>]
>('GetRecommendersCount', ['UserID', 'LoginTrkId', 'LogMobileNo'], { overlay: false });
