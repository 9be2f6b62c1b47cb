/** Toasts, dialogs and confirmations. */
import { html, show } from './markup.ts';
import { HasInternetConnection, isOnLineMode } from './online.ts';
import { isApp, phone } from './state.ts';

export const m_strmsgAjaxError = 'Oops! Some unknown error has occurred. Please try after few minutes.';
export const m_strmsgAjaxTimeOut =
  'Unable to reach the Kovira server. There could be a problem with your internet connection or the Kovira server may be temporarily unavailable. Please retry a little while later.';

/** Shows a toast. The generic failure text is suppressed in offline mode. */
export function ZNAlert(text: string): void {
  if (text === m_strmsgAjaxError && !isOnLineMode()) return;
  ShowToastMessage(text);
}

/** The toast for a time-out, unless the phone is offline: the offline dialog explains that. */
export function ZNAjaxAlert(text: string): void {
  if (HasInternetConnection()) ShowToastMessage(text);
}

export function ShowToastMessage(text: string): void {
  phone.toast(text);
}

/** Reports what an operation threw, unless it only ended because the user has left. */
export function reportFailure(operation: string, failure: unknown): void {
  if (failure instanceof DOMException && failure.name === 'AbortError') return;
  console.error(failure);
  ZNAlert(`Exception in ${operation}() : ${failure instanceof Error ? failure.message : failure}`);
}

/** Reports failures of work that nobody awaits, which would otherwise pass unnoticed. */
export function reportUnhandledRejections(): void {
  window.addEventListener('unhandledrejection', (event) => {
    event.preventDefault();
    reportFailure('background', event.reason);
  });
}

export function OpenModalPopUp(id: string): boolean {
  const dialog = dialogById(id);
  if (!dialog || dialog.open) return false;
  if (dialog.getAttribute('closedby') === 'none') keepOpen(dialog);
  dialog.showModal();
  return true;
}

/** For web views without `closedby`. A repeated Escape can't be cancelled, so the dialog also reopens. */
function keepOpen(dialog: HTMLDialogElement): void {
  dialog.oncancel = (event) => event.preventDefault();
  dialog.onclose = () => dialog.open || dialog.showModal();
}

export function CloseModalPopUp(id: string): boolean {
  const dialog = dialogById(id);
  if (dialog?.getAttribute('closedby') === 'none') dialog.onclose = null;
  if (!dialog?.open) return false;
  dialog.close();
  return true;
}

const SETTLE_TIME = 300;
let settling: Animation | undefined;

/** Whether a dialog has opened or closed just now. */
export function isSettling(): boolean {
  return settling?.playState === 'running';
}

/**
 * Makes the page ignore taps for a moment whenever a dialog opens or closes: the second half of a double tap was
 * meant for what was there before.
 */
export function settleAroundDialogs(): void {
  new MutationObserver((changes) => {
    if (!changes.some(({ target }) => target instanceof HTMLDialogElement)) return;
    settling?.cancel();
    settling = document.body.animate({ pointerEvents: ['none', 'none'] }, SETTLE_TIME);
  }).observe(document, { subtree: true, attributeFilter: ['open'] });
  // Such a tap would still take the focus, and a browser's back would dismiss the dialog.
  for (const type of ['mousedown', 'cancel'])
    document.addEventListener(type, (event) => isSettling() && event.preventDefault(), true);
}

export function openDialogs(): HTMLDialogElement[] {
  return [...document.querySelectorAll<HTMLDialogElement>('dialog[open]')];
}

/** Closes the host page's dialogs, which would hide the next screen, but for those that the user can't close. */
export function closeSharedDialogs(): void {
  const shared = document.querySelectorAll<HTMLDialogElement>('body > dialog[open]:not([closedby="none"])');
  for (const dialog of shared) dialog.close();
}

function dialogById(id: string): HTMLDialogElement | null {
  return document.querySelector<HTMLDialogElement>(`dialog#${id}`);
}

/** How a confirmation was answered. */
export const Answer = { Dismissed: 0, Proceed: 1, Cancel: 2 } as const;
export type Answer = (typeof Answer)[keyof typeof Answer];

export interface Confirmation {
  message: string;
  title: string;
  proceed: string;
  /** Without it there is only the proceed button. */
  cancel?: string;
  /** The cancel button discards the user's input, so dismissing the dialog must never count as it. */
  cancelDiscards?: boolean;
  /** The proceed button deletes something for good. */
  deletes?: boolean;
}

/** Asks the user, with the phone's own dialog in the apps and the page's elsewhere. */
export async function KoviraConfirm(confirmation: Confirmation): Promise<Answer> {
  const buttons = [confirmation.proceed, confirmation.cancel].filter((label) => label !== undefined);
  if (isApp() && phone.device && !(confirmation.cancelDiscards && phone.device.dismissalCancels)) {
    return (await phone.device.confirm(confirmation.message, confirmation.title, buttons)) as Answer;
  }
  return askInPage(confirmation, buttons);
}

/** Asks a yes/no question. Dismissing the dialog counts as no. */
export async function isConfirmed(
  message: string,
  labels: Partial<Omit<Confirmation, 'message'>> = {},
): Promise<boolean> {
  const answer = await KoviraConfirm({ message, title: 'Confirm', proceed: 'Yes', cancel: 'No', ...labels });
  return answer === Answer.Proceed;
}

/** Shows a text under a title, until the user closes it. */
export async function showText(title: string, message: string): Promise<void> {
  await KoviraConfirm({ title, message, proceed: isApp() ? 'Ok' : 'OK' });
}

/** Resolves the open confirmation when another one replaces it. */
let supersede: ((answer: Answer) => void) | undefined;

function askInPage(confirmation: Confirmation, buttons: string[]): Promise<Answer> {
  const popup = dialogById('divConfirmatnPopup');
  if (!popup) return Promise.resolve(Answer.Dismissed);
  const { cancelDiscards, deletes } = confirmation;
  // The first button, "cancel", has the focus, unless a second Enter would discard with it. Enter never deletes.
  const proceed = deletes ? html`class="danger"` : cancelDiscards && html`autofocus`;
  const choices = buttons.map(
    (label, at) => html`<button value="${at + 1}" ${at === 0 && proceed}>${label}</button>`,
  );
  // Opened anew for each question, so that a tap meant for the last one doesn't answer this one.
  popup.close();
  show(
    popup,
    html`<form method="dialog">
      ${confirmation.title && html`<h2 id="hdrConfirmatn">${confirmation.title}</h2>`}
      <p id="msgConfirmatn">${confirmation.message}</p>
      <div class="buttons">${choices.reverse()}</div>
    </form>`,
  );
  return new Promise((answer) => {
    supersede?.(Answer.Dismissed);
    supersede = answer;
    popup.returnValue = '';
    popup.onclose = () => {
      // The event is asynchronous, so the next confirmation may already be open.
      if (!popup.open) answer(Number(popup.returnValue) as Answer);
    };
    popup.showModal();
  });
}
