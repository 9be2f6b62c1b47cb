/**
 * Panes: the parts of a screen of which one is visible at a time, such as steps, tabs or list and detail.
 *
 *     <div class="segments" role="tablist"><button role="tab" data-tab="sent" data-tap="…">Sent</button></div>
 *     <section data-pane="sent">…</section>
 *     <footer data-pane="received sent">…</footer>
 */
import { AssignConMode } from '../core/connection.ts';
import { latest } from '../core/signals.ts';
import { closeHelp } from './help.ts';
import { type Behaviour, mount, View } from './view.ts';

export class Panes<Name extends string> {
  readonly #view: View;
  readonly #names: readonly Name[];
  readonly #nextSignal: () => AbortSignal;
  readonly #scrolled = new Map<Name, number>();
  readonly #loaded = new Map<Name, View>();
  #current: Name;
  #signal: AbortSignal;

  /** Starts on the first pane. Elements of other names are left alone, so a pane can have panes of its own. */
  constructor(view: View, names: readonly [Name, ...Name[]]) {
    this.#view = view;
    this.#names = names;
    this.#current = names[0];
    this.#nextSignal = latest(view);
    this.#signal = this.#nextSignal();
    view.signal.addEventListener('abort', () => {
      for (const pane of this.#loaded.values()) pane.end();
    });
    this.#draw();
  }

  get current(): Name {
    return this.#current;
  }

  /** Aborted once the visible pane is left. */
  get signal(): AbortSignal {
    return this.#signal;
  }

  /** Shows a pane from its top. */
  show(name: Name): void {
    this.#switchTo(name, 0);
  }

  /** Shows a pane scrolled to where it was left. */
  returnTo(name: Name): void {
    if (name !== this.#current) this.#switchTo(name, this.#scrolled.get(name) ?? 0);
  }

  /** Inserts a fragment into a pane and shows it. It gets a view, taps and a start of its own, as a screen does. */
  load<Bound extends Behaviour>(name: Name, fragment: string, open: (pane: View) => Bound): Bound {
    this.#loaded.get(name)?.end();
    const pane = new View(this.#view.page, this.#view.find(`[data-pane="${name}"]`));
    this.#loaded.set(name, pane);
    this.show(name);
    const behaviour = mount(pane, fragment, () => open(pane));
    AssignConMode(() => behaviour.start?.());
    return behaviour;
  }

  #switchTo(name: Name, scrolled: number): void {
    if (name !== this.#current) {
      for (const header of this.#view.findAll('.bar')) closeHelp(header);
      this.#scrolled.set(this.#current, window.scrollY);
      this.#current = name;
      this.#signal = this.#nextSignal();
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
      if (isOurs(tab.dataset.tab)) tab.ariaSelected = String(tab.dataset.tab === this.#current);
    }
  }
}
