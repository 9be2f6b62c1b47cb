/** Fetches the counts of users and friends, and stores them wherever a screen reads them. */
import { GetUsersAndFrndsCount } from '../../api/classifieds.ts';
import { type CallOptions, callServer } from '../../core/server.ts';
import { stored } from '../../core/store.ts';
import { mergeIntoOwnRecord } from '../../core/user.ts';

/** Fires an event named by a count's stored key when a new value has been stored. */
export const countArrivals = new EventTarget();

export async function GetPplUsersAndFrndsCountInfo(options?: CallOptions): Promise<void> {
  const [counts] = (await callServer(GetUsersAndFrndsCount, {}, options))?.counts ?? [];
  if (!counts) return;
  stored.write('TovisConnectCount', String(counts.TOVIC));
  stored.write('KoviraTotalUsersCount', String(counts.PTU));
  const { FC: friends, FAFC: theirFriends } = counts;
  stored.write('KoviraFriendsCount', String(friends));
  stored.write('KoviraFandFCount', String(theirFriends));
  // The record's second number includes the friends.
  mergeIntoOwnRecord({ FC: friends, FAFC: friends + theirFriends });
  countArrivals.dispatchEvent(new Event('TovisConnectCount'));
}
