/** Running work: a disabled button, the busy overlay or the wait dialog shows it, and some of it holds the screen. */
import { CloseModalPopUp, OpenModalPopUp, openDialogs } from './dialogs.ts';
import { session } from './session.ts';
import { visibleSignal } from './signals.ts';

const WAIT_DIALOG = 'UploadingImgModal';

/** Keeps a button from being tapped again until its work is done. */
export async function whileDisabled<Result>(
  button: HTMLButtonElement,
  work: () => Promise<Result>,
): Promise<Result> {
  button.disabled = true;
  button.ariaBusy = 'true';
  try {
    return await work();
  } finally {
    button.disabled = false;
    button.ariaBusy = null;
  }
}

/** The work that the user has to wait for. */
const holds = new Set<() => unknown>();

/** Keeps the user on the screen until the work ends: if it fails, the input must still be there to try again. */
export async function whileHeld<Result>(work: () => Promise<Result>): Promise<Result> {
  holds.add(work);
  try {
    return await work();
  } finally {
    holds.delete(work);
  }
}

/** Whether back, and every other way out of the screen, has to wait. */
export function isScreenHeld(): boolean {
  return holds.size > 0;
}

// Escape, or a phone browser's back, would close the dialog that holds the input. A repeated Escape can only be stopped
// as a key.
document.addEventListener('cancel', (event) => isScreenHeld() && event.preventDefault(), true);
document.addEventListener(
  'keydown',
  (event) => event.key === 'Escape' && isScreenHeld() && event.preventDefault(),
  true,
);

/** One entry for each piece of work that holds the overlay. */
const covers = new Set<{ dialogs: HTMLDialogElement[] }>();

/** Work that a session leaves behind must not keep the next user waiting. */
session.addEventListener('end', () => {
  holds.clear();
  const dialogs = [...covers].flatMap((cover) => cover.dialogs);
  covers.clear();
  drawOverlay(dialogs);
});

/**
 * Shows the busy overlay, which takes every tap, until the work ends or the signal is aborted. It stays while any
 * other work still holds it. It covers the dialogs that are open now; one that opens later can be answered.
 */
export function ManageLoadingProgress<Result>(
  work: () => Promise<Result>,
  signal?: AbortSignal,
): Promise<Result> {
  return during(work, signal, () => {
    const cover = { dialogs: openDialogs().filter(({ id }) => id !== WAIT_DIALOG) };
    const focused = document.activeElement as HTMLElement | null;
    covers.add(cover);
    drawOverlay(cover.dialogs);
    return () => {
      covers.delete(cover);
      drawOverlay(cover.dialogs);
      // An inert dialog loses the focus.
      if (cover.dialogs.length > 0 && document.activeElement === document.body) focused?.focus();
    };
  });
}

function drawOverlay(changed: HTMLDialogElement[]): void {
  const overlay = document.querySelector<HTMLElement>('.page-preloader');
  overlay?.classList.toggle('show-preloader', covers.size > 0);
  if (changed.length === 0) return;
  // Only the top layer is painted above a modal dialog, and even there taps fall through unless the dialog is inert.
  const covered = [...covers].flatMap(({ dialogs }) => dialogs);
  for (const dialog of changed) dialog.inert = covered.includes(dialog);
  overlay?.togglePopover?.(false);
  overlay?.togglePopover?.(covered.length > 0);
}

/** Shows the wait dialog, such as "Preparing Images" above "Please wait", until the work ends or the signal is aborted. */
export function whileWaiting<Result>(
  heading: string,
  work: () => Promise<Result>,
  signal?: AbortSignal,
): Promise<Result> {
  return during(work, signal, () => {
    document.getElementById('divPreprngText')?.replaceChildren(heading);
    OpenModalPopUp(WAIT_DIALOG);
    return () => CloseModalPopUp(WAIT_DIALOG);
  });
}

/** `show` returns what hides it again, which runs once. Without a signal, that is when the user leaves what is visible. */
async function during<Result>(
  work: () => Promise<Result>,
  signal = visibleSignal(),
  show: () => () => void,
): Promise<Result> {
  if (signal.aborted) return work();
  const hide = show();
  signal.addEventListener('abort', hide);
  try {
    return await work();
  } finally {
    signal.removeEventListener('abort', hide);
    if (!signal.aborted) hide();
  }
}
