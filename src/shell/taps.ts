/** Taps: markup names an operation, one listener for the whole document runs it. */
import { isSettling, m_strmsgAjaxError, reportFailure, ZNAlert } from '../core/dialogs.ts';
import { LoadFailure } from '../core/loading.ts';
import { operationNamed } from '../core/operations.ts';
import { parseJson } from '../core/store.ts';
import { ownTap } from './view.ts';

/** What any tap closes: passing messages and open menus. */
const PASSING = 'dialog[open][data-passing], details.more[open]';

/** Starts the one listener that runs every tap. */
export function DefineDocumentClick(): void {
  document.addEventListener('click', (event) => {
    const target = event.target as Element;
    // Collected first, so that what this tap opens stays.
    const passing = [...document.querySelectorAll<HTMLDialogElement | HTMLDetailsElement>(PASSING)];
    const control = target.closest<HTMLElement>('[data-tap]');
    if (control) runTap(control);
    // The page ignores a tap that comes so soon, but the document still hears it.
    if (isSettling()) return;
    for (const open of passing) {
      if (open instanceof HTMLDialogElement) open.close();
      else if (!isOwnSwitch(open, target)) open.open = false;
    }
  });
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

/** A menu's own switch closes it by itself. */
function isOwnSwitch(menu: Element, target: Element): boolean {
  return target.closest('summary')?.parentElement === menu;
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
