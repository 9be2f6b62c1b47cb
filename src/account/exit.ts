import { Answer, KoviraConfirm } from '../core/dialogs.ts';
import { m_arrUVPMsgs } from '../core/messages/account.ts';
import { phone } from '../core/state.ts';

/** Whoever has just signed in leaves the next screens only with the app, and not by accident. */
export async function CancelUserValidation(): Promise<void> {
  const answer = await KoviraConfirm({
    message: m_arrUVPMsgs.msgCnfUVExitApp,
    title: 'Confirm',
    proceed: 'Yes',
    cancel: 'Cancel',
  });
  if (answer === Answer.Proceed) phone.device?.exit();
}
