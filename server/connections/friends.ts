/** A user's friends, and the professionals whom each recommends. */
import {
  FriendAction,
  type FriendRow,
  type FriendVisibilityRow,
  GetFriendsDetails,
  GetUserFriendsList,
  GetUserFriendsResults,
  ManageUserFrnds,
} from '../../src/api/friends.ts';
import { professionalRow } from '../discovery/methods.ts';
import { profiles, type Selection } from '../discovery/professionals.ts';
import { type Call, type Handler, handle, refused } from '../method.ts';

/** One query for a friend's count and list. Like the search through friends, it leaves out the caller. */
const recommendedBy = (friend: string) => `
  SELECT professional.id FROM connections JOIN users AS professional ON professional.id = professionalId
  WHERE connections.userId = ${friend} AND recommended = 1
    AND professional.id <> @userId AND professional.professionId IS NOT NULL`;

/** Whom this user recommends; undefined unless they are a visible friend of the caller. */
export function recommendedByFriend(friend: number, { db, userId }: Call): Selection | undefined {
  // A hidden friend is treated like a stranger here, so hiding someone also closes their list of
  // recommendations.
  const isFriend = db
    .prepare('SELECT 1 FROM visibleFriends WHERE userId = ? AND friendId = ?')
    .get(userId, friend);
  return isFriend ? { ids: recommendedBy('@friend'), values: { friend } } : undefined;
}

export const friends: Handler[] = [
  handle(GetFriendsDetails, (_request, { db, userId, pictureUrl }) => {
    // `C = 0` is 0 or 1, so friends who recommend somebody come first. Within both groups the name
    // decides, not the count.
    const rows = db
      .prepare<[{ userId: number }], FriendRow>(
        `SELECT id AS I, name AS N, picture AS IR, iif(hasOriginal, 2, 0) AS IC,
           (SELECT count(*) FROM (${recommendedBy('friendId')})) AS C
         FROM visibleFriends JOIN users ON id = friendId WHERE userId = @userId
         ORDER BY C = 0, name COLLATE NOCASE`,
      )
      .all({ userId });
    return { friends: rows.map((row) => ({ ...row, IR: pictureUrl(row.IR) })), total: rows.length };
  }),

  handle(GetUserFriendsResults, ({ FrndUserId, Latitude, Longitude }, call) => {
    const recommended = recommendedByFriend(FrndUserId, call);
    if (!recommended) return refused();
    // Coordinates of 0 and 0 mean that no position was sent; then no distance is asked for.
    const from = Latitude || Longitude ? { latitude: Latitude, longitude: Longitude } : undefined;
    const listed = profiles(call, recommended, from);
    // A distance of 1234 metres is shown as "1.2 km", an unknown one as an empty text.
    const professionals = listed.map((profile) => ({
      ...professionalRow(profile, call),
      LD: profile.metres === null ? '' : `${(profile.metres / 1000).toFixed(1)} km`,
    }));
    // The total is read off the first profile, so an empty list has none and answers 0.
    return { professionals, total: listed[0]?.total ?? 0 };
  }),

  handle(GetUserFriendsList, (_request, { db, userId, pictureUrl }) => {
    // Reads `friends`, not `visibleFriends`: hidden ones must appear here with their flag, or the
    // user couldn't show them again.
    const rows = db.prepare<[number], FriendVisibilityRow>(
      `SELECT name AS FN, id AS FUID, picture AS IU, iif(hasOriginal, 2, 0) AS IC, hidden AS H
       FROM friends JOIN users ON id = friendId WHERE userId = ? ORDER BY name COLLATE NOCASE`,
    );
    return { friends: rows.all(userId).map((row) => ({ ...row, IU: pictureUrl(row.IU) })) };
  }),

  handle(ManageUserFrnds, ({ FUserId, Action }, { db, userId }) => {
    // The flag belongs to the caller's phone book entry, which is found through the friend's
    // number. For an unknown or unregistered user the inner query gives null, no row matches and
    // the call is refused. Every action other than hiding clears the flag.
    const { changes } = db
      .prepare(
        `UPDATE contacts SET hidden = ?
         WHERE userId = ? AND mobile = (SELECT mobile FROM users WHERE id = ? AND registered = 1)`,
      )
      .run(Action === FriendAction.hide ? 1 : 0, userId, FUserId);
    return changes > 0 ? { error: '0' } : refused();
  }),
];
