/** Deletes the account, on the server and on this phone. */
import { DeleteKoviraAccount } from '../api/profile.ts';
import { isConfirmed, m_strmsgAjaxError, ShowToastMessage, ZNAlert } from '../core/dialogs.ts';
import { m_arrMsgs } from '../core/messages/common.ts';
import { save } from '../core/server.ts';
import { RedirectToLgnPgToReLgn, session, watchLogin } from '../core/session.ts';
import { latest } from '../core/signals.ts';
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

/** Each attempt ends the one before. An attempt also ends once it is known that the account still exists. */
const nextAttempt = latest();

export async function KoviraAccountDeleteConfirm(): Promise<void> {
  const labels = { title: '', proceed: 'Delete', cancel: 'Cancel' };
  if (!(await isConfirmed(m_arrMsgs.msgCnfDeleteAccount, labels))) return;
  const attempt = { once: true, signal: nextAttempt() };
  const hasSessionEnded = watchLogin();
  // The reply may be late or lost. The end of the session then tells that the account is gone.
  session.addEventListener('end', finishDeletion, attempt);
  const reply = await save(DeleteKoviraAccount, {}, { onRefusal: keepAccount });
  if (!reply) session.addEventListener('accepted', nextAttempt, attempt);
  else if (!hasSessionEnded()) RedirectToLgnPgToReLgn();
}

function keepAccount(): void {
  nextAttempt();
  ShowToastMessage(m_strmsgAjaxError);
}

function finishDeletion(): void {
  DisposeAllLclStorageValsOnAccDelete();
  ZNAlert(m_arrMsgs.msgSuccDeletedAccountMsg);
}

function DisposeAllLclStorageValsOnAccDelete(): void {
  Object.assign(core, { m_nLoginTrkId: 0, m_strUserId: '' });
  forgetUser();
  for (const key of SET_TO_ZERO) stored.write(key, '0');
  storedForRun.write('WXUID', '');
}
