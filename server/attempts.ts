/**
 * When the reply to a save is lost, the app sends the save again, under the same mark. It must then neither be saved
 * twice nor fail because it is done already. So the answers to marked calls are kept for a while.
 */
import { createCipheriv, createHash } from 'node:crypto';
import type { FastifyRequest } from 'fastify';
import type { Slots } from '../src/api/method.ts';
import type { Call, Context } from './method.ts';

export const tables = `
CREATE TABLE answers (
  id TEXT PRIMARY KEY,
  userId INTEGER REFERENCES users ON DELETE CASCADE, -- none before the sign-in and after the account's deletion
  answer BLOB NOT NULL,
  keptAt INTEGER NOT NULL
) STRICT;
CREATE INDEX answersByUser ON answers (userId);
CREATE INDEX answersByTime ON answers (keptAt);
`;

const KEPT_FOR = 10 * 60_000;

/** As the app makes them. */
const MARK = /^[\d-]{7,43}$/;

/** Runs a call, or gives the answer that an earlier attempt of it got. Use it in the call's transaction. */
export function answerOnce(
  { query }: FastifyRequest,
  login: number,
  { db, userId, now }: Call,
  run: () => Slots,
): Slots {
  const { attempt } = query as { attempt?: string };
  if (attempt === undefined) return run();
  if (!MARK.test(attempt)) throw Object.assign(new Error('Not a mark'), { statusCode: 400 });

  const key = sha256(`${login} ${attempt}`);
  const id = sha256(key).toString('hex');
  const kept = db.prepare<[string], Buffer>('SELECT answer FROM answers WHERE id = ?').pluck().get(id);
  if (kept) return JSON.parse(sealed(kept, key).toString());

  const answer = run();
  // A refusal changed nothing, so the next attempt is judged anew.
  if (answer[0] === '1') {
    db.prepare(
      'INSERT INTO answers VALUES (@id, (SELECT id FROM users WHERE id = @userId), @answer, @now)',
    ).run({ id, userId, answer: sealed(Buffer.from(JSON.stringify(answer)), key), now: now.getTime() });
  }
  return answer;
}

/** Due work, which runs before every call. */
export function forgetOldAnswers({ db, now }: Context): void {
  db.prepare('DELETE FROM answers WHERE keptAt <= ?').run(now.getTime() - KEPT_FOR);
}

function sha256(data: string | Buffer): Buffer {
  return createHash('sha256').update(data).digest();
}

/**
 * Seals an answer, and opens it again. It can hold a new login, which the database must not tell: only the caller knows
 * the mark that the key is made of.
 */
function sealed(answer: Buffer, key: Buffer): Buffer {
  return createCipheriv('aes-256-ctr', key, Buffer.alloc(16)).update(answer);
}
