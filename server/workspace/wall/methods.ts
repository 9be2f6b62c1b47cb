/*
 * Lists, deletes and adds posts on the wall. Both ways of reading, one post by its id or the
 * current list, go through the same query, which differs only in the SQL that selects the ids.
 * Anybody may read; posting takes a professional, and deleting takes the post's own author.
 */
import { withLineFeeds } from '../../../src/api/replies.ts';
import { WallPictureUpload } from '../../../src/api/uploads.ts';
import {
  DeleteUserBlogInfo,
  GetUserBlogInfoNew,
  ManageUserBlogInfo,
  type WallPostRow,
} from '../../../src/api/wall.ts';
import { isProfessional } from '../../account/users.ts';
import { insert } from '../../database.ts';
import { shownDate } from '../../dates.ts';
import { type Call, type Handler, handle, refused } from '../../method.ts';
import { reservePath } from '../../uploads/files.ts';

/**
 * Used for each half of the list, so a reply holds up to 200 posts when none of the caller's own
 * are among the newest.
 */
export const MOST_POSTS = 100;

/** The newest posts, and the caller's own newest, which would otherwise slip out of reach of Delete. */
const LISTED = `
  SELECT id FROM (SELECT id FROM wallPosts ORDER BY id DESC LIMIT ${MOST_POSTS}) UNION
  SELECT id FROM (SELECT id FROM wallPosts WHERE userId = ? ORDER BY id DESC LIMIT ${MOST_POSTS})`;

export const methods: Handler[] = [
  handle(GetUserBlogInfoNew, ({ nId }, call) => ({
    posts: nId ? posts('?', nId, call) : posts(LISTED, call.userId, call),
  })),

  handle(DeleteUserBlogInfo, ({ nAutoID }, { db, userId }) => {
    const remove = db.prepare('DELETE FROM wallPosts WHERE id = ? AND userId = ?');
    // No change means that the post is gone or somebody else's.
    return remove.run(nAutoID, userId).changes > 0 ? { error: '0' } : refused();
  }),

  handle(ManageUserBlogInfo, ({ Notes, nWithImage, ImgExt }, call) => {
    const { db, userId, now } = call;
    // Notes of nothing but line breaks are refused as well. The text is stored as it came, not
    // trimmed.
    if (!withLineFeeds(Notes).trim() || !isProfessional(db, userId)) return refused();
    const id = insert(db, 'wallPosts', { userId, text: Notes, createdAt: now.getTime() });
    // The reservation names the cell by its row, so the post is inserted first and has no picture
    // until then.
    const cell = { table: 'wallPosts', column: 'picture', id };
    return { picturePath: nWithImage ? reservePath(call, WallPictureUpload, cell, ImgExt) : '' };
  }),
];

/** `ids` is SQL with one parameter. Posts have no title of their own, so the author and profession stand in. */
function posts(ids: string, parameter: number, { db, pictureUrl }: Call): WallPostRow[] {
  // The ids are written into the SQL, so they have to come from this code; only the parameter is
  // bound. DN is 'Mary Thomas, Tailor' for a tailor of that name, and the name alone without a
  // profession.
  return db
    .prepare<[number], Omit<WallPostRow, 'UD'> & { createdAt: number }>(
      `SELECT post.id AS ID, name || iif(professionName = '', '', ', ' || professionName) AS DN, userId AS U,
         name AS UN, users.picture AS IU, 2 * hasOriginal AS IC, post.picture AS IM, text AS N, post.createdAt
       FROM wallPosts AS post JOIN users ON users.id = userId WHERE post.id IN (${ids}) ORDER BY post.id DESC`,
    )
    .all(parameter)
    .map(({ createdAt, ...row }) => ({
      ...row,
      IU: pictureUrl(row.IU),
      IM: pictureUrl(row.IM),
      UD: shownDate(createdAt),
    }));
}
