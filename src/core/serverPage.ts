/** Pages that the server writes, such as the FAQs, for showing inside a screen. */
import { ManageLoadingProgress } from './busy.ts';
import type { Markup } from './markup.ts';
import { sanitised } from './sanitise.ts';
import { m_nAjxTimeoutDuration } from './server.ts';

/** Loads a page under the busy overlay, which the signal removes. Rejects when the page doesn't arrive. */
export function fetchServerPage(address: string, signal?: AbortSignal): Promise<Markup> {
  return ManageLoadingProgress(async () => {
    const response = await fetch(address, { signal: AbortSignal.timeout(m_nAjxTimeoutDuration) });
    if (!response.ok) throw new Error(`${address} answered ${response.status}`);
    return sanitised(await response.text());
  }, signal);
}
