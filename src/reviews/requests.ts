/** The two requests that fill a review screen. Each gives undefined if its reply didn't come. */
import {
  FIRST_PAGE,
  GetOtherUsrRvwsForPrfsnal,
  GetUserRatingsForProfessional,
  type RatingSummaryRow,
  type ReviewRow,
} from '../api/reviews.ts';
import { type CallOptions, callServer } from '../core/server.ts';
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
  return reply ? { summary: reply.ratings.Table[0], own: reply.ratings.Table1[0] } : undefined;
}

export async function GetUserReviewsForProvider(
  provider: Provider,
  signal: AbortSignal,
): Promise<ReviewRow[] | undefined> {
  const request = { ...provider, ...FIRST_PAGE };
  return (await callServer(GetOtherUsrRvwsForPrfsnal, request, { signal }))?.reviews;
}
