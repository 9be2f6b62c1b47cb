/** Deletes the account, on the server and on this phone. */
import { DeleteKoviraAccount } from '../api/profile.ts';
import { isConfirmed, m_strmsgAjaxError, ShowToastMessage, ZNAlert } from '../core/dialogs.ts';
import { m_arrMsgs } from '../core/messages/common.ts';
import { save } from '../core/server.ts';
import { RedirectToLgnPgToReLgn, session, watchLogin } from '../core/session.ts';
import { core } from '../core/state.ts';
import { type StoredKey, stored, storedForRun } from '../core/store.ts';
import { forgetUser } from '../core/userState.ts';

/** Beyond what a sign-out and a change of user clear. */
const SET_TO_ZERO: StoredKey[] = [
  'WxLoginTrkId',
  'WXDeviceRegID',
  'WxOnLineMode',
  'WxNtfctnCount',
  'strPDirctCSCount',
  'KoviraTotalUsersCount',
  'KoviraFriendsCount',
  'KoviraFandFCount',
];

export async function KoviraAccountDeleteConfirm(): Promise<void> {
  const labels = { title: '', proceed: 'Delete', cancel: 'Cancel' };
  if (!(await isConfirmed(m_arrMsgs.msgCnfDeleteAccount, labels))) return;
  // The reply may be late or lost, and another one then tells that the account is gone.
  session.addEventListener('end', DisposeAllLclStorageValsOnAccDelete, { once: true });
  const hasSessionEnded = watchLogin();
  if (!(await save(DeleteKoviraAccount, {}, { onRefusal: keepAccount }))) return;
  if (!hasSessionEnded()) RedirectToLgnPgToReLgn();
  ZNAlert(m_arrMsgs.msgSuccDeletedAccountMsg);
}

function keepAccount(): void {
  session.removeEventListener('end', DisposeAllLclStorageValsOnAccDelete);
  ShowToastMessage(m_strmsgAjaxError);
}

function DisposeAllLclStorageValsOnAccDelete(): void {
  Object.assign(core, { m_nLoginTrkId: 0, m_strUserId: '' });
  forgetUser();
  for (const key of SET_TO_ZERO) stored.write(key, '0');
  storedForRun.write('WXUID', '');
}
