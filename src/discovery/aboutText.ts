/** A professional's about text in a row, and the popup with all of it. */
import { showText } from '../core/dialogs.ts';
import { html, type Markup, tap } from '../core/markup.ts';
import { trimmed } from '../core/text.ts';

const LONGEST_IN_ROW = 50;

/** As much of the text as a row shows. */
function startOf(text: string): string {
  return [...text].slice(0, LONGEST_IN_ROW).join('');
}

export function PrepareSelfDescText(about: unknown): string {
  const text = trimmed(about);
  return startOf(text) === text ? text : `${startOf(text)}...`;
}

export function PrepareSelfDecHTML(name: unknown, about: unknown): Markup {
  const text = trimmed(about);
  if (startOf(text) === text) return html`${text && html`<div class="about">${text}</div>`}`;
  return html`<div class="about">${startOf(text)}<button class="link" ${tap('OpenSelfDescPopup', trimmed(name), text)}>...more</button></div>`;
}

export function OpenSelfDescPopup(name: string, about: string): Promise<void> {
  return showText(`About ${name}`, about);
}
