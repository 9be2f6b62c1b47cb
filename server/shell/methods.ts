/*
 * Records screen visits and keeps push tokens up to date. Each call writes straight to the tables
 * of this folder and answers with an empty object.
 */
import { ManageScreenNavigationInfo, ManageZorDevIdNew } from '../../src/api/shell.ts';
import { type Handler, handle } from '../method.ts';

export const methods: Handler[] = [
  handle(ManageScreenNavigationInfo, (visit, { db, userId, now }) => {
    // A user id of 0 becomes null, since the foreign key would refuse an id that no user has.
    db.prepare(
      `INSERT INTO visits (userId, page, subPage, userAgent, environment, appVersion, createdAt)
       VALUES (?, ?, ?, ?, ?, ?, ?)`,
    ).run(
      userId || null,
      visit.PageName,
      visit.SubPageName,
      visit.UserAgent,
      visit.DeviceType,
      visit.AppVersion,
      now.getTime(),
    );
    return {};
  }),

  /** A token belongs to the phone's most recent user. */
  handle(ManageZorDevIdNew, (token, { db, userId }) => {
    // Limited to the caller's own row, so naming another user's token deletes nothing.
    db.prepare('DELETE FROM deviceTokens WHERE token = ? AND userId = ?').run(token.OldZorDevID, userId);
    db.prepare('REPLACE INTO deviceTokens (token, userId, deviceId, environment) VALUES (?, ?, ?, ?)').run(
      token.NewZorDevID,
      userId,
      token.MobDevID,
      token.Environment,
    );
    return {};
  }),
];
