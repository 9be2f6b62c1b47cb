/** How many professionals the user knows: stored, and refreshed once a day. */
import { GetUserTovisCount, GetUserTovisDirctCount } from '../../api/discovery.ts';
import { isFromEarlierDay } from '../../core/globals.ts';
import { callServer } from '../../core/server.ts';
import { core } from '../../core/state.ts';
import { type StoredKey, stored } from '../../core/store.ts';
import { device } from '../../device/state.ts';
import type { View } from '../../shell/view.ts';

interface Count {
  method: typeof GetUserTovisCount;
  label: string;
  kept: StoredKey;
  /** The server's time when the count was fetched; empty while it isn't known. */
  fetched: StoredKey;
}

const direct: Count = {
  method: GetUserTovisDirctCount,
  label: '#lblToviDirctProsCount',
  kept: 'DirectProfCount',
  fetched: 'NLForProfDate',
};
const throughFriends: Count = {
  method: GetUserTovisCount,
  label: '#lblToviConnectCount',
  kept: 'TovisConnectCount',
  fetched: 'NLForTovisDate',
};
const counts = [direct, throughFriends];

/** A delay that lets the screen's other requests go first. */
const FETCHED_AFTER = 2000;

/** Shows the known counts in their tiles; the others keep their placeholder. */
export function showCounts(view: View): void {
  for (const count of counts) if (stored.read(count.fetched)) showCount(count, view);
}

function showCount({ label, kept }: Count, view: View): void {
  view.find(label).textContent = stored.read(kept) || '0';
}

/** True only for a loaded count of 0, not for a missing one. */
export function isNobodyKnownThroughFriends(): boolean {
  return Boolean(stored.read(throughFriends.fetched)) && stored.read(throughFriends.kept) === '0';
}

/** Fetches counts that are missing or from an earlier day, and both after contacts access was granted. */
export async function NL_ValidateAndGetCountInfo(view: View): Promise<void> {
  const isDue = (fetched: string | null) => !fetched || device.m_nIsCnctsPerm || isFromEarlierDay(fetched);
  const due = counts.filter((count) => isDue(stored.read(count.fetched)));
  device.m_nIsCnctsPerm = 0;
  if (due.length === 0) return;
  await new Promise((passed) => setTimeout(passed, FETCHED_AFTER));
  if (!view.signal.aborted) await Promise.all(due.map((count) => fetchCount(count, view)));
}

/** Stores the count that came with the list of these professionals. */
export function keepThroughFriends(total: string): void {
  keep(throughFriends, total);
}

function keep({ kept, fetched }: Count, total: string | undefined): void {
  stored.write(kept, String(Number.parseInt(total ?? '', 10) || 0));
  stored.write(fetched, core.m_strServerDtTime);
}

async function fetchCount(count: Count, view: View): Promise<void> {
  const reply = await callServer(count.method, {}, { signal: view.signal });
  if (reply?.[0] === '1') {
    keep(count, reply[1]);
    showCount(count, view);
  } else if (!stored.read(count.fetched) && !view.signal.aborted) {
    view.find(count.label).textContent = '–';
  }
}
