/** The phone book. It is read once a day and goes to the server when it has changed: friends are found by it. */
import { SyncContactsNew, type SyncedContact } from '../api/device.ts';
import { escapeText } from '../api/envelope.ts';
import { NO_SESSION } from '../api/method.ts';
import { isFromEarlierDay } from '../core/globals.ts';
import { perform } from '../core/operations.ts';
import { callServer } from '../core/server.ts';
import { core, Env, phone } from '../core/state.ts';
import { readStored, stored } from '../core/store.ts';
import { checkMobileRegExpr } from '../core/text.ts';
import type { PhoneContact } from '../platform/phone.ts';
import { cmn_checkAvailability } from './permissions.ts';
import { within } from './within.ts';

const LONGEST_NAME = 50;
const READ_WITHIN = 15_000;

/** What is renewed once a day: the phone book and the user's record. */
export async function fnGetDateTime(force: boolean): Promise<void> {
  if (!force && !isFromEarlierDay(stored.read('WXLSyncDate'))) return;
  await Promise.all([syncAllowedContacts(), perform('GetUserDetails')]);
}

/** The read under way, until the server has its result. */
let running: Promise<SyncedContact[]> | undefined;

/** The phone's contacts, without asking for the permission; none while it is missing. */
export async function syncAllowedContacts(): Promise<SyncedContact[]> {
  if (core.m_nEnv === Env.Desktop) return sampleContacts;
  if (!(await cmn_checkAvailability('contacts', { silently: true })) || core.m_nLoginTrkId <= 0) return [];
  const synced = readStored<SyncedContact[]>('WXLSyncedCntctsDS');
  const isSynced = stored.read('WXLSyncCntcts') === '1' && !isFromEarlierDay(stored.read('WXLSyncDate'));
  if (synced && isSynced) return synced;
  running ??= readPhoneBook();
  return running;
}

async function readPhoneBook(): Promise<SyncedContact[]> {
  const book = phone.device && (await within(READ_WITHIN, phone.device.contacts()));
  const contacts = contactsOf(book ?? []);
  SyncContacts(contacts).finally(() => {
    running = undefined;
  });
  return contacts;
}

/** Sends the phone book, unless the server has it as it is. The user didn't ask for this and hears nothing of it. */
async function SyncContacts(contacts: SyncedContact[]): Promise<void> {
  if (contacts.length === 0) return;
  const text = JSON.stringify(contacts);
  if (text !== stored.read('WXLSyncedCntctsDS')) {
    const login = core.m_nLoginTrkId;
    const options = { contacts: escapeText(text), overlay: false, failText: null };
    const reply = await callServer(SyncContactsNew, {}, options);
    if (core.m_nLoginTrkId !== login) return;
    if (!reply || reply[0] === '0' || reply[1]?.toLowerCase() === NO_SESSION) {
      stored.write('WXLSyncCntcts', '0');
      return;
    }
    stored.write('WXLSyncedCntctsDS', text);
    // The professionals whom friends know are counted anew.
    stored.write('NLForTovisDate', '');
  }
  stored.write('WXLSyncCntcts', '1');
  stored.write('WXLSyncDate', core.m_strServerDtTime);
}

/** One entry for each mobile number of a named contact, numbered in the order of the phone book. */
export function contactsOf(book: PhoneContact[]): SyncedContact[] {
  const entries = new Map<string, Pick<SyncedContact, 'DN' | 'MN'>>();
  for (const { name, numbers } of book) {
    const DN = [...name].slice(0, LONGEST_NAME).join('');
    for (const MN of numbers.map(GetTrimmedMobileNo)) {
      if (DN && checkMobileRegExpr(MN)) entries.set(`${MN} ${DN}`, { DN, MN });
    }
  }
  return [...entries.values()].map(({ DN, MN }, at) => ({ ID: at + 1, DN, MN, EID: '', DOB: '' }));
}

/** A number without the signs that group its digits, and without what stands before the last ten. */
function GetTrimmedMobileNo(number: string): string {
  return number.replace(/[ ()-]/g, '').slice(-10);
}

/** Stands for the phone book in desktop mode. */
const sampleContacts = contactsOf(
  [
    'Mr. Anand',
    'Ms. Bhavya',
    'Mr. Charan',
    'Ms. Deepika',
    'Mr. Farid',
    'Ms. Geetha',
    'Mr. Harish',
    'Ms. Jyothi',
    'Mr. Kiran',
    'Ms. Leela',
    'Mr. Manoj',
  ].map((name, at) => ({ name, numbers: [String(9849011401 + at)] })),
);
