/** Every screen with lists whose rows lack every field. A damaged field reads as a missing one: see replies.test.ts. */
import { readdirSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { account } from '../../src/account/state.ts';
import '../../src/app/index.ts';
import { perform } from '../../src/core/operations.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import type { ReviewContext } from '../../src/discovery/cells.ts';
import { loaderOf, openOver, type PlainPage, showpage } from '../../src/shell/screens.ts';
import { describedMethods } from './describedMethods.ts';
import { type Call, fakeServer } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';
import { testPhone } from './phone.ts';

/** Each list in the reply holds one row, an empty one. */
fakeServer(({ method }: Call) => {
  const slots = describedMethods.find(({ name }) => name === method)?.slots ?? {};
  return Object.entries(slots).map(([name, { read }]) => {
    const lists = ['{"Table":[{}],"Table1":[{}],"Table2":[{}]}', '[{}]'];
    const rowsIn = (text: string) => Object.values(Object(read(text, '1'))).flat();
    return name === 'status' ? '1' : (lists.find((text) => typeof rowsIn(text)[0] === 'object') ?? '');
  });
});

/** How the screens open that need to know what they are about. */
const OPENERS: Record<string, () => unknown> = {
  'MAddClientMbl.htm': () => showpage('MAddClientMbl.htm', []),
  'MAskFriends.htm': () => openOver('MAskFriends.htm', { asksFor: 'review' }),
  'MContacts.htm': () => openOver('MContacts.htm', { selected: [] }),
  'MFriendsResults.htm': () => openOver('MFriendsResults.htm', { friendId: 2 }),
  'MFullDetails.htm': () => perform('GetFullProfessionalDetails', 7),
  'MMsgUrFollowers.htm': () => showpage('MMsgUrFollowers.htm', { recommenders: 1 }),
  'MProfessionalContacts.htm': () => perform('GetMyProfessionalContactDetails'),
  'MProfessionalTypes.htm': () => openOver('MProfessionalTypes.htm', { profession: 7 }),
  'MProfessionalViewers.htm': () => perform('NvgteToProfileViewersScreen'),
  'MProviderReviews.htm': () => perform('GetReviewInfo', 7, {} as ReviewContext, 0, ''),
  'MRequestForService.htm': () => showpage('MRequestForService.htm', { comeFrom: 'menu' }),
  'MSearch.htm': () => showpage('MSearch.htm', { professionId: 7 }),
};

/** The map; the others are panes of screens. */
const isOther = (fragment: string) => fragment === 'MCurrLocation.htm' || !isScreen(fragment);

function isScreen(fragment: string): boolean {
  try {
    return Boolean(loaderOf(fragment));
  } catch {
    return false;
  }
}

const pages = readdirSync('src/screens').filter((file) => file.endsWith('.htm') && !isOther(file));

test.each(pages)('%s draws rows without any field', async (page) => {
  // Some screens fetch their lists after a while.
  vi.useFakeTimers();
  const alert = vi.fn();
  vi.stubGlobal('alert', alert);
  showHostPage();
  runOn(testPhone());
  Object.assign(core, { m_nEnv: Env.Desktop, m_nLoginTrkId: 5, m_strUserId: '1' });
  // The search home would take a user without a name to the name step.
  account.m_isGetUserDetailsCalled = 1;
  const open = OPENERS[page] ?? (() => showpage(page as PlainPage));
  await showpage('MLanding.htm');
  open();
  const screen = await vi.waitUntil(() => document.querySelector(`[data-page="${page}"]`), {
    timeout: 15_000,
  });
  await vi.advanceTimersByTimeAsync(3000);
  expect(screen.isConnected).toBe(true);
  expect(screen.textContent).not.toMatch(/undefined|null|NaN|\[object|Try again/);
  expect(alert.mock.calls).toEqual([]);
  vi.useRealTimers();
});
