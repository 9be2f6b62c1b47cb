import page from '../../index.html?raw';

const body = page.slice(page.indexOf('<body>') + '<body>'.length, page.indexOf('<script'));

/** Renders the app's host page, with its containers, dialogs and busy overlay, but no screen. */
export function showHostPage(): void {
  document.body.innerHTML = body;
}
