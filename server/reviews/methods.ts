/*
 * Serves the rating summary of a professional, the reviews by others, and the saving of reviews
 * and replies. Each reading of reviews goes through `reviewsOf`, which turns stored rows into
 * those the app shows; `ownReview` narrows it to the caller's, both for the summary and to check a
 * save. Ratings can only be given to professionals, and only the one reviewed can reply.
 */
import {
  GetOtherUsrRvwsForPrfsnal,
  GetUserRatingsForProfessional,
  ManageReplyInfo,
  ManageReviewInfo,
  type RatingSummaryRow,
  ReviewAction,
  type ReviewRow,
} from '../../src/api/reviews.ts';
import { isProfessional } from '../account/users.ts';
import { dateTime } from '../dates.ts';
import { byId, phoneOf, profiles } from '../discovery/professionals.ts';
import { type Call, type Handler, handle, refused } from '../method.ts';
import { announceReview } from '../notifications/alwaysOn.ts';

/** The app shows the first page only, so it is a long one. */
const PAGE = 500;

export const methods: Handler[] = [
  handle(GetUserRatingsForProfessional, ({ ProviderId }, call) => {
    const [profile] = profiles(call, byId(ProviderId));
    if (!profile) return refused();
    const own = ownReview(ProviderId, call);
    // A `PVRID` of 0 says that the caller has no review yet. Sent back as `nAutoID` with a new
    // review, 0 names no earlier one.
    const summary: RatingSummaryRow = {
      ProviderID: profile.id,
      ProviderName: profile.name,
      TTL: profile.title,
      ContactNo: phoneOf(profile),
      // Rounded as the rows round it, so that both show the same figure.
      Rating: Number(profile.rating.toFixed(2)),
      ...starCounts(ProviderId, call),
      PVRID: own?.PVRID ?? 0,
    };
    return { ratings: { Table: [summary], Table1: own ? [own] : [] } };
  }),

  handle(GetOtherUsrRvwsForPrfsnal, ({ ProviderId }, call) => {
    if (!isProfessional(call.db, ProviderId)) return refused();
    // The caller's own review comes with the summary; only professionals get all those about themselves.
    const rows = reviewsOf(ProviderId, '(userId <> @userId OR professionalId = @userId)', call);
    // The query fetches up to 501 rows. The extra one only shows that more exist: 501 rows give
    // '1' and 500 reviews, exactly 500 give '0'.
    return { hasMore: rows.length > PAGE ? '1' : '0', reviews: rows.slice(0, PAGE) };
  }),

  handle(ManageReviewInfo, ({ PreferedUserId, nRating, strReview, nAutoID, nActionFlag }, call) => {
    const { db, userId, now } = call;
    if (!isProfessional(db, PreferedUserId)) return refused();
    const namesReview = nActionFlag === ReviewAction.edit || nAutoID > 0;
    const earlier = ownReview(PreferedUserId, call);
    // An edit, or any id above 0, must name the caller's own review of this professional. If that
    // is 12, sending 15 is refused, and so is an edit when there is none.
    if (namesReview && earlier?.PVRID !== nAutoID) return refused();
    // A new review that is sent again, after a lost reply, replaces the first.
    const reviewId = db
      .prepare(
        `INSERT INTO reviews (professionalId, userId, rating, text, createdAt) VALUES (?, ?, ?, ?, ?)
         ON CONFLICT DO UPDATE SET rating = excluded.rating, text = excluded.text, createdAt = excluded.createdAt
         RETURNING id`,
      )
      .pluck()
      .get(PreferedUserId, userId, nRating, strReview, now.getTime()) as number;
    // `earlier` was read before the insert, so only a first review is announced, not an edit or a
    // repeat.
    if (!earlier) announceReview(PreferedUserId, call);
    return { reviewId, error: '0' };
  }),

  handle(ManageReplyInfo, ({ ReviewId, strReply }, { db, userId, now }) => {
    if (!strReply || !isProfessional(db, userId)) return refused();
    // No row changes if the review doesn't exist, is about someone else or was written by the
    // professional, and the reply is then refused.
    const { changes } = db
      .prepare(
        `UPDATE reviews SET reply = ?, repliedAt = ?
         WHERE id = ? AND professionalId = ? AND userId <> professionalId`,
      )
      .run(strReply, now.getTime(), ReviewId, userId);
    return changes ? { error: '0' } : refused();
  }),
];

function starCounts(professionalId: number, { db }: Call) {
  const counts = db
    .prepare('SELECT rating, count(*) FROM reviews WHERE professionalId = ? GROUP BY rating')
    .raw()
    .all(professionalId) as [rating: number, count: number][];
  // Ratings that nobody gave have no group, hence the 0. Reviews with 5, 5 and 3 stars give two
  // for five, one for three and 0 for the rest.
  const of = (stars: number) => counts.find(([rating]) => rating === stars)?.[1] ?? 0;
  return { FiveStars: of(5), FourStars: of(4), ThreeStars: of(3), TwoStars: of(2), OneStar: of(1) };
}

function ownReview(professionalId: number, call: Call): ReviewRow | undefined {
  return reviewsOf(professionalId, 'userId = @userId', call)[0];
}

/**
 * A row as the query returns it, with times in milliseconds. `repliedAt` is null until there is a
 * reply, which the app gets as an empty date.
 */
type StoredReview = Omit<ReviewRow, 'ReviewDate' | 'URD'> & { createdAt: number; repliedAt: number | null };

/** Newest first, and one more than a page holds. */
function reviewsOf(professionalId: number, condition: string, { db, userId, pictureUrl }: Call): ReviewRow[] {
  return db
    .prepare<[object], StoredReview>(
      `SELECT reviews.id AS PVRID, userId AS CustomerID, name AS CustomerName, picture AS IU, rating AS Rating,
         text AS Review, reply AS Reply, reviews.createdAt, repliedAt
       FROM reviews JOIN users ON users.id = userId
       WHERE professionalId = @professionalId AND ${condition}
       ORDER BY reviews.createdAt DESC, reviews.id DESC LIMIT ${PAGE + 1}`,
    )
    .all({ professionalId, userId })
    .map(({ createdAt, repliedAt, ...review }) => ({
      ...review,
      IU: pictureUrl(review.IU),
      ReviewDate: dateTime(createdAt),
      URD: repliedAt === null ? '' : dateTime(repliedAt),
    }));
}
