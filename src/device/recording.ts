/** Recording a voice message into the file store, and playing it back. */

import { ZNAlert } from '../core/dialogs.ts';
import { phone } from '../core/state.ts';
import { delay } from '../core/timing.ts';
import type { Device, Recording } from '../platform/phone.ts';
import { ManageFileSystem, m_strRcrdFileName } from './files.ts';
import { isGranted, PHONE_ANSWERS_WITHIN, USER_ANSWERS_WITHIN } from './permissions.ts';
import { within } from './within.ts';

const m_strRcrdFolderPath = 'Kovira/Record';

const PERMISSION_HINT =
  'Kovira requires recording permissions on your device to run successfully. Please click on "Allow" button in the messages.';
const TIME_TO_READ_HINT = 3000;

/** Whether the app may record. If not yet, shows a hint and then asks once. False once the signal is aborted. */
export async function getRecordPermissionInfo(signal: AbortSignal): Promise<boolean> {
  const permissions = phone.device?.permissions;
  if (!permissions) return false;
  if (isGranted(await within(PHONE_ANSWERS_WITHIN, permissions.status('microphone'), signal))) return true;
  if (signal.aborted) return false;
  ZNAlert(PERMISSION_HINT);
  await delay(TIME_TO_READ_HINT);
  if (signal.aborted) return false;
  return isGranted(await within(USER_ANSWERS_WITHIN, permissions.request('microphone'), signal));
}

/** "started" and "finished" apply to a recording and to a playback alike. */
export type RecorderEvent = 'started' | 'finished' | 'failed';

/**
 * A recorder for one visit of a screen: aborting the signal turns the microphone and the playback off. Undefined
 * where the record folder can't be created, which is everywhere but in the Android app.
 */
export async function createRecorder(
  signal: AbortSignal,
  listener: (event: RecorderEvent) => void,
): Promise<Recorder | undefined> {
  const { device } = phone;
  const folder = await ManageFileSystem.createFolder(m_strRcrdFolderPath);
  return device && folder && !signal.aborted ? new Recorder(device, signal, listener) : undefined;
}

export function deleteRecording(): Promise<boolean> {
  return ManageFileSystem.delete(m_strRcrdFolderPath, m_strRcrdFileName);
}

export type { Recorder };

class Recorder {
  readonly #device: Device;
  readonly #signal: AbortSignal;
  readonly #report: (event: RecorderEvent) => void;
  /** Set from `start` until `stop`, so also while the microphone is still being turned on. */
  #running: Promise<Recording | undefined> | undefined;
  /** The latest recording once it is stored. Undefined if the store holds anything older. */
  #stored: Promise<File | undefined> | undefined;
  #player: HTMLAudioElement | undefined;

  constructor(device: Device, signal: AbortSignal, listener: (event: RecorderEvent) => void) {
    this.#device = device;
    this.#signal = signal;
    this.#report = (event) => signal.aborted || listener(event);
    signal.addEventListener('abort', () => {
      this.#stopPlaying();
      this.stop();
    });
  }

  /** Starts a recording that replaces the last one, and returns whether the microphone is on. */
  async start(): Promise<boolean> {
    if (this.#signal.aborted) return false;
    this.#stopPlaying();
    this.#running ??= this.#device.record().catch(() => undefined);
    const running = this.#running;
    const isOn = Boolean(await running);
    // Stopped while the microphone was being turned on.
    if (this.#running !== running) return false;
    if (!isOn) this.#running = undefined;
    this.#report(isOn ? 'started' : 'failed');
    return isOn;
  }

  /** Stops the recording, if one is running, and stores it. */
  stop(): void {
    if (this.#running) this.#stored = this.#store(this.#running);
    this.#running = undefined;
  }

  /** The latest recording, the same file each time, so that a second attempt to send it is known. Stops it first. */
  async file(): Promise<File | undefined> {
    this.stop();
    return this.#stored;
  }

  /** Plays the latest recording from its start. */
  async play(): Promise<void> {
    const file = await this.file();
    if (this.#signal.aborted || this.#running) return;
    if (!file) return this.#report('failed');
    this.#stopPlaying();
    const player = new Audio(URL.createObjectURL(file));
    this.#player = player;
    player.onended = () => this.#report('finished');
    const isPlaying = await within(
      PHONE_ANSWERS_WITHIN,
      player.play().then(() => true),
    );
    // A playback that was stopped before it began hasn't failed.
    if (this.#player === player) this.#report(isPlaying ? 'started' : 'failed');
  }

  /** Gives the stored file its real type. */
  async #store(running: Promise<Recording | undefined>): Promise<File | undefined> {
    const recording = await running;
    if (!recording) return undefined;
    const audio = await within(PHONE_ANSWERS_WITHIN, recording.stop());
    if (this.#signal.aborted) return undefined;
    const isStored =
      audio?.size && (await ManageFileSystem.write(m_strRcrdFolderPath, m_strRcrdFileName, audio));
    this.#report(isStored ? 'finished' : 'failed');
    const stored = isStored && (await ManageFileSystem.read(m_strRcrdFolderPath, m_strRcrdFileName));
    return stored ? new File([stored], m_strRcrdFileName, { type: audio.type }) : undefined;
  }

  #stopPlaying(): void {
    if (!this.#player) return;
    this.#player.pause();
    URL.revokeObjectURL(this.#player.src);
    this.#player = undefined;
  }
}
