/** The phone book. It is read once a day and sent to the server when it has changed; the server finds friends by it. */
import { SyncContactsNew, type SyncedContact } from '../api/device.ts';
import { escapeText } from '../api/envelope.ts';
import { NO_SESSION } from '../api/method.ts';
import { isFromEarlierDay } from '../core/globals.ts';
import { perform } from '../core/operations.ts';
import { callServer } from '../core/server.ts';
import { core, phone } from '../core/state.ts';
import { readStored, stored } from '../core/store.ts';
import { checkMobileRegExpr, startOf } from '../core/text.ts';
import type { Device, PhoneContact } from '../platform/phone.ts';
import { type AvailabilityOptions, cmn_checkAvailability } from './permissions.ts';
import { within } from './within.ts';

const LONGEST_NAME = 50;
const READ_WITHIN = 15_000;
const RECOUNT_AFTER = 2000;

/** `contacts` has entries only for 'read'. 'unsupported' is a phone's browser, which has no phone book. */
export interface PhoneBook {
  outcome: 'read' | 'empty' | 'refused' | 'failed' | 'unsupported';
  contacts: SyncedContact[];
}

/**
 * The contacts step of a screen: asks for the permission where it is missing, then reads the phone book.
 * `onRefused` runs before the explanation dialog opens, so that the screen behind it can stop waiting.
 */
export function cmn_ContactsCall(
  permission: Pick<AvailabilityOptions, 'reason' | 'onRefused'> = {},
): Promise<PhoneBook> {
  return getPhoneBook(permission);
}

/** The same without asking the user. */
export function syncAllowedContacts(): Promise<PhoneBook> {
  return getPhoneBook({ silently: true });
}

/** The read in progress; kept until the server has its result. */
let running: Promise<PhoneBook> | undefined;
let sending: Promise<void> | undefined;

/** Waits until the server has the phone book that was just read. False if none was on its way. */
export async function waitForSync(): Promise<boolean> {
  if (!sending) return false;
  await sending;
  return true;
}

async function getPhoneBook(permission: AvailabilityOptions): Promise<PhoneBook> {
  if (phone.sampleContacts) return found(contactsOf(await phone.sampleContacts()));
  if (!phone.device) return { outcome: 'unsupported', contacts: [] };
  if (!(await cmn_checkAvailability('contacts', permission)) || core.m_nLoginTrkId <= 0) {
    return { outcome: 'refused', contacts: [] };
  }
  const synced = readStored<SyncedContact[]>('WXLSyncedCntctsDS');
  const isSynced = stored.read('WXLSyncCntcts') === '1' && !isFromEarlierDay(stored.read('WXLSyncDate'));
  if (Array.isArray(synced) && isSynced) return found(synced);
  running ??= readPhoneBook(phone.device);
  return running;
}

async function readPhoneBook(device: Device): Promise<PhoneBook> {
  const book = await within(READ_WITHIN, device.contacts());
  const contacts = contactsOf(book ?? []);
  sending = SyncContacts(contacts).finally(() => {
    running = undefined;
    sending = undefined;
  });
  return book ? found(contacts) : { outcome: 'failed', contacts };
}

function found(contacts: SyncedContact[]): PhoneBook {
  return { outcome: contacts.length > 0 ? 'read' : 'empty', contacts };
}

/** Sends the phone book if it has changed. A background call: no overlay and no failure message. */
async function SyncContacts(contacts: SyncedContact[]): Promise<void> {
  if (contacts.length === 0 || core.m_nLoginTrkId <= 0) return;
  const text = JSON.stringify(contacts);
  if (text !== stored.read('WXLSyncedCntctsDS')) {
    const options = { contacts: escapeText(text), overlay: false, failText: null };
    const reply = await callServer(SyncContactsNew, {}, options);
    if (!reply || reply.status === '0' || reply.session?.toLowerCase() === NO_SESSION) {
      stored.write('WXLSyncCntcts', '0');
      return;
    }
    stored.write('WXLSyncedCntctsDS', text);
    stored.write('NLForTovisDate', '');
    setTimeout(recount, RECOUNT_AFTER);
  }
  stored.write('WXLSyncCntcts', '1');
  stored.write('WXLSyncDate', core.m_strServerDtTime);
}

/** New contacts change the number of friends, and of the professionals known through them. */
function recount(): void {
  // The user may have signed out meanwhile; a call without a login would reopen the intro.
  if (core.m_nLoginTrkId <= 0) return;
  perform('GetUserTovisCount');
  perform('GetPplUsersAndFrndsCountInfo', { failText: null });
}

/** One entry for each mobile number of a named contact, numbered in the order of the phone book. */
export function contactsOf(book: PhoneContact[]): SyncedContact[] {
  const entries = new Map<string, Pick<SyncedContact, 'DN' | 'MN'>>();
  for (const { name, numbers } of book) {
    const DN = startOf(name, LONGEST_NAME);
    for (const MN of numbers.map(GetTrimmedMobileNo)) {
      if (DN && checkMobileRegExpr(MN)) entries.set(`${MN} ${DN}`, { DN, MN });
    }
  }
  return [...entries.values()].map(({ DN, MN }, at) => ({ ID: at + 1, DN, MN, EID: '', DOB: '' }));
}

/** The last ten characters of a number, without spaces, brackets and hyphens. */
function GetTrimmedMobileNo(number: string): string {
  return number.replace(/[ ()-]/g, '').slice(-10);
}
