/**
 * What the phone or the user answers; undefined when the answer fails or takes longer than the limit, or when the
 * ticket of whoever waits becomes void.
 */
export function within<T>(limit: number, answer: Promise<T>, ticket?: AbortSignal): Promise<T | undefined> {
  return new Promise((settle) => {
    const timer = setTimeout(() => settle(undefined), limit);
    if (ticket?.aborted) settle(undefined);
    ticket?.addEventListener('abort', () => settle(undefined), { once: true });
    const settleNow = (result?: T) => {
      clearTimeout(timer);
      settle(result);
    };
    answer.then(settleNow, () => settleNow());
  });
}
