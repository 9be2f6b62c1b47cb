/** A professional's about text in a row, and the popup with all of it. */
import { showText } from '../core/dialogs.ts';
import { html, type Markup, tap } from '../core/markup.ts';
import { trimmed } from '../core/text.ts';

const LONGEST_IN_ROW = 50;

export function PrepareSelfDecHTML(name: unknown, about: unknown): Markup {
  const text = trimmed(about);
  const characters = [...text];
  if (characters.length <= LONGEST_IN_ROW) return html`${text && html`<div class="about">${text}</div>`}`;
  return html`<div class="about">${characters.slice(0, LONGEST_IN_ROW).join('')}<button class="link" ${tap('OpenSelfDescPopup', trimmed(name), text)}>...more</button></div>`;
}

export function OpenSelfDescPopup(name: string, about: string): Promise<void> {
  return showText(`About ${name}`, about);
}
