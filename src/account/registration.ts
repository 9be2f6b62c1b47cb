/** Registration and sign-in are one road: a mobile number, and then the code that was sent to it. */
import '../screens/MRegistration.css';
import { ActivateUser26, ManageRegUserInfoNew16, ResendMode } from '../api/account.ts';
import { whileDisabled } from '../core/busy.ts';
import { CloseModalPopUp, OpenModalPopUp, ZNAlert } from '../core/dialogs.ts';
import { m_arrOTPMsgs, m_arrRegstrnMsgs } from '../core/messages/account.ts';
import { callServer } from '../core/server.ts';
import { callPrefix } from '../core/serverAddress.ts';
import { settings } from '../core/settings.ts';
import { core } from '../core/state.ts';
import { stored, storedForRun } from '../core/store.ts';
import { accepted, checkMobileRegExpr } from '../core/text.ts';
import { bindTypingRules, typing } from '../device/typingRules.ts';
import markup from '../screens/MRegistration.htm?raw';
import { leaveApp } from '../shell/back.ts';
import { Panes } from '../shell/panes.ts';
import type { Behaviour, Screen, View } from '../shell/view.ts';
import { codeEnd, otpCountdown, ResendOTP } from './countdown.ts';
import { signIn } from './signIn.ts';
import { account, type CodeRequest } from './state.ts';

export const registration: Screen = { markup, open };

function open(view: View): Behaviour {
  const mobileField = view.find<HTMLInputElement>('#txtRMobileNo');
  const terms = view.find<HTMLInputElement>('#ChkTerms');
  const codeField = view.find<HTMLInputElement>('#txtMobileOTP');
  const panes = new Panes(view, ['number', 'code']);
  const countDownTo = otpCountdown(view, '#timerLblId', '#NotGetOtp');
  bindTypingRules(view.root, {
    txtRMobileNo: { ...typing.mobile, error: 'lblMobMandDiv' },
    txtMobileOTP: { accepted: accepted.digits, longest: 6, error: 'lblOTPMandDiv' },
  });

  function say(label: string, text: string): void {
    view.find(label).textContent = text;
  }

  function showPart(part: 'number' | 'code'): void {
    panes.show(part);
    (part === 'number' ? mobileField : codeField).focus();
  }

  async function fnGetOTPRegistration(): Promise<void> {
    const button = view.find<HTMLButtonElement>('#btnGetOtp');
    const mobile = mobileField.value;
    if (!checkMobileRegExpr(mobile)) {
      say('#lblMobMandDiv', m_arrRegstrnMsgs.IndianMobNo);
      return mobileField.focus();
    }
    say('#lblTanCMandDiv', terms.checked ? '' : m_arrRegstrnMsgs.msgCheckBoxValidn);
    if (!terms.checked) return terms.focus();
    if (!hasLiveCode(mobile)) {
      const request = await whileDisabled(button, () => requestCode(mobile, view.signal));
      if (!request) return;
      account.codeRequest = request;
      codeField.value = '';
    }
    askForCode();
  }

  function askForCode(): void {
    const request = account.codeRequest;
    if (!request) return;
    say('#lblActvtMobNo', `"${request.mobile}"`);
    countDownTo(request.end);
    showPart('code');
  }

  async function ActivateUserWithOTP(): Promise<void> {
    const button = view.find<HTMLButtonElement>('#btnUpdateActivate');
    if (codeField.value) await whileDisabled(button, () => activate(codeField.value));
    else refuseCode(m_arrOTPMsgs.msgAlrtEnterMobileOTP);
  }

  async function activate(OTP: string): Promise<void> {
    const { user = '', mobile = '' } = account.codeRequest ?? {};
    const reply = await callServer(
      ActivateUser26,
      { UserId: user, OTP, MobileNo: mobile, RefMobileNo: '', RegID: stored.read('WXDeviceRegID') },
      { signal: view.signal },
    );
    if (!reply) return;
    if (reply[0] !== '1') refuseCode(reply[2]);
    else if (!(await signIn(reply))) refuseCode();
  }

  function refuseCode(reason?: string): void {
    say('#lblOTPMandDiv', reason || m_arrRegstrnMsgs.msgActivateFail);
    codeField.value = '';
    codeField.focus();
  }

  async function sendAgain(): Promise<void> {
    const request = account.codeRequest;
    if (!request) return;
    const end = await ResendOTP(ResendMode.registration, request.mobile, view.signal);
    if (end) request.end = end;
    else codeField.value = '';
    countDownTo(request.end);
  }

  return {
    start() {
      showPart('number');
      const contact = ['Grievance Officer, Kovira', settings.supportEmail, settings.supportPhone];
      say('#divGrievance', contact.filter(Boolean).join('\n'));
      GetAllSupportFunctions(view);
    },
    taps: {
      fnGetOTPRegistration,
      ActivateUserWithOTP,
      ResendOTP: sendAgain,
      ManageTermsandConditions: () => OpenModalPopUp('divTerms'),
      TAndCBack: () => CloseModalPopUp('divTerms'),
    },
    back() {
      if (panes.current === 'number') return leaveApp('exit');
      say('#lblOTPMandDiv', '');
      showPart('number');
    },
  };
}

function hasLiveCode(mobile: string): boolean {
  const last = account.codeRequest;
  return last?.mobile === mobile && last.end > Date.now();
}

/** Has a code sent to the number, which is from then on the one that signs in. */
async function requestCode(mobile: string, signal: AbortSignal): Promise<CodeRequest | undefined> {
  const reply = await callServer(
    ManageRegUserInfoNew16,
    { UserId: 0, Mobile: mobile, Email: '', AcceptTAndC: 1, UpdNameFlag: 0 },
    { signal },
  );
  if (!reply) return undefined;
  const [, failure, user = '', , life] = reply;
  if (failure !== '0') {
    ZNAlert(m_arrRegstrnMsgs.msgFailSave);
    return undefined;
  }
  stored.write('LUM', mobile);
  stored.write('REGMOB', mobile);
  stored.write('LSF', '1');
  stored.write('WXUID', user);
  storedForRun.write('WXUID', user);
  core.m_strUserId = user;
  return { mobile, user, end: codeEnd(life) };
}

/** Tells testers when the app talks to another server than the one it was built for. */
function GetAllSupportFunctions(view: View): void {
  const { hostname } = new URL(callPrefix(), settings.server);
  if (hostname === new URL(settings.server).hostname) return;
  view.find('#lblServerURL').textContent = `You are currently connected to: ${hostname}`;
  view.find('#divServerInfoMR').hidden = false;
}
