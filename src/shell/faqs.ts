/** The FAQs: the server's page under the app's own header. */
import '../screens/MFAQs.css';
import { ManageLoadingProgress } from '../core/busy.ts';
import { html } from '../core/markup.ts';
import { sanitised } from '../core/sanitise.ts';
import { m_nAjxTimeoutDuration } from '../core/server.ts';
import { callPrefix } from '../core/serverAddress.ts';
import type { Screen } from './view.ts';

export function fetchFaqs(): Promise<Screen> {
  const address = `${callPrefix()}/MFAQs.htm`;
  return ManageLoadingProgress(async () => {
    const response = await fetch(address, { signal: AbortSignal.timeout(m_nAjxTimeoutDuration) });
    if (!response.ok) throw new Error(`${address} answered ${response.status}`);
    const page = html`<div class="screen">
      <header class="bar" data-back><h1>FAQs</h1></header>
      <div class="content">${await sanitised(await response.text())}</div>
    </div>`;
    return { address, markup: page.text, open: () => ({}) };
  });
}
