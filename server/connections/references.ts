/** The professionals whom a user's friends recommend, by profession. */
import { Listing } from '../../src/api/discovery.ts';
import {
  type ContactProCountRow,
  GetUserCntctsProCount,
  GetUserCntsPrfrdPros,
} from '../../src/api/references.ts';
import { ofProfession, phoneOf, profiles } from '../discovery/professionals.ts';
import { type Handler, handle, refused } from '../method.ts';
import { recommendedByFriend } from './friends.ts';

/**
 * Applied after the sort, so a longer result loses its smallest counts first.
 */
const MOST_ROWS = 2000;

export const references: Handler[] = [
  handle(GetUserCntctsProCount, (_request, { db, userId, pictureUrl }) => {
    // Gives one row per friend and profession, not per friend: someone who recommends two dentists
    // and one tailor yields two rows, with C as 2 and 1. The caller is left out as a professional,
    // even when friends recommend them.
    const rows = db.prepare<[{ userId: number }], ContactProCountRow>(
      `SELECT friend.id AS I, friend.name AS N, count(*) AS C, professional.professionId AS T,
         friend.mobile AS CN, friend.picture AS IU
       FROM visibleFriends JOIN users AS friend ON friend.id = friendId
       JOIN connections ON connections.userId = friendId AND recommended = 1
       JOIN users AS professional ON professional.id = professionalId
       WHERE visibleFriends.userId = @userId AND professional.id <> @userId AND T IS NOT NULL
       GROUP BY I, T ORDER BY C DESC, N COLLATE NOCASE LIMIT ${MOST_ROWS}`,
    );
    return { contacts: rows.all({ userId }).map((row) => ({ ...row, IU: pictureUrl(row.IU) })) };
  }),

  handle(GetUserCntsPrfrdPros, ({ UCUserId, ProfessionType }, call) => {
    // The profession filter below wraps this selection, so it can only narrow what the friend
    // recommends.
    const recommended = recommendedByFriend(UCUserId, call);
    if (!recommended) return refused();
    // The profiles are read for the caller, not for the friend: the order and the private mobile
    // number follow from the caller's own connections and phone book.
    const professionals = profiles(call, ofProfession(ProfessionType, recommended)).map((profile) => ({
      PUI: profile.id,
      PUN: profile.name,
      PT: profile.professionId,
      PCON: phoneOf(profile),
      SD: profile.about,
      IU: call.pictureUrl(profile.picture),
      TT: profile.registered ? Listing.registered : Listing.listedOnly,
    }));
    return { professionals };
  }),
];
