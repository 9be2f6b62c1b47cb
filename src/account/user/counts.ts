/** Fetches the counts of users and friends, and stores them for the screens that show them. */
import { GetUsersAndFrndsCount } from '../../api/classifieds.ts';
import { acceptedRows, type CallOptions, callServer } from '../../core/server.ts';
import { stored } from '../../core/store.ts';
import { numberOf } from '../../core/values.ts';

/** Fires an event named by a count's stored key when a new value has been stored. */
export const countArrivals = new EventTarget();

export async function GetPplUsersAndFrndsCountInfo(options?: CallOptions): Promise<void> {
  const reply = await callServer(GetUsersAndFrndsCount, {}, options);
  const [counts] = acceptedRows(reply);
  if (!counts) return;
  stored.write('TovisConnectCount', String(numberOf(counts.TOVIC)));
  stored.write('KoviraTotalUsersCount', String(numberOf(counts.PTU)));
  stored.write('KoviraFriendsCount', String(numberOf(counts.FC)));
  stored.write('KoviraFandFCount', String(numberOf(counts.FAFC)));
  countArrivals.dispatchEvent(new Event('TovisConnectCount'));
}
