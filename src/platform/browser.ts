import { chooseFile } from './chooseFile.ts';
import type { Phone, PhoneEvent, Position } from './phone.ts';

/** Whether the browser's own back is being handled. No other back press may leave the page. */
let isBrowserBack = false;

const TOAST_TIME = 9000;
const READING_TIME = 2000;
let toasts: HTMLElement | undefined;

/**
 * Adds a toast to those that show. One with the same text gives way to it, and so does one that has been read: a
 * failure must not stand beside the success of the next attempt.
 */
export function addToast(shown: HTMLElement, text: string): void {
  for (const earlier of [...shown.children])
    if (earlier.textContent === text || earlier.matches('.read')) earlier.remove();
  const toast = document.createElement('p');
  toast.textContent = text;
  shown.append(toast);
  setTimeout(() => toast.classList.add('read'), READING_TIME);
  setTimeout(() => toast.remove(), TOAST_TIME);
}

/** A desktop or mobile browser, without the services of an installed app. */
export const browserPhone: Phone = {
  userAgent: navigator.userAgent,
  whenReady: (handler) => handler(),
  on(event: PhoneEvent, handler) {
    window.addEventListener(event, handler);
    if (event === 'backbutton') onBrowserBack(handler);
  },
  leavePage() {
    // Past the app's own two history entries.
    if (isBrowserBack) history.go(-2);
  },
  connectionType: () => undefined,
  isOnline: () => navigator.onLine,
  toast(text) {
    toasts ??= Object.assign(document.createElement('output'), { className: 'toasts', popover: 'manual' });
    addToast(toasts, text);
    // Showing it again puts it above any dialog opened since the last toast.
    document.body.append(toasts);
    toasts.showPopover();
  },
  copy: (text) => navigator.clipboard.writeText(text),
  position: (options) =>
    new Promise<Position>((found, failed) => {
      navigator.geolocation.getCurrentPosition(({ coords }) => found(coords), failed, options);
    }),
  openOutside(address) {
    window.open(address, '_blank', 'noopener');
  },
  choosePicture: chooseFile,
};

/**
 * Makes the browser's back act as the back key: the app stands on a history entry of its own, and returns to it
 * whenever the user leaves it. Browsers skip entries that were added without a gesture, so the first tap adds it.
 */
function onBrowserBack(handler: () => void): void {
  let isReturning = false;
  window.addEventListener('click', () => history.state || isReturning || history.pushState('app', ''), true);
  window.addEventListener('popstate', ({ state }) => {
    if (!state) history.forward();
    else if (isReturning) {
      isBrowserBack = true;
      handler();
      isBrowserBack = false;
    }
    isReturning = !state;
  });
}
