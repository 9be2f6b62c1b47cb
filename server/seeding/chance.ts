/** A repeatable random stream: the same start always gives the same choices. */
export interface Chance {
  /** From 0 up to 1. */
  next(): number;
  /** From 0 up to a whole number. */
  below(limit: number): number;
  of<T>(choices: readonly T[]): T;
  /** Whether something with this probability happens. */
  happens(probability: number): boolean;
}

export function chance(start: number): Chance {
  let state = Math.imul(start + 1, 0x9e3779b1);
  const next = () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
  const below = (limit: number) => Math.floor(next() * limit);
  return {
    next,
    below,
    of: <T>(choices: readonly T[]) => choices[below(choices.length)] as T,
    happens: (probability) => next() < probability,
  };
}
