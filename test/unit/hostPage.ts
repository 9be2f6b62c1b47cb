import page from '../../index.html?raw';

const body = page.slice(page.indexOf('<body>') + '<body>'.length, page.indexOf('<script'));

/** Puts up the app's own host page, with its containers, dialogs and busy overlay, and no screen yet. */
export function showHostPage(): void {
  document.body.innerHTML = body;
}
