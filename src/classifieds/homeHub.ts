/** The home screen: the bell, and the entries to the search and the classifieds. */
import '../screens/MBookmarkLanding.css';
import { GetPplUsersAndFrndsCountInfo } from '../account/user/counts.ts';
import { ZNAlert } from '../core/dialogs.ts';
import { leaveApp } from '../core/leaving.ts';
import { m_arrMsgs } from '../core/messages/common.ts';
import { stored } from '../core/store.ts';
import { onThroughFriends } from '../discovery/searchHome/counts.ts';
import { GetNotificationsCount, paintBell } from '../notifications/bell.ts';
import { notifications } from '../notifications/state.ts';
import markup from '../screens/MBookmarkLanding.htm?raw';
import { shell } from '../shell/state.ts';
import type { Screen, View } from '../shell/view.ts';

export const home: Screen = { markup, open };

function open(view: View) {
  paintBell();
  showReach(view);
  onThroughFriends(view.signal, () => updateReach(view));
  return { start: AssignConCallBackForBookmarkLanging, back: pressTwiceToLeave, keepsHomePress: true };
}

function AssignConCallBackForBookmarkLanging(): void {
  if (!notifications.m_isGetNotificationsCalled) GetNotificationsCount();
}

/** Shows the stored counts, but only if the user knows professionals through friends. */
function showReach(view: View): void {
  const connects = stored.read('TovisConnectCount') ?? '';
  for (const strip of view.root.querySelectorAll<HTMLElement>('.clsdivCRShowHide')) {
    strip.hidden = !(Number.parseInt(connects, 10) > 0);
  }
  view.find('#spnKoviraConnects').textContent = connects;
  view.find('#spnTtlKoviraUsers').textContent = stored.read('KoviraTotalUsersCount');
}

/** A new user's first count can arrive before the other strip's number was ever fetched. */
async function updateReach(view: View): Promise<void> {
  if (!stored.read('KoviraTotalUsersCount')) await GetPplUsersAndFrndsCountInfo();
  if (!view.signal.aborted) showReach(view);
}

function pressTwiceToLeave(): void {
  if (shell.m_nMinimizetheApp) leaveApp('minimise');
  else ZNAlert(m_arrMsgs.msgClkOnceAgainDvcBck);
  shell.m_nMinimizetheApp = shell.m_nMinimizetheApp ? 0 : 1;
}
