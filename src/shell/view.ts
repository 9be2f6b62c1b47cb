/** What a screen is made of: a fragment, and the code that runs each time it is inserted. */
import { append, html, insertBefore, Markup, prepend, show, tap } from '../core/markup.ts';
import type { Operation } from '../core/operations.ts';
import type { Page, ServerPage } from './pages.ts';

/** `Args` is what its opener passes; `Result` is what it gives back as an overlay. */
export interface Screen<Args = undefined, Result = never> {
  /** The fragment from `src/screens`. */
  markup: string;
  /** A page that comes from the server is reported under its whole address. */
  address?: ServerPage;
  /** Runs on each insertion, so its variables start anew. */
  open(view: View<Result>, args: Args): Behaviour<Args>;
}

export interface Behaviour<Args = never> {
  /** Fetches the screen's data and fills it. */
  start?(): unknown;
  /** What the fragment's own `data-tap` names run, before any operation of that name. */
  taps?: Record<string, Operation>;
  /** What back does. By default an overlay closes, and a screen in the body returns to its opener. */
  back?(): unknown;
  /** Asked before back or another screen takes this one away; false keeps it, for unsaved input. */
  mayLeave?(): boolean | Promise<boolean>;
  /** The arguments to reopen this screen with on the way back, if not those it was opened with. */
  returnWith?(): Args;
  /** Whether a first back press on the home screen still counts after back was pressed here. */
  keepsHomePress?: boolean;
}

/** One insertion of a fragment. */
export class View<Result = never> {
  readonly page: Page;
  readonly root: HTMLElement;
  readonly #life = new AbortController();
  readonly #close: (result: unknown) => void;

  constructor(page: Page, root: HTMLElement, close: (result: unknown) => void = () => {}) {
    this.page = page;
    this.root = root;
    this.#close = close;
  }

  /** Aborted once the view is gone. Pass it to every request made for this view. */
  get signal(): AbortSignal {
    return this.#life.signal;
  }

  find<E extends HTMLElement = HTMLElement>(selector: string): E {
    const found = this.root.querySelector<E>(selector);
    if (!found) throw new Error(`${this.page} has no ${selector}`);
    return found;
  }

  findAll<E extends HTMLElement = HTMLElement>(selector: string): E[] {
    return [...this.root.querySelectorAll<E>(selector)];
  }

  /** Closes this overlay without asking `mayLeave`, and gives its opener the result. */
  close(result?: Result): void {
    this.#close(result);
  }

  end(): void {
    this.#life.abort();
  }
}

const backButton = html`<button type="button" class="icon-button back" data-tap="DefineBckbtnforHome" aria-label="Back"><i class="icon" data-icon="back"></i></button>`;

const helpButton = (panelId: string) =>
  html`<button type="button" class="icon-button help-button" aria-label="Help for this screen" aria-expanded="false" ${tap('HelpFunction', panelId)}><i class="icon" data-icon="help"></i></button>`;

/** The "×" of a `.clearableLanding` box. Fragments get it from `mount`; markup that is drawn later adds it itself. */
export const clearButton = (inputId: string) =>
  html`<button type="button" class="icon-button clearablelanding__clear" ${tap('clearBox', inputId)} aria-label="Clear"><i class="icon" data-icon="close"></i></button>`;

const tapsByRoot = new WeakMap<Element, Behaviour['taps']>();

/** Inserts a fragment into a view, adds the buttons of its headers and text boxes, and binds its code. */
export function mount<Bound extends Behaviour<unknown>>(
  view: View,
  fragment: string,
  open: () => Bound,
): Bound {
  show(view.root, new Markup(fragment));
  for (const header of view.findAll('.bar[data-back]')) prepend(header, backButton);
  for (const box of view.findAll('.clearableLanding'))
    append(box, clearButton(box.querySelector('input')?.id ?? ''));
  const behaviour = open();
  // After `open`, which may remove the help that doesn't apply.
  for (const lines of view.findAll('[data-help]')) insertBefore(lines, helpButton(lines.dataset.help ?? ''));
  setTaps(view.root, behaviour.taps);
  return behaviour;
}

/** Defines taps for what an element holds. */
export function setTaps(root: Element, taps: Behaviour['taps']): void {
  tapsByRoot.set(root, taps);
}

/** The tap of this name that the innermost element around this one defines. */
export function ownTap(element: Element | null, name: string): Operation | undefined {
  return element ? (tapsByRoot.get(element)?.[name] ?? ownTap(element.parentElement, name)) : undefined;
}
