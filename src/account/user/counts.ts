/** Fetches the counts of users and friends, and stores them wherever a screen reads them. */
import { GetUsersAndFrndsCount } from '../../api/classifieds.ts';
import { type CallOptions, callServer } from '../../core/server.ts';
import { latest } from '../../core/signals.ts';
import { stored } from '../../core/store.ts';
import { storeFacts } from '../../core/user.ts';

/** Fires an event named by a count's stored key when a new value has been stored. */
export const countArrivals = new EventTarget();

const nextSignal = latest();
let newest = nextSignal();

/** Of the newest request for the counts of friends: aborted once they are asked for again. */
export const friendsCountSignal = () => newest;

export async function GetPplUsersAndFrndsCountInfo(options?: CallOptions): Promise<void> {
  newest = nextSignal();
  const [counts] =
    (await callServer(GetUsersAndFrndsCount, {}, { ...options, signal: newest }))?.counts ?? [];
  if (!counts) return;
  const { TOVIC, PTU, FC, FAFC } = counts;
  stored.write('TovisConnectCount', String(TOVIC));
  stored.write('KoviraTotalUsersCount', String(PTU));
  stored.write('KoviraFriendsCount', String(FC));
  stored.write('KoviraFandFCount', String(FAFC));
  // The record's second number includes the friends.
  storeFacts({ FC, FAFC: FC + FAFC });
  countArrivals.dispatchEvent(new Event('TovisConnectCount'));
}
