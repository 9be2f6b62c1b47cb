/*
 * Fills the histories of the sample doctor and tailor with sent messages, and the doctor's with
 * one that is still to come. Each entry gives its day relative to the seeding, from which the seed
 * works out both times, so the data looks recent whenever it is made. The sent counts are written
 * by hand and have to match the sample clients.
 */
import { SAMPLE_ACCOUNTS } from '../../../samples/accounts.ts';
import { MessageKind, MessageStatus } from '../../../src/api/clientMessages.ts';
import type { Row } from '../../database.ts';
import { DAY, type Seeder } from '../../seeding/seeder.ts';
import { SAMPLE_RECORDING } from './sampleRecording.ts';

const { Text, Audio } = MessageKind;
const { Pending, Sent } = MessageStatus;

/** `day` counts from today. The numbers are those of the sample clients. */
const MESSAGES: Record<'doctor' | 'tailor', (Row & { day: number })[]> = {
  doctor: [
    {
      day: -12,
      kind: Text,
      text: 'The clinic is closed next Monday.<br>In an emergency, please call the front desk.',
      status: Sent,
      sentCount: 6,
    },
    {
      day: -5,
      kind: Audio,
      recording: SAMPLE_RECORDING,
      mobiles: JSON.stringify(['9100000101', '9100000103']),
      status: Sent,
      sentCount: 2,
    },
    {
      day: 25,
      kind: Text,
      text: 'Your follow-up visit is due next week. Please call us for an appointment.',
      mobiles: JSON.stringify(['9100000101', '9100000102']),
      status: Pending,
    },
  ],
  tailor: [
    {
      day: -3,
      kind: Text,
      text: 'Your blouses will be ready on Friday.',
      mobiles: JSON.stringify([SAMPLE_ACCOUNTS.user.mobile]),
      status: Sent,
      sentCount: 1,
    },
  ],
};

export function seed({ insert, now, sampleAccount }: Seeder): void {
  for (const account of ['doctor', 'tailor'] as const) {
    // The table has no column for day, so it is split off before the insert.
    for (const { day, ...message } of MESSAGES[account]) {
      // At 10:10 in the server's time zone; setHours returns the time in milliseconds.
      const sendAt = new Date(now.getTime() + day * DAY).setHours(10, 10, 0, 0);
      // A day before sending, but never in the future: day -12 is created 24 hours before its
      // sendAt, and day 25 a day before now.
      const createdAt = Math.min(sendAt, now.getTime()) - DAY;
      insert('clientMessages', { ...message, professionalId: sampleAccount(account).id, createdAt, sendAt });
    }
  }
}
