/** What "Sent" and the two histories share: the status of a message, and deleting one. */
import './messageList.css';
import {
  BEING_PROCESSED,
  DeleteFreeTextSMSDetailsNew,
  DeleteMediaSMSDetailsNew,
  MessageKind,
  MessageStatus,
} from '../../api/clientMessages.ts';
import { confirmAndSave } from '../../core/confirmedSave.ts';
import { m_strmsgAjaxTimeOut, ZNAlert } from '../../core/dialogs.ts';
import { html, type Markup, tapFor } from '../../core/markup.ts';
import { m_SWMArrMsgs } from '../../core/messages/workspace.ts';
import { rowAction } from '../../shell/rowAction.ts';
import type { ServerContent } from '../../shell/serverContent.ts';

/**
 * Ties the button to the method in `deleteTaps`: the name and the order of the arguments must stay
 * the same in both.
 */
const tap = tapFor<{ DeleteProCornerHistory(id: number, kind: number): unknown }>();

/**
 * Sent and delivered messages are not told apart for the user: both read "Completed" in green.
 */
const STATUSES: Record<number, { text: string; colour: string }> = {
  [MessageStatus.Pending]: { text: 'Pending', colour: 'orange' },
  [MessageStatus.InProgress]: { text: 'In-Progress', colour: 'blue' },
  [MessageStatus.Sent]: { text: 'Completed', colour: 'green' },
  [MessageStatus.Delivered]: { text: 'Completed', colour: 'green' },
  [MessageStatus.Failed]: { text: 'Failed', colour: 'red' },
  [MessageStatus.NoClients]: { text: 'No Patients', colour: 'black' },
};

/** The status as a word behind a coloured dot; empty for an unknown one. */
export function GetPNStatusText(code: number): Markup {
  const status = STATUSES[code];
  if (!status) return html``;
  return html`<span class="status"><i class="${status.colour}" title="${status.text}" aria-hidden="true"></i>${status.text}</span>`;
}

/**
 * The kind goes along with the id because it decides in `deleteTaps` which server method deletes
 * the message.
 */
export function deleteButton(id: number, kind: number): Markup {
  return rowAction('trash', 'Delete', tap('DeleteProCornerHistory', id, kind));
}

/** The taps of a list with `deleteButton`s. */
export function deleteTaps(
  messages: Pick<ServerContent<unknown>, 'expire' | 'reload'>,
  deleteAudio = DeleteMediaSMSDetailsNew,
) {
  // Text messages are deleted in the same way everywhere. For audio the caller may pass another
  // method, as the "Sent" tab does, while the histories use the default.
  const methods: Record<number, typeof DeleteFreeTextSMSDetailsNew> = {
    [MessageKind.Text]: DeleteFreeTextSMSDetailsNew,
    [MessageKind.Audio]: deleteAudio,
  };
  return {
    async DeleteProCornerHistory(nAutoId: number, kind: number): Promise<void> {
      // For a kind without a method nothing happens, not even the question.
      const method = methods[kind];
      if (!method) return;
      const failText = m_SWMArrMsgs.MsgFailDeleteSWM;
      // Asks first, then deletes. The list's `expire` is handed over as the step for a confirmed
      // deletion, and the result says whether the message is gone.
      const isDeleted = await confirmAndSave(
        method,
        { nAutoId },
        {
          question: m_SWMArrMsgs.MsgDltCnfrmtn,
          deletes: true,
          confirmed: messages.expire,
          doneText: m_SWMArrMsgs.MsgSuccDeleteSWM,
          failText,
          timeoutText: m_strmsgAjaxTimeOut,
          // A refusal gets the "in progress" text only if the status is '1' and the error also
          // equals `BEING_PROCESSED`. With either one differing, the general failure text is
          // shown.
          onRefusal: ({ status, error }) =>
            ZNAlert(
              status === '1' && error === BEING_PROCESSED ? m_SWMArrMsgs.MsgSWMRecInProgress : failText,
            ),
        },
      );
      // Without a deletion the list on the screen is still right, so it is loaded again only after
      // a success.
      if (isDeleted) await messages.reload();
    },
  };
}
