/** Questions and answers: the server's page under the app's own header. */
import '../screens/MFAQs.css';
import { ManageLoadingProgress } from '../core/busy.ts';
import { m_strmsgAjaxError, ZNAlert } from '../core/dialogs.ts';
import { html } from '../core/markup.ts';
import { sanitised } from '../core/sanitise.ts';
import { m_nAjxTimeoutDuration } from '../core/server.ts';

export function fetchFaqs(address: string): Promise<string> {
  return ManageLoadingProgress(() => loadFaqs(address));
}

async function loadFaqs(address: string): Promise<string> {
  try {
    const response = await fetch(address, { signal: AbortSignal.timeout(m_nAjxTimeoutDuration) });
    if (!response.ok) throw new Error(`${address} answered ${response.status}`);
    return html`<div class="screen">
      <header class="bar">
        <button class="icon-button" data-tap="DefineBckbtnforHome" aria-label="Back"><i class="icon" data-icon="back"></i></button>
        <h1>FAQs</h1>
      </header>
      <div class="content">${await sanitised(await response.text())}</div>
    </div>`.text;
  } catch (failure) {
    ZNAlert(m_strmsgAjaxError);
    throw failure;
  }
}
