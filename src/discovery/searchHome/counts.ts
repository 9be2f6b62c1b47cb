/** How many professionals the user knows: stored, and refreshed once a day. */

import { countArrivals } from '../../account/user/counts.ts';
import {
  GetUserTovisDirctCount as directCount,
  GetUserTovisCount as throughFriendsCount,
} from '../../api/discovery.ts';
import { isFromEarlierDay } from '../../core/globals.ts';
import { type CallOptions, callServer } from '../../core/server.ts';
import { latest } from '../../core/signals.ts';
import { core } from '../../core/state.ts';
import { type StoredKey, stored } from '../../core/store.ts';
import { delay } from '../../core/timing.ts';
import { device } from '../../device/state.ts';
import type { View } from '../../shell/view.ts';

interface Count {
  method: typeof throughFriendsCount;
  label: string;
  kept: StoredKey;
  /** The server's time when the count was fetched; empty while it isn't known. */
  fetched: StoredKey;
  /** Only the newest request counts: an older one may predate a change, such as the phone book's sync. */
  nextSignal(): AbortSignal;
}

const direct: Count = {
  method: directCount,
  label: '#lblToviDirctProsCount',
  kept: 'DirectProfCount',
  fetched: 'NLForProfDate',
  nextSignal: latest(),
};
const throughFriends: Count = {
  method: throughFriendsCount,
  label: '#lblToviConnectCount',
  kept: 'TovisConnectCount',
  fetched: 'NLForTovisDate',
  nextSignal: latest(),
};
const counts = [direct, throughFriends];

/** A delay that lets the screen's other requests go first. */
const FETCHED_AFTER = 2000;
const nextCheck = latest();

/** Calls `redraw` each time the through-friends count arrives, until the signal is aborted. */
export function onThroughFriends(signal: AbortSignal, redraw: () => void): void {
  countArrivals.addEventListener(throughFriends.kept, redraw, { signal });
}

/** Shows the known counts now, and each new one when it arrives. */
export function followCounts(view: View): void {
  for (const count of counts) {
    if (stored.read(count.fetched)) showCount(count, view);
    countArrivals.addEventListener(count.kept, () => showCount(count, view), { signal: view.signal });
  }
}

function showCount({ label, kept }: Count, view: View): void {
  view.find(label).textContent = stored.read(kept) || '0';
}

/** True only for a loaded count of 0, not for a missing one. */
export function isNobodyKnownThroughFriends(): boolean {
  return Boolean(stored.read(throughFriends.fetched)) && stored.read(throughFriends.kept) === '0';
}

/**
 * Fetches counts that are missing or from an earlier day, and both after contacts access was granted. A call that still
 * waits gives way to the next one.
 */
export async function NL_ValidateAndGetCountInfo(view: View): Promise<void> {
  const signal = nextCheck();
  await delay(FETCHED_AFTER);
  if (signal.aborted) return;
  const isDue = (fetched: string | null) => !fetched || device.m_nIsCnctsPerm || isFromEarlierDay(fetched);
  const due = counts.filter((count) => isDue(stored.read(count.fetched)));
  device.m_nIsCnctsPerm = 0;
  // Fetched even if the user has left: the home screen shows the count too.
  await Promise.all(due.map((count) => fillTile(count, view)));
}

async function fillTile(count: Count, view: View): Promise<void> {
  try {
    await fetchCount(count);
  } finally {
    view.find(count.label).textContent ||= '–';
  }
}

/** How many professionals friends recommend. Fetched on any screen: at the start, and after the phone book was sent. */
export function GetUserTovisCount(): Promise<void> {
  return fetchCount(throughFriends);
}

/** Counts the direct connects again after a change. The user did not ask for it, so a failure is not reported. */
export function GetUserTovisDirctCount(): Promise<void> {
  return fetchCount(direct, { failText: null });
}

/** Stores the count that came with the list of these professionals. */
export function keepThroughFriends(total: number): void {
  keep(throughFriends, total);
}

/** Stores the length of the list of direct connects. A request that still runs may have counted them before a change. */
export function keepDirect(length: number): void {
  direct.nextSignal();
  keep(direct, length);
}

function keep({ kept, fetched }: Count, total: number): void {
  stored.write(kept, String(total));
  stored.write(fetched, core.m_strServerDtTime);
  countArrivals.dispatchEvent(new Event(kept));
}

async function fetchCount(count: Count, options?: CallOptions): Promise<void> {
  // The user may have signed out during the delay; a call without a login would reopen the intro.
  if (core.m_nLoginTrkId <= 0) return;
  const reply = await callServer(count.method, {}, { ...options, signal: count.nextSignal() });
  if (reply) keep(count, reply.count);
}
