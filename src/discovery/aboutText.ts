/** A professional's about text in a row, and the popup with all of it. */
import { showText } from '../core/dialogs.ts';
import { html, type Markup, tap } from '../core/markup.ts';
import { shortened, startOf, trimmed } from '../core/text.ts';

const LONGEST_IN_ROW = 50;

export function PrepareSelfDescText(about: unknown): string {
  return shortened(trimmed(about), LONGEST_IN_ROW);
}

export function PrepareSelfDecHTML(name: unknown, about: unknown): Markup {
  const text = trimmed(about);
  const start = startOf(text, LONGEST_IN_ROW);
  if (start === text) return html`${text && html`<div class="about">${text}</div>`}`;
  return html`<div class="about">${start}<button class="link" ${tap('OpenSelfDescPopup', trimmed(name), text)}>...more</button></div>`;
}

export function OpenSelfDescPopup(name: string, about: string): Promise<void> {
  return showText(`About ${name}`, about);
}
