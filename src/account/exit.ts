import { isConfirmed } from '../core/dialogs.ts';
import { canCloseApp, leaveApp } from '../core/leaving.ts';
import { m_arrUVPMsgs } from '../core/messages/account.ts';

/** Back on the screens after the sign-in closes the app, after a confirmation where that is possible. */
export async function CancelUserValidation(): Promise<void> {
  const isSure = !canCloseApp() || (await isConfirmed(m_arrUVPMsgs.msgCnfUVExitApp, { cancel: 'Cancel' }));
  if (isSure) leaveApp('exit');
}
