/**
 * The "×" in a text box. The styles show it while there is text, which takes a placeholder:
 *
 *     <div class="clearableLanding">
 *       <input placeholder="Search by name" />
 *       <button class="icon-button clearablelanding__clear" data-tap="clearBox" aria-label="Clear">…</button>
 *     </div>
 *
 * Whoever lists by the box's text hears of the change by its `input` event, as of any other.
 */
export function clearBox(mark: HTMLElement): void {
  const input = mark.parentElement?.querySelector('input');
  if (!input) return;
  input.value = '';
  input.dispatchEvent(new Event('input', { bubbles: true }));
  // A finger wants to see the list, not the phone's keyboard.
  if (mark.matches(':focus-visible')) input.focus();
}
