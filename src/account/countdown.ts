/** The user can ask for another one-time code only after the last one has expired. */
import { type ResendMode, ResendOTPInfo16 } from '../api/account.ts';
import { m_strmsgAjaxError, ShowToastMessage, ZNAlert } from '../core/dialogs.ts';
import { m_arrOTPMsgs } from '../core/messages/account.ts';
import { save } from '../core/server.ts';
import { Deadline } from '../core/timing.ts';
import type { View } from '../shell/view.ts';

const USUAL_LIFE = 60;

/** When a code sent now expires, given its lifetime in seconds from the server's reply. */
export function codeEnd(life = 0): Deadline {
  return new Deadline(1000 * (life || USUAL_LIFE));
}

/** Sends the code again. Returns when the new one expires, or undefined if none was sent. */
export async function ResendOTP(mode: ResendMode, MobileNo: string): Promise<Deadline | undefined> {
  const reply = await save(
    ResendOTPInfo16,
    { Mode: mode, MobileNo },
    { onRefusal: ({ reason }) => ShowToastMessage(reason ?? m_strmsgAjaxError) },
  );
  if (!reply) return undefined;
  ZNAlert(m_arrOTPMsgs.msgResendSuccess);
  return codeEnd(reply.life);
}

/** Returns a function that starts the countdown in `label`. At zero, `offer` with its resend button is shown instead. */
export function otpCountdown(view: View, label: string, offer: string): (end: Deadline) => void {
  let timer: ReturnType<typeof setInterval> | undefined;
  view.signal.addEventListener('abort', () => clearInterval(timer));

  return (end) => {
    const count = () => {
      const seconds = Math.ceil(end.left / 1000);
      if (seconds <= 0) clearInterval(timer);
      view.find(label).hidden = seconds <= 0;
      view.find(offer).hidden = seconds > 0;
      view.find(label).textContent = `You can request OTP to be sent again after ${seconds} Sec`;
    };
    clearInterval(timer);
    timer = setInterval(count, 1000);
    count();
  };
}
