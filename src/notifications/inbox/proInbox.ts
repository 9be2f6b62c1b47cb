/** The professional's inbox: the notices received, and the messages sent to clients. */
import { m_arrNtfcnRsltsMsgs } from '../../core/messages/notifications.ts';
import { perform } from '../../core/operations.ts';
import markup from '../../screens/MProNotifications.htm?raw';
import { Panes } from '../../shell/panes.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { leaveInbox, noticeList } from './noticeList.ts';

/**
 * One Panes object switches the two tabs and is handed both to the notice list and to the
 * operation that fills the sent pane, so both sides work against the same tab state.
 */
export type ProInboxTabs = Panes<'received' | 'sent'>;

export const proInbox: Screen = { markup, open };

function open(view: View): Behaviour {
  const tabs: ProInboxTabs = new Panes(view, ['received', 'sent']);
  const notices = noticeList(view, tabs, { empty: m_arrNtfcnRsltsMsgs.NoNtfcnsRcvd, showsLogo: false });
  let sent: { load(): Promise<void> } | undefined;

  function showReceived(): Promise<void> {
    tabs.returnTo('received');
    return notices.load();
  }

  /** The workspace fills the pane. */
  async function showSent(): Promise<void> {
    tabs.returnTo('sent');
    // The first visit performs the operation and keeps the object it returns; later visits only
    // call its load. If the operation rejects, `sent` stays undefined and the next tap tries
    // again.
    if (sent) await sent.load();
    else sent = await perform('GetProCornerHistory', tabs);
  }

  return {
    start: notices.load,
    taps: { ...notices.taps, showReceived, showSent },
    back: leaveInbox,
  };
}
