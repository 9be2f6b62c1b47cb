import {
  DeleteUserNotifications,
  GetNotificationsCount,
  ManageUserNotifications,
} from '../../src/api/notifications.ts';
import { type Handler, handle } from '../method.ts';

export const methods: Handler[] = [
  handle(GetNotificationsCount, (_request, { db, userId }) => {
    const unread = db.prepare('SELECT count(*) FROM notices WHERE userId = ? AND read = 0').pluck();
    return ['1', String(unread.get(userId))];
  }),

  handle(ManageUserNotifications, ({ strNotificationIds }, { db, userId }) => {
    const markRead = db.prepare('UPDATE notices SET read = 1 WHERE id = ? AND userId = ?');
    for (const id of strNotificationIds) markRead.run(id, userId);
    return ['1'];
  }),

  /** A notice that is already gone counts as deleted, so asking again does no harm. */
  handle(DeleteUserNotifications, ({ nID }, { db, userId }) => {
    db.prepare('DELETE FROM notices WHERE id = ? AND userId = ?').run(nID, userId);
    return ['1'];
  }),
];
