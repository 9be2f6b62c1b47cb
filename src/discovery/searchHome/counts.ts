/** How many professionals the user knows: kept from one day to the next, and fetched anew once a day. */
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

/** Lets the screen's other requests go first. */
const FETCHED_AFTER = 2000;

/** Writes the counts that are known into their tiles; the others wait. */
export function showCounts(view: View): void {
  for (const count of counts) if (stored.read(count.fetched)) showCount(count, view);
}

function showCount({ label, kept }: Count, view: View): void {
  view.find(label).textContent = stored.read(kept) || '0';
}

/** Whether it is certain that no friend knows a professional. A count that hasn't come yet isn't 0. */
export function isNobodyKnownThroughFriends(): boolean {
  return Boolean(stored.read(throughFriends.fetched)) && stored.read(throughFriends.kept) === '0';
}

/** Fetches what is missing or older than the server's day, and both once the user has just allowed the phone book. */
export async function NL_ValidateAndGetCountInfo(view: View): Promise<void> {
  const isDue = (fetched: string | null) => !fetched || device.m_nIsCnctsPerm || isFromEarlierDay(fetched);
  const due = counts.filter((count) => isDue(stored.read(count.fetched)));
  device.m_nIsCnctsPerm = 0;
  if (due.length === 0) return;
  await new Promise((passed) => setTimeout(passed, FETCHED_AFTER));
  if (!view.signal.aborted) await Promise.all(due.map((count) => fetchCount(count, view)));
}

/** The list of these professionals has come, with their number. */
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
