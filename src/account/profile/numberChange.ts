/** The dialog that changes the registered number: the new number, then the code sent to it. */
import { ResendMode } from '../../api/account.ts';
import { ActivateNewNumber, EP_GetMobileOtp16, OtpStep, type OtpStepReply } from '../../api/profile.ts';
import {
  CloseModalPopUp,
  m_strmsgAjaxError,
  OpenModalPopUp,
  ShowToastMessage,
  ZNAlert,
} from '../../core/dialogs.ts';
import { check, clearProblem } from '../../core/forms.ts';
import { m_arrEdtPrfleMsgs } from '../../core/messages/account.ts';
import { save } from '../../core/server.ts';
import { checkMobileRegExpr } from '../../core/text.ts';
import { Deadline } from '../../core/timing.ts';
import { bindTypingRules, typing } from '../../device/typingRules.ts';
import type { View } from '../../shell/view.ts';
import { codeEnd, otpCountdown, ResendOTP } from '../countdown.ts';
import { changeOwnRecord } from '../user/record.ts';

/**
 * Walks the user through replacing the registered mobile number inside one dialog. The first step
 * checks the new number and has a code sent to it, and the second sends that code back with the
 * same number. Only an accepted code changes the user's record and the number on the screen. The
 * dialog can be closed while a reply is awaited, so sending or resending a code checks that it is
 * still open before going on.
 */
const DIALOG = 'UserEPMobChangePopup';

/** Returns the dialog's taps. */
export function numberChange(view: View) {
  const dialog = view.find<HTMLDialogElement>(`#${DIALOG}`);
  const registered = view.find<HTMLOutputElement>('#txtEMobileNo');
  const mobileField = view.find<HTMLInputElement>('#txtchngEPMobile');
  const codeField = view.find<HTMLInputElement>('#txtEPMobileOTP');
  const sentTo = view.find('#lblEPActvtMobNo');
  const countDownTo = otpCountdown(view, '#EPtimerLblId', '#EPNotGetOtp');

  bindTypingRules(dialog, {
    txtchngEPMobile: { ...typing.mobile, error: 'lblEPMobChngMandDiv' },
    txtEPMobileOTP: typing.code,
  });
  // The taps do the work, so submitting with the Enter key must not close the dialog or load a
  // page.
  dialog.addEventListener('submit', (event) => event.preventDefault());
  // The close event also comes when the dialog is dismissed with Escape, so the countdown is ended
  // here and not in the cancel tap. Nothing is done once the view itself is gone.
  dialog.addEventListener('close', () => view.signal.aborted || countDownTo(new Deadline(0)));

  // Each step starts with an empty field and no old problem. Focus comes last, since a hidden
  // field can't take it.
  function showStep(step: 'number' | 'code'): void {
    view.find('#divChngMobNo').hidden = step !== 'number';
    view.find('#divChngMobNoVerifcn').hidden = step !== 'code';
    const field = step === 'number' ? mobileField : codeField;
    field.value = '';
    clearProblem(field);
    field.focus();
  }

  function OpenCommonEPMobileChangePopup(): void {
    if (OpenModalPopUp(DIALOG)) showStep('number');
  }

  function CancelEPActivation(): void {
    CloseModalPopUp(DIALOG);
  }

  /** Sends a code to the new number. */
  async function EPMobileNoChngPopup(): Promise<void> {
    const mobile = mobileField.value;
    const isValid =
      check(mobileField, checkMobileRegExpr(mobile), m_arrEdtPrfleMsgs.IndianMobNo) &&
      check(mobileField, mobile !== registered.value, m_arrEdtPrfleMsgs.msgPrevSameMobNoMsg);
    // Reached with false for a malformed number, or for one equal to the number already
    // registered.
    if (!isValid) return;
    const reply = await save(
      EP_GetMobileOtp16,
      { ChngdMobileNo: mobile, MobileUpdateFlg: 1, IsActivation: 0, MobileOTP: '' },
      { onRefusal: tellWhy },
    );
    // Closed meanwhile: the countdown must not start again for a dialog that nobody sees.
    if (!dialog.open) return;
    if (!reply) return mobileField.focus();
    // Keeps the number the code was requested for. The activation step reads it from here.
    sentTo.textContent = mobile;
    countDownTo(codeEnd(reply.life));
    showStep('code');
  }

  /** Changes the number, if the code is right. */
  async function EPMobileNoChngActivatePopup(): Promise<void> {
    if (!check(codeField, codeField.value !== '', m_arrEdtPrfleMsgs.msgAlrtEnterMobileOTP)) return;
    // Read from the label and not from the input, so the code is sent with the number it was
    // requested for.
    const mobile = sentTo.textContent;
    const reply = await save(
      ActivateNewNumber,
      { ChngdMobileNo: mobile, MobileUpdateFlg: 0, IsActivation: 1, MobileOTP: codeField.value },
      { onRefusal: refuseCode },
    );
    if (!reply) return;
    // Done only after the server has accepted the code, so a refusal leaves record and screen with
    // the old number.
    changeOwnRecord({ M: mobile });
    registered.value = mobile;
    CancelEPActivation();
    ZNAlert(m_arrEdtPrfleMsgs.msgSuccChngMobNoMsg);
  }

  function refuseCode(reply: OtpStepReply): void {
    // A wrong or expired code ends the attempt, and the user starts over with the number. After
    // another refusal the dialog stays open.
    if (reply.outcome === OtpStep.wrongCode || reply.outcome === OtpStep.expiredCode) CancelEPActivation();
    tellWhy(reply);
  }

  async function sendAgain(): Promise<void> {
    const end = await ResendOTP(ResendMode.numberChange, registered.value);
    if (end && dialog.open && !view.signal.aborted) countDownTo(end);
  }

  return {
    OpenCommonEPMobileChangePopup,
    EPMobileNoChngPopup,
    EPMobileNoChngActivatePopup,
    CancelEPActivation,
    ResendOTP: sendAgain,
  };
}

/**
 * The general error text stands in only when the reply has no reason. A number already taken has
 * its own message, whatever the reason says.
 */
function tellWhy({ outcome, reason = m_strmsgAjaxError }: OtpStepReply): void {
  ShowToastMessage(outcome === OtpStep.numberTaken ? m_arrEdtPrfleMsgs.msgMbleAlrdyExsts : reason);
}
