/** Clears the phone once the login of a user who has confirmed the account's deletion ends, for whatever reason. */
import { loadPersistently } from '../core/loading.ts';
import { session } from '../core/session.ts';
import { core } from '../core/state.ts';
import { type StoredKey, stored, storedForRun } from '../core/store.ts';
import { forgetUser } from '../core/userState.ts';

/** Beyond what a sign-out and a change of user clear. */
const SET_TO_ZERO: StoredKey[] = [
  'WXDeviceRegID',
  'WxOnLineMode',
  'WxNtfctnCount',
  'strPDirctCSCount',
  'KoviraTotalUsersCount',
  'KoviraFriendsCount',
  'KoviraFandFCount',
];

/** Stored, since the reply may be lost and the app closed before the login ends. */
export function expectDeletion(isExpected: boolean): void {
  stored.write('WXDeletionConfirmed', String(isExpected));
}

session.addEventListener('end', () => {
  if (stored.read('WXDeletionConfirmed') !== 'true') return;
  expectDeletion(false);
  DisposeAllLclStorageValsOnAccDelete();
  loadPersistently(() => import('../device/recording.ts')).then(({ deleteRecording }) => deleteRecording());
});

function DisposeAllLclStorageValsOnAccDelete(): void {
  core.m_strUserId = '';
  forgetUser();
  for (const key of SET_TO_ZERO) stored.write(key, '0');
  stored.write('WXPushToken', '');
  storedForRun.write('WXUID', '');
}
