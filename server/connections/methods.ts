/*
 * Counts the users who recommend the caller. The answer is a list of one row, even when the count
 * is 0.
 */
import { GetRecommendersCount } from '../../src/api/connections.ts';
import { type Handler, handle } from '../method.ts';

export const methods: Handler[] = [
  handle(GetRecommendersCount, (_request, { db, userId }) => {
    const recommenders = db.prepare<[number], { IC: number }>(
      'SELECT count(*) AS IC FROM connections WHERE professionalId = ? AND recommended = 1',
    );
    return { counts: recommenders.all(userId) };
  }),
];
