/** A professional's response to a question. */
import { ManageRFSResponseNew, type ReceivedQuestionRow, ResponseType } from '../../api/questions.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { check } from '../../core/forms.ts';
import { m_arrRFSMsgs } from '../../core/messages/notifications.ts';
import { save } from '../../core/server.ts';
import { core } from '../../core/state.ts';
import type { Behaviour, View } from '../../shell/view.ts';

/** `sending` runs before each save, `saved` after one that succeeded. */
export function respondForm(
  form: View,
  row: ReceivedQuestionRow,
  { sending, saved }: Record<'sending' | 'saved', () => unknown>,
): Behaviour {
  const box = form.find<HTMLTextAreaElement>('#txtRespondRequest');
  form.find('#spnRFSRequestText').textContent = row.RT;

  async function RFS_RespondRequest(): Promise<void> {
    const text = box.value.trim();
    // A row with a non-zero RI is sent as intoRow, one without as withoutRow. The same choice
    // decides further down whether the success alert appears: only intoRow shows it, while
    // withoutRow goes straight to `saved`.
    const type = row.RI ? ResponseType.intoRow : ResponseType.withoutRow;
    // The text is already trimmed, so blanks alone count as empty. Returning here keeps `sending`
    // from running for a save that never starts.
    if (!check(box, text !== '', m_arrRFSMsgs.msgEntrRspnse)) return;
    sending();
    const failText = m_arrRFSMsgs.msgFailSaveRspnse;
    // A falsy result ends the method before the alert and before `saved`, so the caller's
    // follow-up never runs on a failed save.
    if (!(await save(ManageRFSResponseNew, responseRequest(row, type, text), { failText }))) return;
    if (type === ResponseType.intoRow) ZNAlert(m_arrRFSMsgs.msgSuccSaveRspnse);
    await saved();
  }

  return { taps: { RFS_RespondRequest } };
}

export function responseRequest(
  { RI, RPUI, I }: ReceivedQuestionRow,
  Type: ResponseType,
  ResponseText: string,
) {
  // An RPUI of 0 falls back to the user's own id, which is why this is `||` and not `??`. The row
  // actions build their drop request here too, with an empty text.
  return { Type, ResponseText, AutoID: RI, ProUserID: RPUI || Number(core.m_strUserId), RFSID: I };
}
