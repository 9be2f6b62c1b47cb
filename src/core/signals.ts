/** Signals for requests of which only the newest counts: each new one aborts the one before. */
export function latest(view?: AbortSignal): () => AbortSignal {
  let current = new AbortController();
  view?.addEventListener('abort', () => current.abort());
  return () => {
    current.abort();
    current = new AbortController();
    if (view?.aborted) current.abort();
    return current.signal;
  };
}
