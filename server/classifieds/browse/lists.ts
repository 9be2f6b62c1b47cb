/** All Classifieds and Your Posts. */
import { Audience, Category, GetAllPostQsAds, GetMyQuestionsOrAds } from '../../../src/api/classifieds.ts';
import type { ReceivedOf } from '../../../src/api/method.ts';
import { type Handler, handle, table } from '../../method.ts';
import { MAY_SEE_POST } from '../audience.ts';
import { CIRCLES, dayOf, postRows } from './rows.ts';

const PAGE_SIZE = 10;
const MOST_OWN_POSTS = 1000;
const NEARBY_KM = 5;
const KM_PER_DEGREE = 111.195;

/** Plain arithmetic: calling `distance` for each post takes several times as long. */
const IS_NEARBY = `(latitude - @latitude) * (latitude - @latitude)
  + (longitude - @longitude) * (longitude - @longitude) * @longitudeWeight <= ${(NEARBY_KM / KM_PER_DEGREE) ** 2}`;

/** By the request's `Event`: any, today, past, upcoming. */
const EVENT_DATES = ['', 'fromDate <= @today AND toDate >= @today', 'toDate < @today', 'fromDate > @today'];

export const listMethods: Handler[] = [
  handle(GetAllPostQsAds, (request, call) => {
    const matching = `FROM posts WHERE ${conditions(request).join(' AND ')}`;
    const values = {
      userId: call.userId,
      category: request.CategoryType,
      latitude: request.Latitude,
      longitude: request.Longitude,
      longitudeWeight: Math.cos((request.Latitude * Math.PI) / 180) ** 2,
      today: dayOf(call.now),
      offset: request.QAID,
    };
    const total = call.db.prepare(`SELECT count(*) ${matching}`).pluck().get(values);
    const page = `SELECT id ${matching} ORDER BY id DESC LIMIT ${PAGE_SIZE} OFFSET @offset`;
    return ['1', table(postRows(call, page, values)), String(NEARBY_KM), String(total)];
  }),

  handle(GetMyQuestionsOrAds, (_request, call) => {
    call.db.prepare('UPDATE posts SET mayBeRetried = 0 WHERE userId = ? AND mayBeRetried').run(call.userId);
    const own = `SELECT id FROM posts WHERE userId = @userId ORDER BY id DESC LIMIT ${MOST_OWN_POSTS}`;
    return ['1', table(postRows(call, own))];
  }),
];

/** Only the filters in use, so that each combination gets a query plan of its own. */
function conditions(request: ReceivedOf<typeof GetAllPostQsAds>): string[] {
  const { CategoryType, FAndF, IsLocation, Latitude, Longitude, Event } = request;
  return [
    CategoryType !== 0 && 'categoryId = @category',
    CategoryType === Category.events && EVENT_DATES[Event],
    // Without a position the app's header reads "All Areas".
    IsLocation === 1 && (Latitude !== 0 || Longitude !== 0) && IS_NEARBY,
    (FAndF === Audience.friends || FAndF === Audience.friendsOfFriends) &&
      `posts.userId IN (${CIRCLES[FAndF]})`,
    'posts.userId <> @userId',
    MAY_SEE_POST,
    'id NOT IN (SELECT postId FROM hiddenPosts WHERE userId = @userId)',
  ].filter((condition): condition is string => Boolean(condition));
}
