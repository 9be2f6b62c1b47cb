/** The home screen, the first of every day: who one is, what is new, and the ways to everything else. */
import '../screens/MBookmarkLanding.css';
import { ownPicture } from '../connections/self.ts';
import { ZNAlert } from '../core/dialogs.ts';
import { html, show } from '../core/markup.ts';
import { m_arrMsgs } from '../core/messages/common.ts';
import { stored } from '../core/store.ts';
import { ownRecord } from '../core/user.ts';
import { GetNotificationsCount, paintBell } from '../notifications/bell.ts';
import { notifications } from '../notifications/state.ts';
import markup from '../screens/MBookmarkLanding.htm?raw';
import { leaveApp } from '../shell/back.ts';
import { shell } from '../shell/state.ts';
import type { Screen, View } from '../shell/view.ts';

export const home: Screen = { markup, open };

function open(view: View) {
  show(view.find('.greeting'), greeting());
  paintBell();
  showReach(view);
  return { start: AssignConCallBackForBookmarkLanging, back: pressTwiceToLeave, keepsHomePress: true };
}

function AssignConCallBackForBookmarkLanging(): void {
  if (!notifications.m_isGetNotificationsCalled) GetNotificationsCount();
}

function greeting() {
  const hour = new Date().getHours();
  const time = hour < 12 ? 'morning' : hour < 17 ? 'afternoon' : 'evening';
  return html`${ownPicture()}<p>Good ${time}<b>${ownRecord()?.N}</b></p>`;
}

/** Shows the counts that are known; without professionals known through friends they'd only disappoint. */
function showReach(view: View): void {
  const connects = stored.read('TovisConnectCount') ?? '';
  for (const strip of view.root.querySelectorAll<HTMLElement>('.clsdivCRShowHide')) {
    strip.hidden = !(Number.parseInt(connects, 10) > 0);
  }
  view.find('#spnKoviraConnects').textContent = connects;
  view.find('#spnTtlKoviraUsers').textContent = stored.read('KoviraTotalUsersCount');
}

function pressTwiceToLeave(): void {
  if (shell.m_nMinimizetheApp) leaveApp('minimise');
  else ZNAlert(m_arrMsgs.msgClkOnceAgainDvcBck);
  shell.m_nMinimizetheApp = shell.m_nMinimizetheApp ? 0 : 1;
}
