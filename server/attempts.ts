/**
 * When the reply to a save is lost, the app sends the save again, under the same mark. It must then neither be saved
 * twice nor fail because it is done already. So the answers to marked saves are kept for two minutes. One can hold a new
 * login, so they stay in memory, and a restart forgets them.
 */
import { createHash } from 'node:crypto';
import type { FastifyRequest } from 'fastify';
import type { Slots } from '../src/api/method.ts';
import type { Db } from './database.ts';

const KEPT_FOR = 2 * 60_000;

const answers = new Map<string, Slots>();

/** Runs a call as a transaction of its own, or gives the answer that the same call got under the same mark. */
export function answerOnce({ query }: FastifyRequest, sent: object, db: Db, run: () => Slots): Slots {
  const { attempt } = query as { attempt?: string };
  if (!attempt) return run();
  const key = createHash('sha256')
    .update(JSON.stringify([attempt, sent]))
    .digest('hex');
  const kept = answers.get(key);
  if (kept) return kept;

  const changes = db.prepare<[], number>('SELECT total_changes()').pluck();
  const before = changes.get();
  const answer = run();
  // What changed nothing was refused, or no save: a long list would fill the memory.
  if (answer[0] === '1' && changes.get() !== before) {
    answers.set(key, answer);
    setTimeout(() => answers.delete(key), KEPT_FOR).unref();
  }
  return answer;
}
