/** All Classifieds and Your Posts. */

import { METRES_PER_DEGREE } from '../../../samples/town.ts';
import { Audience, Category, GetAllPostQsAds, GetMyQuestionsOrAds } from '../../../src/api/classifieds.ts';
import type { ReceivedOf } from '../../../src/api/method.ts';
import { dayOf } from '../../dates.ts';
import type { Position } from '../../discovery/professionals.ts';
import { type Call, type Handler, handle } from '../../method.ts';
import { METRES_AWAY } from '../../places/distance.ts';
import { MAY_SEE_POST } from '../audience.ts';
import { CIRCLES, postRows } from './rows.ts';

const PAGE_SIZE = 10;
const MOST_OWN_POSTS = 1000;
const NEARBY_KM = 5;
/** The app only compares the total with the rows that it shows, so counting stops this far beyond them. */
const COUNTED_AHEAD = 100;
/** Fewer posts than this around a place are found faster by their position than by going through all by age. */
const FEW_POSTS = 1000;

const NEARBY_DEGREES = ((NEARBY_KM + 0.001) * 1000) / METRES_PER_DEGREE;
/** The square around the nearby posts, in the form that `postsByPlace` can serve. */
const IN_SQUARE = `latitude BETWEEN @latitude - ${NEARBY_DEGREES} AND @latitude + ${NEARBY_DEGREES}
  AND abs(longitude - @longitude) * cos(radians(@latitude)) <= ${NEARBY_DEGREES}`;
const IS_NEARBY = `${METRES_AWAY} <= ${NEARBY_KM * 1000}`;

/** By the request's `Event`: any, today, past, upcoming. */
const EVENT_DATES = ['', 'fromDate <= @today AND toDate >= @today', 'toDate < @today', 'fromDate > @today'];

type ListRequest = ReceivedOf<typeof GetAllPostQsAds>;

export const listMethods: Handler[] = [
  handle(GetAllPostQsAds, (request, call) => {
    const values = {
      userId: call.userId,
      category: request.CategoryType,
      latitude: request.Latitude,
      longitude: request.Longitude,
      today: dayOf(call.now),
      offset: request.QAID,
    };
    const isRemote = wantsNearby(request) && hasFewPostsAround(values, call);
    const matching = `SELECT id FROM posts ${isRemote ? 'INDEXED BY postsByPlace' : ''}
      WHERE ${conditions(request, isRemote).join(' AND ')}`;
    const total = call.db
      .prepare(`SELECT count(*) FROM (${matching} LIMIT @offset + ${COUNTED_AHEAD})`)
      .pluck()
      .get(values) as number;
    const page = `${matching} ORDER BY id DESC LIMIT ${PAGE_SIZE} OFFSET @offset`;
    return { posts: postRows(call, page, values), radius: NEARBY_KM, total };
  }),

  handle(GetMyQuestionsOrAds, (_request, call) => {
    const own = `SELECT id FROM posts WHERE userId = @userId ORDER BY id DESC LIMIT ${MOST_OWN_POSTS}`;
    return { posts: postRows(call, own) };
  }),
];

/** Without a position the app's header reads "All Areas". */
function wantsNearby({ IsLocation, Latitude, Longitude }: ListRequest): boolean {
  return IsLocation === 1 && (Latitude !== 0 || Longitude !== 0);
}

function hasFewPostsAround(position: Position, { db }: Call): boolean {
  return !db.prepare(`SELECT 1 FROM posts WHERE ${IN_SQUARE} LIMIT 1 OFFSET ${FEW_POSTS}`).get(position);
}

/** Only the filters in use, so that each combination gets a query plan of its own. */
function conditions(request: ListRequest, isRemote: boolean): string[] {
  const { CategoryType, FAndF, Event } = request;
  return [
    CategoryType !== 0 && 'categoryId = @category',
    CategoryType === Category.events && EVENT_DATES[Event],
    wantsNearby(request) && (isRemote ? `${IN_SQUARE} AND ${IS_NEARBY}` : IS_NEARBY),
    (FAndF === Audience.friends || FAndF === Audience.friendsOfFriends) &&
      `posts.userId IN (${CIRCLES[FAndF]})`,
    'posts.userId <> @userId',
    MAY_SEE_POST,
    'id NOT IN (SELECT postId FROM hiddenPosts WHERE userId = @userId)',
  ].filter((condition): condition is string => Boolean(condition));
}
