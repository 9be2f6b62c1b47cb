/**
 * Panes: the parts of a screen of which one is visible at a time, such as steps, tabs or list and detail.
 *
 *     <div class="segments" role="tablist"><button role="tab" data-tab="sent" data-tap="…">Sent</button></div>
 *     <section data-pane="sent">…</section>
 *     <footer data-pane="received sent">…</footer>
 *
 * A pane can also lie over another, as a form over the list that it adds to: `cover` opens it, `back` closes it.
 */
import { AssignConMode } from '../core/connection.ts';
import { latest, leaveVisible } from '../core/signals.ts';
import { closeHelp } from './help.ts';
import { type Behaviour, mount, View } from './view.ts';

/** A pane whose fragment was inserted by code. */
interface Layer<Name, Bound> {
  name: Name;
  view: View;
  behaviour?: Bound;
  /** The pane that it covers, and what had the focus there. */
  beneath?: { name: Name; focused: Element | null };
}

export class Panes<Name extends string, Bound extends Behaviour = Behaviour> {
  readonly #view: View;
  readonly #names: readonly Name[];
  readonly #titles: Partial<Record<Name, string>>;
  readonly #nextSignal: () => AbortSignal;
  readonly #scrolled = new Map<Name, number>();
  readonly #layers: Layer<Name, Bound>[] = [];
  #current: Name;
  #signal: AbortSignal;

  /**
   * Starts on the first pane. Elements of other names are left alone, so a pane can have panes of its own. `titles` are
   * for the header that the panes share.
   */
  constructor(view: View, names: readonly [Name, ...Name[]], titles: Partial<Record<Name, string>> = {}) {
    this.#view = view;
    this.#names = names;
    this.#titles = { ...titles };
    this.#current = names[0];
    this.#nextSignal = latest(view);
    this.#signal = this.#nextSignal();
    view.signal.addEventListener('abort', () => this.#closeFrom(0));
    this.#draw();
  }

  get current(): Name {
    return this.#current;
  }

  /** Aborted once the visible pane is left. */
  get signal(): AbortSignal {
    return this.#signal;
  }

  /** That of the visible pane; undefined if it belongs to the screen's own fragment. */
  get behaviour(): Bound | undefined {
    return this.#top?.behaviour;
  }

  get #top(): Layer<Name, Bound> | undefined {
    return this.#layers.find(({ name }) => name === this.#current);
  }

  setTitle(name: Name, title: string): void {
    this.#titles[name] = title;
    this.#draw();
  }

  /** Shows a pane from its top. */
  show(name: Name): void {
    this.#switchTo(name, 0);
  }

  /** Shows a pane scrolled to where it was left. */
  returnTo(name: Name): void {
    if (name !== this.#current) this.#switchTo(name, this.#scrolled.get(name) ?? 0);
  }

  /**
   * Inserts a fragment into a pane and shows it, in place of all that was inserted before. It gets a view, taps and a
   * start of its own, as a screen does.
   */
  load<Own extends Bound>(name: Name, fragment: string, open: (pane: View) => Own): Own {
    this.#closeFrom(0);
    return this.#insert(name, fragment, open);
  }

  /** Lays a fragment over the visible pane, to which `back` returns. */
  cover<Own extends Bound>(name: Name, fragment: string, open: (pane: View) => Own): Own {
    const beneath = { name: this.#current, focused: document.activeElement };
    return this.#insert(name, fragment, open, beneath);
  }

  /** Whether the visible pane lets itself be left. */
  readonly mayLeave = (): boolean | Promise<boolean> => this.behaviour?.mayLeave?.() ?? true;

  /** Closes the visible pane, if it may, and shows the one that it covers as that was left. False if it covers none. */
  async back(): Promise<boolean> {
    const top = this.#top;
    if (!(await this.mayLeave()) || this.#top !== top) return true;
    if (!top?.beneath) return false;
    const { name, focused } = top.beneath;
    this.returnTo(name);
    if (focused instanceof HTMLElement) focused.focus({ preventScroll: true });
    return true;
  }

  #insert<Own extends Bound>(
    name: Name,
    fragment: string,
    open: (pane: View) => Own,
    beneath?: Layer<Name, Bound>['beneath'],
  ): Own {
    // A header's own elements can belong to a pane too.
    const root = this.#view.find(`:not(.bar) > [data-pane="${name}"]`);
    const view = new View(this.#view.page, root);
    const layer: Layer<Name, Bound> = { name, view, beneath };
    this.show(name);
    this.#layers.push(layer);
    const behaviour = mount(view, fragment, () => open(view));
    layer.behaviour = behaviour;
    AssignConMode(() => behaviour.start?.());
    return behaviour;
  }

  #closeFrom(at: number): void {
    for (const { view } of this.#layers.splice(at)) {
      view.end();
      view.root.replaceChildren();
    }
  }

  #switchTo(name: Name, scrolled: number): void {
    if (name !== this.#current) {
      leaveVisible();
      for (const header of this.#view.findAll('.bar')) closeHelp(header);
      this.#scrolled.set(this.#current, window.scrollY);
      this.#current = name;
      this.#signal = this.#nextSignal();
      const covering = this.#layers.findIndex(({ beneath }) => beneath?.name === name);
      if (covering >= 0) this.#closeFrom(covering);
      this.#draw();
    }
    // A covered screen must not scroll the overlay.
    if (!this.#view.root.closest('[hidden]')) window.scrollTo(0, scrolled);
  }

  #draw(): void {
    const isOurs = (name: string | undefined) => this.#names.includes(name as Name);
    for (const element of this.#view.findAll('[data-pane]')) {
      const names = element.dataset.pane?.split(' ') ?? [];
      if (names.some(isOurs)) element.hidden = !names.includes(this.#current);
    }
    for (const tab of this.#view.findAll('[data-tab]')) {
      if (!isOurs(tab.dataset.tab)) continue;
      const isCurrent = tab.dataset.tab === this.#current;
      if (tab.closest('nav')) tab.ariaCurrent = isCurrent ? 'page' : null;
      else tab.ariaSelected = String(isCurrent);
    }
    const title = this.#titles[this.#current];
    if (title !== undefined) this.#view.find('h1').textContent = title;
  }
}
