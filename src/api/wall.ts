/** The wall, on which professionals post. */
import { flag, id, LoginTrkId, LogMobileNo, lines, oneOf, text, UserID, UserId } from './fields.ts';
import { method, type RowsReply } from './method.ts';
import { string } from './replies.ts';

export interface WallPostRow {
  ID: number;
  /** The title, which leads to the author's profile. */
  DN: string;
  /** The author's user id. */
  U: number;
  /** The author's name. */
  UN: string;
  /** The URL of the author's picture. */
  IU: string;
  /** 2 when that picture also exists in full size. */
  IC: number;
  /** The URL of the post's picture; empty for none. */
  IM: string;
  /** The text, with "<br>" for each line break. */
  N: string;
  /** The date, ready to be shown. */
  UD: string;
}

export const GetUserBlogInfoNew = method('GetUserBlogInfoNew', {
  /** One post, or 0 for the list. */
  nId: id,
  UserId,
  nType: oneOf(0),
  LoginTrkId,
  LogMobileNo,
}).returnsTexts<RowsReply<WallPostRow>>();

/** Deleted when the reply is "1", "0". */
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
).returnsTexts<readonly [status: string, error?: string, picturePath?: string]>();
