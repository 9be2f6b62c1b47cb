/** One-time codes live for a while; only then may the user ask for another one. */
import { type ResendMode, ResendOTPInfo16 } from '../api/account.ts';
import { ZNAlert } from '../core/dialogs.ts';
import { m_arrOTPMsgs } from '../core/messages/account.ts';
import { callServer } from '../core/server.ts';
import type { View } from '../shell/view.ts';

const USUAL_LIFE = 60;

/** The moment at which a code sent now ends, by the seconds that the server's reply gives it. */
export function codeEnd(life: string | undefined): number {
  const seconds = Number(life);
  return Date.now() + 1000 * (Number.isInteger(seconds) && seconds > 0 ? seconds : USUAL_LIFE);
}

/** Sends the code again. The new one's end, or undefined when none was sent. */
export async function ResendOTP(
  mode: ResendMode,
  MobileNo: string,
  signal: AbortSignal,
): Promise<number | undefined> {
  const reply = await callServer(ResendOTPInfo16, { Mode: mode, MobileNo }, { signal });
  if (reply?.[0] !== '1') {
    if (reply?.[2]) ZNAlert(reply[2]);
    return undefined;
  }
  ZNAlert(m_arrOTPMsgs.msgResendSuccess);
  return codeEnd(reply[3]);
}

/**
 * Counts a code's life down in one element, and then shows the other, which offers a new code. Returns what starts
 * the count anew.
 */
export function otpCountdown(view: View, label: string, offer: string): (end: number) => void {
  let timer: ReturnType<typeof setInterval> | undefined;
  view.signal.addEventListener('abort', () => clearInterval(timer));

  return (end) => {
    const count = () => {
      const seconds = Math.ceil((end - Date.now()) / 1000);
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
