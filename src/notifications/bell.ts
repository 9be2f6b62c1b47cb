/** The bell: shows the unread count and opens the inbox. */
import { GetNotificationsCount as Count } from '../api/notifications.ts';
import { whole } from '../api/replies.ts';
import { callServer } from '../core/server.ts';
import { latest } from '../core/signals.ts';
import { phone } from '../core/state.ts';
import { stored } from '../core/store.ts';
import { HOME, openFrom } from '../shell/navigation.ts';
import { bodyRoute, type PlainPage } from '../shell/screens.ts';
import { shell } from '../shell/state.ts';
import { notifications } from './state.ts';

const INBOX = 'MNotifications.htm';
const nextSignal = latest();

/** Fetches the unread count, only while the home screen is visible. */
export async function GetNotificationsCount(): Promise<void> {
  if (shell.m_strCurrPage !== HOME) return;
  notifications.m_isGetNotificationsCalled = 1;
  const reply = await callServer(Count, {}, { signal: nextSignal(), failText: null });
  if (!reply) return;
  stored.write('WxNtfctnCount', String(reply.unread));
  paintBell();
}

/** Ends a running request too, whose count is that of before. */
export function resetUnread(): void {
  nextSignal();
  stored.write('WxNtfctnCount', '0');
}

/** Shows the stored count on the visible screen's bell. */
export function paintBell(): void {
  const count = document.getElementById('spnNotifcnCount');
  if (count) count.textContent = String(whole.read(stored.read('WxNtfctnCount')) || '');
}

/** Opens the inbox from the bell; back leads to the bell's screen. Those screens open without arguments. */
export async function NvgteToNtfcnsScreen(): Promise<void> {
  await fnNotificationNavigation(bodyRoute()?.page as PlainPage | undefined);
}

/** Opens the inbox and resets the unread count. An open inbox reloads, since a tapped push message may be newer. */
export async function fnNotificationNavigation(backTo: PlainPage = HOME): Promise<void> {
  await openFrom(backTo, INBOX, { reload: true });
  if (shell.m_strCurrPage !== INBOX) return;
  phone.device?.push.setBadge(0);
  resetUnread();
}
