import type { Call } from '../method.ts';

/** How many friends the caller has, and how many further people those have as friends. */
export function networkSize({ db, userId }: Call): { friends: number; friendsOfFriends: number } {
  const size = (view: string) =>
    db.prepare(`SELECT count(*) FROM ${view} WHERE userId = ?`).pluck().get(userId) as number;
  return { friends: size('visibleFriends'), friendsOfFriends: size('friendsOfFriends') };
}
