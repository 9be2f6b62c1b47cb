/** Asking, responding, closing and hiding. */
import {
  DeleteRFSIDFromList,
  InsertRequestForServiceNew,
  ManageRFSResponseNew,
  QuestionChange,
  ResponseType,
  UpdateRequestForService,
} from '../../../src/api/questions.ts';
import { checkMobileRegExpr, IsEmailValid } from '../../../src/core/text.ts';
import { type Handler, handle, refused } from '../../method.ts';
import { addQuestion } from './routing.ts';

export const changes: Handler[] = [
  handle(InsertRequestForServiceNew, (request, { db, userId, now }) => {
    // Trimmed before the checks, so that a text of mere spaces counts as empty and is refused.
    const [text, name, email] = [request.RequestText.trim(), request.Name.trim(), request.EmailId.trim()];
    // A number that the asker doesn't want shown is dropped here, so it is neither checked nor
    // stored.
    const mobile = request.IsShowMobileNo ? request.MobileNo.trim() : '';
    const isKeyword = db.prepare('SELECT 1 FROM keywords WHERE id = ?');
    // Repeated and unknown ids fall away: 4, 4 and 9 become just 4 if there is no keyword 9. If
    // none remains, the question is refused.
    const keywordIds = [...new Set(request.RFSKeyWords.map(({ SID }) => SID))].filter((id) =>
      isKeyword.get(id),
    );
    const isReachable = IsEmailValid(email) && (!mobile || checkMobileRegExpr(mobile));
    if (!text || !name || !isReachable || keywordIds.length === 0) return refused();

    const { Address: address, Area: area, City: city, State: state, Latitude, Longitude } = request;
    // A coordinate of 0 is stored as null, like a missing one.
    const place = { address, area, city, state, latitude: Latitude || null, longitude: Longitude || null };
    addQuestion(db, { userId, text, name, email, mobile, ...place, createdAt: now.getTime() }, keywordIds);
    return { error: '0' };
  }),

  handle(UpdateRequestForService, ({ Type, ID }, { db, userId }) => {
    // Every type other than `answered` deletes the question.
    const change =
      Type === QuestionChange.answered ? 'UPDATE questions SET open = 0' : 'DELETE FROM questions';
    // The condition on `userId` limits this to the caller's own questions. No changed row means a
    // wrong id or another's question, and is refused.
    return db.prepare(`${change} WHERE id = ? AND userId = ?`).run(ID, userId).changes ? {} : refused();
  }),

  /** A professional responds once, to an open question that was routed to them. Dropping it deletes the response. */
  handle(ManageRFSResponseNew, ({ Type, ResponseText, RFSID }, { db, userId, now }) => {
    // Responding updates a row that must already exist, so a question that wasn't routed to the
    // caller matches nothing. After a drop the row is gone, and a later response is refused too.
    const own = 'questionId = @RFSID AND professionalId = @userId';
    const { changes } = db
      .prepare(
        Type === ResponseType.drop
          ? `DELETE FROM questionResponses WHERE ${own}`
          : `UPDATE questionResponses SET text = @text, respondedAt = @now
             WHERE ${own} AND respondedAt IS NULL AND @text <> '' AND (SELECT open FROM questions WHERE id = @RFSID)`,
      )
      .run({ RFSID, userId, text: ResponseText.trim(), now: now.getTime() });
    return changes ? {} : refused();
  }),

  /** A question that is gone or hidden already counts as hidden. */
  handle(DeleteRFSIDFromList, ({ RFSID }, { db, userId }) => {
    // Selecting the id from `questions` inserts nothing for a question that is gone, and `OR
    // IGNORE` passes over one already hidden.
    db.prepare(
      'INSERT OR IGNORE INTO hiddenQuestions (userId, questionId) SELECT ?, id FROM questions WHERE id = ?',
    ).run(userId, RFSID);
    return { error: '0' };
  }),
];
