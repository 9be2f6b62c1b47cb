import {
  ActivateUser26,
  type BusinessLocationRow,
  GetUserDetails_21,
  InsertUserAddress,
  InsertUserNameAndAddress,
  ManageRegUserInfoNew16,
  ManageUTPUserDetails,
  ResendMode,
  ResendOTPInfo16,
  type UserDetailsRow,
  type UserRecord,
} from '../../src/api/account.ts';
import type { KeywordItem } from '../../src/api/discovery.ts';
import { createLogin } from '../logins.ts';
import { type Call, type Handler, handle, json, refused, table } from '../method.ts';
import { announceJoining, isRegistered } from '../notifications/alwaysOn.ts';
import { professions, saveHomeAddress } from '../places/methods.ts';
import { CODE_REFUSED, isMobileNumber, sendCode, TOO_MANY_CODES } from './codes.ts';
import { saveListing } from './listing.ts';
import { resendChangeCode } from './numberChange.ts';

export const methods: Handler[] = [
  handle(ManageRegUserInfoNew16, ({ Mobile }, call) => {
    if (!isMobileNumber(Mobile)) return refused('1');
    const { db, now } = call;
    db.prepare('INSERT INTO users (mobile, createdAt) VALUES (?, ?) ON CONFLICT DO NOTHING').run(
      Mobile,
      now.getTime(),
    );
    const user = db.prepare<[string], { id: number }>('SELECT id FROM users WHERE mobile = ?').get(Mobile);
    return ['1', '0', String(user?.id), '', String(sendCode(Mobile, call).seconds)];
  }),

  handle(ActivateUser26, ({ UserId, MobileNo, OTP }, call) => {
    const { db, now, codes } = call;
    const outcome = codes.check(MobileNo, OTP, now);
    if (outcome !== 'right') return refused('', CODE_REFUSED[outcome]);
    const isNew = !isRegistered(UserId, call);
    const user = db
      .prepare<[number, string], { id: number; professionId: number | null }>(
        'UPDATE users SET registered = 1 WHERE id = ? AND mobile = ? RETURNING id, professionId',
      )
      .get(UserId, MobileNo);
    if (!user) return refused('', CODE_REFUSED.expired);
    if (isNew) announceJoining(user.id, call);
    return ['1', '', String(createLogin(db, user.id, now)), '', '', String(user.professionId ?? 0)];
  }),

  handle(ResendOTPInfo16, ({ Mode, MobileNo, UserID }, call) => {
    if (Mode === ResendMode.numberChange) return resendChangeCode(call);
    const user = call.db.prepare('SELECT 1 FROM users WHERE id = ? AND mobile = ?').get(UserID, MobileNo);
    if (!user) return refused('', CODE_REFUSED.expired);
    const { sent, seconds } = sendCode(MobileNo, call);
    return sent ? ['1', '', '', String(seconds)] : refused('', TOO_MANY_CODES);
  }),

  handle(GetUserDetails_21, (_request, call) => {
    const all = table(professions(call.db));
    return ['1', '', all, json(userRecord(call)), '', all];
  }),

  handle(InsertUserAddress, (place, call) => (saveHomeAddress(place, call) ? ['1'] : refused())),

  handle(InsertUserNameAndAddress, (request, call) => {
    const name = request.UName.trim();
    if (!name || !saveHomeAddress(request, call)) return refused();
    call.db.prepare('UPDATE users SET name = ? WHERE id = ?').run(name, call.userId);
    return ['1'];
  }),

  /** Sent twice, it still makes one listing. */
  handle(ManageUTPUserDetails, (listing, call) => {
    const name = listing.UserName.trim();
    if (!name || !saveListing(listing, call)) return refused();
    call.db.prepare('UPDATE users SET name = ? WHERE id = ?').run(name, call.userId);
    return ['1', '0'];
  }),
];

function userRecord({ db, userId, pictureUrl }: Call): UserRecord {
  // The id is bound in each subquery: with `users.id`, SQLite computes the view for every user first.
  const user = db
    .prepare<[{ userId: number }], UserDetailsRow>(
      `SELECT name AS N, professionName AS UCN, mobile AS M, email AS E, about AS SD, gender AS G,
         picture AS UIP, iif(hasOriginal, 2, 0) AS IC, ifnull(professionId, 0) AS UT,
         EXISTS (SELECT 1 FROM homeAddresses WHERE userId = @userId) AS ISL,
         (SELECT count(*) FROM visibleFriends WHERE userId = @userId) AS FC,
         (SELECT count(*) FROM visibleFriends WHERE userId = @userId) +
           (SELECT count(*) FROM friendsOfFriends WHERE userId = @userId) AS FAFC
       FROM users WHERE id = @userId`,
    )
    .all({ userId });
  return {
    Table: user.map((row) => ({ ...row, UIP: pictureUrl(row.UIP) })),
    Table1: db
      .prepare<[number], { PID: number; PNAME: string }>(
        `SELECT professions.id AS PID, professions.name AS PNAME
         FROM professions JOIN users ON users.professionId = professions.id WHERE users.id = ?`,
      )
      .all(userId),
    Table2: db
      .prepare<[number], KeywordItem>(
        `SELECT name AS label, professionId AS PID, id AS SID
         FROM keywords JOIN userKeywords ON keywordId = id WHERE userId = ? ORDER BY position`,
      )
      .all(userId),
    Table3: db
      .prepare<[number], BusinessLocationRow>(
        `SELECT id AS ULI, title AS ULT, business AS ULCN, address AS ULA, landmark AS ULL, area AS ULAR,
           city AS ULC, state AS ULS, ifnull(latitude, '') || '' AS ULLA, ifnull(longitude, '') || '' AS ULLO,
           contactNumbers AS ULCON, pincode AS ULP, pickedPlace AS ULCL
         FROM locations WHERE userId = ? AND main = 1`,
      )
      .all(userId),
  };
}
