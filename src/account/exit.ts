import { isConfirmed } from '../core/dialogs.ts';
import { canCloseApp, leaveApp } from '../core/leaving.ts';
import { m_arrUVPMsgs } from '../core/messages/account.ts';

/** Back on the screens after the sign-in leaves the app. The user confirms it where that closes the app. */
export async function CancelUserValidation(): Promise<void> {
  const isSure = !canCloseApp() || (await isConfirmed(m_arrUVPMsgs.msgCnfUVExitApp, { cancel: 'Cancel' }));
  if (isSure) leaveApp('exit');
}
