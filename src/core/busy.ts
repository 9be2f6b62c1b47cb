/** Running work: a disabled button or the busy overlay shows it, and some of it holds the screen. */
import { openDialogs } from './dialogs.ts';
import { session } from './session.ts';
import { visibleSignal } from './signals.ts';

/** This dialog says itself that the user has to wait, so the busy overlay doesn't cover it. */
export const WAIT_DIALOG = 'UploadingImgModal';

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
 * Shows the busy overlay, which takes every tap, until the work ends or the signal is aborted: by default, when the user
 * leaves what is visible. It stays while any other work still holds it. It covers the dialogs that are open now; one that
 * opens later can be answered.
 */
export async function ManageLoadingProgress<Result>(
  work: () => Promise<Result>,
  signal = visibleSignal(),
): Promise<Result> {
  if (signal.aborted) return work();
  const cover = { dialogs: openDialogs().filter(({ id }) => id !== WAIT_DIALOG) };
  const focused = document.activeElement as HTMLElement | null;
  const uncover = () => {
    covers.delete(cover);
    drawOverlay(cover.dialogs);
    // An inert dialog loses the focus.
    if (cover.dialogs.length > 0 && document.activeElement === document.body) focused?.focus();
  };
  covers.add(cover);
  drawOverlay(cover.dialogs);
  signal.addEventListener('abort', uncover);
  try {
    return await work();
  } finally {
    signal.removeEventListener('abort', uncover);
    if (!signal.aborted) uncover();
  }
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
