/** The inbox: its unread count, reading and deleting. */
import { id, LoginTrkId, LogMobileNo, oneOf, separated, text, UserId } from './fields.ts';
import { method, type StatusReply } from './method.ts';

export const GetNotificationsCount = method(
  'GetNotificationsCount',
  { UserId, LoginTrkId, LogMobileNo },
  { slow: true, overlay: false },
).returns<readonly [status: string, unread?: string]>();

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
  { slow: true },
).returns<StatusReply>();

export const DeleteUserNotifications = method('DeleteUserNotifications', {
  LoginTrkId,
  UserId,
  nID: id,
  LogMobileNo,
}).returns<StatusReply>();
