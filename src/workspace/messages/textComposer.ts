/** Writes and schedules a text message. */
import { SaveTextNotificatonData as saveMethod } from '../../api/clientMessages.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { check, clearProblem } from '../../core/forms.ts';
import { m_arrMsgs } from '../../core/messages/common.ts';
import { m_arrPrfsnlClientMsgs, m_arrVacationNtfMsgs } from '../../core/messages/workspace.ts';
import { save } from '../../core/server.ts';
import { CalculateSMSLength, checkSpeclChrsRegExpr, withBreakMarks } from '../../core/text.ts';
import { Schedule } from '../../device/dates/schedule.ts';
import { deleteRecording } from '../../device/recording.ts';
import { bindTypingRules, typing } from '../../device/typingRules.ts';
import markup from '../../screens/MSMSWIthOutTemplate.htm?raw';
import { openOver } from '../../shell/screens.ts';
import type { View } from '../../shell/view.ts';
import type { Composer } from './composer.ts';
import type { Recipients } from './recipients.ts';

const NOT_SENDABLE = `Only the following characters are allowed in the SMS text – Alphabets (a-z), Numeric (0-9), Special Characters ({ ' ( ) & $ # % @ * ! ~ - _ / \\ |. ,< > ^ ? ; : = [ ] + - " }`;

export const textComposer: Composer = { markup, open };

function open(pane: View, recipients: Recipients) {
  const box = pane.find<HTMLTextAreaElement>('#txtAr_FreeTxtSMS');
  const date = pane.find<HTMLInputElement>('#dtFTSDate');
  const allClients = pane.find<HTMLInputElement>('#rdbmycontacts');
  const schedule = new Schedule(date, pane.find('#divDtFTSTime'));
  bindTypingRules(pane.root, {
    txtAr_FreeTxtSMS: { ...typing.freeText, longest: 500, error: 'lblAr_FreeTxtSMS', tellsInPlace: true },
  });
  // Both events bubble, so one listener on the container covers the date as well as the time. The
  // message always sits on the date field, even when the time is what is wrong.
  for (const type of ['click', 'input']) {
    pane.find('.date-time').addEventListener(type, () => clearProblem(date));
  }

  function start(): Promise<void> {
    // An unsent recording isn't kept.
    deleteRecording();
    return schedule.start(pane.signal);
  }

  /** Forgets the picked clients, since all will get the message. */
  function fnSMSRadiobuttonClear(): void {
    // A missing recipient is reported on this radio button, whichever choice is ticked. Both
    // choices therefore clear the message here.
    clearProblem(allClients);
    recipients.clear();
  }

  /** Opens the picker of clients. */
  function GetProfClientInfo(): Promise<void> {
    clearProblem(allClients);
    return recipients.pick();
  }

  // Passed to the hub as `send`. True makes the hub open an empty composer, so it may be returned
  // only after the server has saved the message.
  async function SaveTextNotificatonData(): Promise<boolean> {
    // The marks are put in before anything is checked, so the checks, the computed length and the
    // request all use the same text.
    const text = withBreakMarks(box.value.trim());
    // Undefined if "all clients" is not ticked and there are no chips. That is reported below, as
    // the last of the checks.
    const sendTo = recipients.fields(allClients.checked);
    // The chain ends at the first failure, so the user is told of one problem at a time.
    // `isSendable` opens an alert and therefore has to stand in the chain rather than be worked
    // out beforehand.
    const isValid =
      check(box, text !== '', m_arrMsgs.msgEnterNtfcnMsg) &&
      check(date, schedule.problem() !== 'missing', m_arrMsgs.msgSlctDateAndTime) &&
      check(date, schedule.problem() !== 'past', m_arrVacationNtfMsgs.msgManScheduleTmGrtCrrTm) &&
      isSendable(text) &&
      check(allClients, sendTo !== undefined, m_arrPrfsnlClientMsgs.MsgSelectAtlstOneClint);
    // A valid message always has `sendTo`; testing it again lets the compiler accept the spread
    // below.
    if (!isValid || !sendTo) return false;
    // `sendTo` adds both recipient fields: the code for all or selected clients, and the mobile
    // numbers joined by commas, which are empty for all clients.
    const reply = await save(
      saveMethod,
      {
        strFreeTextNotification: text,
        nNotificationLen: CalculateSMSLength(text),
        nNoOfNotifications: 0,
        strSendDate: schedule.dateTime,
        ...sendTo,
        strToDate: schedule.date,
      },
      { failText: m_arrMsgs.msgFailedToSaveNtfcn },
    );
    // A null reply means that nothing was saved. The failure text has been handed to `save`, so
    // only the success is announced here.
    if (reply) ZNAlert(m_arrMsgs.msgSuccSavedNtfcn);
    return reply !== null;
  }

  return {
    start,
    taps: { fnSMSRadiobuttonClear, GetProfClientInfo },
    send: SaveTextNotificatonData,
    openHistory: () => openOver('MFreeTextHistory.htm'),
  };
}

/**
 * Tells the user by an alert instead of a message at the field, since the list of allowed
 * characters is long.
 */
function isSendable(text: string): boolean {
  const isPlain = checkSpeclChrsRegExpr(text);
  if (!isPlain) ZNAlert(NOT_SENDABLE);
  return isPlain;
}
