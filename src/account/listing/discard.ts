/** Giving up a listing leads to the onboarding. */
import { isConfirmed } from '../../core/dialogs.ts';
import { m_arrUserToProfMsgs } from '../../core/messages/account.ts';
import { showpage } from '../../shell/screens.ts';

/**
 * Asks before leaving; a refusal resolves without navigating. Callers that need no question use
 * discard, which opens the next screen directly.
 */
export async function askToDiscard(): Promise<void> {
  if (await isConfirmed(m_arrUserToProfMsgs.msgCnfUPCancel)) await discard();
}

export function discard(): Promise<void> {
  return showpage('MUserValidation.htm');
}
