/** The form in which a question is asked. */
import { InsertRequestForServiceNew, PLUS_MARK } from '../../api/questions.ts';
import { whileDisabled } from '../../core/busy.ts';
import { isConfirmed, ZNAlert } from '../../core/dialogs.ts';
import { check, checkFilled, typedIn } from '../../core/forms.ts';
import { m_arrMsgs } from '../../core/messages/common.ts';
import { m_arrRFSMsgs as messages } from '../../core/messages/notifications.ts';
import { save } from '../../core/server.ts';
import { stored } from '../../core/store.ts';
import { checkMobileRegExpr, IsEmailValid } from '../../core/text.ts';
import { bindTypingRules, typing } from '../../device/typingRules.ts';
import type { View } from '../../shell/view.ts';
import { placeField } from './placeField.ts';
import { specialtiesField } from './specialtiesField.ts';

/** `sending` runs before each save, `saved` after one that succeeded. */
export function askForm(form: View, { sending, saved }: Record<'sending' | 'saved', () => unknown>) {
  const field = (id: string) => form.find<HTMLInputElement>(`#${id}`);
  const question = field('txtAboutRequest');
  const name = field('txtRSName');
  const email = field('txtRSEmailId');
  const mobile = field('txtRSMobileNo');
  const specialties = specialtiesField(form);
  const place = placeField(form);

  // These three are prefilled, so hasContent leaves them out; otherwise an untouched form would
  // ask before it is left.
  name.value = stored.read('UName') ?? '';
  email.value = stored.read('Email') ?? '';
  mobile.value = stored.read('REGMOB') ?? '';
  bindTypingRules(form.root, {
    txtRSMobileNo: { ...typing.mobile, message: messages.IndianMobNo },
  });

  // The checks stop at the first that fails, so one problem is reported at a time, in this order.
  // The mobile number may be left empty; only one that was entered has to match.
  function isValid(): boolean {
    return (
      specialties.check() &&
      checkFilled(name, messages.msgEnterName) &&
      checkFilled(question, messages.msgEntrRqst) &&
      check(mobile, !mobile.value || checkMobileRegExpr(typedIn(mobile)), messages.IndianMobNo) &&
      check(email, IsEmailValid(typedIn(email)), messages.msgJSAlertValidEmail)
    );
  }

  /** The fields are read first, so that what was checked is sent, however long the position takes. */
  async function submit(): Promise<void> {
    if (!isValid()) return;
    // IsShowMobileNo follows from the mobile field alone: 1 if it holds something, 0 if it is
    // empty.
    const request = {
      ProType: 0,
      Keywords: '',
      RequestText: typedIn(question).replaceAll('+', PLUS_MARK),
      IsShowMobileNo: mobile.value ? 1 : 0,
      MobileNo: typedIn(mobile),
      RFSKeyWords: specialties.picks.text,
      EmailId: typedIn(email),
      Name: typedIn(name),
    } as const;
    // This throws if the form was closed during the wait, which ends the submit before anything is
    // sent. On undefined the place field has already shown its own error, so nothing more is
    // reported here.
    const where = await place.toSend();
    if (!where) return;
    // It comes after both early exits, so a form that fails a check or has no place leaves the
    // listing as it was.
    sending();
    const failText = messages.msgFailSaveRqst;
    // After a failed save `saved` isn't called, so the form stays open with what was entered and
    // can be sent again.
    if (!(await save(InsertRequestForServiceNew, { ...request, ...where }, { failText }))) return;
    ZNAlert(messages.msgSuccSaveRqst);
    await saved();
  }

  // Picked specialties or question text count as content. A changed name, email, mobile number or
  // place alone doesn't bring up the question on leaving.
  function hasContent(): boolean {
    return specialties.picks.keywords.length > 0 || typedIn(question) !== '';
  }

  return {
    start: () => Promise.all([specialties.start(), place.start()]),
    taps: {
      RFS_SaveResponseRequest: () => whileDisabled(form.find('#btnSaveRFS'), submit),
      ...place.taps,
    },
    mayLeave: () => !hasContent() || isConfirmed(m_arrMsgs.msgCnfmBckToPrevPage),
  };
}
