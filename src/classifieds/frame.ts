/**
 * The frame of the classifieds screen: its title, its footer, and a stack of panes. A footer tab replaces the whole
 * stack; a post and a form lie over what opened them.
 */
import type { ClassifiedPostRow } from '../api/classifieds.ts';
import { Panes } from '../shell/panes.ts';
import type { Behaviour, View } from '../shell/view.ts';

const TABS = { list: '#divFooterAllPost', chooser: '#divCreatPost', yours: '#divFooterYourPost' };

export type Tab = keyof typeof TABS;
export type PaneName = Tab | 'detail' | 'form';

/** How one view opens another. */
export interface Ways {
  /** All Classifieds, from its first page. */
  list(): unknown;
  /** Your Posts, loaded anew. It closes a form without asking. */
  yours(): unknown;
  chooser(): unknown;
  /** The form for a new post, by the category's id. */
  form(category: number): unknown;
  edit(post: ClassifiedPostRow): unknown;
  back(): unknown;
}

export interface PaneBehaviour extends Behaviour {
  /** Whether a tap on the pane's own tab loads it again. */
  isStale?(): boolean;
}

interface Layer {
  name: PaneName;
  title: string;
  view: View;
  behaviour: PaneBehaviour;
  /** What had the focus when another pane covered this one. */
  focused?: Element | null;
}

export class Frame {
  readonly view: View;
  readonly go: Ways;
  readonly #panes: Panes<PaneName>;
  readonly #stack: Layer[] = [];
  readonly #shown = new Set<PaneName>();

  constructor(view: View, go: Ways) {
    this.view = view;
    this.go = go;
    this.#panes = new Panes<PaneName>(view, ['detail', 'list', 'yours', 'chooser', 'form']);
  }

  /** The visible pane; undefined until the first one is loaded. */
  get top(): Readonly<Layer> | undefined {
    return this.#stack.at(-1);
  }

  /**
   * Inserts a fragment into a pane and shows it. The pane's `view.signal` is aborted once it is closed or replaced,
   * and its `mayLeave` is asked before back or another screen takes it away.
   */
  load(name: PaneName, title: string, fragment: string, open: (pane: View) => PaneBehaviour): void {
    const replaced = name in TABS ? 0 : this.#stack.findIndex((layer) => layer.name === name);
    if (replaced >= 0) this.#removeFrom(replaced);
    const beneath = this.#stack.at(-1);
    if (beneath) beneath.focused = document.activeElement;
    this.#panes.load(name, fragment, (view) => {
      const layer: Layer = { name, title, view, behaviour: {} };
      this.#stack.push(layer);
      this.#shown.add(name);
      this.#drawBars();
      layer.behaviour = open(view);
      return layer.behaviour;
    });
  }

  /** Whether the pane was loaded at some time during this visit. */
  hasShown(name: PaneName): boolean {
    return this.#shown.has(name);
  }

  setTitle(name: PaneName, title: string): void {
    const layer = this.#stack.find((loaded) => loaded.name === name);
    if (layer) layer.title = title;
    this.#drawBars();
  }

  /** Closes the visible pane, and shows the one under it as it was left. False if there is none. */
  closeTop(): boolean {
    const beneath = this.#stack.at(-2);
    if (!beneath) return false;
    this.#panes.returnTo(beneath.name);
    this.#removeFrom(this.#stack.length - 1);
    this.#drawBars();
    if (beneath.focused instanceof HTMLElement) beneath.focused.focus({ preventScroll: true });
    return true;
  }

  #removeFrom(index: number): void {
    for (const { view } of this.#stack.splice(index)) {
      view.end();
      view.root.replaceChildren();
    }
  }

  #drawBars(): void {
    const { view, top } = this;
    view.find('#divQRTitle').textContent = top?.title ?? '';
    view.find('#tdLocationHeader').hidden = top?.name !== 'list';
    for (const [name, button] of Object.entries(TABS)) {
      view.find(button).ariaCurrent = name === top?.name ? 'page' : null;
    }
  }
}
