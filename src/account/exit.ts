import { isConfirmed } from '../core/dialogs.ts';
import { m_arrUVPMsgs } from '../core/messages/account.ts';
import { phone } from '../core/state.ts';

/** Back on the screens after the sign-in exits the app, after a confirmation. */
export async function CancelUserValidation(): Promise<void> {
  if (await isConfirmed(m_arrUVPMsgs.msgCnfUVExitApp, { cancel: 'Cancel' })) phone.device?.exit();
}
