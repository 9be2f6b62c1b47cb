import { openFrom, SEARCH_HOME } from '../shell/navigation.ts';
import type { Page } from '../shell/pages.ts';
import { bodyRoute, type Passed, type PlainPage } from '../shell/screens.ts';

const ORIGINS: PlainPage[] = [SEARCH_HOME, 'MFriends.htm', 'MProLanding.htm'];

/** Back leads to the friends or the Professional Corner if the screen was opened there, else to the search home. */
export function openWorkspaceScreen<P extends Page>(page: P, ...args: Passed<P>): Promise<void> {
  const origin = ORIGINS.find((one) => one === bodyRoute()?.page) ?? SEARCH_HOME;
  return openFrom(origin, page, ...args);
}
