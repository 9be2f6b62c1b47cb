import page from '../../index.html?raw';
import { addPopups } from '../../src/shell/popups.ts';

const body = page.slice(page.indexOf('<body>') + '<body>'.length, page.indexOf('<script'));

/** Renders the app's host page, with its containers, dialogs and busy overlay, but no screen. */
export function showHostPage(): void {
  document.body.innerHTML = body;
  addPopups();
}

export const field = (id: string) => document.getElementById(id) as HTMLInputElement;

/** Replaces a field's text as typing does. */
export function typeInto(id: string, text: string): void {
  field(id).value = text;
  field(id).dispatchEvent(new Event('input', { bubbles: true }));
}
