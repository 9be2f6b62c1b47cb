/** Takes new messages. */
import {
  GetMediaRTONew,
  MessageKind,
  SaveTextNotificatonData,
  SEND_DATE,
  SendTo,
  scheduleFields,
} from '../../../src/api/clientMessages.ts';
import { type Read, readFields } from '../../../src/api/fields.ts';
import { ScheduledAudioNotification } from '../../../src/api/uploads.ts';
import { ParseDDMMYYYToDate } from '../../../src/core/dates.ts';
import { isProfessional } from '../../account/users.ts';
import { insert, type Row } from '../../database.ts';
import { type Call, type Handler, handle, refused } from '../../method.ts';
import { storeFile } from '../../uploads/files.ts';
import { handleUpload } from '../../uploads/handler.ts';

const LONGEST_RECORDING_MINUTES = 5;

/** The app checks against the time at which its composer opened, so a slot may have passed since. It is sent at once. */
const LONGEST_OVERDUE = 12 * 60 * 60 * 1000;

export const schedulingMethods: Handler[] = [
  handle(SaveTextNotificatonData, ({ strFreeTextNotification: text, ...schedule }, call) => {
    const isSendable = /^[ -~]+$/.test(text) && text.replaceAll('<br>', '').trim() !== '';
    const id = isSendable && addMessage(call, schedule, { kind: MessageKind.Text, text });
    return id ? { id } : refused({ id: 0 });
  }),
  handle(GetMediaRTONew, () => ({ minutes: LONGEST_RECORDING_MINUTES })),
];

export const audioUpload = handleUpload(ScheduledAudioNotification, (file, query, call) => {
  const schedule = readFields(scheduleFields, { ...query, nSelContact: Number(query.nSelContact) });
  const id = typeof schedule !== 'string' && addMessage(call, schedule, { kind: MessageKind.Audio });
  if (!id) return undefined;
  const path = storeFile(call, { table: 'clientMessages', column: 'recording', id }, file);
  // Only a request tells under which address this server is reached.
  const text = `Listen to my voice message: ${call.pictureUrl(path)}`;
  call.db.prepare('UPDATE clientMessages SET text = ? WHERE id = ?').run(text, id);
  return path;
});

/** Returns the message's id, or undefined when its sender, its time or its recipients are refused. */
function addMessage(call: Call, schedule: Read<typeof scheduleFields>, content: Row): number | undefined {
  if (!isProfessional(call.db, call.userId)) return undefined;
  const sendAt = timeOf(schedule.strSendDate);
  if (sendAt === undefined || sendAt < call.now.getTime() - LONGEST_OVERDUE) return undefined;
  const mobiles =
    schedule.nSelContact === SendTo.SelectedClients ? [...new Set(schedule.strAdditionalMobiles)] : undefined;
  if (mobiles && !areOwnClients(call, mobiles)) return undefined;
  return insert(call.db, 'clientMessages', {
    ...content,
    professionalId: call.userId,
    mobiles: mobiles ? JSON.stringify(mobiles) : null,
    createdAt: call.now.getTime(),
    sendAt,
  });
}

/** In the server's time zone. Undefined for a day that the calendar doesn't have. */
function timeOf(sendDate: string): number | undefined {
  const [, day = '', hour, minutes, half] = SEND_DATE.exec(sendDate) ?? [];
  return ParseDDMMYYYToDate(day)?.setHours((Number(hour) % 12) + (half === 'P' ? 12 : 0), Number(minutes));
}

function areOwnClients({ db, userId }: Call, mobiles: string[]): boolean {
  const own = new Set(db.prepare('SELECT mobile FROM clients WHERE professionalId = ?').pluck().all(userId));
  return mobiles.length > 0 && mobiles.every((mobile) => own.has(mobile));
}
