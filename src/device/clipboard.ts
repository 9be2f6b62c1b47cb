import { ZNAlert } from '../core/dialogs.ts';
import { m_arrMsgs } from '../core/messages/common.ts';
import { phone } from '../core/state.ts';

/** Copies a text and confirms it with the label, as in "Voucher Copied". */
export async function cmn_CopyText(text: string, label: string): Promise<void> {
  if (!text) return;
  try {
    await phone.copy(text);
  } catch {
    return;
  }
  ZNAlert(`${label} ${m_arrMsgs.cmnCopyTextToClipboard}`);
}
