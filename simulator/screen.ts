/** What the phone draws over the app: toasts, dialogs and notifications. */
import { addToast } from '../src/platform/browser.ts';
import { byId, create } from './elements.ts';
import type { SystemDialog } from './phone.ts';

const NOTIFICATION_DURATION = 6000;

const questions = byId('questions');
const toasts = byId('toasts');
const notifications = byId('notifications');

export function clearScreen(): void {
  for (const layer of [questions, toasts, notifications]) layer.replaceChildren();
}

export const showToast = (text: string) => addToast(toasts, text);

/** Resolves with the number of the tapped button, or with 0 when the back key dismissed the dialog. */
export function ask({ title, message, buttons }: SystemDialog): Promise<number> {
  return showSystemDialog(title || message, 0, (answer) => [
    ...(title ? [create('h2', {}, title)] : []),
    create('p', {}, message),
    create(
      'div',
      { className: 'answers' },
      ...buttons.map((label, at) =>
        create('button', { type: 'button', onclick: () => answer(at + 1) }, label),
      ),
    ),
  ]);
}

/** Shows a dialog of the phone until its content answers, perhaps with a promise, or the back key dismisses it. */
export function showSystemDialog<Answer>(
  label: string,
  dismissed: Answer,
  content: (answer: (given: Answer | Promise<Answer>) => void) => Node[],
): Promise<Answer> {
  return new Promise((answer) => {
    const close = (given: Answer | Promise<Answer>) => {
      dialog.remove();
      answer(given);
    };
    const dialog = create(
      'div',
      { className: 'question', role: 'alertdialog', tabIndex: -1, ariaLabel: label },
      create('div', { className: 'box' }, ...content(close)),
    );
    dialog.addEventListener('dismiss', () => close(dismissed));
    questions.append(dialog);
    dialog.focus();
  });
}

/** Dismisses the top dialog and returns whether there was one. */
export function dismissDialog(): boolean {
  return questions.lastElementChild?.dispatchEvent(new Event('dismiss')) ?? false;
}

/** Shows a notification at the top until it is tapped or times out. */
export function notify(from: string, text: string, tapped: () => unknown): void {
  const notification = create(
    'button',
    {
      type: 'button',
      onclick: () => {
        notification.remove();
        tapped();
      },
    },
    create('strong', {}, from),
    create('span', {}, text),
  );
  notifications.replaceChildren(notification);
  setTimeout(() => notification.remove(), NOTIFICATION_DURATION);
}
