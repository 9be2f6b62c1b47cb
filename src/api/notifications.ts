/** The inbox: its notices and unread count, reading and deleting. */
import { id, LoginTrkId, LogMobileNo, oneOf, separated, text, UserId } from './fields.ts';
import { isNotRefused, method } from './method.ts';
import { fact, number, numberOr, type Row, string, table, whole } from './replies.ts';

export const NoticeKind = { text: 1, audio: 2 } as const;

/** The sender of the app's own notices. */
export const PRODUCT_SENDER = 'Kovira';

const NOTICE = {
  /** Notice id. */
  I: whole,
  /** A `NoticeKind`. */
  T: number,
  /** 0: unread. */
  S: numberOr(1),
  /** The sender's name. */
  PN: string,
  /** The text as markup, or the address of the recording. */
  MSG: string,
  /** When it was sent. */
  D: string,
  /** The sender's picture, may be empty. */
  IU: string,
};
export type NotificationRow = Row<typeof NOTICE>;

export const GetNotificationDetails = method('GetNotificationDetails', {
  UserId,
  LoginTrkId,
  LogMobileNo,
}).returns({ notices: table(NOTICE) });

export const GetNotificationsCount = method(
  'GetNotificationsCount',
  { UserId, LoginTrkId, LogMobileNo },
  { slow: true, overlay: false },
).returns({ unread: fact(whole) });

export const ManageUserNotifications = method(
  'ManageUserNotifications',
  {
    LoginTrkId,
    UserId,
    /** The registered number, trimmed; `LogMobileNo` is sent trimmed too. */
    Mobile: text(20),
    /** 1: read. */
    nNotificationStatus: oneOf(1),
    /** Notification ids, each followed by a comma. */
    strNotificationIds: separated(',', id, 10_000),
    LogMobileNo,
  },
  { slow: true, overlay: false },
).returns();

export const DeleteUserNotifications = method('DeleteUserNotifications', {
  LoginTrkId,
  UserId,
  nID: id,
  LogMobileNo,
}).returns({}, isNotRefused);
