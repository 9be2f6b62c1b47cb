/** Getting one picture from the gallery or the camera, and checking it. Nothing is sent here. */
import { formatOf, MEGABYTE } from '../../api/uploads.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { m_arrMsgs } from '../../core/messages/common.ts';
import { isOnLineMode } from '../../core/online.ts';
import { core, Env, isApp, phone } from '../../core/state.ts';
import type { PictureSource } from '../../platform/phone.ts';

export interface ChosenPicture {
  readonly file: File;
  /** The extension that a save announces to the server, with its dot. */
  readonly extension: string;
  /** An address that shows the picture until the signal it was chosen with is aborted. */
  readonly preview: string;
}

interface Check {
  wrongType: string;
  /** Follows the limit in the message about a file that is too large. */
  unit: string;
  announcesPngAsJpg?: boolean;
}

const CAMERA: Check = { wrongType: m_arrMsgs.msgSelectImgFormat, unit: ' MB' };
const GALLERY: Check = { wrongType: m_arrMsgs.msgSlctValidFileType, unit: ' MB.', announcesPngAsJpg: true };
const FILE_INPUT: Check = { ...GALLERY, announcesPngAsJpg: false };

/** How each kind of picture is checked when it comes from the app's gallery, and from a browser's file input. */
const KINDS = {
  profile: { app: CAMERA, browser: { ...FILE_INPUT, unit: ' MB' } },
  listing: { app: GALLERY, browser: FILE_INPUT },
  location: { app: GALLERY, browser: FILE_INPUT },
  client: { app: GALLERY, browser: FILE_INPUT },
  wall: { app: GALLERY, browser: FILE_INPUT },
  post: { app: GALLERY, browser: FILE_INPUT },
} satisfies Record<string, Record<'app' | 'browser', Check>>;

export type PictureKind = keyof typeof KINDS;

const EXTENSIONS = ['.jpg', '.jpeg', '.png'];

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
    const file = await phone.choosePicture(source);
    const check = source === 'camera' ? CAMERA : KINDS[kind][isApp() ? 'app' : 'browser'];
    return file && (await accept(file, check, signal));
  } catch (failure) {
    if (!signal.aborted) DisplayFailFileChooseMsg(failure);
    return undefined;
  } finally {
    if (running === signal) running = undefined;
  }
}

function isSourceUsable(source: PictureSource): boolean {
  if (source === 'library') return isOnLineMode();
  if (core.m_nEnv === Env.Desktop) ZNAlert(m_arrMsgs.msgCmraNotAllowd);
  else if (!isOnLineMode()) ZNAlert(m_arrMsgs.msgCmraNotAllowdOffline);
  else return true;
  return false;
}

async function accept(file: File, check: Check, signal: AbortSignal): Promise<ChosenPicture | undefined> {
  const extension = PrepareExtension(file.name).toLowerCase();
  const problem = await problemWith(file, extension, check);
  if (signal.aborted) return undefined;
  if (problem) {
    ZNAlert(problem);
    return undefined;
  }
  const preview = URL.createObjectURL(file);
  signal.addEventListener('abort', () => URL.revokeObjectURL(preview));
  return { file, preview, extension: check.announcesPngAsJpg && extension === '.png' ? '.jpg' : extension };
}

async function problemWith(file: File, extension: string, check: Check): Promise<string | undefined> {
  const limit = core.m_nGlobalFileSize;
  if (!EXTENSIONS.includes(extension)) return check.wrongType;
  if (file.size > limit * MEGABYTE) return m_arrMsgs.msgSlctFileOverSize + limit + check.unit;
  // The server would refuse a renamed file too, but only after the form was saved.
  return (await formatOf(file, 'picture')) ? undefined : check.wrongType;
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
