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
