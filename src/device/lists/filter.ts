/** Filtering a list by the text of a search box. */

import { html, type Markup } from '../../core/markup.ts';
import { comparable } from '../../core/text.ts';
import { cmn_ArrsortResults } from '../../shell/format.ts';
import { clearButton } from '../../shell/view.ts';

/** A labelled search box with its clear button. */
export function filterBox(id: string, label: string): Markup {
  return html`<div class="field">
    <label for="${id}">${label}</label>
    <div class="clearableLanding filter-box">
      <i class="icon" data-icon="search"></i>
      <input id="${id}" type="text" data-longest="50" placeholder=" " autocomplete="off" enterkeyhint="search" />
      ${clearButton(id)}
    </div>
  </div>`;
}

/** Calls `changed` after each edit of the box, a paste and the clear button included. Enter closes the keyboard. */
export function onFilter(box: HTMLInputElement, changed: () => void): void {
  box.addEventListener('input', changed);
  box.addEventListener('keydown', ({ key }) => {
    if (key === 'Enter') box.blur();
  });
}

/** The rows in which one of `textsOf(row)` contains the typed text, ignoring case. A blank text keeps all rows. */
export function filterRows<Row>(rows: readonly Row[], typed: string, textsOf: (row: Row) => string[]): Row[] {
  const wanted = comparable(typed);
  if (!wanted) return [...rows];
  return rows.filter((row) => textsOf(row).some((text) => comparable(text).includes(wanted)));
}

/** A copy in ascending order of `DN`, ignoring case, by character code. */
export function sortedByName<Row extends { DN: string }>(rows: readonly Row[]): Row[] {
  const named = rows.map((row) => ({ row, name: comparable(row.DN) }));
  return cmn_ArrsortResults(named, 'name').map(({ row }) => row);
}
