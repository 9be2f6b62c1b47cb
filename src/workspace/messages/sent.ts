/** The "Sent" tab of the professional's inbox: text and audio messages with their status. */
import {
  DeleteSentMedia,
  GetProCornerHistory as listMethod,
  MessageKind,
  type SentMessageRow,
} from '../../api/clientMessages.ts';
import { m_strmsgAjaxTimeOut } from '../../core/dialogs.ts';
import { html, type Markup } from '../../core/markup.ts';
import { m_arrNtfcnRsltsMsgs } from '../../core/messages/notifications.ts';
import { callServer } from '../../core/server.ts';
import { GetDateinStandardFormat } from '../../device/dates/texts.ts';
import { audioPlayer } from '../../notifications/inbox/audioPlayer.ts';
import type { ProInboxTabs } from '../../notifications/inbox/proInbox.ts';
import { ServerContent } from '../../shell/serverContent.ts';
import type { View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { deleteButton, deleteTaps, GetPNStatusText } from './messageList.ts';

/** Fills the tab, unless the user has left it while this code was loading. */
export function GetProCornerHistory(tabs: ProInboxTabs) {
  return tabs.current === 'sent' && !tabs.signal.aborted
    ? tabs.load('sent', '<div id="divSentMessages"></div>', open)
    : undefined;
}

/**
 * `ServerContent` is given the whole tabs' pane as its view, but draws only into the element that
 * `GetProCornerHistory` has just put there.
 */
function open(pane: View) {
  const messages = new ServerContent(pane.find('#divSentMessages'), pane, {
    async load(signal) {
      // Runs before the request on each load, so the visit is noted whatever the server replies.
      ManageScreenNavigations(pane.page, 'Sent');
      const reply = await callServer(listMethod, {}, { signal, failText: m_strmsgAjaxTimeOut });
      // Rows without a positive id are dropped before the content gets them, so a reply with
      // nothing else counts as an empty list. Without a reply the result is undefined, not an
      // empty list, which keeps a failure apart from "nothing sent".
      return reply?.messages.filter(({ I }) => I > 0);
    },
    draw: (rows) => html`<ul class="cards client-messages">${rows.map(sentRow)}</ul>`,
    empty: m_arrNtfcnRsltsMsgs.MsgNotsentyet,
  });
  // Starting and loading are the same action here. Audio messages of this tab are deleted with
  // `DeleteSentMedia` instead of the method the histories use.
  return { start: messages.open, load: messages.open, taps: deleteTaps(messages, DeleteSentMedia) };
}

/**
 * For an audio message `MSG` goes to the player; for any other kind it is shown as the text
 * itself. The kind in `T` is also passed to the Delete button.
 */
function sentRow({ I, T, MSG, DTS, S }: SentMessageRow): Markup {
  return html`<li class="card">
    ${T === MessageKind.Audio ? audioPlayer(MSG) : html`<p class="multiline"><b>${MSG}</b></p>`}
    <div class="card-foot">
      <p><span>${GetDateinStandardFormat(DTS, 'date and time')}</span> ${GetPNStatusText(S)}</p>
      ${deleteButton(I, T)}
    </div>
  </li>`;
}
