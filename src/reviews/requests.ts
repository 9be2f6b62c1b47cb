/** The two requests that fill a review screen. Each gives undefined when there is nothing to draw. */
import {
  FIRST_PAGE,
  GetOtherUsrRvwsForPrfsnal,
  GetUserRatingsForProfessional,
  type RatingSummaryRow,
  type ReviewRow,
} from '../api/reviews.ts';
import { type CallOptions, callServer, recordsIn, rowsIn } from '../core/server.ts';
import { parseJson } from '../core/store.ts';
import { reviews } from './state.ts';

/** The professional whose reviews are asked for. */
export interface Provider {
  ProviderId: number;
  nProfessionType: number;
}

export interface Ratings {
  summary?: RatingSummaryRow;
  /** The user's own review. */
  own?: ReviewRow;
}

export async function GetRatingForPrfsnlDtls(
  provider: Provider,
  options: CallOptions,
): Promise<Ratings | undefined> {
  const request = { ...provider, RevAutoID: reviews.m_nNewAutoId };
  const reply = await callServer(GetUserRatingsForProfessional, request, options);
  const tables = reply?.[0] === '1' ? parseJson(reply[2]) : undefined;
  return tables ? { summary: recordsIn(tables.Table)[0], own: recordsIn(tables.Table1)[0] } : undefined;
}

export async function GetUserReviewsForProvider(
  provider: Provider,
  signal: AbortSignal,
): Promise<ReviewRow[] | undefined> {
  const reply = await callServer(GetOtherUsrRvwsForPrfsnal, { ...provider, ...FIRST_PAGE }, { signal });
  const rows = reply?.[0] === '1' ? rowsIn(reply[2]) : [];
  return rows.length > 0 ? rows : undefined;
}
