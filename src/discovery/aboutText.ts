/** A professional's about text in a row, and the popup with all of it. */
import { showText } from '../core/dialogs.ts';
import { html, type Markup, tap } from '../core/markup.ts';
import { shortened, startOf } from '../core/text.ts';

/**
 * Shortens a professional's about text for a row and, where something was cut, adds a "...more"
 * button. The button carries the name and the whole text in its tap, so the popup needs neither a
 * request nor a lookup.
 */
const LONGEST_IN_ROW = 50;

export function PrepareSelfDescText(about: string): string {
  return shortened(about, LONGEST_IN_ROW);
}

export function PrepareSelfDecHTML(name: string, about: string): Markup {
  const start = startOf(about, LONGEST_IN_ROW);
  // The inner `about &&` keeps an empty text from leaving an empty box.
  if (start === about) return html`${about && html`<div class="about">${about}</div>`}`;
  return html`<div class="about">${start}<button class="link" ${tap('OpenSelfDescPopup', name, about)}>...more</button></div>`;
}

export function OpenSelfDescPopup(name: string, about: string): Promise<void> {
  return showText(`About ${name}`, about);
}
