/** The audio composer's microphone, play and stop buttons, with their status line and the time limit. */
import { GetMediaRTONew } from '../../api/clientMessages.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { m_SWMArrMsgs } from '../../core/messages/workspace.ts';
import { callServer } from '../../core/server.ts';
import { phone } from '../../core/state.ts';
import { createRecorder, getRecordPermissionInfo, type Recorder } from '../../device/recording.ts';
import { shell } from '../../shell/state.ts';
import type { View } from '../../shell/view.ts';
import { workspace } from '../state.ts';

const ONLY_ON_ANDROID =
  'The "SMS With Audio" function is not allowed here. You can use this feature in Android Mobile Application.';

const STATES = {
  ready: { status: m_SWMArrMsgs.msgRcrdInit, enabled: ['LnkRecordStart'] },
  recording: { status: m_SWMArrMsgs.msgRcrdInProgrss, enabled: ['LnkRecordStop'] },
  recorded: { status: m_SWMArrMsgs.msgRecorded, enabled: ['LnkRecordStart', 'LnkPlay'] },
};
type State = keyof typeof STATES;

export function recorderPanel(pane: View) {
  let state: State;
  let recorder: Recorder | undefined;
  let automaticStop: ReturnType<typeof setTimeout> | undefined;
  enter('ready');
  pane.signal.addEventListener('abort', () => clearTimeout(automaticStop));

  function enter(next: State): void {
    state = next;
    const { status, enabled } = STATES[state];
    pane.find('#lblSWMRcrdStatus').textContent = status;
    for (const button of pane.findAll<HTMLButtonElement>('.recorder button')) {
      button.disabled = !enabled.includes(button.id);
      button.classList.toggle('DisaledRcrdIcn', button.disabled);
    }
  }

  async function SWM_Initialization(): Promise<void> {
    SWM_getMediaRecordMaxDurationLimit(pane.signal);
    recorder = await createRecorder(pane.signal, (event) => {
      if (event === 'failed') ZNAlert('error');
    });
  }

  async function SWM_ValidateAndStartARecord(): Promise<void> {
    if (!phone.device) return ZNAlert(ONLY_ON_ANDROID);
    if (!recorder || !(await getRecordPermissionInfo(pane.signal))) return;
    // Another screen may have opened while the permission was asked for.
    if (shell.m_strCurrPage !== pane.page || !(await recorder.start())) return;
    enter('recording');
    ZNAlert(m_SWMArrMsgs.msgRcrdInProgrss);
    automaticStop = setTimeout(SWM_StopARecord, workspace.m_nSWMRcrdMaxMinutes * 60_000);
  }

  async function SWM_StopARecord(): Promise<void> {
    // In any state, since the microphone may just be turning on.
    recorder?.stop();
    if (state !== 'recording') return;
    clearTimeout(automaticStop);
    enter('recorded');
    if (await storedFile()) ZNAlert(m_SWMArrMsgs.msgRecorded);
  }

  /** A recording that couldn't be stored counts as none. */
  async function storedFile(): Promise<File | undefined> {
    const file = state === 'recorded' ? await recorder?.file() : undefined;
    pane.signal.throwIfAborted();
    if (!file && state === 'recorded') enter('ready');
    return file;
  }

  return {
    start: SWM_Initialization,
    stop: SWM_StopARecord,
    /** Stops a running recording and gives the latest one, if there is any. */
    file: () => SWM_StopARecord().then(storedFile),
    taps: { SWM_ValidateAndStartARecord, SWM_StopARecord, SWM_PlayARecord: () => recorder?.play() },
  };
}

/** Any reply but a positive number keeps the limit as it is. */
async function SWM_getMediaRecordMaxDurationLimit(signal: AbortSignal): Promise<void> {
  const reply = await callServer(GetMediaRTONew, { strOtherParams: '' }, { signal, failText: null });
  if (reply?.minutes && reply.status !== '0') workspace.m_nSWMRcrdMaxMinutes = reply.minutes;
}
