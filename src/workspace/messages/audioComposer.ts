/** Records and schedules a voice message. */
import { ScheduledAudioNotification } from '../../api/uploads.ts';
import { whileHeld } from '../../core/busy.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { m_arrPrfsnlClientMsgs, m_arrVacationNtfMsgs, m_SWMArrMsgs } from '../../core/messages/workspace.ts';
import { isOnLineMode } from '../../core/online.ts';
import { Schedule } from '../../device/dates/schedule.ts';
import { UploadFile } from '../../device/pictures/upload.ts';
import { deleteRecording } from '../../device/recording.ts';
import markup from '../../screens/MediaNotifications.htm?raw';
import { openOver } from '../../shell/screens.ts';
import type { View } from '../../shell/view.ts';
import type { Composer } from './composer.ts';
import type { Recipients } from './recipients.ts';
import { recorderPanel } from './recorderPanel.ts';

/**
 * The keys are the answers of `schedule.problem()`, which looks up its message here.
 */
const SCHEDULE_PROBLEMS = {
  missing: m_SWMArrMsgs.MsgEnterDtTm,
  past: m_arrVacationNtfMsgs.msgManScheduleTmGrtCrrTm,
};

/** The upload's fields that a recording has no use for. */
const UNUSED_FIELDS = {
  strMediaNotification: '',
  nNotificationLen: 0,
  nNoOfNotifications: 0,
  strPatientDate: '',
  nIsReferred: 0,
  strToDate: '',
};

export const audioComposer: Composer = { markup, open };

/**
 * The recorder and the schedule belong to this one opening of the pane. The recipients come from
 * outside, so picks are read and cleared through the object that was passed in.
 */
function open(pane: View, recipients: Recipients) {
  const recorder = recorderPanel(pane);
  const schedule = new Schedule(pane.find('#dtSWMDate'), pane.find('#divDtMTSTime'));

  /** Forgets the picked clients, since all will get the message. */
  function fnRadiobuttonClear(): void {
    // Choosing recipients or opening the history stops the recorder first, so that it doesn't run
    // on while the user is busy elsewhere.
    recorder.stop();
    recipients.clear();
  }

  /** Opens the picker of clients. */
  function GetProfClientInfo(): Promise<void> {
    recorder.stop();
    return recipients.pick();
  }

  function openHistory(): Promise<unknown> {
    recorder.stop();
    return openOver('MMediaHistory.htm');
  }

  // Gives true only once the message is uploaded. The checks run in a fixed order, connection,
  // recording, time and recipients, and the first that fails tells its reason and ends the attempt
  // before anything is sent.
  async function SaveMediaNotificationData(): Promise<boolean> {
    if (!isOnLineMode()) return refuse(m_SWMArrMsgs.msgVldtOfflineSave);
    const file = await recorder.file();
    if (!file) return refuse(m_SWMArrMsgs.msgVldtnNotRcrd);
    const problem = schedule.problem();
    if (problem) return refuse(SCHEDULE_PROBLEMS[problem]);
    // The radio button is read at the moment of sending. A missing result means that nobody would
    // get the message.
    const sendTo = recipients.fields(pane.find<HTMLInputElement>('#rdbPtnts').checked);
    if (!sendTo) return refuse(m_arrPrfsnlClientMsgs.MsgSelectAtlstOneClint);

    // Later spreads win: a field that `sendTo` supplies replaces an unused one of the same name,
    // so `sendTo` has to stay last.
    const fields = { ...UNUSED_FIELDS, strSendDate: schedule.dateTime, ...sendTo };
    const options = { signal: pane.signal, refusedText: m_SWMArrMsgs.MsgFailedToSave };
    // If the upload fails, the recording is kept, and the user can send it again without speaking
    // anew.
    if (!(await whileHeld(() => UploadFile(ScheduledAudioNotification, file, fields, options)))) return false;
    ZNAlert(m_SWMArrMsgs.MsgSuccessSave);
    // Only now is the recording no longer needed; deleting it earlier would lose it on a failed
    // upload.
    deleteRecording();
    return true;
  }

  return {
    // Both start side by side, and the result waits for the slower one. If either fails, the whole
    // start fails.
    start: () => Promise.all([recorder.start(), schedule.start(pane.signal)]),
    taps: { ...recorder.taps, fnRadiobuttonClear, GetProfClientInfo },
    send: SaveMediaNotificationData,
    openHistory,
  };
}

/**
 * Returns false so that a check can show its message and end the sending in one statement.
 */
function refuse(reason: string): false {
  ZNAlert(reason);
  return false;
}
