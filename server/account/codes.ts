/** One-time codes. They live for a minute, in memory alone. */
import { randomInt } from 'node:crypto';

export const CODE_LIFE_SECONDS = 60;
const TRIES = 5;

interface Pending {
  code: string;
  expires: number;
  tries: number;
}

export class Codes {
  readonly #pending = new Map<string, Pending>();

  /** A new code for a number, in place of the one before. */
  issue(mobile: string, now: Date): string {
    for (const [other, { expires }] of this.#pending)
      if (expires <= now.getTime()) this.#pending.delete(other);
    const code = String(randomInt(1_000_000)).padStart(6, '0');
    // Whoever guesses gets no new tries by asking for a new code.
    const { tries } = this.#pending.get(mobile) ?? { tries: TRIES };
    this.#pending.set(mobile, { code, expires: now.getTime() + CODE_LIFE_SECONDS * 1000, tries });
    return code;
  }

  /** A code works once. After too many wrong tries it counts as expired. */
  check(mobile: string, typed: string, now: Date): 'right' | 'wrong' | 'expired' {
    const pending = this.#pending.get(mobile);
    if (!pending || pending.expires <= now.getTime() || pending.tries === 0) return 'expired';
    if (pending.code !== typed) {
      pending.tries -= 1;
      return 'wrong';
    }
    this.#pending.delete(mobile);
    return 'right';
  }
}
