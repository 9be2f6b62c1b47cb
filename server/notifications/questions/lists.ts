/** The lists of questions, newest first, and the responses. The asker's address and position stay on the server. */

import {
  GetAllRequestForService,
  GetRequestForServiceNew,
  GetRFSProfTypes,
  GetRFSResponseDetailed,
  GetRFSResponseNew,
  type QuestionRow,
  type ReceivedQuestionRow,
} from '../../../src/api/questions.ts';
import { shownTime } from '../../dates.ts';
import { professionalRow } from '../../discovery/methods.ts';
import { profiles } from '../../discovery/professionals.ts';
import { type Call, type Handler, handle, refused } from '../../method.ts';
import { CONTAINS_TEXT, keywordItems } from '../../professions/keywords.ts';

/**
 * Goes into the SQL as the LIMIT. Nothing here pages further, so questions older than the newest
 * 200 of a list aren't returned.
 */
const LONGEST_LIST = 200;
const MOST_SUGGESTIONS = 50;

/** The responses that others see: those of a former professional are left out. */
const GIVEN_RESPONSES = `questionResponses JOIN users AS responder ON responder.id = professionalId
  AND respondedAt IS NOT NULL AND responder.professionId IS NOT NULL`;

/**
 * Fits any query that has questions in its FROM clause under that name. The id and text are
 * qualified because questionResponses has columns of the same names. A question without keywords
 * gets an empty K instead of null, and CN leaves out professionals who were asked but haven't
 * responded.
 */
const COLUMNS = `questions.id AS I, name AS N, questions.text AS RT, createdAt AS CO, open AS S, area AS AR,
  city AS CI, iif(open, 'Open', 'Closed') AS RUS,
  (SELECT ifnull(group_concat(keywords.name, ', ' ORDER BY position), '')
    FROM questionKeywords JOIN keywords ON keywords.id = keywordId WHERE questionId = questions.id) AS K,
  (SELECT count(*) FROM ${GIVEN_RESPONSES} WHERE questionId = questions.id) AS CN`;

const NOT_HIDDEN =
  'NOT EXISTS (SELECT 1 FROM hiddenQuestions WHERE userId = @userId AND questionId = questions.id)';

export const lists: Handler[] = [
  handle(GetRequestForServiceNew, (_request, call) => ({
    questions: questionsWhere('userId = @userId', call),
  })),

  handle(GetAllRequestForService, ({ RFSProfID }, call) => {
    // A keyword id of 0 counts as no choice, so the condition is left out and questions of any
    // keyword are listed.
    const ofKeyword = 'AND id IN (SELECT questionId FROM questionKeywords WHERE keywordId = @keywordId)';
    return { questions: questionsWhere(`${NOT_HIDDEN} ${RFSProfID ? ofKeyword : ''}`, call, RFSProfID) };
  }),

  /** Only here does the asker's mobile number leave the server. */
  handle(GetRFSResponseNew, (_request, { db, userId }) => {
    // Starts from the user's own rows in questionResponses, so questions still waiting for a
    // response are listed too, with RIR 0. The alias own keeps this row apart from the
    // questionResponses that COLUMNS counts.
    const rows = db.prepare<[number], ReceivedQuestionRow>(
      `SELECT ${COLUMNS}, mobile <> '' AS F, mobile AS MN, own.id AS RI, professionalId AS RPUI,
         own.respondedAt IS NOT NULL AS RIR, own.text AS RRT, own.respondedAt AS RUDT
       FROM questionResponses AS own JOIN questions ON questions.id = own.questionId
       WHERE professionalId = ? ORDER BY own.questionId DESC LIMIT ${LONGEST_LIST}`,
    );
    const questions = rows.all(userId);
    return { questions: questions.map((row) => ({ ...row, CO: shown(row.CO), RUDT: shown(row.RUDT) })) };
  }),

  handle(GetRFSResponseDetailed, ({ RFSID }, call) => {
    // Tells an unknown question, which is refused, from one without responses, which gets an empty
    // list.
    if (!call.db.prepare('SELECT 1 FROM questions WHERE id = ?').get(RFSID)) return refused();
    return { responses: responsesTo(RFSID, call) };
  }),

  handle(GetRFSProfTypes, ({ strName }, { db }) => {
    const asked = `WHERE ${CONTAINS_TEXT} AND EXISTS (SELECT 1 FROM questionKeywords WHERE keywordId = keywords.id)
      ORDER BY length(name), name`;
    return { keywords: keywordItems(db, asked, { text: strName }, MOST_SUGGESTIONS) };
  }),
];

function questionsWhere(condition: string, { db, userId }: Call, keywordId = 0): QuestionRow[] {
  return db
    .prepare<[object], QuestionRow>(
      `SELECT ${COLUMNS} FROM questions WHERE ${condition} ORDER BY id DESC LIMIT ${LONGEST_LIST}`,
    )
    .all({ userId, keywordId })
    .map((row) => ({ ...row, CO: shown(row.CO) }));
}

/** In the order of the search results: professionals whom friends recommend come first. */
function responsesTo(questionId: number, call: Call) {
  const given = `FROM ${GIVEN_RESPONSES} WHERE questionId = @questionId`;
  // Prepared once and run for each professional; the table's unique pair of professional and
  // question allows one row at most.
  const responseOf = call.db.prepare<[object], { text: string; respondedAt: number }>(
    `SELECT text, respondedAt ${given} AND professionalId = @id`,
  );
  return profiles(call, { ids: `SELECT professionalId ${given}`, values: { questionId } }).map((profile) => {
    const { UI, LD, TAT, ...professional } = professionalRow(profile, call);
    const response = responseOf.get({ questionId, id: UI });
    return { ...professional, PUI: UI, R: response?.text ?? '', RUDT: shown(response?.respondedAt) };
  });
}

/** Empty for a response that is still to come. */
function shown(time: unknown): string {
  // A null from the database and an undefined from a missing row both end up here as an empty
  // string.
  return typeof time === 'number' ? shownTime(time) : '';
}
