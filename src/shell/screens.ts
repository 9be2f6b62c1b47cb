/**
 * The stack of screens: one in the body, and overlays over it. A covered screen stays as it was until the overlay
 * closes.
 */
import { isScreenHeld } from '../core/busy.ts';
import { AssignConMode } from '../core/connection.ts';
import { closeSharedDialogs, m_strmsgAjaxError, reportFailure, ZNAlert } from '../core/dialogs.ts';
import { loadPersistently } from '../core/loading.ts';
import { register } from '../core/operations.ts';
import { leaveVisible } from '../core/signals.ts';
import { core } from '../core/state.ts';
import { painted } from '../core/timing.ts';
import type { Page, Pages } from './pages.ts';
import { shell } from './state.ts';
import { type Behaviour, mount, type Screen, View } from './view.ts';
import { countScreen, ManageScreenNavigations } from './visits.ts';

type ScreenOf<P extends Page> = Pages[P] extends () => Promise<infer Loaded> ? Loaded : never;
type ArgsOf<P extends Page> = ScreenOf<P> extends Screen<infer Args, infer _Result> ? Args : never;
type ResultOf<P extends Page> = ScreenOf<P> extends Screen<infer _Args, infer Result> ? Result : never;

/** What follows a page's name in a call: its arguments, unless it needs none. */
export type Passed<P extends Page> = undefined extends ArgsOf<P> ? [args?: ArgsOf<P>] : [args: ArgsOf<P>];

/** A screen that opens without arguments. */
export type PlainPage = { [P in Page]: undefined extends ArgsOf<P> ? P : never }[Page];

/** A screen with its arguments, and the route that back leads to from it. */
export type Route = ({ page: PlainPage; args?: unknown } | { page: Page; args: unknown }) & { from?: Route };

type AnyScreen = Screen<unknown, unknown>;
const screens = new Map<string, () => Promise<unknown>>();

export function registerScreens(these: Record<string, () => Promise<unknown>>): void {
  for (const [page, load] of Object.entries(these)) screens.set(page, load);
}

export function loaderOf(page: string): () => Promise<AnyScreen> {
  const load = screens.get(page);
  if (!load) throw new Error(`There is no screen ${page}`);
  return load as () => Promise<AnyScreen>;
}

interface Layer {
  route: Route;
  view: View;
  behaviour: Behaviour<unknown>;
  /** The scroll position and focus at the moment when an overlay covered it. */
  scrolled: number;
  focused?: Element | null;
  /** Its dialogs that were open then. Left open, they would make the overlay inert. */
  dialogs?: HTMLDialogElement[];
  /** Hands an overlay's result to its opener. */
  closed?(result: unknown): void;
}

/** The body's screen first. */
const layers: Layer[] = [];

/** The requests whose code is loading; only the newest is inserted. */
const pending: { body?: Route; overlay?: Route } = {};

export function top(): Layer | undefined {
  return layers.at(-1);
}

export function isOverlayOpen(): boolean {
  return layers.length > 1;
}

/** Whether a screen is visible or lies under an overlay. */
export function isOpen(page: Page): boolean {
  return layers.some(({ route }) => route.page === page);
}

/** The body's screen, as the way back should reopen it. */
export function bodyRoute(): Route | undefined {
  const [body] = layers;
  return body && { ...body.route, args: body.behaviour.returnWith?.() ?? body.route.args };
}

/** Opens a screen in the body and closes all overlays. Back leads home from it, unless it has a rule of its own. */
export function showpage<P extends Page>(page: P, ...[args]: Passed<P>): Promise<void> {
  return showRoute({ page, args });
}

/** The visible screen stays as it is when it is asked for without arguments. */
export async function showRoute(route: Route): Promise<void> {
  core.m_nIsAnyPageLoad = 1;
  const load = loaderOf(route.page);
  if (route.page === pending.body?.page && route.args === pending.body.args) return;
  const isVisible = route.page === shell.m_strCurrPage && route.args === undefined;
  pending.body = isVisible ? undefined : route;
  if (isVisible) return;
  const screen = (await mayLeave(layers)) ? await loadOrTell(load) : undefined;
  if (screen) ManageScreenNavigations(screen.address ?? route.page);
  if (pending.body !== route) return;
  pending.body = undefined;
  // A save may have begun while the screen's code was loading.
  if (!screen || isScreenHeld()) return;
  countScreen(screen.address ?? route.page);
  insert(route, screen);
}

/** Opens the body's screen anew, after a change to what it lists; not while another screen is loading. */
export async function ReloadCurrPage(): Promise<void> {
  const route = bodyRoute();
  const body = layers[0];
  const screen = route && (await loadOrTell(loaderOf(route.page)));
  if (screen && layers[0] === body && !pending.body) insert(route, screen);
}

/** Lays a screen over the visible one, and resolves once it has closed: with its result, if it gave one. */
export async function openOver<P extends Page>(
  page: P,
  ...[args]: Passed<P>
): Promise<ResultOf<P> | undefined> {
  const route = { page, args };
  const beneath = top();
  pending.overlay = route;
  const screen = await loadOrTell(loaderOf(page));
  if (!screen || pending.overlay !== route || top() !== beneath) return undefined;
  return new Promise((closed) => insert(route, screen, closed as Layer['closed']));
}

/** Closes the top overlay, if it lets itself be left. */
export async function closeOver(): Promise<void> {
  const overlay = top();
  if (overlay && (await mayLeave([overlay]))) overlay.view.close();
}

/** Nothing holds a screen once the session has ended. */
async function mayLeave(leaving: Layer[]): Promise<boolean> {
  if (isScreenHeld()) return false;
  for (const { behaviour } of leaving.toReversed()) {
    if (core.m_nLoginTrkId > 0 && behaviour.mayLeave && !(await behaviour.mayLeave())) return false;
  }
  return true;
}

/** With no other screen to stay on, it keeps trying. */
function loadOrTell(load: () => Promise<AnyScreen>): Promise<AnyScreen | undefined> {
  if (layers.length === 0) return loadPersistently(load);
  return load().catch(() => void ZNAlert(m_strmsgAjaxError));
}

/** Inserts an overlay when `closed` is given, else the body's screen. If it fails to open, the old one stays. */
function insert(route: Route, screen: AnyScreen, closed?: Layer['closed']): void {
  const layer = cover(route, closed);
  try {
    layer.behaviour = mount(layer.view, screen.markup, () => screen.open(layer.view, route.args));
  } catch (failure) {
    removeFrom(layer);
    reportFailure(route.page, failure);
    return;
  }
  if (!closed) for (const old of layers.splice(0, layers.indexOf(layer))) dispose(old);
  AssignConMode(() => layer.behaviour.start?.());
  focusHeading(layer.view);
}

/** Hides the visible screen and puts an empty layer in its place. */
function cover(route: Route, closed: Layer['closed']): Layer {
  const beneath = top();
  leaveVisible();
  closeSharedDialogs();
  if (beneath) {
    beneath.scrolled = window.scrollY;
    beneath.focused = document.activeElement;
    beneath.dialogs = beneath.view.findAll('dialog[open]');
    for (const dialog of beneath.dialogs) dialog.close();
    beneath.view.root.hidden = true;
  }
  const root = document.createElement('div');
  root.dataset.page = route.page;
  // First in the document, so that its ids win over those of a covered copy of the same screen.
  document.getElementById('BodyContent')?.prepend(root);
  const view = new View(route.page, root, (result) => closed && removeFrom(layer, result));
  const layer: Layer = { route, view, behaviour: {}, scrolled: 0, closed };
  layers.push(layer);
  shell.m_strCurrPage = route.page;
  window.scrollTo(0, 0);
  return layer;
}

/** Removes a layer and those over it; the one underneath shows again as it was. */
function removeFrom(layer: Layer, result?: unknown): void {
  if (!layers.includes(layer)) return;
  leaveVisible();
  for (const gone of layers.splice(layers.indexOf(layer))) dispose(gone, gone === layer ? result : undefined);
  const beneath = top();
  shell.m_strCurrPage = beneath?.route.page ?? '';
  if (!beneath) return;
  beneath.view.root.hidden = false;
  window.scrollTo(0, beneath.scrolled);
  for (const dialog of beneath.dialogs ?? []) dialog.showModal();
  if (beneath.focused instanceof HTMLElement) beneath.focused.focus({ preventScroll: true });
}

function dispose({ view, closed }: Layer, result?: unknown): void {
  view.end();
  view.root.remove();
  closed?.(result);
}

/** Lets screen readers announce the new screen, unless the screen has focused a field. */
async function focusHeading({ root }: View): Promise<void> {
  await painted();
  const heading = root.querySelector<HTMLElement>('h1:not([hidden])');
  if (!heading || document.activeElement !== document.body) return;
  heading.tabIndex = -1;
  heading.focus({ preventScroll: true });
}

register({ showpage });

declare module '../core/operations.ts' {
  interface Operations {
    showpage: typeof showpage;
  }
}
