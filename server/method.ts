/** How the server answers a method: a function from the typed request to the typed reply. */
import type { Method } from '../src/api/method.ts';
import type { Json } from '../src/api/replies.ts';
import type { Codes } from './account/codes.ts';
import type { Db } from './database.ts';

/** What methods and due work run with. */
export interface Context {
  readonly db: Db;
  readonly now: Date;
  /** Runs a method or due work: as one transaction, rolled back when it throws. */
  inTransaction<T>(work: () => T): T;
  /** For what must follow the transaction's success, and for what must not prevent it. A failure is only logged. */
  afterwards(work: () => void): void;
  /** Sends it afterwards. */
  sendText(mobile: string, text: string): void;
}

/** What a method may use besides its request. */
export interface Call extends Context {
  /** The signed-in caller, 0 without a valid login. Trust this, never a user id in the request. */
  readonly userId: number;
  /** The request's second text, checked like its fields. Only the phone book's method has one. */
  readonly contacts: unknown;
  /** The URL of a stored picture; empty for none. */
  pictureUrl(path: string): string;
  readonly codes: Codes;
}

export interface Handler {
  readonly method: Method;
  answer(request: object, call: Call): object;
}

/** A subsystem's `methods` is a list of these. `answer` only gets requests that passed the method's checks. */
export function handle<Received, Given extends object>(
  method: Method<object, object, Received, Given>,
  answer: (request: Received, call: Call) => NoInfer<Given>,
): Handler {
  return { method, answer: answer as Handler['answer'] };
}

export function json<T>(value: T): Json<T> {
  return JSON.stringify(value) as Json<T>;
}

/** An answer that says no, with the slots that tell why. */
export function refused<Slots extends object>(slots?: Slots): Slots & { status: '0' } {
  return { status: '0', ...slots } as Slots & { status: '0' };
}
