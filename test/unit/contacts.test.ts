import { beforeEach, describe, expect, test, vi } from 'vitest';
import type { SyncedContact } from '../../src/api/device.ts';
import { register } from '../../src/core/operations.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { stored } from '../../src/core/store.ts';
import { contactsOf, syncAllowedContacts } from '../../src/device/contacts.ts';
import { desktopPhone } from '../../src/platform/desktop.ts';
import type { Phone, PhoneContact } from '../../src/platform/phone.ts';
import { fakeServer } from './fakeServer.ts';
import { testPhone } from './phone.ts';

const server = fakeServer();

register({ GetUserTovisCount: async () => {}, GetPplUsersAndFrndsCountInfo: async () => {} });

test.each([
  ['+91 98490 11203', '9849011203'],
  ['(+91) 98490-11203', '9849011203'],
  ['0 98490 11203', '9849011203'],
  ['+1 650 555 0123', '6505550123'],
  ['040 2770 1234', undefined],
  ['080 2770 1234', '8027701234'],
  ['98490.11203', undefined],
  ['12345', undefined],
  ['', undefined],
])('the number "%s" counts as %s', (written, mobile) => {
  expect(contactsOf([{ name: 'Meera', numbers: [written] }])[0]?.MN).toBe(mobile);
});

test('there is one entry for each number of a named contact, its name cut to 50 characters', () => {
  const long = 'x'.repeat(60);
  const book = [
    { name: '', numbers: ['9849011203'] },
    { name: 'Meera', numbers: ['+91 98490 11203', '098490 11203', '98490 11204'] },
    { name: long, numbers: ['9849011203'] },
    { name: `${long}y`, numbers: ['9849011203'] },
  ];
  expect(contactsOf(book).map(({ ID, DN, MN }) => [ID, DN, MN])).toEqual([
    [1, 'Meera', '9849011203'],
    [2, 'Meera', '9849011204'],
    [3, 'x'.repeat(50), '9849011203'],
  ]);
});

describe('the daily sync', () => {
  const meera = { name: 'Meera “मीरा” O’Neill', numbers: ['9849011203'] };
  let book: PhoneContact[];
  let reads: number;
  let sent: SyncedContact[][];
  let reply: string[];
  let whileSending: () => void;

  beforeEach(() => {
    localStorage.clear();
    core.m_nEnv = Env.AndroidApp;
    core.m_nLoginTrkId = 5;
    core.m_strServerDtTime = '05/03/2026 10:00:00';
    book = [meera];
    reads = 0;
    sent = [];
    reply = ['1'];
    whileSending = () => {};
    const contacts = async () => {
      reads++;
      return book;
    };
    const permissions = { status: async () => 'granted' };
    runOn(testPhone({ device: { contacts, permissions } as unknown as Phone['device'] }));
    server.answerAll(({ contacts }) => {
      sent.push(contacts as SyncedContact[]);
      whileSending();
      return reply;
    });
  });

  async function sync() {
    const { contacts } = await syncAllowedContacts();
    await new Promise((later) => setTimeout(later, 5));
    return contacts;
  }

  test('reads the phone book once a day, and sends it only when it has changed', async () => {
    const first = await sync();
    expect(sent).toEqual([first]);
    expect(await sync()).toEqual(first);
    expect(reads).toBe(1);

    core.m_strServerDtTime = '06/03/2026 09:00:00';
    await sync();
    await sync();
    expect([reads, sent.length]).toEqual([2, 1]);

    core.m_strServerDtTime = '07/03/2026 09:00:00';
    book = [meera, { name: 'Ravi', numbers: ['9849011204'] }];
    await sync();
    expect(sent[1]).toHaveLength(2);
  });

  test.each([[['0']], [['1', 'no session']]])('a refusal, %j, is no success', async (refusal) => {
    reply = refusal;
    await sync();
    expect(stored.read('WXLSyncedCntctsDS')).toBeNull();
    reply = ['1'];
    await sync();
    expect(sent).toHaveLength(2);
  });

  test('is followed by a new count, but not once the user has signed out', async () => {
    vi.useFakeTimers();
    const recount = vi.fn();
    register({ GetPplUsersAndFrndsCountInfo: recount });
    syncAllowedContacts();
    await vi.advanceTimersByTimeAsync(1000);
    core.m_nLoginTrkId = 0;
    await vi.advanceTimersByTimeAsync(9000);
    vi.useRealTimers();
    expect(sent).toHaveLength(1);
    expect(recount).not.toHaveBeenCalled();
  });

  test('two calls at once send it once', async () => {
    await Promise.all([sync(), sync()]);
    expect([reads, sent.length]).toEqual([1, 1]);
  });

  test('a reply that arrives after another user signed in is dropped', async () => {
    whileSending = () => {
      core.m_nLoginTrkId = 6;
    };
    await sync();
    expect(stored.read('WXLSyncCntcts')).toBeNull();
  });
});

test('desktop mode has eleven sample contacts', async () => {
  runOn(desktopPhone);
  expect((await syncAllowedContacts()).contacts).toHaveLength(11);
});
