/** Storing a question and routing it to professionals. */

import { type Db, insert, type Row } from '../../database.ts';
import { METRES_AWAY } from '../../places/distance.ts';

const REACH_METRES = 50_000;
const MOST_PROFESSIONALS = 100;

/** Routes it to the nearest registered professionals with one of the keywords. Returns the question's id. */
export function addQuestion(db: Db, question: Row, keywordIds: readonly number[]): number {
  const questionId = insert(db, 'questions', question);
  for (const [position, keywordId] of keywordIds.entries()) {
    insert(db, 'questionKeywords', { questionId, keywordId, position });
  }
  // An unknown distance rules nobody out, but comes last.
  db.prepare(
    `INSERT INTO questionResponses (questionId, professionalId)
     SELECT @questionId, id FROM (
       SELECT id, (SELECT min(${METRES_AWAY}) FROM locations WHERE userId = users.id) AS metres
       FROM users
       WHERE registered = 1 AND professionId IS NOT NULL AND id <> @userId AND id IN (
         SELECT userId FROM questionKeywords JOIN userKeywords USING (keywordId) WHERE questionId = @questionId)
     )
     WHERE ifnull(metres, 0) <= ${REACH_METRES} ORDER BY metres NULLS LAST, id LIMIT ${MOST_PROFESSIONALS}`,
  ).run({ ...question, questionId });
  return questionId;
}
