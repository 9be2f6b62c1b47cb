/** Changing the registered number. Its code is good for one user and one new number, and never for a sign-in. */

import type { ResendOTPInfo16 } from '../../src/api/account.ts';
import { type GivenOf, NO_SESSION } from '../../src/api/method.ts';
import { EP_GetMobileOtp16, OtpStep } from '../../src/api/profile.ts';
import { type Call, type Handler, handle, refused } from '../method.ts';
import { CODE_REFUSED, sendCode, TOO_MANY_CODES } from './codes.ts';
import { isMobileNumber } from './users.ts';

type StepAnswer = GivenOf<typeof EP_GetMobileOtp16>;

const TAKEN_MEANWHILE = 'Mobile number already exists';
const INVALID_NUMBER = 'Please enter a valid 10 digit Indian mobile number';

export const numberChangeMethods: Handler[] = [
  handle(EP_GetMobileOtp16, ({ ChngdMobileNo: mobile, IsActivation, MobileOTP }, call) => {
    if (!isMobileNumber(mobile)) return refused({ reason: INVALID_NUMBER });
    if (IsActivation) return changeNumber(mobile, MobileOTP, call);
    return isTaken(mobile, call) ? refused({ outcome: OtpStep.numberTaken }) : sendTo(mobile, call);
  }),
];

/** Sends a new code to the number of the caller's pending change. */
export function resendChangeCode(call: Call): GivenOf<typeof ResendOTPInfo16> {
  if (call.userId === 0) return refused({ session: NO_SESSION });
  const mobile = call.codes.recipientOf(codeKey(call));
  return mobile ? sendTo(mobile, call) : refused({ reason: CODE_REFUSED.expired });
}

function codeKey({ userId }: Call): string {
  return `number change of ${userId}`;
}

function sendTo(mobile: string, call: Call) {
  const { sent, seconds } = sendCode(mobile, call, codeKey(call));
  return sent ? { life: seconds } : refused({ reason: TOO_MANY_CODES });
}

function changeNumber(mobile: string, code: string, call: Call): StepAnswer {
  const { db, codes, now, userId } = call;
  // A verify step that is sent again, after a lost reply, must not report the done change as failed.
  if (db.prepare('SELECT 1 FROM users WHERE id = ? AND mobile = ?').get(userId, mobile))
    return { outcome: OtpStep.done };
  const key = codeKey(call);
  const outcome = codes.recipientOf(key) === mobile ? codes.check(key, code, now) : 'expired';
  if (outcome !== 'right') {
    const step = outcome === 'wrong' ? OtpStep.wrongCode : OtpStep.expiredCode;
    return refused({ outcome: step, reason: CODE_REFUSED[outcome] });
  }
  if (isTaken(mobile, call)) return refused({ outcome: OtpStep.expiredCode, reason: TAKEN_MEANWHILE });
  // A row with this number can only be left from a registration that was never completed.
  db.prepare('DELETE FROM users WHERE mobile = ?').run(mobile);
  db.prepare('UPDATE users SET mobile = ? WHERE id = ?').run(mobile, userId);
  return { outcome: OtpStep.done };
}

/**
 * Another account or listing has the number. The caller's own is free: the app doesn't know it yet if the reply to the
 * change was lost.
 */
function isTaken(mobile: string, { db, userId }: Call): boolean {
  const owner = db.prepare(
    'SELECT 1 FROM users WHERE mobile = ? AND id <> ? AND (registered = 1 OR professionId IS NOT NULL)',
  );
  return owner.get(mobile, userId) !== undefined;
}
