/** Push messages: where the server sends them, and what they do when they arrive. */
import { ManageZorDevIdNew } from '../api/shell.ts';
import { perform } from '../core/operations.ts';
import { callServer } from '../core/server.ts';
import { core, phone } from '../core/state.ts';
import { stored } from '../core/store.ts';
import type { PushMessage, PushService } from '../platform/phone.ts';
import { CLASSIFIEDS, HOME } from './navigation.ts';
import { showpage } from './screens.ts';
import { shell } from './state.ts';

/** Registers the phone for the user who is signed in. What fails is tried again at the next call, silently. */
export async function callgetstrFCMTokenNo(): Promise<void> {
  const push = phone.device?.push;
  if (!push) return;
  try {
    if (await isAllowed(push)) await ManageZorDevIdForNtfctns(await push.token());
  } catch {
    // Messages are a convenience; the app works without them.
  }
}

/** The permission question on show; a second caller waits for its answer too. */
let question: Promise<boolean> | undefined;

async function isAllowed(push: PushService): Promise<boolean> {
  if (await push.isAllowed()) return true;
  question ??= push.requestPermission().finally(() => {
    question = undefined;
    push.setBadge(0);
  });
  return question;
}

async function ManageZorDevIdForNtfctns(token: string): Promise<void> {
  // Whoever has signed out meanwhile gets no messages.
  if (!token || core.m_nLoginTrkId <= 0) return;
  const reply = await callServer(
    ManageZorDevIdNew,
    {
      UserID: stored.read('WXUID'),
      OldZorDevID: stored.read('WXPushToken') || null,
      NewZorDevID: token,
      MobDevID: stored.read('WXDeviceRegID') ?? '',
      Environment: core.m_nEnvVal,
    },
    { failText: null },
  );
  if (!reply || reply[0] === '0') return;
  stored.write('WXPushToken', token);
  cmn_OnMessageRecieved();
}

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
  if (!tap) perform('GetNotificationsCount');
  else if (isPost) cmn_NavFromNotifactionToPage(String(PostId));
  else openInbox();
}

/** Opens a post from a home screen. Elsewhere the user isn't torn away: the classifieds open on it next time. */
async function cmn_NavFromNotifactionToPage(post: string): Promise<void> {
  shell.m_strNtfPostId = post;
  const isHome = await isOnShow((page) => page === HOME || page === 'MNewLanding.htm');
  perform('GetNotificationsCount');
  if (isHome) await showpage(CLASSIFIEDS);
}

async function openInbox(): Promise<void> {
  await isOnShow((page) => page !== '');
  shell.backTo['MNotifications.htm'] = 'MNewLanding.htm';
  await perform('fnNotificationNavigation');
}

const CHECKS = 19;
const CHECK_EVERY = 100;

/** Waits a moment for a screen that fits. A tap can also start the app, and then the first one takes its time. */
async function isOnShow(fits: (page: string) => boolean): Promise<boolean> {
  for (let checks = 1; !fits(shell.m_strCurrPage); checks += shell.m_strCurrPage ? 1 : 0) {
    if (checks === CHECKS) return false;
    await new Promise((later) => setTimeout(later, CHECK_EVERY));
  }
  return true;
}
