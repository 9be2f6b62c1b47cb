/** What all forms share: showing the first problem, and knowing whether anything has changed. */
import { ZNAlert } from './dialogs.ts';
import { withStraightQuotes } from './text.ts';

const FIELDS = 'input, textarea, select';

export type TextField = HTMLInputElement | HTMLTextAreaElement;

/** A field's text without the blanks around it. */
export function typedIn(field: TextField): string {
  return field.value.trim();
}

export function cursorIn(field: TextField): number {
  return field.selectionEnd ?? field.value.length;
}

/** The field in which a phone's keyboard is building a word. */
let composing: EventTarget | null = null;
let isRewritePending = false;

document.addEventListener(
  'input',
  (event) => (composing = (event as InputEvent).isComposing ? event.target : null),
  true,
);
document.addEventListener(
  'compositionend',
  ({ target }) => {
    composing = null;
    if (isRewritePending) target?.dispatchEvent(new Event('input', { bubbles: true }));
    isRewritePending = false;
  },
  true,
);

/**
 * Writing a text moves the cursor, even when the text is the same. Amid a word the keyboard would enter the word again:
 * then this returns false, and another `input` event follows at the word's end.
 */
export function rewrite(field: TextField, text: string, cursor: number): boolean {
  if (field === composing) {
    isRewritePending = true;
    return false;
  }
  field.value = text;
  field.setSelectionRange(cursor, cursor);
  return true;
}

/** Replaces the curly quotes that an iPhone types, except those that the field accepts. */
export function straightenQuotes(field: TextField, accepted = ''): void {
  const text = withStraightQuotes(field.value, accepted);
  if (text !== field.value) rewrite(field, text, cursorIn(field));
}

/** Empties a field as the user would, so that its counter, error and suggestions follow. */
export function clearField(field: TextField): void {
  field.value = '';
  field.dispatchEvent(new Event('input', { bubbles: true }));
}

/** Shows the message at the field unless it is valid. Chained with `&&`, checks stop at the first problem. */
export function check(field: HTMLElement, isValid: boolean, message: string): boolean {
  if (isValid) clearProblem(field);
  else showProblem(field, message);
  return isValid;
}

/** `check` for a field that must hold more than blanks. */
export function checkFilled(field: TextField, message: string): boolean {
  return check(field, typedIn(field) !== '', message);
}

/** Focuses the field and shows the message until its next change: in its error element, or else as a toast. */
export function showProblem(field: HTMLElement, message: string): void {
  const error = errorElement(field);
  if (error) error.textContent = message;
  else ZNAlert(message);
  if (field.matches(FIELDS)) field.setAttribute('aria-invalid', 'true');
  // In the capture phase, so that a message from the field's own listeners stays.
  field.addEventListener('input', () => clearProblem(field), { once: true, capture: true });
  field.focus();
}

export function clearProblem(field: HTMLElement): void {
  errorElement(field)?.replaceChildren();
  field.removeAttribute('aria-invalid');
}

/** The `.error` element among those that the field's `aria-describedby` names. */
function errorElement(field: HTMLElement): Element | undefined {
  // Screens that lie over one another can use the same ids.
  const screen = field.closest('[data-page]') ?? document;
  const ids = field.getAttribute('aria-describedby')?.split(' ') ?? [];
  return [...screen.querySelectorAll('.error')].find(({ id }) => ids.includes(id));
}

/**
 * Compares the fields under `form` with what they held at this call or at the last `markSaved`. `extra` returns what
 * the user can change outside the fields, such as picked keywords or a place.
 */
export function trackChanges(form: ParentNode, extra?: () => unknown) {
  const snapshot = () =>
    JSON.stringify([[...form.querySelectorAll<HTMLInputElement>(FIELDS)].map(fieldValue), extra?.()]);
  let saved = snapshot();
  return {
    hasChanged: () => snapshot() !== saved,
    /** Call it after filling the form and after each save. */
    markSaved(): void {
      saved = snapshot();
    },
  };
}

function fieldValue({ type, checked, value }: HTMLInputElement): string | boolean {
  return type === 'checkbox' || type === 'radio' ? checked : value;
}

/** Writes the fields of a server row into the form's fields, by their ids. */
export function fillFields(form: ParentNode, values: Record<string, string | undefined>): void {
  for (const [id, value] of Object.entries(values)) {
    const field = form.querySelector<HTMLInputElement>(`#${id}`);
    if (!field) throw new Error(`There is no field ${id}`);
    field.value = value?.trim() ?? '';
  }
}

const ONE_LINE = 'input:enabled:not([type="checkbox"], [type="radio"]), select:enabled';

/**
 * Enter moves to the next visible field of the form, or else of the element that listens. In a form's last field it
 * submits the form.
 */
export function advanceOnEnter(event: KeyboardEvent): void {
  const field = event.target as HTMLInputElement;
  if (event.key !== 'Enter' || event.defaultPrevented || !field.matches(ONE_LINE)) return;
  const form = field.form ?? (event.currentTarget as HTMLElement);
  const fields = [...form.querySelectorAll<HTMLElement>(ONE_LINE)];
  const next = fields.slice(fields.indexOf(field) + 1).find((other) => !other.closest('[hidden]'));
  if (!next) return;
  event.preventDefault();
  next.focus();
}
