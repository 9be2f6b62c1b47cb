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

/** Whether an attempt got no reply, and no call since has shown that the account still exists. */
let isInDoubt = false;
session.addEventListener('accepted', () => {
  isInDoubt = false;
});
session.addEventListener('end', () => {
  if (isInDoubt) finishDeletion();
});

export async function KoviraAccountDeleteConfirm(): Promise<void> {
  const labels = { title: '', proceed: 'Delete', cancel: 'Cancel', deletes: true };
  if (!(await isConfirmed(m_arrMsgs.msgCnfDeleteAccount, labels))) return;
  const hasSessionEnded = watchLogin();
  let isRefused = false;
  const onRefusal = () => {
    isRefused = true;
    if (!hasSessionEnded()) ShowToastMessage(m_strmsgAjaxError);
  };
  const reply = await save(DeleteKoviraAccount, {}, { onRefusal });
  if (isRefused) return;
  isInDoubt = true;
  if (hasSessionEnded()) finishDeletion();
  else if (reply) RedirectToLgnPgToReLgn();
}

function finishDeletion(): void {
  isInDoubt = false;
  // After a late reply, the next user may be signing in already.
  if (!stored.read('REGMOB')) DisposeAllLclStorageValsOnAccDelete();
  ZNAlert(m_arrMsgs.msgSuccDeletedAccountMsg);
}

function DisposeAllLclStorageValsOnAccDelete(): void {
  Object.assign(core, { m_nLoginTrkId: 0, m_strUserId: '' });
  forgetUser();
  for (const key of SET_TO_ZERO) stored.write(key, '0');
  storedForRun.write('WXUID', '');
}
