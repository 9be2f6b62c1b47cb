/**
 * The one place that turns text into elements.
 *
 * Markup is a type of its own: `html` escapes every value that isn't `Markup` already, and only `Markup` can be
 * put on the screen. Values are inserted in one pass, so nothing that a value holds is ever read as a template.
 */
import { textOf } from '../api/replies.ts';
import type { ArgumentsOf, Operations } from './operations.ts';
import { painted } from './timing.ts';

export class Markup {
  readonly text: string;
  constructor(text: string) {
    this.text = text;
  }
}

type Value = string | number | null | undefined | false | Markup | readonly Markup[];

export function html(parts: TemplateStringsArray, ...values: Value[]): Markup {
  let text = parts[0] ?? '';
  for (let at = 0; at < values.length; at++) text += markupText(values[at]) + parts[at + 1];
  return new Markup(text);
}

function markupText(value: Value): string {
  if (value instanceof Markup) return value.text;
  if (Array.isArray(value)) return value.map(markupText).join('');
  return escaped(textOf(value));
}

const ENTITIES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

function escaped(text: string): string {
  return text.replace(/[&<>"']/g, (character) => ENTITIES[character] ?? '');
}

/** An element of the host page, `index.html` with `shell/popups.htm`. A screen finds its own with `view.find`. */
export function hostElement<E extends HTMLElement = HTMLElement>(id: string): E {
  return document.getElementById(id) as E;
}

/** Fills an element, all rows of a list in one step. */
export function show(element: Element, markup: Markup): void {
  keepFocus(element, () => {
    element.innerHTML = trusted.createHTML(markup.text) as string;
  });
}

/** Makes a change to what an element holds. If the focus was on something that goes, what takes its place gets it. */
export async function keepFocus(element: Element, change: () => void): Promise<void> {
  const focused = document.activeElement;
  const way = element.contains(focused) ? wayTo(focused, element) : [];
  change();
  if (way.length === 0 || element.contains(focused)) return;
  // Focusing at once makes a long list jump, since the heights of its new rows are only estimated.
  await painted();
  if (document.activeElement !== document.body) return;
  let heir = element as HTMLElement;
  for (const step of way) heir = (heir.children[step] ?? heir.lastElementChild ?? heir) as HTMLElement;
  if (heir.tabIndex < 0) heir.tabIndex = -1;
  heir.focus({ preventScroll: true });
}

/** The position at each level from an element down to one inside it. */
function wayTo(inner: Element | null, element: Element): number[] {
  const parent = inner !== element && inner?.parentElement;
  return parent ? [...wayTo(parent, element), [...parent.children].indexOf(inner)] : [];
}

/** Adds to what an element shows already, as the next page of a list does. */
export function append(element: Element, markup: Markup): void {
  element.insertAdjacentHTML('beforeend', trusted.createHTML(markup.text) as string);
}

export function prepend(element: Element, markup: Markup): void {
  element.insertAdjacentHTML('afterbegin', trusted.createHTML(markup.text) as string);
}

export function insertBefore(element: Element, markup: Markup): void {
  element.insertAdjacentHTML('beforebegin', trusted.createHTML(markup.text) as string);
}

/** A script of an address that the build's settings name. */
export function scriptElement(address: string): HTMLScriptElement {
  const script = document.createElement('script');
  script.src = trusted.createScriptURL(address) as string;
  return script;
}

interface TrustedTypes {
  createPolicy(name: string, rules: typeof asItIs): typeof asItIs;
}

const asItIs = {
  createHTML: (text: string): unknown => text,
  createScriptURL: (address: string): unknown => address,
};

/** Where the browser has Trusted Types, no other code can write markup at all. */
const trusted =
  (globalThis as { trustedTypes?: TrustedTypes }).trustedTypes?.createPolicy('kovira', asItIs) ?? asItIs;

/** The attributes that make an element run an operation with these arguments when it is tapped. */
export type Tap<Taps> = <Name extends keyof Taps & string>(
  name: Name,
  ...args: ArgumentsOf<Taps[Name]>
) => Markup;

export const tap: Tap<Operations> = tapAttributes;

/** `tap` for a screen's own taps too: `const tap = tapFor<{ OpenPost(id: number): unknown }>()`. */
export function tapFor<Own>(): Tap<Own & Omit<Operations, keyof Own>> {
  return tapAttributes;
}

/** Between apostrophes the JSON's many quotes need no escaping, which is faster in long lists. */
function tapAttributes(name: string, ...args: unknown[]): Markup {
  const json = JSON.stringify(args).replaceAll('&', '&amp;').replaceAll("'", '&#39;');
  return new Markup(`data-tap="${escaped(name)}" data-args='${json}'`);
}
