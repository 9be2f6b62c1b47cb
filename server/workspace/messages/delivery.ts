/** Sends the messages whose time has come: as a notice to a client who uses Kovira, as an SMS to any other. */
import { MessageStatus } from '../../../src/api/clientMessages.ts';
import { withLineFeeds } from '../../../src/api/replies.ts';
import { isProfessional } from '../../account/users.ts';
import type { Context } from '../../method.ts';
import { multiline, sendNotice } from '../../notifications/notices.ts';

/** Recipients per run, so that a long client list doesn't hold up the call that waits for this work. */
export const BATCH_SIZE = 200;

interface DueMessage {
  id: number;
  professionalId: number;
  senderName: string;
  text: string;
  recording: string;
  mobiles: string | null;
  sentCount: number;
  lastMobile: string;
}

interface Recipient {
  mobile: string;
  /** Null for somebody who doesn't use Kovira. */
  userId: number | null;
}

export function deliverDueMessages(context: Context): void {
  let room = BATCH_SIZE;
  while (room > 0) {
    const message = oldestDue(context);
    if (!message) return;
    room -= Math.max(1, deliverBatch(context, message, room));
  }
}

function oldestDue({ db, now }: Context): DueMessage | undefined {
  return db
    .prepare<[number], DueMessage>(
      `SELECT message.id, professionalId, users.name AS senderName, text, recording, mobiles, sentCount, lastMobile
       FROM clientMessages AS message JOIN users ON users.id = professionalId
       WHERE status <= ${MessageStatus.InProgress} AND sendAt <= ? ORDER BY sendAt, message.id LIMIT 1`,
    )
    .get(now.getTime());
}

/** Sends the message to its next recipients, at most `room` of them, and returns how many they were. */
function deliverBatch(context: Context, message: DueMessage, room: number): number {
  const waiting = nextRecipients(context, message, room + 1);
  const batch = waiting.slice(0, room);
  for (const recipient of batch) deliver(context, message, recipient);
  const sentCount = message.sentCount + batch.length;
  const finalStatus = sentCount > 0 ? MessageStatus.Sent : MessageStatus.NoClients;
  context.db
    .prepare('UPDATE clientMessages SET status = ?, sentCount = ?, lastMobile = ? WHERE id = ?')
    .run(
      waiting.length > room ? MessageStatus.InProgress : finalStatus,
      sentCount,
      batch.at(-1)?.mobile ?? message.lastMobile,
      message.id,
    );
  return batch.length;
}

/** Those who are clients now; a former professional has none. A number that several clients share gets it once. */
function nextRecipients({ db }: Context, message: DueMessage, most: number): Recipient[] {
  const { professionalId, mobiles, lastMobile } = message;
  if (!isProfessional(db, professionalId)) return [];
  return db
    .prepare<[object], Recipient>(
      `SELECT DISTINCT clients.mobile, users.id AS userId
       FROM clients LEFT JOIN users ON users.mobile = clients.mobile AND users.registered
       WHERE professionalId = @professionalId AND clients.mobile > @lastMobile
         AND (@mobiles IS NULL OR clients.mobile IN (SELECT value FROM json_each(@mobiles)))
       ORDER BY clients.mobile LIMIT @most`,
    )
    .all({ professionalId, mobiles, lastMobile, most });
}

function deliver(context: Context, message: DueMessage, { mobile, userId }: Recipient): void {
  if (userId === null) {
    context.sendText(mobile, `${message.senderName}: ${withLineFeeds(message.text)}`);
    return;
  }
  const content = message.recording ? { audioPath: message.recording } : { markup: multiline(message.text) };
  sendNotice(context, { to: userId, from: message.professionalId, ...content });
}
