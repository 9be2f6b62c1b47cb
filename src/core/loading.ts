/** Code that loads on demand, over a connection that may be down. */
import { delay } from './timing.ts';

/** A module or a server page didn't load. */
export class LoadFailure extends Error {}

const RETRY_AFTER = 1000;

/** Retries until it loads. For code that the app needs to show anything. */
export async function loadPersistently<Loaded>(load: () => Promise<Loaded>): Promise<Loaded> {
  try {
    return await load();
  } catch {
    await delay(RETRY_AFTER);
    return loadPersistently(load);
  }
}
