/** The server of the unit tests: it records each call and answers what the test has set. */
import { beforeEach, vi } from 'vitest';
import { readBody, readReply } from '../../src/api/envelope.ts';
import type { Method, ReplyOf, Slots } from '../../src/api/method.ts';
import { registerScreens } from '../../src/shell/screens.ts';

// Any reply can end the session, which opens the intro.
registerScreens({ 'MLaunch.htm': async () => ({ markup: '', open: () => ({}) }) });

export interface Call {
  method: string;
  request: Record<string, unknown>;
  contacts: unknown;
  /** The mark of a save. */
  attempt?: string;
}

/** The reply's slots, a whole HTTP response, or a function that gives either, late if it likes. */
export type Answer = Slots | Response | ((call: Call) => Answer | Promise<Answer>);

export const httpError: Answer = () => new Response('', { status: 500 });
export const networkError: Answer = () => Promise.reject(new TypeError('Failed to fetch'));
export const noAnswer: Answer = () => new Promise(() => {});

/** A slot that holds these rows. */
export const dataSet = (...rows: unknown[]) => JSON.stringify({ Table: rows });

/** What the app reads of a reply with these slots. */
export function replyOf<M extends Method>(method: M, ...slots: unknown[]): ReplyOf<M> {
  return readReply(method, slots) as ReplyOf<M>;
}

/** Call it once, at the top of a test file. Each test starts without calls, and every method answers `usual`. */
export function fakeServer(usual: Answer = ['1']) {
  const answers = new Map<string, Answer>();
  const calls: Call[] = [];
  let fallback = usual;

  beforeEach(() => {
    answers.clear();
    calls.length = 0;
    fallback = usual;
    vi.stubGlobal('fetch', (address: string, { body, signal }: RequestInit) => {
      const { record, contacts } = readBody(String(body)) ?? {};
      const [path, attempt] = address.split(/[?&]attempt=/);
      const call = { method: path?.split('/').at(-1), request: record, contacts, attempt } as Call;
      calls.push(call);
      return new Promise((resolve, reject) => {
        signal?.addEventListener('abort', () => reject(signal.reason));
        respond(answers.get(call.method) ?? fallback, call).then(resolve, reject);
      });
    });
  });

  return {
    calls,
    requests: (method: string) => calls.filter((call) => call.method === method).map((call) => call.request),
    answer: (method: string, answer: Answer) => void answers.set(method, answer),
    /** For every method without an answer of its own. */
    answerAll(answer: Answer): void {
      fallback = answer;
    },
    /** Keeps the method's calls waiting. The result answers the oldest of them, and lets the app handle that. */
    hold(method: string): (answer: Answer) => Promise<void> {
      const waiting: ((answer: Answer) => void)[] = [];
      answers.set(method, () => new Promise((resolve) => waiting.push(resolve)));
      return async (answer) => {
        await vi.waitUntil(() => waiting.length > 0, 15_000);
        waiting.shift()?.(answer);
        await (vi.isFakeTimers() ? vi.advanceTimersByTimeAsync(0) : new Promise((next) => setTimeout(next)));
      };
    },
  };
}

async function respond(answer: Answer, call: Call): Promise<Response> {
  if (typeof answer === 'function') return respond(await answer(call), call);
  return answer instanceof Response ? answer.clone() : new Response(JSON.stringify({ d: answer }));
}
