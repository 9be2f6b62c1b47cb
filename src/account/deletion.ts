/** Deletes the account. The phone is cleared once the login has ended, also when the reply is lost. */
import { DeleteKoviraAccount } from '../api/profile.ts';
import { isConfirmed, m_strmsgAjaxError, ShowToastMessage, ZNAlert } from '../core/dialogs.ts';
import { m_arrMsgs } from '../core/messages/common.ts';
import { save } from '../core/server.ts';
import { endSession } from '../core/session.ts';
import { expectDeletion } from './afterDeletion.ts';
import { account } from './state.ts';

export async function KoviraAccountDeleteConfirm(): Promise<void> {
  const labels = { title: '', proceed: 'Delete', cancel: 'Cancel', deletes: true };
  if (!(await isConfirmed(m_arrMsgs.msgCnfDeleteAccount, labels))) return;
  account.isDeletionConfirmed = true;
  // Has to be stored before the request goes out, because the handler for the end of the login
  // clears the phone only if it finds this mark.
  expectDeletion(true);
  const onRefusal = () => {
    // After a refusal the mark must go, or the next end of the login, even a plain sign-out, would
    // clear the phone.
    expectDeletion(false);
    ShowToastMessage(m_strmsgAjaxError);
  };
  if (!(await save(DeleteKoviraAccount, {}, { onRefusal }))) return;
  endSession();
  ZNAlert(m_arrMsgs.msgSuccDeletedAccountMsg);
}
