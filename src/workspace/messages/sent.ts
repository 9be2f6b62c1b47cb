/** The "Sent" tab of the professional's inbox: text and audio messages with their status. */
import {
  GetProCornerHistory as listMethod,
  MessageKind,
  type SentNotificationRow,
} from '../../api/clientMessages.ts';
import { textInsteadOf } from '../../core/lists.ts';
import { html, type Markup, show } from '../../core/markup.ts';
import { m_arrNtfcnRsltsMsgs } from '../../core/messages/notifications.ts';
import { trimmed, withLineFeeds } from '../../core/text.ts';
import { numberOf } from '../../core/values.ts';
import { GetDateinStandardFormat } from '../../device/dates/texts.ts';
import { audioPlayer } from '../../notifications/inbox/audioPlayer.ts';
import type { ProInboxTabs } from '../../notifications/inbox/proInbox.ts';
import type { View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { deleteButton, deleteTaps, fetchMessages, GetPNStatusText, hasId } from './messageList.ts';

const markup = `<ul id="tblSentNotifications" class="cards client-messages"></ul>
  <p id="tblSentNotifnMsg" class="empty" role="status"></p>`;

/** Fills the tab, unless the user has left it while this code was loading. */
export function GetProCornerHistory(tabs: ProInboxTabs) {
  return tabs.current === 'sent' && !tabs.signal.aborted ? tabs.load('sent', markup, open) : undefined;
}

function open(pane: View) {
  let isLoaded = false;

  /** Loads the list unless it is there already. */
  async function load(): Promise<void> {
    if (isLoaded) return;
    isLoaded = true;
    ManageScreenNavigations(pane.page, 'Sent');
    const rows = (await fetchMessages(listMethod, {}, pane.signal))?.filter(hasId);
    if (pane.signal.aborted) return;
    isLoaded = rows !== undefined;
    show(pane.find('#tblSentNotifications'), html`${rows?.map(sentRow)}`);
    pane.find('#tblSentNotifnMsg').textContent = textInsteadOf(rows, m_arrNtfcnRsltsMsgs.MsgNotsentyet);
  }

  function expire(): void {
    isLoaded = false;
  }

  return { start: load, load, taps: deleteTaps(load, expire) };
}

function sentRow({ I, T, MSG, DTS, S }: SentNotificationRow): Markup {
  const isAudio = numberOf(T) === MessageKind.Audio;
  return html`<li class="card">
    ${isAudio ? audioPlayer(MSG) : html`<p class="multiline"><b>${withLineFeeds(trimmed(MSG))}</b></p>`}
    <div class="card-foot">
      <p><span>${GetDateinStandardFormat(DTS, 'date and time')}</span> ${GetPNStatusText(S)}</p>
      ${deleteButton(I, T)}
    </div>
  </li>`;
}
