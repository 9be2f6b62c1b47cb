/*
 * Lets professionals write to everyone who recommends them and read what they sent before. A
 * message is trimmed and its sender checked, then it is stored once and sent as a separate notice
 * to each recommender. The history reads the stored rows, not the notices.
 */
import { GetPastRecommendersMessge, ManageSendRecommendersMessage } from '../../../src/api/recommenders.ts';
import { html } from '../../../src/core/markup.ts';
import { isProfessional } from '../../account/users.ts';
import { insert } from '../../database.ts';
import { shownTime } from '../../dates.ts';
import { type Context, type Handler, handle, refused } from '../../method.ts';
import { multiline, profileLink, sendNotice } from '../../notifications/notices.ts';

/**
 * Older messages stay stored but are no longer listed.
 */
const LONGEST_HISTORY = 500;

export const messages: Handler[] = [
  handle(GetPastRecommendersMessge, (_request, { db, userId }) => {
    const sent = db
      .prepare<[number], { id: number; text: string; createdAt: number }>(
        `SELECT id, text, createdAt FROM recommenderMessages WHERE professionalId = ?
         ORDER BY id DESC LIMIT ${LONGEST_HISTORY}`,
      )
      .all(userId);
    return {
      messages: sent.map(({ id, text, createdAt }) => ({ I: id, MSG: text, D: shownTime(createdAt) })),
    };
  }),

  handle(ManageSendRecommendersMessage, ({ SendMsgText }, call) => {
    const text = SendMsgText.trim();
    // An empty text and a caller who isn't a professional are refused before the recommenders are
    // looked up.
    if (!text || !isProfessional(call.db, call.userId)) return refused();
    return messageRecommenders(call, call.userId, text) ? {} : refused();
  }),
];

/** Stores the message and puts it into each recommender's inbox. False, and nothing stored, without recommenders. */
function messageRecommenders(context: Context, professionalId: number, text: string): boolean {
  const { db, now } = context;
  const recipients = db
    .prepare<[number], number>('SELECT userId FROM connections WHERE professionalId = ? AND recommended = 1')
    .pluck()
    .all(professionalId);
  if (recipients.length === 0) return false;
  // One row whatever the number of recipients: three recommenders make one row and three notices.
  insert(db, 'recommenderMessages', { professionalId, text, createdAt: now.getTime() });
  // The row above keeps the text as it was written; line breaks and the link to the profile are
  // put in for the inbox only.
  const markup = html`${multiline(text)}<br>${profileLink(professionalId, 'View profile')}`;
  for (const to of recipients) sendNotice(context, { to, from: professionalId, markup });
  return true;
}
