/** What the phone or the user answers; undefined when the answer fails or takes longer than the limit. */
export function within<T>(limit: number, answer: Promise<T>): Promise<T | undefined> {
  return new Promise((settle) => {
    const timer = setTimeout(() => settle(undefined), limit);
    const settleNow = (result?: T) => {
      clearTimeout(timer);
      settle(result);
    };
    answer.then(settleNow, () => settleNow());
  });
}
