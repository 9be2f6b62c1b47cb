/** One-time codes. They are valid for a minute and kept only in memory. */
import { randomInt } from 'node:crypto';
import type { Call } from '../method.ts';

export const CODE_LIFE_SECONDS = 60;
const TRIES = 5;
const BLOCK_MS = 60_000;
/** After this many codes, a number gets a new one only when the last has expired. */
const QUICK_CODES = 5;
/** A number's counts start again when it got no code for this long. */
const FORGET_AFTER_MS = 10 * 60_000;

export const CODE_REFUSED = {
  wrong: 'This is not the code we sent you. Please check it and try again',
  expired: 'This code is no longer valid. Please request a new one',
  blocked: 'Too many wrong codes. Please wait a minute and request a new one',
};
export const TOO_MANY_CODES = 'Too many codes were requested. Please use the last one, or wait a minute';

interface NumberState {
  /** The number that got the code. */
  recipient: string;
  code: string;
  expires: number;
  codesSent: number;
  wrongTries: number;
  blockedUntil: number;
}

/** A code is kept under a key: the number that signs in with it, or a text that names another purpose. */
export class Codes {
  readonly #numbers = new Map<string, NumberState>();

  /**
   * A new code for a number, in place of the previous one. Over the limit there is none, and `seconds` says how
   * long the previous one is still valid: its owner can use it, so a flood of requests keeps nobody out.
   */
  issue(key: string, recipient: string, now: Date): { code?: string; seconds: number } {
    const time = now.getTime();
    for (const [other, { expires }] of this.#numbers) {
      if (expires + FORGET_AFTER_MS <= time) this.#numbers.delete(other);
    }
    const state = this.#numbers.get(key) ?? { expires: 0, codesSent: 0, wrongTries: 0, blockedUntil: 0 };
    if (state.codesSent >= QUICK_CODES && state.expires > time) {
      return { seconds: Math.ceil((state.expires - time) / 1000) };
    }
    const code = String(randomInt(1_000_000)).padStart(6, '0');
    const expires = time + CODE_LIFE_SECONDS * 1000;
    this.#numbers.set(key, { ...state, recipient, code, expires, codesSent: state.codesSent + 1 });
    return { code, seconds: CODE_LIFE_SECONDS };
  }

  recipientOf(key: string): string | undefined {
    return this.#numbers.get(key)?.recipient;
  }

  /** A code works once. Too many wrong tries block the number for a fixed time, which nothing extends. */
  check(key: string, typed: string, now: Date): 'right' | 'wrong' | 'expired' | 'blocked' {
    const time = now.getTime();
    const state = this.#numbers.get(key);
    if (state && state.blockedUntil > time) return 'blocked';
    if (!state || state.expires <= time) return 'expired';
    if (state.code === typed) {
      this.#numbers.delete(key);
      return 'right';
    }
    state.wrongTries += 1;
    if (state.wrongTries % TRIES === 0) state.blockedUntil = time + BLOCK_MS;
    return 'wrong';
  }
}

/** `seconds` is the life of the number's newest code, whether it was sent now or before. */
export function sendCode(
  mobile: string,
  { codes, now, sendText }: Call,
  key = mobile,
): { sent: boolean; seconds: number } {
  const { code, seconds } = codes.issue(key, mobile, now);
  if (code) sendText(mobile, `${code} is your Kovira code. It is valid for ${seconds} seconds.`);
  return { sent: code !== undefined, seconds };
}
