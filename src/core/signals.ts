/** What a request is made for: a view, or panes, whose signal is that of the visible one. */
export interface Owner {
  /** Aborted once the user has left it. */
  readonly signal: AbortSignal;
}

/**
 * Signals for requests of which only the newest counts: each new one aborts the one before. All end with their owner's,
 * such as a view's.
 */
export function latest(owner?: Owner): () => AbortSignal {
  let current = new AbortController();
  return () => {
    current.abort();
    const next = new AbortController();
    current = next;
    const life = owner?.signal;
    if (life?.aborted) next.abort();
    life?.addEventListener('abort', () => next.abort(), { signal: next.signal });
    return next.signal;
  };
}

const nextVisible = latest();
let visible = nextVisible();

/** For what a tap starts outside a screen's own code: aborted once another screen, overlay or pane shows. */
export const visibleSignal = (): AbortSignal => visible;

/** Call it whenever another screen, overlay or pane shows. */
export function leaveVisible(): void {
  visible = nextVisible();
}
