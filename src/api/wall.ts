/** The wall, on which professionals post. */
import { flag, id, LoginTrkId, LogMobileNo, lines, oneOf, text, UserID, UserId } from './fields.ts';
import { method } from './method.ts';
import { multiline, type Row, string, table, unused, whole } from './replies.ts';

const POST = {
  ID: whole,
  /** The title, which leads to the author's profile. */
  DN: string,
  /** The author's user id. */
  U: whole,
  /** The author's name. */
  UN: string,
  /** The URL of the author's picture. */
  IU: string,
  /** 2 when that picture also exists in full size. */
  IC: whole,
  /** The URL of the post's picture; empty for none. */
  IM: string,
  /** The text. */
  N: multiline,
  /** The date, ready to be shown. */
  UD: string,
};
export type WallPostRow = Row<typeof POST>;

export const GetUserBlogInfoNew = method('GetUserBlogInfoNew', {
  /** One post, or 0 for the list. */
  nId: id,
  UserId,
  nType: oneOf(0),
  LoginTrkId,
  LogMobileNo,
}).returns({ posts: table(POST, 'any status') });

export const DeleteUserBlogInfo = method('DeleteUserBlogInfo', {
  UserID,
  LoginTrkId,
  nAutoID: id,
  LogMobileNo,
}).returns({ error: string });

/** Always creates a post. */
export const ManageUserBlogInfo = method(
  'ManageUserBlogInfo',
  {
    LoginTrkId,
    UserId,
    strBlogTitle: oneOf(''),
    nWithImage: flag,
    nCategoryID: oneOf(0),
    /** With its dot; empty without a picture. */
    ImgExt: text(10),
    Notes: lines(8000),
    LogMobileNo,
  },
  { form: 'escaped' },
).returns({ unused, picturePath: string });
