/*
 * Follows a professional's messages to clients from scheduling to delivery, history and deletion.
 * `schedule` stores a text and `record` uploads a sound, both for the next day; `passTime` then
 * makes them due. On the shared server the sending happens as part of the next API call, so a test
 * has to make one, usually through `sent` or `inbox`, before it looks at the collected SMS texts.
 * Registered members get a notice, other numbers an SMS. The helpers take the server as their last
 * argument where a second, idle server needs them too.
 */
import { describe, expect, test, vi } from 'vitest';
import { dateTime } from '../../../server/dates.ts';
import { BATCH_SIZE } from '../../../server/workspace/messages/delivery.ts';
import {
  BEING_PROCESSED,
  DeleteFreeTextSMSDetailsNew,
  DeleteMediaSMSDetailsNew,
  GetFreeTextNftnHistoryNew,
  GetMediaNftnHistoryNew,
  GetProCornerHistory,
  MessageStatus,
  SaveTextNotificatonData,
} from '../../../src/api/clientMessages.ts';
import { MOST_CLIENTS } from '../../../src/api/clients.ts';
import type { RequestOf } from '../../../src/api/method.ts';
import { GetNotificationDetails } from '../../../src/api/notifications.ts';
import { REFUSED, testServer } from './testServer.ts';

const DAY = 24 * 60 * 60 * 1000;
const DELETED = { status: '1', error: '0' };
/**
 * Four signature bytes and " sound" make ten bytes, which the test of ranges counts on; latin1
 * keeps each character to one byte. The name says mp3 although the signature is WebM's.
 */
const WEBM = new File([Buffer.from('\x1aE\xdf\xa3 sound', 'latin1')], 'RecordedAudioFile.mp3');

const server = testServer();
let numbersUsed = 0;
/**
 * The counter is shared by the whole file, so no two tests use the same number and `textsTo` finds
 * only the texts of its own test.
 */
const newNumber = () => String(7_000_000_000 + numbersUsed++);
/**
 * Counts from the clock of the given server, which `passTime` moves, not from the real date.
 */
const inDays = (days: number, on = server) => dateTime(on.clock.now().getTime() + days * DAY).slice(0, 10);

function professionalWith(mobiles: string[], on = server): number {
  const professionalId = on.addUser({ name: 'Dr. Sen', professionId: 7 });
  for (const mobile of mobiles) on.insert('clients', { professionalId, name: 'Client', mobile });
  return professionalId;
}

/**
 * By default the text goes to all clients at 12:40 PM tomorrow. With `nSelContact` 2 it goes only
 * to the numbers in `strAdditionalMobiles`.
 */
function schedule(
  sender: number,
  fields: Partial<RequestOf<typeof SaveTextNotificatonData>> = {},
  on = server,
) {
  return on.call(sender, SaveTextNotificatonData, {
    strFreeTextNotification: 'Hello',
    nNotificationLen: 5,
    nNoOfNotifications: 0,
    strSendDate: `${inDays(1, on)} 12:40 PM`,
    nSelContact: 1,
    strAdditionalMobiles: '',
    strToDate: inDays(1, on),
    ...fields,
  });
}

/**
 * `query` comes last, so a test can also add a second `strSendDate` to it.
 */
const record = (sender: number, query = 'nSelContact=1') =>
  server.upload(sender, `Mode=UploadRcrdFile&strSendDate=${inDays(1)} 1:10 PM&${query}`, WEBM);

/**
 * Like any call, this one first runs the work that is due, so it can itself move a message on to
 * its next status.
 */
async function sent(sender: number) {
  return (await server.call(sender, GetProCornerHistory, {})).messages;
}

async function inbox(user: number) {
  return (await server.call(user, GetNotificationDetails, {})).notices;
}

const textsTo = (mobile: string, on = server) =>
  on.texts.filter((text) => text.mobile === mobile).map(({ text }) => text);

describe('delivery', () => {
  test('at its slot, a text reaches each selected number once: as a notice or as an SMS', async () => {
    const [member, listed, outsider, unselected] = [newNumber(), newNumber(), newNumber(), newNumber()];
    const user = server.addUser({ mobile: member });
    server.addUser({ mobile: listed, registered: 0 });
    // The member is a client twice and is selected twice below, but must get one notice. `listed`
    // has a user row without being registered and so gets an SMS, like the outsider.
    const me = professionalWith([member, member, listed, outsider, unselected]);
    const day = inDays(1);
    await schedule(me, {
      strFreeTextNotification: 'Hi<br><img src=x>',
      nSelContact: 2,
      strAdditionalMobiles: [member, member, listed, outsider].join(','),
    });
    const now = server.clock.now().getTime();
    // `setHours` returns the timestamp of 12:39:59 tomorrow; less `now`, that is the time to pass.
    // The clock stops one second short of the slot, where nothing may have been sent yet.
    server.passTime(new Date(now + DAY).setHours(12, 39, 59, 0) - now);
    expect(await sent(me)).toMatchObject([{ T: 1, S: MessageStatus.Pending, DTS: `${day} 12:40:00`, IR: 2 }]);
    expect(await inbox(user)).toEqual([]);

    server.passTime(1000);
    // A notice is HTML: the line break stays a tag and other markup is escaped. The sender's list
    // and the SMS hold plain text, with a newline instead.
    expect(await inbox(user)).toMatchObject([{ PN: 'Dr. Sen', T: 1, MSG: 'Hi<br>&lt;img src=x&gt;' }]);
    expect(await sent(me)).toMatchObject([{ S: MessageStatus.Sent, MNC: '3', MSG: 'Hi\n<img src=x>' }]);
    const sms = ['Dr. Sen: Hi\n<img src=x>'];
    expect([member, listed, outsider, unselected].map((to) => textsTo(to))).toEqual([[], sms, sms, []]);
  });

  test('a client who was deleted meanwhile gets nothing, and the status says that nobody was left', async () => {
    const mobile = newNumber();
    const me = professionalWith([mobile]);
    await schedule(me, { nSelContact: 2, strAdditionalMobiles: mobile });
    // The number stays in the stored selection, so this shows that delivery checks it against the
    // clients of that moment.
    server.db.prepare('DELETE FROM clients WHERE professionalId = ?').run(me);
    server.passTime(2 * DAY);
    expect(await sent(me)).toMatchObject([{ S: MessageStatus.NoClients }]);
    expect(textsTo(mobile)).toEqual([]);
  });

  test('a long list is sent in batches, and the message can’t be deleted meanwhile', async () => {
    const count = 2 * BATCH_SIZE + 1;
    const me = professionalWith(Array.from({ length: count }, newNumber));
    const { id } = await schedule(me);
    server.passTime(2 * DAY);
    // Each call sends one batch before it answers. This one sends the first and finds the message
    // in progress, the next brings the count to twice BATCH_SIZE, and the third sends the one
    // client left and completes it.
    expect(await server.call(me, DeleteFreeTextSMSDetailsNew, { nAutoId: id })).toEqual({
      status: '1',
      error: BEING_PROCESSED,
    });
    expect(await sent(me)).toMatchObject([{ S: MessageStatus.InProgress, MNC: `${2 * BATCH_SIZE}` }]);
    expect(await sent(me)).toMatchObject([{ S: MessageStatus.Sent, MNC: `${count}` }]);
  });

  describe('on an idle server', () => {
    const idle = testServer({ dueWorkEvery: 10 });

    test('needs no call', async () => {
      const mobile = newNumber();
      await schedule(professionalWith([mobile], idle), {}, idle);
      idle.passTime(2 * DAY);
      // `textsTo` only reads an array and makes no call, so nothing but the server's own timer can
      // have sent the text.
      await vi.waitFor(() => expect(textsTo(mobile, idle)).toEqual(['Dr. Sen: Hello']), 15_000);
    });
  });
});

test('what can’t be sent is refused and not stored', async () => {
  const [own, foreign] = [newNumber(), newNumber()];
  professionalWith([foreign]);
  const me = professionalWith([own]);
  // Refused are a text that is blank without its line break, a letter with an accent, a day that
  // doesn't exist, a time in the past, a selection without numbers, and one that includes another
  // professional's client. In the last case the own client doesn't save the rest.
  for (const fields of [
    { strFreeTextNotification: ' <br> ' },
    { strFreeTextNotification: 'Café' },
    { strSendDate: '31/02/2099 9:10 AM' },
    { strSendDate: `${inDays(-2)} 8:40 PM` },
    { nSelContact: 2 as const },
    { nSelContact: 2 as const, strAdditionalMobiles: `${own},${foreign}` },
  ]) {
    expect(await schedule(me, fields), JSON.stringify(fields)).toEqual({ status: '0', id: 0 });
  }
  for (const query of [
    'nSelContact=3',
    `nSelContact=2&strAdditionalMobiles=${foreign}`,
    'nSelContact=1&strSendDate=x',
  ]) {
    expect((await record(me, query))[0], query).toBe('0');
  }
  expect(await sent(me)).toEqual([]);
});

test('only a professional schedules messages', async () => {
  const user = server.addUser();
  expect([(await schedule(user)).status, (await record(user))[0]]).toEqual(['0', '0']);
});

test('a recording can go to as many selected clients as a professional may have', async () => {
  const mobiles = Array.from({ length: MOST_CLIENTS }, newNumber);
  const me = professionalWith(mobiles);
  // The template joins the array with commas, so the whole list travels in the query of the
  // address.
  expect((await record(me, `nSelContact=2&strAdditionalMobiles=${mobiles}`))[0]).toBe('1');
  // Without this, the recording would come due when a later test moves the clock, and its many
  // clients would be worked through in that test's calls.
  server.db.prepare('DELETE FROM users WHERE id = ?').run(me);
});

test('only its sender lists and deletes a message, and a deleted one is never sent', async () => {
  const mobile = newNumber();
  const [me, other] = [professionalWith([mobile]), server.addUser()];
  await schedule(me);
  await record(me);
  // The recording comes first; it is both stored and due after the text.
  const [audio, text] = await sent(me);
  if (!audio || !text) throw new Error('A message is missing');
  const history = async (method: typeof GetMediaNftnHistoryNew) =>
    (await server.call(me, method, { strJsnData: '' })).messages.map(({ FTS }) => FTS);
  expect(await history(GetFreeTextNftnHistoryNew)).toEqual(['Hello']);
  expect(await history(GetMediaNftnHistoryNew)).toEqual([audio.MSG]);
  expect(await sent(other)).toEqual([]);

  expect(await server.call(other, DeleteFreeTextSMSDetailsNew, { nAutoId: text.I })).toEqual(REFUSED);
  // The id is the sender's own, but it belongs to a recording, which the method for texts must not
  // delete.
  expect(await server.call(me, DeleteFreeTextSMSDetailsNew, { nAutoId: audio.I })).toEqual(REFUSED);
  expect(await server.call(me, DeleteFreeTextSMSDetailsNew, { nAutoId: text.I })).toEqual(DELETED);
  expect(await server.call(me, DeleteMediaSMSDetailsNew, { nAutoId: audio.I })).toEqual(DELETED);
  server.passTime(2 * DAY);
  expect(await sent(me)).toEqual([]);
  expect(textsTo(mobile)).toEqual([]);
  // Nobody had received the recording, so its file goes together with the message.
  expect((await fetch(audio.MSG)).status).toBe(404);
});

test('a delivered recording still plays after it is deleted from "Sent", until its sender’s account goes', async () => {
  const [member, outsider] = [newNumber(), newNumber()];
  const user = server.addUser({ mobile: member });
  const me = professionalWith([member, outsider]);
  await record(me);
  server.passTime(2 * DAY);
  const [{ I = 0, MSG = '' } = {}] = await sent(me);
  expect(await server.call(me, DeleteMediaSMSDetailsNew, { nAutoId: I })).toEqual(DELETED);
  expect(await sent(me)).toEqual([]);
  // Deleting removes the message from the sender's list only. The notice and the SMS hold the
  // address of the file, which therefore has to stay.
  expect(await inbox(user)).toMatchObject([{ T: 2, MSG }]);
  expect(textsTo(outsider)).toEqual([`Dr. Sen: Listen to my voice message: ${MSG}`]);
  // The type follows the content, not the mp3 name of the upload.
  expect((await fetch(MSG)).headers.get('Content-Type')).toBe('audio/webm');

  server.db.prepare('DELETE FROM users WHERE id = ?').run(me);
  expect((await fetch(MSG)).status).toBe(404);
});

test('a player can fetch a part of a recording', async () => {
  const me = professionalWith([]);
  await record(me);
  const [{ MSG = '' } = {}] = await sent(me);
  const part = async (Range: string) => {
    // The query keeps the test environment's cache from answering.
    const response = await fetch(`${MSG}?${Range}`, { headers: { Range } });
    return [response.status, response.headers.get('Content-Range'), await response.text()];
  };
  // Both ends of a range count from zero and are included: byte 4 is the blank, so 5 and 6 are
  // "so". A range without an end runs to byte 9, and one that starts at 10 lies past the last byte
  // and gets 416 with the full size.
  expect(await part('bytes=5-6')).toEqual([206, 'bytes 5-6/10', 'so']);
  expect(await part('bytes=5-')).toEqual([206, 'bytes 5-9/10', 'sound']);
  expect(await part('bytes=10-99')).toEqual([416, 'bytes */10', '']);
});
