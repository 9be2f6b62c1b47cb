/** The inbox: its unread count, reading and deleting. */
import { method } from './method.ts';

export const GetNotificationsCount = method<object, readonly [status: string, unread?: string]>(
  'GetNotificationsCount',
  ['UserId', 'LoginTrkId', 'LogMobileNo'],
  { slow: true, overlay: false },
);

export interface NotificationsReadRequest {
  /** The registered number, trimmed; `LogMobileNo` is sent trimmed too. */
  Mobile: string;
  /** 1: read. */
  nNotificationStatus: 1;
  /** Notification ids, each followed by a comma. */
  strNotificationIds: string;
}

export const ManageUserNotifications = method<
  NotificationsReadRequest,
  readonly [status: string, session?: string]
>(
  'ManageUserNotifications',
  ['LoginTrkId', 'UserId', 'Mobile', 'nNotificationStatus', 'strNotificationIds', 'LogMobileNo'],
  { slow: true },
);

export const DeleteUserNotifications = method<
  { /** Notification id. */ nID: number },
  readonly [status: string, session?: string]
>('DeleteUserNotifications', ['LoginTrkId', 'UserId', 'nID', 'LogMobileNo']);
