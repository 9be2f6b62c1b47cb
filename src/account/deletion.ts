/** Deletes the account, on the server and on this phone. */
import type { Identity } from '../api/fields.ts';
import { DeleteKoviraAccount } from '../api/profile.ts';
import { unansweredMark } from '../core/attempts.ts';
import { isConfirmed, m_strmsgAjaxError, ShowToastMessage, ZNAlert } from '../core/dialogs.ts';
import { m_arrMsgs } from '../core/messages/common.ts';
import { callServer, identity, save } from '../core/server.ts';
import { RedirectToLgnPgToReLgn, session, watchLogin } from '../core/session.ts';
import { core } from '../core/state.ts';
import { type StoredKey, stored, storedForRun } from '../core/store.ts';
import { forgetUser } from '../core/userState.ts';
import { deleteRecording } from '../device/recording.ts';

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

/** An attempt that got no reply, until another call shows that the account still exists. */
let inDoubt: { sentBy: Identity; mark?: string } | undefined;
session.addEventListener('accepted', () => {
  inDoubt = undefined;
});
session.addEventListener('end', settleDoubt);

/** For a login that has ended, it deletes nothing, but the server repeats its answer to the first attempt. */
const SecondAttempt = { ...DeleteKoviraAccount, login: false, session: false, overlay: false };

export async function KoviraAccountDeleteConfirm(): Promise<void> {
  const labels = { title: '', proceed: 'Delete', cancel: 'Cancel', deletes: true };
  if (!(await isConfirmed(m_arrMsgs.msgCnfDeleteAccount, labels))) return;
  const hasSessionEnded = watchLogin();
  const sentBy = identity();
  let isRefused = false;
  const onRefusal = () => {
    isRefused = true;
    if (!hasSessionEnded()) ShowToastMessage(m_strmsgAjaxError);
  };
  const reply = await save(DeleteKoviraAccount, {}, { onRefusal });
  if (isRefused) return;
  if (reply) return finishDeletion({ isSignedIn: !hasSessionEnded() });
  inDoubt = { sentBy, mark: unansweredMark(DeleteKoviraAccount.name) };
  if (hasSessionEnded()) await settleDoubt();
}

/** The session may have ended because the account is gone, or for another reason. */
async function settleDoubt(): Promise<void> {
  if (!inDoubt) return;
  const { sentBy, mark } = inDoubt;
  inDoubt = undefined;
  const reply = await callServer(SecondAttempt, sentBy, { mark, failText: null });
  if (reply?.status === '1') finishDeletion({ isSignedIn: false });
}

function finishDeletion({ isSignedIn }: { isSignedIn: boolean }): void {
  // After a late reply, the next user may be signing in already.
  if (isSignedIn || !stored.read('REGMOB')) DisposeAllLclStorageValsOnAccDelete();
  if (isSignedIn) RedirectToLgnPgToReLgn();
  ZNAlert(m_arrMsgs.msgSuccDeletedAccountMsg);
  deleteRecording();
}

function DisposeAllLclStorageValsOnAccDelete(): void {
  Object.assign(core, { m_nLoginTrkId: 0, m_strUserId: '' });
  forgetUser();
  for (const key of SET_TO_ZERO) stored.write(key, '0');
  stored.write('WXPushToken', '');
  storedForRun.write('WXUID', '');
}
