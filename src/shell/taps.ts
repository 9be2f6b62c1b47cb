/** Taps: markup names an operation, one listener for the whole document runs it. */
import { isSettling, m_strmsgAjaxError, reportFailure, ZNAlert } from '../core/dialogs.ts';
import { LoadFailure } from '../core/loading.ts';
import { operationNamed } from '../core/operations.ts';
import { parseJson } from '../core/store.ts';
import { ownTap } from './view.ts';

/** Starts the one listener that runs every tap, and tells the styles whether the user taps or presses keys. */
export function DefineDocumentClick(): void {
  const { dataset } = document.documentElement;
  document.addEventListener('click', (event) => {
    const target = event.target as Element;
    // A key that clicks a button counts no clicks.
    if (event.detail > 0) dataset.tapped = '';
    // The page ignores a tap that comes so soon, but the document still hears it.
    if (!isSettling()) closePassing(target);
    const control = target.closest<HTMLElement>('[data-tap]');
    if (control) runTap(control);
  });
  document.addEventListener('keydown', ({ key }) => {
    delete dataset.tapped;
    if (key === 'Escape') closeMenu();
  });
}

/** Any tap closes passing dialogs, with the tapped button's answer, and the open menu, whose own switch does it itself. */
function closePassing(target: Element): void {
  for (const dialog of document.querySelectorAll<HTMLDialogElement>('dialog[open][data-passing]'))
    dialog.close(target.closest('button')?.value);
  if (!target.closest('.more[open] > summary')) closeMenu();
}

/** Closes the open menu, if there is one. Its switch gets the focus that would be lost. */
export function closeMenu(): boolean {
  const menu = document.querySelector<HTMLDetailsElement>('.more[open]');
  if (menu?.contains(document.activeElement)) menu.querySelector('summary')?.focus({ preventScroll: true });
  if (menu) menu.open = false;
  return menu !== null;
}

/**
 * Holds keys to the rules for taps. What ignores taps for a moment ignores Enter, Space and Escape too, and a key that
 * is held down counts once: its repetitions would answer whatever opens meanwhile. Text can always be typed.
 */
export function holdKeysToTapRules(): void {
  // Whoever has typed into a box has seen it, so the next Enter is meant for it.
  let typedInto: EventTarget | null = null;
  document.addEventListener('input', ({ target }) => (typedInto = target), true);
  document.addEventListener('blur', () => (typedInto = null), true);

  document.addEventListener(
    'keydown',
    (event) => {
      const target = event.target as Element;
      if (!doesMoreThanWrite(event.key, target)) return;
      const isTooSoon = target !== typedInto && getComputedStyle(target).pointerEvents === 'none';
      if (!event.repeat && !isTooSoon) return;
      event.preventDefault();
      event.stopPropagation();
    },
    true,
  );
}

/** Enter writes in a box of several lines, and Space in any text box; elsewhere Space scrolls. */
function doesMoreThanWrite(key: string, target: Element): boolean {
  if (key === ' ') return target.matches('button, summary, [type="checkbox"], [type="radio"]');
  return key === 'Escape' || (key === 'Enter' && !target.matches('textarea'));
}

/** Controls whose operation still runs; they ignore further taps. */
const running = new WeakSet<HTMLElement>();

async function runTap(control: HTMLElement): Promise<void> {
  if (running.has(control)) return;
  running.add(control);
  const name = control.dataset.tap ?? '';
  try {
    const operation = ownTap(control, name) ?? operationNamed(name);
    await operation(...(parseJson<never[]>(control.dataset.args) ?? []));
  } catch (failure) {
    if (failure instanceof LoadFailure) ZNAlert(m_strmsgAjaxError);
    else reportFailure(name, failure);
  } finally {
    running.delete(control);
  }
}
