import {
  DeleteUserNotifications,
  GetNotificationDetails,
  GetNotificationsCount,
  ManageUserNotifications,
  NoticeKind,
  type NotificationRow,
  PRODUCT_SENDER,
} from '../../src/api/notifications.ts';
import { dateTime } from '../dates.ts';
import { type Call, type Handler, handle } from '../method.ts';

const LONGEST_LIST = 300;

interface StoredNotice {
  readonly id: number;
  readonly audio: number;
  readonly text: string;
  readonly read: number;
  readonly createdAt: number;
  /** Null for a notice of Kovira itself. */
  readonly sender: string | null;
  readonly picture: string;
}

export const methods: Handler[] = [
  /** Newest first. Unread notices are the last to be cut from a long list, so that each of them is seen once. */
  handle(GetNotificationDetails, (_request, call) => {
    const notices = call.db.prepare<[number], StoredNotice>(
      `SELECT listed.*, users.name AS sender, ifnull(users.picture, '') AS picture
       FROM (SELECT * FROM notices WHERE userId = ? ORDER BY read, createdAt DESC, id DESC LIMIT ${LONGEST_LIST}) AS listed
       LEFT JOIN users ON users.id = senderId ORDER BY listed.createdAt DESC, listed.id DESC`,
    );
    return { notices: notices.all(call.userId).map((notice) => noticeRow(notice, call)) };
  }),

  handle(GetNotificationsCount, (_request, { db, userId }) => {
    const unread = db.prepare<[number], number>('SELECT count(*) FROM notices WHERE userId = ? AND read = 0');
    return { unread: unread.pluck().get(userId) as number };
  }),

  handle(ManageUserNotifications, ({ strNotificationIds }, { db, userId }) => {
    const markRead = db.prepare('UPDATE notices SET read = 1 WHERE id = ? AND userId = ?');
    for (const id of strNotificationIds) markRead.run(id, userId);
    return {};
  }),

  /** A notice that is already gone counts as deleted, so asking again does no harm. */
  handle(DeleteUserNotifications, ({ nID }, { db, userId }) => {
    db.prepare('DELETE FROM notices WHERE id = ? AND userId = ?').run(nID, userId);
    return {};
  }),
];

function noticeRow(notice: StoredNotice, { pictureUrl }: Call): NotificationRow {
  return {
    I: notice.id,
    T: notice.audio ? NoticeKind.audio : NoticeKind.text,
    S: notice.read,
    PN: notice.sender === null ? PRODUCT_SENDER : senderName(notice.sender.trim()),
    MSG: notice.audio ? pictureUrl(notice.text) : notice.text,
    D: dateTime(notice.createdAt),
    IU: pictureUrl(notice.picture),
  };
}

/** The app tells its own notices by the sender's name, so no user may appear under that name. */
function senderName(name: string): string {
  return name && name.toLowerCase() !== PRODUCT_SENDER.toLowerCase() ? name : `${PRODUCT_SENDER} user`;
}
