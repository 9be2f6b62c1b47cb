import { clearField } from '../core/forms.ts';

/**
 * What the "×" in a text box runs; `mount` adds the button. It shows while there is text, which needs a placeholder:
 *
 *     <div class="clearableLanding">
 *       <input id="txtName" placeholder="Search by name" />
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
