/** Ratings, reviews and the replies to them. */
import { id, integer, LoginTrkId, LogMobileNo, lines, oneOf, UserID, UserId } from './fields.ts';
import { method } from './method.ts';
import { fact, multiline, number, type Row, rows, string, table, tables, unused, whole } from './replies.ts';

export const LONGEST_REVIEW_OR_REPLY = 350;

const RATING_SUMMARY = {
  ProviderID: number,
  ProviderName: string,
  /** Title. */
  TTL: string,
  ContactNo: string,
  /** The average; 0 without ratings. */
  Rating: number,
  FiveStars: whole,
  FourStars: whole,
  ThreeStars: whole,
  TwoStars: whole,
  OneStar: whole,
  /** The caller's own review, 0 for none. */
  PVRID: number,
};
export type RatingSummaryRow = Row<typeof RATING_SUMMARY>;

const REVIEW = {
  /** Review id. */
  PVRID: number,
  /** The reviewer. */
  CustomerID: number,
  CustomerName: string,
  /** The reviewer's picture, may be empty. */
  IU: string,
  /** 1 to 5. */
  Rating: whole,
  Review: multiline,
  ReviewDate: string,
  /** The professional's reply, empty for none. */
  Reply: multiline,
  /** The reply's date. */
  URD: string,
};
export type ReviewRow = Row<typeof REVIEW>;
export const reviewRows = rows(REVIEW);

export const GetUserRatingsForProfessional = method(
  'GetUserRatingsForProfessional',
  { LoginTrkId, UserID, ProviderId: id, RevAutoID: id, nProfessionType: id, LogMobileNo },
  { slow: true },
).returns({
  unused,
  /** `Table1` holds the caller's own review, if there is one. */
  ratings: fact(tables({ Table: rows(RATING_SUMMARY), Table1: reviewRows })),
});

/** The paging fields as they ask for the first page, the only one that the app shows. */
export const FIRST_PAGE = { nFlag: 2, strRevDate: '', RevAutoID: 0, strOtherParams: '' } as const;

export const GetOtherUsrRvwsForPrfsnal = method('GetOtherUsrRvwsForPrfsnal', {
  LoginTrkId,
  UserID,
  ProviderId: id,
  nFlag: oneOf(FIRST_PAGE.nFlag),
  strRevDate: oneOf(FIRST_PAGE.strRevDate),
  RevAutoID: id,
  nProfessionType: id,
  strOtherParams: oneOf(FIRST_PAGE.strOtherParams),
  LogMobileNo,
}).returns({ hasMore: string, reviews: table(REVIEW) });

export const ReviewAction = { add: 1, edit: 2 } as const;

export const ManageReviewInfo = method(
  'ManageReviewInfo',
  {
    LoginTrkId,
    UserId,
    nProfessionType: id,
    PreferedUserId: id,
    nRating: integer(1, 5),
    strReview: lines(LONGEST_REVIEW_OR_REPLY),
    /** Reviews are never anonymous. */
    nAnmsUsr: oneOf(0),
    /** The review to edit, 0 for a new one. */
    nAutoID: id,
    nActionFlag: oneOf(...Object.values(ReviewAction)),
    LogMobileNo,
  },
  { form: 'escaped' },
).returns({ reviewId: whole, error: string });

export const ManageReplyInfo = method(
  'ManageReplyInfo',
  { LoginTrkId, UserId, ReviewId: id, strReply: lines(LONGEST_REVIEW_OR_REPLY), LogMobileNo },
  { form: 'escaped' },
).returns({ error: string });
