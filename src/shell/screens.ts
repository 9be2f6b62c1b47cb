/**
 * Screens: page fragments with the code that brings them to life, fetched when first needed. One stands in the
 * body; others may lie over it, and what lies underneath stays as it was until the upper one is closed.
 */
import { AssignConMode } from '../core/connection.ts';
import { Markup, show } from '../core/markup.ts';
import { type Operation, register } from '../core/operations.ts';
import { painted } from '../core/painted.ts';
import { core } from '../core/state.ts';
import { shell } from './state.ts';
import { countScreen, ManageScreenNavigations } from './visits.ts';

export interface Screen {
  /** The fragment from `src/screens`. */
  markup: string;
  /** Runs each time the fragment is inserted, so what it keeps in variables starts anew. */
  open(view: View): Behaviour;
}

export interface Behaviour {
  /** The start callback: fetches the screen's data and fills it. */
  start?(): unknown;
  /** What the fragment's own `data-tap` names run, before any operation of that name. */
  taps?: Record<string, Operation>;
  /** What back does. Without it an overlay closes, and a screen in the body stays. */
  back?(): unknown;
  /** For what its taps ask for, where the view can leave a part of itself: void once that part is left. */
  signal?(): AbortSignal;
  /** Whether a first back press on the home screen still counts after back was pressed here. */
  keepsHomePress?: boolean;
}

/** One insertion of a fragment. */
export class View {
  readonly page: string;
  readonly root: HTMLElement;
  readonly #life = new AbortController();

  constructor(page: string, root: HTMLElement) {
    this.page = page;
    this.root = root;
  }

  /** Handed along by whoever asks for this view: void once the view is gone. */
  get signal(): AbortSignal {
    return this.#life.signal;
  }

  find<E extends HTMLElement = HTMLElement>(selector: string): E {
    const found = this.root.querySelector<E>(selector);
    if (!found) throw new Error(`${this.page} has no ${selector}`);
    return found;
  }

  end(): void {
    this.#life.abort();
    this.root.replaceChildren();
  }
}

export type Container =
  | 'BodyContent'
  | 'FullDetailsContent'
  | 'ReviewsContent'
  | 'FriendsSrchRsltsContent'
  | 'MapContent'
  | 'divAskFriends'
  | 'divSetHomeLocation';

type FetchScreen = () => Promise<Screen>;
const screens = new Map<string, FetchScreen>();

export function registerScreens(these: Record<string, FetchScreen>): void {
  for (const [page, fetchScreen] of Object.entries(these)) screens.set(page, fetchScreen);
}

/** Fetches a screen's code ahead of its opening. */
export function prepare(page: string): void {
  // Should this fail, the opening tries again.
  screens
    .get(page)?.()
    .catch(() => undefined);
}

interface Layer {
  view: View;
  behaviour: Behaviour;
  /** How far the layer was scrolled when another came over it, and what had the focus. */
  scrolled: number;
  focused?: Element | null;
}

/** What is on show, the body's screen first. */
const layers: Layer[] = [];

/** The page that each container waits for; only the newest request is inserted. */
const awaited = new Map<Container, { page: string }>();

/** Opens a screen in the body and closes what lies over it. The screen already on show stays as it is. */
export async function showpage(page: string): Promise<void> {
  core.m_nIsAnyPageLoad = 1;
  if (page === shell.m_strCurrPage || page === awaited.get('BodyContent')?.page || !screens.has(page)) return;
  ManageScreenNavigations(page);
  countScreen(page);
  await insert('BodyContent', page);
}

/** Loads the body's screen anew, after a change to what it lists. */
export async function ReloadCurrPage(): Promise<void> {
  const page = layers[0]?.view.page;
  // Whoever is on the way to another screen isn't held back.
  if (page && !awaited.has('BodyContent')) await insert('BodyContent', page);
}

/** Opens a screen over the one on show. */
export function openOver(
  container: Exclude<Container, 'BodyContent'>,
  page: string,
): Promise<View | undefined> {
  return insert(container, page);
}

/** Closes the uppermost screen; the one underneath shows again, at the place where it was. */
export function closeOver(): void {
  if (layers.length < 2) return;
  removeTop();
  const beneath = top();
  if (!beneath) return;
  beneath.view.root.hidden = false;
  shell.m_strCurrPage = beneath.view.page;
  window.scrollTo(0, beneath.scrolled);
  if (beneath.focused instanceof HTMLElement) beneath.focused.focus({ preventScroll: true });
}

export function top(): Layer | undefined {
  return layers.at(-1);
}

/** The layer that an element belongs to. */
export function layerOf(element: Element): Layer | undefined {
  return layers.find(({ view }) => view.root.contains(element));
}

async function insert(container: Container, page: string): Promise<View | undefined> {
  const request = { page };
  awaited.set(container, request);
  const screen = await fetchScreen(page);
  if (awaited.get(container) !== request) return undefined;
  awaited.delete(container);
  const root = document.getElementById(container);
  if (!screen || !root) return undefined;

  makeRoom(container);
  const view = new View(page, root);
  root.dataset.page = page;
  root.hidden = false;
  show(root, new Markup(screen.markup));
  shell.m_strCurrPage = page;
  window.scrollTo(0, 0);
  begin(view, screen);
  focusHeading(view);
  return view;
}

const FETCH_AGAIN_AFTER = 1000;

/** Undefined when the screen can't be had. Where nothing else is on show, it is fetched until it comes. */
async function fetchScreen(page: string): Promise<Screen | undefined> {
  const fetchIt = screens.get(page);
  const screen = await fetchIt?.().catch(() => undefined);
  if (screen || !fetchIt || layers.length > 0) return screen;
  await new Promise((later) => setTimeout(later, FETCH_AGAIN_AFTER));
  return fetchScreen(page);
}

/** Lets screen readers tell of the new screen and go on from there, unless the screen has chosen a field. */
async function focusHeading({ root }: View): Promise<void> {
  await painted();
  const heading = root.querySelector<HTMLElement>('h1');
  if (!heading || document.activeElement !== document.body) return;
  heading.tabIndex = -1;
  heading.focus({ preventScroll: true });
}

/** A screen in the body replaces everything; one over it hides what was on show. */
function makeRoom(container: Container): void {
  if (container === 'BodyContent') {
    for (const overlay of awaited.keys()) awaited.delete(overlay);
    while (layers.length > 0) removeTop();
    return;
  }
  const beneath = top();
  if (beneath?.view.root.id === container) {
    removeTop();
  } else if (beneath) {
    beneath.scrolled = window.scrollY;
    beneath.focused = document.activeElement;
    beneath.view.root.hidden = true;
  }
}

function removeTop(): void {
  const layer = layers.pop();
  if (!layer) return;
  layer.view.end();
  layer.view.root.hidden = true;
}

function begin(view: View, screen: Screen): void {
  const layer: Layer = { view, behaviour: {}, scrolled: 0 };
  layers.push(layer);
  layer.behaviour = screen.open(view);
  AssignConMode(() => layer.behaviour.start?.());
}

declare module '../core/operations.ts' {
  interface Operations {
    showpage: typeof showpage;
  }
}
register({ showpage });
