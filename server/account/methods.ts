/*
 * Answers the requests for sign-in and for a user's own details. Signing in takes two steps: the
 * first makes sure that the number has a row in `users` and sends a code, the second checks the
 * code, marks the row as registered and creates a login. The later handlers work on `call.userId`
 * and save the address or listing before the name, so a refused request leaves the name as it was.
 */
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
import { networkSize } from '../device/network.ts';
import { createLogin } from '../logins.ts';
import { type Call, type Handler, handle, refused } from '../method.ts';
import { announceJoining } from '../notifications/alwaysOn.ts';
import { CARD_LOCATION_COLUMNS, professions, saveHomeAddress } from '../places/methods.ts';
import { keywordItems } from '../professions/keywords.ts';
import { CODE_REFUSED, sendCode, TOO_MANY_CODES } from './codes.ts';
import { saveListing } from './listing.ts';
import { resendChangeCode } from './numberChange.ts';
import { isMobileNumber, isRegistered } from './users.ts';

export const methods: Handler[] = [
  handle(ManageRegUserInfoNew16, ({ Mobile }, call) => {
    if (!isMobileNumber(Mobile)) return refused({ error: '1' });
    const { db, now } = call;
    // A known number keeps its row and id. The id is read separately because an insert that hits
    // the conflict would return no row.
    db.prepare('INSERT INTO users (mobile, createdAt) VALUES (?, ?) ON CONFLICT DO NOTHING').run(
      Mobile,
      now.getTime(),
    );
    const user = db.prepare<[string], { id: number }>('SELECT id FROM users WHERE mobile = ?').get(Mobile);
    // Over the limit no new code goes out, and `life` is what remains of the last one, such as 20
    // seconds. The resend below refuses in that case.
    return { error: '0', user: String(user?.id), life: sendCode(Mobile, call).seconds };
  }),

  handle(ActivateUser26, ({ UserId, MobileNo, OTP }, call) => {
    const { db, now, codes } = call;
    // A right code is used up here, even if the update below then finds no row.
    const outcome = codes.check(MobileNo, OTP, now);
    if (outcome !== 'right') return refused({ login: CODE_REFUSED[outcome] });
    // Has to be read before the update, which sets `registered` and would make every user look
    // old.
    const isNew = !isRegistered(db, UserId);
    const user = db
      .prepare<[number, string], { id: number; professionId: number | null }>(
        'UPDATE users SET registered = 1 WHERE id = ? AND mobile = ? RETURNING id, professionId',
      )
      .get(UserId, MobileNo);
    // The code proves only the number, so the id must belong to that same row.
    if (!user) return refused({ login: CODE_REFUSED.expired });
    if (isNew) announceJoining(user.id, call);
    return { login: String(createLogin(db, user.id, now)), profession: user.professionId ?? 0 };
  }),

  handle(ResendOTPInfo16, ({ Mode, MobileNo, UserID }, call) => {
    // The number then comes from the caller's pending change, not from the request.
    if (Mode === ResendMode.numberChange) return resendChangeCode(call);
    const user = call.db.prepare('SELECT 1 FROM users WHERE id = ? AND mobile = ?').get(UserID, MobileNo);
    if (!user) return refused({ reason: CODE_REFUSED.expired });
    const { sent, seconds } = sendCode(MobileNo, call);
    return sent ? { life: seconds } : refused({ reason: TOO_MANY_CODES });
  }),

  handle(GetUserDetails_21, (_request, call) => {
    const all = professions(call.db);
    return { professions: all, record: userRecord(call), searchProfessions: all };
  }),

  handle(InsertUserAddress, (place, call) => (saveHomeAddress(place, call) ? {} : refused())),

  handle(InsertUserNameAndAddress, (request, call) => {
    const name = request.UName.trim();
    // The order matters: a blank name is refused before the address is saved.
    if (!name || !saveHomeAddress(request, call)) return refused();
    call.db.prepare('UPDATE users SET name = ? WHERE id = ?').run(name, call.userId);
    return {};
  }),

  /** Sent twice, it still makes one listing. */
  handle(ManageUTPUserDetails, (listing, call) => {
    const name = listing.UserName.trim();
    if (!name || !saveListing(listing, call)) return refused();
    call.db.prepare('UPDATE users SET name = ? WHERE id = ?').run(name, call.userId);
    return { error: '0' };
  }),
];

/**
 * Each table is a list, so a missing row gives an empty one: for a plain user the join in `Table1`
 * finds nothing. `FAFC` includes the direct friends: 3 friends and 10 friends of friends make 13.
 */
function userRecord(call: Call): UserRecord {
  const { db, userId, pictureUrl } = call;
  const user = db
    .prepare<[number], Omit<UserDetailsRow, 'FC' | 'FAFC'>>(
      `SELECT name AS N, professionName AS UCN, mobile AS M, email AS E, about AS SD, gender AS G,
         picture AS UIP, iif(hasOriginal, 2, 0) AS IC, ifnull(professionId, 0) AS UT,
         EXISTS (SELECT 1 FROM homeAddresses WHERE userId = users.id) AS ISL
       FROM users WHERE id = ?`,
    )
    .all(userId);
  const { friends, friendsOfFriends } = networkSize(call);
  return {
    Table: user.map((row) => ({
      ...row,
      UIP: pictureUrl(row.UIP),
      FC: friends,
      FAFC: friends + friendsOfFriends,
    })),
    Table1: db
      .prepare<[number], { PID: number; PNAME: string }>(
        `SELECT professions.id AS PID, professions.name AS PNAME
         FROM professions JOIN users ON users.professionId = professions.id WHERE users.id = ?`,
      )
      .all(userId),
    Table2: keywordItems(db, 'JOIN userKeywords ON keywordId = id WHERE userId = @userId ORDER BY position', {
      userId,
    }),
    Table3: db
      .prepare<[number], BusinessLocationRow>(
        `SELECT ${CARD_LOCATION_COLUMNS}, pincode AS ULP, pickedPlace AS ULCL
         FROM locations WHERE userId = ? AND main = 1`,
      )
      .all(userId),
  };
}
