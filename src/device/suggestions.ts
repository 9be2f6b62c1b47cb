/** A list of suggestions under a text box, usable by touch and keyboard. */
import { straightenQuotes } from '../core/forms.ts';
import { html, show } from '../core/markup.ts';
import { comparable } from '../core/text.ts';

export interface Suggestions<Row> {
  /** Shows these rows in place of the earlier ones; none closes the list. */
  offer(rows: readonly Row[]): void;
}

interface Options<Row> {
  label(row: Row): string;
  choose(row: Row): void;
}

const FEWEST_CHARACTERS = 3;

/** Whether a box holds enough to ask the server for suggestions. Blanks count, but not alone. */
export function isLongEnough({ value }: HTMLInputElement): boolean {
  return value.length >= FEWEST_CHARACTERS && value.trim() !== '';
}

let lists = 0;

export function suggestUnder<Row>(box: HTMLInputElement, { label, choose }: Options<Row>): Suggestions<Row> {
  const list = document.createElement('ul');
  list.id = `suggestions-${++lists}`;
  list.className = 'suggestions';
  list.role = 'listbox';
  list.ariaLabel = 'Suggestions';
  list.hidden = true;
  box.after(list);
  box.role = 'combobox';
  box.autocomplete = 'off';
  box.ariaAutoComplete = 'list';
  box.ariaExpanded = 'false';
  box.setAttribute('aria-controls', list.id);

  let rows: readonly Row[] = [];
  let active = -1;

  function offer(offered: readonly Row[]): void {
    // A late reply must not open the list after the user left the box: nothing would close it.
    rows = document.activeElement === box ? offered : [];
    show(
      list,
      html`${rows.map((row, at) => html`<li role="option" id="${list.id}-${at}">${label(row)}</li>`)}`,
    );
    list.hidden = rows.length === 0;
    box.ariaExpanded = String(!list.hidden);
    activate(-1);
  }

  function activate(at: number): void {
    list.children[active]?.setAttribute('aria-selected', 'false');
    active = at;
    const option = list.children[at];
    option?.setAttribute('aria-selected', 'true');
    option?.scrollIntoView({ block: 'nearest' });
    if (option) box.setAttribute('aria-activedescendant', option.id);
    else box.removeAttribute('aria-activedescendant');
  }

  function chooseAt(at: number): void {
    const row = rows[at];
    if (row === undefined) return;
    offer([]);
    choose(row);
  }

  // Names are stored with straight quotes. This runs before the caller's listener, which searches for the box's text.
  box.addEventListener('input', () => straightenQuotes(box));
  box.addEventListener('keydown', (event) => {
    if (list.hidden) return;
    const { key } = event;
    if (key === 'ArrowDown') activate((active + 1) % rows.length);
    else if (key === 'ArrowUp') activate(active > 0 ? active - 1 : rows.length - 1);
    else if (key === 'Escape') offer([]);
    else if (key === 'Enter' && active >= 0) chooseAt(active);
    else return;
    event.preventDefault();
  });
  box.addEventListener('blur', () => offer([]));
  // Keep the focus in the box while the list is pressed; a blur would close the list.
  list.addEventListener('mousedown', (event) => event.preventDefault());
  list.addEventListener('click', ({ target }) => {
    chooseAt([...list.children].indexOf((target as Element).closest('li') as Element));
  });
  return { offer };
}

/**
 * Suggests the rows of a list in memory whose label contains the typed text. A pick writes its label into the box.
 * Returns what to call when rows arrive: on a slow line, the user may have typed before.
 */
export function suggestFrom<Row>(
  box: HTMLInputElement,
  rows: () => readonly Row[],
  label: (row: Row) => string,
  picked?: (row: Row) => unknown,
): () => void {
  let isTyped = false;
  const suggestions = suggestUnder<Row>(box, {
    label,
    choose(row) {
      isTyped = false;
      box.value = label(row);
      picked?.(row);
    },
  });

  function offerFitting(): void {
    const typed = comparable(box.value);
    suggestions.offer(typed ? rows().filter((row) => comparable(label(row)).includes(typed)) : []);
  }

  box.addEventListener('input', () => {
    isTyped = true;
    offerFitting();
  });
  return () => {
    if (isTyped) offerFitting();
  };
}
