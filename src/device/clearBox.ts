/**
 * The "×" in a text box. The styles show it while there is text, which takes a placeholder:
 *
 *     <div class="clearableLanding">
 *       <input placeholder="Search by name" />
 *       <button class="icon-button clearablelanding__clear" data-tap="clearBox" aria-label="Clear">…</button>
 *     </div>
 *
 * Clearing fires the box's `input` event, like any other edit.
 */
export function clearBox(mark: HTMLElement): void {
  const input = mark.parentElement?.querySelector('input');
  if (!input) return;
  input.value = '';
  input.dispatchEvent(new Event('input', { bubbles: true }));
  // Refocus for keyboard users only: after a touch, the on-screen keyboard would cover the list.
  if (mark.matches(':focus-visible')) input.focus();
}
