/** One post by its id. For a user outside its audience it doesn't exist. */

import {
  DeleteQorAdIDFromList,
  GetFullPostDetailsOnNtfcn,
  GetQorAdResponseDetailed,
  GetShareQAMsg,
  type GivenPostRow,
  type PostReplyRow,
  PostStatus,
  UpdateQorAdFlagFromList,
} from '../../../src/api/classifieds.ts';
import { shownTime } from '../../dates.ts';
import { type Call, type Handler, handle, refused } from '../../method.ts';
import { MAY_SEE_POST } from '../audience.ts';
import { postRows } from './rows.ts';

const MOST_REPLIES = 1000;
const VISIBLE_POST = `FROM posts WHERE id = @postId AND ${MAY_SEE_POST}`;

/**
 * Only these three fields are set, so nothing may read another one from it, despite the cast.
 */
const GONE = {
  ST: PostStatus.gone,
  QAC: 'Post Unavailable',
  QA: 'This post is no longer available.<br>It may have been deleted by the person who posted it.',
} as GivenPostRow;

export const postMethods: Handler[] = [
  handle(GetFullPostDetailsOnNtfcn, ({ QorAdID }, call) => {
    // An id matches at most one row, and an empty result makes the destructuring fall back to
    // GONE. So this method answers with a post where a check through visiblePost would refuse.
    const [post = GONE] = postRows(call, `SELECT id ${VISIBLE_POST}`, { postId: QorAdID });
    return { posts: [post] };
  }),

  handle(GetQorAdResponseDetailed, ({ QorAdID, QandRUserID }, call) => {
    const post = visiblePost(QorAdID, call);
    if (!post) return refused();
    // The reload after a reply names no poster, and is no new view.
    if (QandRUserID !== undefined && post.userId !== call.userId) {
      // Reading one's own post doesn't count either.
      call.db.prepare('UPDATE posts SET views = views + 1 WHERE id = ?').run(QorAdID);
    }
    return { replies: repliesTo(QorAdID, call) };
  }),

  handle(UpdateQorAdFlagFromList, ({ QAID }, call) => {
    if (!visiblePost(QAID, call)) return refused();
    // A second report that collides with a unique key is skipped and still answers success, as the
    // number of rows written isn't looked at.
    call.db
      .prepare('INSERT OR IGNORE INTO postReports (userId, postId, createdAt) VALUES (?, ?, ?)')
      .run(call.userId, QAID, call.now.getTime());
    return { error: '0' };
  }),

  // Succeeds for a post that is gone as well, so that its row can still be removed.
  handle(DeleteQorAdIDFromList, ({ QAID }, { db, userId }) => {
    // The SELECT yields no row for a post that is missing or outside the audience, so nothing is
    // inserted and the request still succeeds.
    const hide = db.prepare(
      `INSERT OR IGNORE INTO hiddenPosts (userId, postId) SELECT @userId, id ${VISIBLE_POST}`,
    );
    hide.run({ userId, postId: QAID });
    return { error: '0' };
  }),

  handle(GetShareQAMsg, ({ QAId }, call) => {
    const post = visiblePost(QAId, call);
    if (!post) return refused();
    call.afterwards(() => call.db.prepare('UPDATE posts SET shares = shares + 1 WHERE id = ?').run(QAId));
    return { text: `${post.title}\nSee this post and more from your neighbourhood on the Kovira app.` };
  }),
];

/**
 * Gives undefined both for a missing post and for one outside the user's audience, so callers
 * can't tell the two apart.
 */
function visiblePost(postId: number, { db, userId }: Call) {
  return db
    .prepare<[object], { userId: number; title: string }>(`SELECT userId, title ${VISIBLE_POST}`)
    .get({ postId, userId });
}

/** The newest ones, in the order in which they were written. */
function repliesTo(postId: number, { db, pictureUrl }: Call): PostReplyRow[] {
  // Descending order is needed for the limit to cut off the oldest: of 1,200 replies the last
  // 1,000 remain, and reversing them puts reply 201 first.
  const newest = db.prepare<[number], Omit<PostReplyRow, 'DT'> & { createdAt: number }>(
    `SELECT postReplies.id AS ID, userId AS UID, name AS N, picture AS IU, ifnull(professionId, 0) AS PT,
       iif(hasOriginal, 2, 0) AS IC, text AS QA, postReplies.createdAt
     FROM postReplies JOIN users ON users.id = userId
     WHERE postId = ? ORDER BY postReplies.id DESC LIMIT ${MOST_REPLIES}`,
  );
  return newest
    .all(postId)
    .reverse()
    .map(({ createdAt, ...reply }) => ({
      ...reply,
      IU: pictureUrl(reply.IU),
      DT: shownTime(createdAt),
    }));
}
