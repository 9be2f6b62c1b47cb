/** The FAQs: the server's page under the app's own header. */
import '../screens/MFAQs.css';
import { html } from '../core/markup.ts';
import { callPrefix } from '../core/serverAddress.ts';
import { fetchServerPage } from '../core/serverPage.ts';
import type { Screen } from './view.ts';

export async function fetchFaqs(): Promise<Screen> {
  const address = `${callPrefix()}/MFAQs.htm` as const;
  const page = html`<div class="screen">
    <header class="bar" data-back><h1>FAQs</h1></header>
    <div class="content">${await fetchServerPage(address)}</div>
  </div>`;
  return { address, markup: page.text, open: () => ({}) };
}
