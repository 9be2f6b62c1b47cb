/** Fetches the counts of users and friends, and stores them wherever a screen reads them. */
import { GetUsersAndFrndsCount } from '../../api/classifieds.ts';
import { acceptedRows, type CallOptions, callServer } from '../../core/server.ts';
import { stored } from '../../core/store.ts';
import { mergeIntoOwnRecord } from '../../core/user.ts';
import { numberOf } from '../../core/values.ts';

/** Fires an event named by a count's stored key when a new value has been stored. */
export const countArrivals = new EventTarget();

export async function GetPplUsersAndFrndsCountInfo(options?: CallOptions): Promise<void> {
  const reply = await callServer(GetUsersAndFrndsCount, {}, options);
  const [counts] = acceptedRows(reply);
  if (!counts) return;
  stored.write('TovisConnectCount', String(numberOf(counts.TOVIC)));
  stored.write('KoviraTotalUsersCount', String(numberOf(counts.PTU)));
  const [friends, theirFriends] = [numberOf(counts.FC), numberOf(counts.FAFC)];
  stored.write('KoviraFriendsCount', String(friends));
  stored.write('KoviraFandFCount', String(theirFriends));
  // The record's second number includes the friends.
  mergeIntoOwnRecord({ FC: friends, FAFC: friends + theirFriends });
  countArrivals.dispatchEvent(new Event('TovisConnectCount'));
}
