/** Lists and deletes a professional's own messages. */

import {
  BEING_PROCESSED,
  DeleteFreeTextSMSDetailsNew,
  DeleteMediaSMSDetailsNew,
  GetFreeTextNftnHistoryNew,
  GetMediaNftnHistoryNew,
  GetProCornerHistory,
  MessageKind,
  MessageStatus,
  SendTo,
} from '../../../src/api/clientMessages.ts';
import { dateTime } from '../../dates.ts';
import { type Call, type Handler, handle, refused } from '../../method.ts';

/**
 * Messages beyond this many, those with the earliest send times, are left out of the reply.
 */
const LONGEST_LIST = 200;

interface Message {
  id: number;
  kind: MessageKind;
  text: string;
  recording: string;
  /**
   * Null stands for all clients, which is not the same as an empty list.
   */
  mobiles: string | null;
  createdAt: number;
  /**
   * In milliseconds, like createdAt.
   */
  sendAt: number;
  status: number;
  /**
   * Grows with each batch that delivery sends.
   */
  sentCount: number;
}

export const historyMethods: Handler[] = [
  handle(GetProCornerHistory, (_request, call) =>
    listed(call, null, ({ kind, text, recording }) => ({ T: kind, MSG: call.pictureUrl(recording) || text })),
  ),
  handle(GetFreeTextNftnHistoryNew, (_request, call) =>
    listed(call, MessageKind.Text, ({ text }) => ({ FTS: text })),
  ),
  handle(GetMediaNftnHistoryNew, (_request, call) =>
    listed(call, MessageKind.Audio, ({ recording }) => ({ FTS: call.pictureUrl(recording) })),
  ),
  handle(DeleteFreeTextSMSDetailsNew, ({ nAutoId }, call) => deleteMessage(call, MessageKind.Text, nAutoId)),
  handle(DeleteMediaSMSDetailsNew, ({ nAutoId }, call) => deleteMessage(call, MessageKind.Audio, nAutoId)),
];

/** The caller's messages of one kind or of both, the latest send time first. */
function listed<Content>(
  { db, userId }: Call,
  kind: MessageKind | null,
  contentOf: (message: Message) => Content,
) {
  // With a null kind, coalesce compares the column with itself, so both kinds pass. The id settles
  // the order of messages with the same send time.
  const messages = db
    .prepare<[number, number | null], Message>(
      `SELECT * FROM clientMessages WHERE professionalId = ? AND kind = coalesce(?, kind) AND NOT hidden
       ORDER BY sendAt DESC, id DESC LIMIT ${LONGEST_LIST}`,
    )
    .all(userId, kind);
  return { messages: messages.map((message) => ({ ...commonCells(message), ...contentOf(message) })) };
}

/**
 * The cells that the three lists share. For mobiles of '["9100000101","9100000102"]', ACC is
 * '9100000101,9100000102' and IR is SelectedClients; for null, ACC is empty and IR is AllClients.
 * MNC stays empty while the message is pending, so that it doesn't read as sent to 0 people.
 */
function commonCells({ id, createdAt, sendAt, mobiles, sentCount, status }: Message) {
  return {
    I: id,
    CDT: dateTime(createdAt),
    DTS: dateTime(sendAt),
    ACC: (JSON.parse(mobiles ?? '[]') as string[]).join(','),
    MNC: status === MessageStatus.Pending ? '' : String(sentCount),
    S: status,
    IR: mobiles === null ? SendTo.AllClients : SendTo.SelectedClients,
  };
}

/**
 * The id has to match the caller and the kind as well, so a text can't be deleted through the call
 * for recordings. A message that is hidden already counts as missing.
 */
function deleteMessage({ db, userId }: Call, kind: MessageKind, id: number) {
  const message = db
    .prepare<[number, number, number], Message>(
      'SELECT * FROM clientMessages WHERE id = ? AND professionalId = ? AND kind = ? AND NOT hidden',
    )
    .get(id, userId, kind);
  if (!message) return refused();
  // Between two batches the row holds the place from which delivery goes on, so it has to stay
  // until the last one is sent.
  if (message.status === MessageStatus.InProgress) return { error: BEING_PROCESSED };
  // The row owns the recording, which the recipients' notices and links still play.
  const isNeeded = message.recording && message.sentCount > 0;
  // A text, or a recording that has reached nobody, goes altogether. For a pending message this
  // also cancels the sending, since delivery finds its work in this table.
  db.prepare(
    isNeeded
      ? 'UPDATE clientMessages SET hidden = 1 WHERE id = ?'
      : 'DELETE FROM clientMessages WHERE id = ?',
  ).run(id);
  return { error: '0' };
}
