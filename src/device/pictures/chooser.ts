/** Getting one picture from the gallery or the camera, and making it fit to be sent. Nothing is sent here. */
import { MEGABYTE } from '../../api/uploads.ts';
import { ManageLoadingProgress } from '../../core/busy.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { m_arrMsgs } from '../../core/messages/common.ts';
import { isOnLineMode } from '../../core/online.ts';
import { core, isApp, phone } from '../../core/state.ts';
import type { PictureSource, ReadPicture } from '../../platform/phone.ts';
import { redraw } from './redraw.ts';

export interface ChosenPicture {
  readonly file: File;
  /** The extension that a save announces to the server, with its dot. */
  readonly extension: string;
  /** An address that shows the picture until the signal it was chosen with is aborted. */
  readonly preview: string;
}

export type PictureKind = 'profile' | 'listing' | 'location' | 'client' | 'wall' | 'post';

/** The signal of the choice that is running. A screen that was left doesn't keep the chooser busy. */
let running: AbortSignal | undefined;

/** Undefined when the user cancelled or left the screen, or has been told why the picture can't be used. */
export async function ManageFileChooseOperation(
  kind: PictureKind,
  source: PictureSource,
  signal: AbortSignal,
): Promise<ChosenPicture | undefined> {
  if (signal.aborted || (running && !running.aborted) || !isSourceUsable(source)) return undefined;
  running = signal;
  try {
    const read = await phone.choosePicture(source);
    if (read !== 'refused') return read && (await accept(read, refusals(kind, source), signal));
    if (!signal.aborted) ZNAlert(m_arrMsgs.msgDeniedCameraPermission);
    return undefined;
  } catch (failure) {
    if (!signal.aborted) DisplayFailFileChooseMsg(failure);
    return undefined;
  } finally {
    if (running === signal) running = undefined;
  }
}

function isSourceUsable(source: PictureSource): boolean {
  if (source === 'library') return isOnLineMode();
  if (phone.hasNoCamera) ZNAlert(m_arrMsgs.msgCmraNotAllowd);
  else if (!isOnLineMode()) ZNAlert(m_arrMsgs.msgCmraNotAllowdOffline);
  else return true;
  return false;
}

interface Refusals {
  wrongType: string;
  tooLarge: string;
}

function refusals(kind: PictureKind, source: PictureSource): Refusals {
  const isProfile = kind === 'profile';
  const isCamera = source === 'camera';
  const { msgSelectImgFormat, msgSlctValidFileType, msgSlctFileOverSize } = m_arrMsgs;
  return {
    wrongType: isCamera || (isProfile && isApp()) ? msgSelectImgFormat : msgSlctValidFileType,
    tooLarge: `${msgSlctFileOverSize}${core.m_nGlobalFileSize} MB${isCamera || isProfile ? '' : '.'}`,
  };
}

/**
 * Every chosen picture is redrawn here, so that none leaves the phone with the place where it was taken. The overlay
 * stands from the start, since a form that is sent meanwhile would go without the picture.
 */
async function accept(
  read: ReadPicture,
  { wrongType, tooLarge }: Refusals,
  signal: AbortSignal,
): Promise<ChosenPicture | undefined> {
  const file = await ManageLoadingProgress(async () => redraw(await read()), signal);
  if (signal.aborted) return undefined;
  if (!file || file.size > core.m_nGlobalFileSize * MEGABYTE) {
    ZNAlert(file ? tooLarge : wrongType);
    return undefined;
  }
  const preview = URL.createObjectURL(file);
  signal.addEventListener('abort', () => URL.revokeObjectURL(preview));
  return { file, preview, extension: PrepareExtension(file.name) };
}

function DisplayFailFileChooseMsg(failure: unknown): void {
  const message = (failure as Partial<Error> | undefined)?.message;
  const detail = message ? ` and error message : ${message}` : '';
  ZNAlert(`ManageFileChooseOperation is failed due to the error mode : 1${detail}`);
}

/** The extension of a file name or an address, with its dot; empty when there is none. */
export function PrepareExtension(address: string): string {
  return /\.[^./]*$/.exec(address)?.[0] ?? '';
}
