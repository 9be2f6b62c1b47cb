/** Taps: markup names an operation, one listener for the whole document runs it. */
import { reportFailure } from '../core/dialogs.ts';
import { operationNamed } from '../core/operations.ts';
import { parseJson } from '../core/store.ts';
import { layerOf } from './screens.ts';

/** What any tap closes: passing messages and open menus. */
const PASSING = 'dialog[open][data-passing], details.more[open]';

export function DefineDocumentClick(): void {
  document.addEventListener('click', (event) => {
    const target = event.target as Element;
    // Collected first, so that what this tap opens stays.
    const passing = [...document.querySelectorAll<HTMLDialogElement | HTMLDetailsElement>(PASSING)];
    const control = target.closest<HTMLElement>('[data-tap]');
    if (control) runTap(control);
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

/** Controls whose operation still runs. The second tap of a hurried finger sets off nothing new. */
const running = new WeakSet<HTMLElement>();

/** Runs the operation with the data that the markup holds, and the tapped element last. */
async function runTap(control: HTMLElement): Promise<void> {
  if (running.has(control)) return;
  running.add(control);
  const name = control.dataset.tap ?? '';
  const operation = layerOf(control)?.behaviour.taps?.[name] ?? operationNamed(name);
  const given = parseJson<unknown[]>(control.dataset.args) ?? [];
  try {
    await operation?.(...([...given, control] as never[]));
  } catch (failure) {
    reportFailure(name, failure);
  } finally {
    running.delete(control);
  }
}
