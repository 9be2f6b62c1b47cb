/** Posts as the app reads them. */

import {
  Audience,
  type GivenPostRow,
  type PostPictureRow,
  PostStatus,
} from '../../../src/api/classifieds.ts';
import { shownDate, shownTime } from '../../dates.ts';
import { type Call, json } from '../../method.ts';

/** The ids of the people whom the user `@userId` knows directly, and through one of those. */
export const CIRCLES = {
  [Audience.friends]: 'SELECT friendId FROM visibleFriends WHERE userId = @userId',
  [Audience.friendsOfFriends]: 'SELECT friendId FROM friendsOfFriends WHERE userId = @userId',
};

const rowsOf = (ids: string) => `
  SELECT posts.id AS ID, posts.userId AS UID, title AS QT, text AS QA, category.name AS QC, shownName AS QAC,
    poster.name AS N, poster.name AS AN, ifnull(professionId, 0) AS PT, city AS C, area AS AREA, state AS STATE,
    ifnull(latitude, '') AS LAT, ifnull(longitude, '') AS LON, address AS ADDR, posts.createdAt,
    iif(repliesDisabled, ${PostStatus.repliesDisabled}, ${PostStatus.open}) AS ST,
    EXISTS (SELECT 1 FROM postReports WHERE userId = @userId AND postId = posts.id) AS S,
    (SELECT count(*) FROM postReplies WHERE postId = posts.id) AS RC, shares AS SHC, views AS VC, audience AS SV,
    CASE
      WHEN posts.userId IN (${CIRCLES[Audience.friends]}) THEN ${Audience.friends}
      WHEN posts.userId IN (${CIRCLES[Audience.friendsOfFriends]}) THEN ${Audience.friendsOfFriends}
      ELSE ${Audience.everyone}
    END AS SFF,
    (SELECT json_group_array(json_object('PB', friend.name, 'PBMN', friend.mobile) ORDER BY friend.name)
      FROM visibleFriends AS knower JOIN users AS friend ON friend.id = knower.userId
      WHERE knower.friendId = posts.userId AND knower.userId IN (${CIRCLES[Audience.friends]})) AS FF,
    (SELECT json_group_array(json_object('ID', id, 'IP', path, 'IC', 2) ORDER BY id)
      FROM postPictures WHERE postId = posts.id) AS I,
    price AS PRICE, unit AS DDLTXT, contact1 AS CNTNO, contact2 AS CNTNO2, contact3 AS CNTNO3,
    fromDate AS DT1, toDate AS DT2, fromTime AS TM1, toTime AS TM2, eventLength AS AD, company AS CPN,
    jobTitle AS JT, qualification AS QAFCN, experience AS EX, salaryFrom AS SALF, salaryTo AS SALT, jobContact AS CNT
  FROM posts
  JOIN users AS poster ON poster.id = posts.userId
  JOIN classifiedCategories AS category ON category.id = categoryId
  WHERE posts.id IN (${ids})
  ORDER BY posts.id DESC`;

/**
 * A row as SQLite gives it: the time is still a number, and COD and DT don't exist until postRows
 * derives them from it.
 */
type Stored = Omit<GivenPostRow, 'COD' | 'DT'> & { createdAt: number };

/** The posts that the query `ids` selects, newest first. It may use `@userId` and its own values. */
export function postRows({ db, userId, pictureUrl }: Call, ids: string, values: object = {}): GivenPostRow[] {
  // userId comes last so that an entry of the same name in `values` can't replace the caller's: {
  // postId: 7 } is bound as { postId: 7, userId }.
  const posts = db.prepare<[object], Stored>(rowsOf(ids)).all({ ...values, userId });
  // createdAt is taken out here so that the raw number isn't sent along with its two shown forms.
  return posts.map(({ createdAt, ...post }) => {
    // A post without pictures has "[]" here, so parsing needs no check for null. The stored paths
    // go through pictureUrl before the list is turned back into text.
    const pictures: PostPictureRow[] = JSON.parse(post.I);
    return {
      ...post,
      LAT: String(post.LAT),
      LON: String(post.LON),
      COD: shownDate(createdAt),
      DT: shownTime(createdAt),
      I: json(pictures.map((picture) => ({ ...picture, IP: pictureUrl(picture.IP) }))),
    };
  });
}
