/** The inbox, with the notification preferences as its second tab. */
import { m_arrNtfcnRsltsMsgs } from '../../core/messages/notifications.ts';
import markup from '../../screens/MNotifications.htm?raw';
import { Panes } from '../../shell/panes.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { preferencesPane } from '../preferences/preferences.ts';
import { leaveInbox, noticeList } from './noticeList.ts';

/** With `reload`, it opens anew even if it is visible already. */
export const inbox: Screen<{ reload: true } | undefined> = { markup, open };

function open(view: View): Behaviour {
  const tabs = new Panes(view, ['messages', 'settings']);
  const notices = noticeList(view, tabs, { empty: m_arrNtfcnRsltsMsgs.MsgNoNtfcnForUser, showsLogo: true });

  function showMessages(): Promise<void> {
    if (tabs.current !== 'messages') {
      tabs.show('messages');
      ManageScreenNavigations(view.page);
    }
    return notices.load();
  }

  /** Opens the tab with the notification preferences. */
  function LoadSystemNotificationsScreen(): void {
    if (tabs.current === 'settings') return;
    notices.clear();
    tabs.load('settings', preferencesPane.markup, (pane) => preferencesPane.open(pane, tabs.signal));
  }

  return {
    start: notices.load,
    taps: { ...notices.taps, showMessages, LoadSystemNotificationsScreen },
    back: () => (tabs.current === 'settings' ? showMessages() : leaveInbox()),
  };
}
