/**
 * What the phone or the user answers; undefined when the answer fails or takes longer than the limit, or when the
 * signal of whoever waits becomes void.
 */
export function within<T>(limit: number, answer: Promise<T>, signal?: AbortSignal): Promise<T | undefined> {
  return new Promise((settle) => {
    const timer = setTimeout(() => settle(undefined), limit);
    if (signal?.aborted) settle(undefined);
    signal?.addEventListener('abort', () => settle(undefined), { once: true });
    const settleNow = (result?: T) => {
      clearTimeout(timer);
      settle(result);
    };
    answer.then(settleNow, () => settleNow());
  });
}
