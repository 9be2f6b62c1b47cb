/**
 * The promise's result, or undefined when it rejects, takes longer than `limit` milliseconds, or the signal is
 * aborted.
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
