/** The list of notices that both inboxes show: loading, marking read and deleting. */
import './noticeList.css';
import {
  DeleteUserNotifications as deleteMethod,
  GetNotificationDetails as listMethod,
  ManageUserNotifications,
  NoticeKind,
  type NotificationRow,
  PRODUCT_SENDER,
} from '../../api/notifications.ts';
import { string } from '../../api/replies.ts';
import { confirmAndSave } from '../../core/confirmedSave.ts';
import { listDate } from '../../core/dates.ts';
import { html, type Markup, tapFor } from '../../core/markup.ts';
import { m_arrMsgs } from '../../core/messages/common.ts';
import { m_arrNtfcnRsltsMsgs } from '../../core/messages/notifications.ts';
import { callServer } from '../../core/server.ts';
import type { Owner } from '../../core/signals.ts';
import { phone } from '../../core/state.ts';
import { stored } from '../../core/store.ts';
import { PrepareDefaultImage } from '../../device/pictures/addresses.ts';
import { goBack } from '../../shell/navigation.ts';
import { rowAction } from '../../shell/rowAction.ts';
import { ServerContent } from '../../shell/serverContent.ts';
import type { View } from '../../shell/view.ts';
import { resetUnread } from '../bell.ts';
import { audioPlayer } from './audioPlayer.ts';
import { noticeText } from './noticeText.ts';

const tap = tapFor<{ DeleteUserNotifications(id: number): unknown }>();

interface Options {
  /** The text of an empty list. */
  empty: string;
  /** Whether Kovira's own notices get its logo. */
  showsLogo: boolean;
}

/** `tabs` are the screen's tabs: a list that arrives after its tab was left is dropped, so it stays unread. */
export function noticeList(view: View, tabs: Owner, { empty, showsLogo }: Options) {
  const notices = new ServerContent(view.find('#divNotices'), tabs, {
    load: async (signal) => (await callServer(listMethod, {}, { signal }))?.notices,
    draw: (rows) =>
      html`<ul id="tblNotifications" class="cards notices">${rows.map((row) => noticeRow(row, showsLogo))}</ul>`,
    empty,
    shown: UpdateUserNotifications,
  });
  /** The ids of the last request to mark notices read, unless it failed. */
  let markedRead: string | undefined;

  /** Marks the drawn notices read. It goes on if the user leaves, and doesn't keep them from reading meanwhile. */
  async function UpdateUserNotifications(rows: NotificationRow[]): Promise<void> {
    if (rows.length === 0) return;
    const unread = rows.filter(({ S }) => S === 0);
    const strNotificationIds = unread.map(({ I }) => `${I},`).join('');
    resetUnread();
    if (strNotificationIds === markedRead) return;
    markedRead = strNotificationIds;
    const Mobile = string.read(stored.read('REGMOB'));
    const request = { Mobile, nNotificationStatus: 1, strNotificationIds, LogMobileNo: Mobile } as const;
    if (!(await callServer(ManageUserNotifications, request))) markedRead = undefined;
  }

  async function DeleteUserNotifications(nID: number): Promise<void> {
    const options = {
      question: m_arrMsgs.msgCnfrmNtfcDlte,
      deletes: true,
      failText: m_arrNtfcnRsltsMsgs.MsgFailDeleteSWM,
      confirmed: notices.expire,
    };
    if (await confirmAndSave(deleteMethod, { nID }, options)) await notices.reload();
  }

  return {
    load: notices.open,
    /** Empties the list, which also stops a recording that is playing. */
    clear: notices.clear,
    taps: { DeleteUserNotifications },
  };
}

export function leaveInbox(): Promise<void> {
  phone.device?.push.setBadge(0);
  return goBack();
}

function noticeRow(row: NotificationRow, showsLogo: boolean): Markup {
  const isAudio = row.T === NoticeKind.audio;
  const picture = showsLogo && row.PN === PRODUCT_SENDER ? './img/logo.svg' : PrepareDefaultImage(row.IU);
  return html`<li class="card">
    <img class="avatar" src="${picture}" alt="" width="44" height="44" loading="lazy">
    <p class="sender"><b class="person">${row.PN}</b> ${isAudio && html`<span class="soft">Sent a Media Link</span>`}</p>
    <p class="date soft">${listDate(row.D)}</p>
    <div class="text">${isAudio ? audioPlayer(row.MSG) : noticeText(row.MSG)}</div>
    <div class="card-foot">${rowAction('trash', 'Delete', tap('DeleteUserNotifications', row.I))}</div>
  </li>`;
}
