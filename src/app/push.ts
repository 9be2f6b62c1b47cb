/** What push messages do when they arrive. */

import { core, phone } from '../core/state.ts';
import { delay } from '../core/timing.ts';
import { fnNotificationNavigation, GetNotificationsCount } from '../notifications/bell.ts';
import type { PushMessage, PushService } from '../platform/phone.ts';
import { CLASSIFIEDS, HOME, SEARCH_HOME } from '../shell/navigation.ts';
import { showpage } from '../shell/screens.ts';
import { shell } from '../shell/state.ts';

let isListening = false;

/** Listens for messages, once in a run: each is handled once. */
export function cmn_OnMessageRecieved(): void {
  const push = phone.device?.push;
  if (!push || isListening) return;
  isListening = true;
  push.onMessage((message) => {
    raiseBadge(push);
    handle(message);
  });
}

/** The second message shows on the app's icon. */
async function raiseBadge(push: PushService): Promise<void> {
  if ((await push.badge().catch(() => 0)) === 1) push.setBadge(2);
}

function handle({ PostId, messageType, tap }: PushMessage): void {
  const isPost = Number.parseInt(String(PostId), 10) > 0;
  if (!isPost && messageType !== 'notification') return;
  if (!tap) GetNotificationsCount();
  else if (isPost) cmn_NavFromNotifactionToPage(String(PostId));
  else openInbox();
}

/** Opens a post from a home screen. Elsewhere the user isn't interrupted: the classifieds open on it next time. */
async function cmn_NavFromNotifactionToPage(post: string): Promise<void> {
  shell.m_strNtfPostId = post;
  const isHome = await waitForScreen((page) => page === HOME || page === SEARCH_HOME);
  GetNotificationsCount();
  if (isHome) await showpage(CLASSIFIEDS);
}

async function openInbox(): Promise<void> {
  await waitForScreen((page) => page !== '');
  // Without a login the inbox would lead to the intro, out of the middle of a sign-in.
  if (core.m_nLoginTrkId > 0) await fnNotificationNavigation(SEARCH_HOME);
}

const CHECKS = 19;
const CHECK_EVERY = 100;

/** Waits a moment for a screen that fits. A tap can also start the app, and then the first one takes its time. */
async function waitForScreen(fits: (page: string) => boolean): Promise<boolean> {
  for (let checks = 1; !fits(shell.m_strCurrPage); checks += shell.m_strCurrPage ? 1 : 0) {
    if (checks === CHECKS) return false;
    await delay(CHECK_EVERY);
  }
  return true;
}
