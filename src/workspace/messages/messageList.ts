/** What "Sent" and the two histories share: loading, the status of a message, and deleting one. */
import './messageList.css';
import {
  BEING_PROCESSED,
  DeleteFreeTextSMSDetailsNew,
  DeleteMediaSMSDetailsNew,
  MessageKind,
  MessageStatus,
} from '../../api/clientMessages.ts';
import type { Method, RowsReply } from '../../api/method.ts';
import { confirmAndSave } from '../../core/confirmedSave.ts';
import { m_strmsgAjaxTimeOut, ZNAlert } from '../../core/dialogs.ts';
import { loadedRows } from '../../core/lists.ts';
import { html, type Markup, tapFor } from '../../core/markup.ts';
import { m_SWMArrMsgs } from '../../core/messages/workspace.ts';
import { callServer, noErrorIn } from '../../core/server.ts';
import { numberOf } from '../../core/values.ts';
import { rowAction } from '../../shell/rowAction.ts';

const tap = tapFor<{ DeleteProCornerHistory(id: number, kind: number): unknown }>();

const STATUSES: Record<number, { text: string; colour: string }> = {
  [MessageStatus.Pending]: { text: 'Pending', colour: 'orange' },
  [MessageStatus.InProgress]: { text: 'In-Progress', colour: 'blue' },
  [MessageStatus.Sent]: { text: 'Completed', colour: 'green' },
  [MessageStatus.Delivered]: { text: 'Completed', colour: 'green' },
  [MessageStatus.Failed]: { text: 'Failed', colour: 'red' },
  [MessageStatus.NoClients]: { text: 'No Patients', colour: 'black' },
};

const DELETE_METHODS: Record<number, typeof DeleteFreeTextSMSDetailsNew> = {
  [MessageKind.Text]: DeleteFreeTextSMSDetailsNew,
  [MessageKind.Audio]: DeleteMediaSMSDetailsNew,
};

/** Undefined if the list didn't load. */
export async function fetchMessages<Request extends object, Row>(
  method: Method<Request, RowsReply<Row>>,
  request: NoInfer<Request>,
  signal: AbortSignal,
): Promise<Row[] | undefined> {
  const reply = await callServer(method, request, { signal, failText: m_strmsgAjaxTimeOut });
  return loadedRows(reply);
}

export function hasId({ I }: { I: number }): boolean {
  return numberOf(I) > 0;
}

/** The status as a word behind a coloured dot; empty for an unknown one. */
export function GetPNStatusText(code: unknown): Markup {
  const status = STATUSES[numberOf(code)];
  if (!status) return html``;
  return html`<span class="status"><i class="${status.colour}" title="${status.text}" aria-hidden="true"></i>${status.text}</span>`;
}

export function deleteButton(id: unknown, kind: unknown): Markup {
  return rowAction('trash', 'Delete', tap('DeleteProCornerHistory', numberOf(id), numberOf(kind)));
}

/** The taps of a list with `deleteButton`s. `confirmed` runs before each deletion. */
export function deleteTaps(reload: () => Promise<void>, confirmed?: () => void) {
  return {
    async DeleteProCornerHistory(id: number, kind: number): Promise<void> {
      if (await deleteMessage(id, kind, confirmed)) await reload();
    },
  };
}

/** Asks first, tells the outcome, and returns whether the message was deleted. */
async function deleteMessage(nAutoId: number, kind: number, confirmed?: () => void): Promise<boolean> {
  const method = DELETE_METHODS[kind];
  if (!method) return false;
  const failText = m_SWMArrMsgs.MsgFailDeleteSWM;
  return confirmAndSave(
    method,
    { nAutoId },
    {
      question: m_SWMArrMsgs.MsgDltCnfrmtn,
      confirmed,
      doneText: m_SWMArrMsgs.MsgSuccDeleteSWM,
      isSaved: noErrorIn(1),
      failText,
      timeoutText: m_strmsgAjaxTimeOut,
      onRefusal: ([status, error]) =>
        ZNAlert(status === '1' && error === BEING_PROCESSED ? m_SWMArrMsgs.MsgSWMRecInProgress : failText),
    },
  );
}
