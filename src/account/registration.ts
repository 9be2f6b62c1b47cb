/** Registration and sign-in are the same two steps: a mobile number, then the code sent to it. */
import '../screens/MRegistration.css';
import { ActivateUser26, ManageRegUserInfoNew16, ResendMode } from '../api/account.ts';
import { whileDisabled } from '../core/busy.ts';
import { CloseModalPopUp, m_strmsgAjaxError, OpenModalPopUp } from '../core/dialogs.ts';
import { check, clearProblem, showProblem } from '../core/forms.ts';
import { leaveApp } from '../core/leaving.ts';
import { m_arrOTPMsgs, m_arrRegstrnMsgs } from '../core/messages/account.ts';
import { save } from '../core/server.ts';
import { settings } from '../core/settings.ts';
import { core, phone } from '../core/state.ts';
import { stored, storedForRun } from '../core/store.ts';
import { checkMobileRegExpr } from '../core/text.ts';
import { bindTypingRules, typing } from '../device/typingRules.ts';
import markup from '../screens/MRegistration.htm?raw';
import { Panes } from '../shell/panes.ts';
import type { Behaviour, Screen, View } from '../shell/view.ts';
import { codeEnd, otpCountdown, ResendOTP } from './countdown.ts';
import { GetAllSupportFunctions } from './otherServer.ts';
import { signIn } from './signIn.ts';
import { account, type CodeRequest } from './state.ts';

/**
 * Leads the user from a mobile number to a signed-in account in two panes. The number step
 * requests a code, unless one for that number is still running, and keeps the request in the
 * shared account state. The code step reads the request from there, verifies the code and signs in
 * with the reply. Because the request outlives a step back, returning with the same number doesn't
 * cost a new code.
 */
export const registration: Screen = { markup, open };

function open(view: View): Behaviour {
  const mobileField = view.find<HTMLInputElement>('#txtRMobileNo');
  const terms = view.find<HTMLInputElement>('#ChkTerms');
  const code = codeStep(view);
  const panes = new Panes(view, ['number', 'code']);
  bindTypingRules(view.root, {
    txtRMobileNo: { ...typing.mobile, error: 'lblMobMandDiv' },
    txtMobileOTP: { ...typing.code, error: 'lblOTPMandDiv' },
  });

  function showPart(part: 'number' | 'code'): void {
    panes.show(part);
    // The pane has to be shown first, since a hidden field can't take focus.
    (part === 'number' ? mobileField : code.field).focus();
  }

  async function fnGetOTPRegistration(): Promise<void> {
    const button = view.find<HTMLButtonElement>('#btnGetOtp');
    const mobile = mobileField.value;
    const isValid =
      check(mobileField, checkMobileRegExpr(mobile), m_arrRegstrnMsgs.IndianMobNo) &&
      check(terms, terms.checked, m_arrRegstrnMsgs.msgCheckBoxValidn);
    // The number is checked before the terms, so only the first problem is reported.
    if (!isValid) return;
    if (!hasLiveCode(mobile)) {
      const request = await whileDisabled(button, () => requestCode(mobile));
      // No request was made, so the number pane stays and the previous code request is kept.
      if (!request) return;
      // Set before askForCode() runs, which takes the number and the deadline from here.
      account.codeRequest = request;
      code.field.value = '';
    }
    askForCode();
  }

  function askForCode(): void {
    const request = account.codeRequest;
    if (!request) return;
    code.waitFor(request);
    showPart('code');
  }

  return {
    start() {
      // Deleting an account clears the device's id.
      if (phone.device) stored.write('WXDeviceRegID', phone.device.id);
      showPart('number');
      const contact = ['Grievance Officer, Kovira', settings.supportEmail, settings.supportPhone];
      view.find('#divGrievance').textContent = contact.filter(Boolean).join('\n');
      GetAllSupportFunctions(view);
    },
    taps: {
      fnGetOTPRegistration,
      ...code.taps,
      ManageTermsandConditions: () => OpenModalPopUp('divTerms'),
      TAndCBack: () => CloseModalPopUp('divTerms'),
    },
    back() {
      // On the first pane, back leaves the app. On the code pane it returns to the number and
      // keeps the code request.
      if (panes.current === 'number') return leaveApp('exit');
      clearProblem(code.field);
      showPart('number');
    },
  };
}

/** The second step: entering the code, or asking for it again. */
function codeStep(view: View) {
  const codeField = view.find<HTMLInputElement>('#txtMobileOTP');
  const verifyButton = view.find<HTMLButtonElement>('#btnUpdateActivate');
  const countDownTo = otpCountdown(view, '#timerLblId', '#NotGetOtp');

  async function ActivateUserWithOTP(): Promise<void> {
    const request = account.codeRequest;
    // An empty code is refused here and never sent.
    if (!request || !check(codeField, codeField.value !== '', m_arrOTPMsgs.msgAlrtEnterMobileOTP)) return;
    await whileDisabled(verifyButton, () => activate(request, codeField.value));
  }

  async function activate(request: CodeRequest, code: string): Promise<void> {
    // If an earlier try had its code accepted but ended without a record, the same code goes on
    // with the reply kept from then. A different code is verified anew.
    const reply = request.accepted?.code === code ? request.accepted.reply : await verify(request, code);
    if (!reply) return;
    const outcome = await signIn(reply);
    if (outcome === 'noLogin') refuseCode();
    if (outcome === 'noRecord') {
      // Stores the accepted code with its reply, so trying again repeats the sign-in and not the
      // verification.
      account.codeRequest = { ...request, accepted: { code, reply } };
      showProblem(codeField, m_strmsgAjaxError);
    }
  }

  /** Nobody can go back meanwhile: another number entered then would get this one's login. */
  function verify({ user, mobile }: CodeRequest, OTP: string) {
    return save(
      ActivateUser26,
      { UserId: user, OTP, MobileNo: mobile, RefMobileNo: '', RegID: stored.read('WXDeviceRegID') },
      { mayLeave: false, onRefusal: (reply) => refuseCode(reply.login) },
    );
  }

  // Empties the field for a new try. A missing or empty reason gives the general failure text.
  function refuseCode(reason?: string): void {
    codeField.value = '';
    showProblem(codeField, reason || m_arrRegstrnMsgs.msgActivateFail);
  }

  async function sendAgain(): Promise<void> {
    const request = account.codeRequest;
    if (!request) return;
    const end = await ResendOTP(ResendMode.registration, request.mobile);
    // The request was replaced while the reply was awaited, so this answer no longer belongs to
    // the current one.
    if (request !== account.codeRequest) return;
    // Changes the shared request itself, so hasLiveCode() sees the new deadline too. Without a new
    // deadline the typed code is cleared and the countdown goes on to the old end.
    if (end) request.end = end;
    else codeField.value = '';
    countDownTo(request.end);
  }

  return {
    field: codeField,
    waitFor({ mobile, end }: CodeRequest): void {
      view.find('#lblActvtMobNo').textContent = `"${mobile}"`;
      countDownTo(end);
    },
    taps: { ActivateUserWithOTP, ResendOTP: sendAgain },
  };
}

/**
 * True only for the same number with time left. With 40 left, entering that number again goes
 * straight to the code pane, while another number, or 0 left, requests a new code.
 */
function hasLiveCode(mobile: string): boolean {
  const last = account.codeRequest;
  return last?.mobile === mobile && last.end.left > 0;
}

/** Requests a code, and stores the number as the one that is signing in. */
async function requestCode(mobile: string): Promise<CodeRequest | undefined> {
  const reply = await save(
    ManageRegUserInfoNew16,
    { UserId: 0, Mobile: mobile, Email: '', AcceptTAndC: 1, UpdNameFlag: 0 },
    { failText: m_arrRegstrnMsgs.msgFailSave },
  );
  // Nothing is stored after a failure, so the previous number and user id stay in place.
  if (!reply) return undefined;
  const { user, life } = reply;
  stored.write('LUM', mobile);
  stored.write('REGMOB', mobile);
  stored.write('LSF', '1');
  // The same id goes to the lasting store, the store for this run and the shared state. Keep the
  // three together, or parts of the program would work with different users.
  stored.write('WXUID', user);
  storedForRun.write('WXUID', user);
  core.m_strUserId = user;
  // The reply's life becomes a deadline here, which both the countdown and hasLiveCode() rely on.
  return { mobile, user, end: codeEnd(life) };
}
