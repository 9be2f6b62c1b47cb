import { clearField } from '../core/forms.ts';

/**
 * The "×" in a text box. The styles show it while there is text, which takes a placeholder:
 *
 *     <div class="clearableLanding">
 *       <input id="txtName" placeholder="Search by name" />
 *       <button class="icon-button clearablelanding__clear" data-tap="clearBox" data-args='["txtName"]' aria-label="Clear">…</button>
 *     </div>
 *
 * Clearing fires the box's `input` event, like any other edit.
 */
export function clearBox(id: string): void {
  const input = document.getElementById(id);
  if (!(input instanceof HTMLInputElement)) throw new Error(`There is no field ${id}`);
  clearField(input);
  // Refocus for keyboard users only: after a touch, the on-screen keyboard would cover the list.
  if (document.activeElement?.matches(':focus-visible')) input.focus();
}
