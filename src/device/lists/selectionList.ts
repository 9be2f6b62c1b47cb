/** A list of people to tick, with a filter box, "Select All" and a count. */
import './selectionList.css';
import { html, type Markup, show } from '../../core/markup.ts';
import { GetMobileLink } from '../../core/text.ts';
import { filterBox, filterRows, onFilter } from './filter.ts';

/** What the list reads of a row: the display name and the mobile number. */
export interface Person {
  DN: string;
  MN: string;
}

export interface SelectionOptions {
  /** Id and label of the filter box. */
  filter: { id: string; label: string };
  /** Shown in place of a list without rows. */
  empty: string;
  /** Shown in place of the list when the filter matches no row. */
  noMatch: string;
  /** Shown under the filter box by `requireSelection`. */
  noneSelected: string;
}

interface Entry<Row> {
  row: Row;
  item: HTMLElement;
  box: HTMLInputElement;
}

/** Rows are drawn in groups, so that the browser can skip the style and layout of those off screen. */
const GROUP_SIZE = 50;

export class SelectionList<Row extends Person> {
  readonly #options: SelectionOptions;
  readonly #parts: ReturnType<typeof drawFrame>;
  /** By their check boxes, in list order. */
  #entries = new Map<EventTarget | null, Entry<Row>>();
  /** The entries that match the filter. */
  #visible: Entry<Row>[] = [];
  /** In tick order; includes entries that the filter hides. */
  #ticked = new Set<Entry<Row>>();

  /** Draws the list into `root`, without rows or a message. */
  constructor(root: HTMLElement, options: SelectionOptions) {
    this.#options = options;
    this.#parts = drawFrame(root, options);
    const { filter, selectAll, groups } = this.#parts;
    onFilter(filter, () => {
      this.#applyFilter();
      window.scrollTo(0, 0);
    });
    selectAll.addEventListener('change', () => this.#tick(this.#visible, selectAll.checked));
    groups.addEventListener('change', ({ target }) => {
      const entry = this.#entries.get(target);
      if (entry) this.#tick([entry], entry.box.checked);
    });
  }

  /** Replaces the rows, in the given order, and the selection. The text in the filter box still applies. */
  showRows(rows: readonly Row[], isSelected: (row: Row) => boolean = () => false): void {
    const entries = drawRows(this.#parts.groups, rows);
    this.#entries = new Map(entries.map((entry) => [entry.box, entry]));
    this.#ticked = new Set();
    this.#visible = entries;
    this.#showInstead(rows.length > 0 ? '' : this.#options.empty);
    this.#tick(
      entries.filter(({ row }) => isSelected(row)),
      true,
    );
    if (this.#parts.filter.value) this.#applyFilter();
  }

  /** Drops the rows and the selection and shows a text in their place: waiting, refused, failed. */
  showMessage(text: string): void {
    this.showRows([]);
    this.#showInstead(text);
  }

  /** The ticked rows, including those that the filter hides. */
  selected(order: 'list order' | 'tick order'): Row[] {
    const entries = order === 'tick order' ? this.#ticked : this.#entries.values();
    return [...entries].filter((entry) => this.#ticked.has(entry)).map(({ row }) => row);
  }

  /** Whether a row is ticked. If none is, the user is told so. */
  requireSelection(): boolean {
    if (this.#ticked.size === 0) this.#parts.error.textContent = this.#options.noneSelected;
    return this.#ticked.size > 0;
  }

  #tick(entries: readonly Entry<Row>[], isTicked: boolean): void {
    for (const entry of entries) {
      entry.box.checked = isTicked;
      if (isTicked) this.#ticked.add(entry);
      else this.#ticked.delete(entry);
    }
    this.#showSummary();
  }

  /** Hides rows instead of redrawing, which keeps a key press cheap in a long list. */
  #applyFilter(): void {
    const entries = [...this.#entries.values()];
    this.#visible = filterRows(entries, this.#parts.filter.value, ({ row }) => [row.DN]);
    this.#showSummary();
    if (entries.length === 0) return;
    const visible = new Set(this.#visible);
    for (const entry of entries) entry.item.toggleAttribute('hidden', !visible.has(entry));
    sizeGroups(this.#parts.groups);
    this.#showInstead(visible.size > 0 ? '' : this.#options.noMatch);
  }

  #showSummary(): void {
    const { error, count, selectAll } = this.#parts;
    error.textContent = '';
    count.textContent = String(this.#ticked.size);
    selectAll.checked = this.#visible.length > 0 && this.#visible.every((entry) => this.#ticked.has(entry));
  }

  /** An empty text brings the rows back. */
  #showInstead(text: string): void {
    this.#parts.message.textContent = text;
    this.#parts.body.hidden = text !== '';
  }
}

function drawFrame(root: HTMLElement, { filter }: SelectionOptions) {
  root.classList.add('selection-list');
  show(
    root,
    html`<div class="head">${filterBox(filter.id, filter.label)}<p class="error" role="alert"></p></div>
      <div class="body" hidden>
        <div class="summary">
          <p role="status">Selected : <b></b></p>
          <label>Select All<input type="checkbox" /></label>
        </div>
        <div class="groups"></div>
      </div>
      <p class="empty" role="status"></p>`,
  );
  const find = <E extends HTMLElement>(selector: string) => root.querySelector(selector) as E;
  return {
    filter: find<HTMLInputElement>('.head input'),
    error: find('.error'),
    body: find('.body'),
    count: find('.summary b'),
    selectAll: find<HTMLInputElement>('.summary input'),
    groups: find('.groups'),
    message: find('.empty'),
  };
}

function drawRows<Row extends Person>(groups: HTMLElement, rows: readonly Row[]): Entry<Row>[] {
  const lists: Markup[] = [];
  for (let first = 0; first < rows.length; first += GROUP_SIZE) {
    lists.push(html`<ul>${rows.slice(first, first + GROUP_SIZE).map(rowMarkup)}</ul>`);
  }
  show(groups, html`${lists}`);
  sizeGroups(groups);
  const items = groups.querySelectorAll('li');
  const boxes = groups.querySelectorAll('input');
  return rows.map((row, at) => ({ row, item: items[at], box: boxes[at] }) as Entry<Row>);
}

function rowMarkup({ DN, MN }: Person): Markup {
  return html`<li><label><b>${DN}</b>${MN && GetMobileLink(MN)}<input type="checkbox"></label></li>`;
}

/** Reserves the room of each group's visible rows while it is off screen. */
function sizeGroups(groups: HTMLElement): void {
  for (const group of groups.querySelectorAll('ul')) {
    const rows = group.querySelectorAll('li:not([hidden])').length;
    group.hidden = rows === 0;
    group.style.containIntrinsicHeight = `calc(${rows} * var(--row-height))`;
  }
}
