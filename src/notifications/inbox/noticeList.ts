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
import { confirmAndSave } from '../../core/confirmedSave.ts';
import { listDate } from '../../core/dates.ts';
import { loadedRows, textInsteadOf } from '../../core/lists.ts';
import { html, type Markup, show, tapFor } from '../../core/markup.ts';
import { m_arrMsgs } from '../../core/messages/common.ts';
import { m_arrNtfcnRsltsMsgs } from '../../core/messages/notifications.ts';
import { callServer } from '../../core/server.ts';
import { phone } from '../../core/state.ts';
import { stored } from '../../core/store.ts';
import { trimmed } from '../../core/text.ts';
import { numberOf } from '../../core/values.ts';
import { PrepareDefaultImage } from '../../device/pictures/addresses.ts';
import { goBack } from '../../shell/navigation.ts';
import type { Panes } from '../../shell/panes.ts';
import { rowAction } from '../../shell/rowAction.ts';
import type { View } from '../../shell/view.ts';
import { audioPlayer } from './audioPlayer.ts';
import { noticeText } from './noticeText.ts';

const tap = tapFor<{ DeleteUserNotifications(id: number): unknown }>();

interface Options {
  /** Where the text of an empty list goes, and that text. */
  empty: { id: string; text: string };
  /** Whether Kovira's own notices get its logo. */
  showsLogo: boolean;
}

/** `tabs` are the screen's tabs: a list that arrives after its tab was left is dropped, so it stays unread. */
export function noticeList(view: View, tabs: Pick<Panes<string>, 'signal'>, { empty, showsLogo }: Options) {
  const list = view.find('#tblNotifications');
  const message = view.find(`#${empty.id}`);
  let isLoaded = false;
  /** The ids of the last request to mark notices read, unless it failed. */
  let markedRead: string | undefined;

  async function GetNotificationDetails(): Promise<void> {
    const { signal } = tabs;
    const rows = loadedRows(await callServer(listMethod, {}, { signal }));
    if (signal.aborted) return;
    isLoaded = rows !== undefined;
    if (rows) show(list, html`${rows.map((row) => noticeRow(row, showsLogo))}`);
    if (rows || list.childElementCount === 0) message.textContent = textInsteadOf(rows, empty.text);
    if (rows?.length) UpdateUserNotifications(rows);
  }

  /** Marks the drawn notices read. It goes on if the user leaves, and doesn't keep them from reading meanwhile. */
  async function UpdateUserNotifications(rows: NotificationRow[]): Promise<void> {
    const unread = rows.filter(({ S, I }) => trimmed(S) === '0' && numberOf(I) > 0);
    const strNotificationIds = unread.map(({ I }) => `${numberOf(I)},`).join('');
    stored.write('WxNtfctnCount', '0');
    if (strNotificationIds === markedRead) return;
    markedRead = strNotificationIds;
    const Mobile = trimmed(stored.read('REGMOB'));
    const request = { Mobile, nNotificationStatus: 1, strNotificationIds, LogMobileNo: Mobile } as const;
    if (!(await callServer(ManageUserNotifications, request))) markedRead = undefined;
  }

  async function DeleteUserNotifications(nID: number): Promise<void> {
    const { signal } = tabs;
    const options = {
      question: m_arrMsgs.msgCnfrmNtfcDlte,
      failText: m_arrNtfcnRsltsMsgs.MsgFailDeleteSWM,
      confirmed() {
        isLoaded = false;
      },
    };
    const isDeleted = await confirmAndSave(deleteMethod, { nID }, options);
    if (isDeleted && !signal.aborted) await GetNotificationDetails();
  }

  return {
    /** Loads the list unless it is there already. */
    async load(): Promise<void> {
      if (!isLoaded) await GetNotificationDetails();
    },
    /** Empties the list, which also stops a recording that is playing. */
    clear(): void {
      isLoaded = false;
      list.replaceChildren();
      message.textContent = '';
    },
    taps: { DeleteUserNotifications },
  };
}

export function leaveInbox(): Promise<void> {
  phone.device?.push.setBadge(0);
  return goBack();
}

function noticeRow(row: NotificationRow, showsLogo: boolean): Markup {
  const sender = trimmed(row.PN);
  const isAudio = numberOf(row.T) === NoticeKind.audio;
  const picture = showsLogo && sender === PRODUCT_SENDER ? './img/logo.svg' : PrepareDefaultImage(row.IU);
  return html`<li class="card">
    <img class="avatar" src="${picture}" alt="" width="44" height="44" loading="lazy">
    <p class="sender"><b>${sender}</b> ${isAudio && html`<span class="soft">Sent a Media Link</span>`}</p>
    <p class="date soft">${listDate(trimmed(row.D))}</p>
    <div class="text">${isAudio ? audioPlayer(row.MSG) : noticeText(row.MSG)}</div>
    <div class="card-foot">${rowAction('trash', 'Delete', tap('DeleteUserNotifications', numberOf(row.I)))}</div>
  </li>`;
}
