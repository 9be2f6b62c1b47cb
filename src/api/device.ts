/** The phone book, keyword suggestions and full-size pictures. */
import { KEYWORD_ITEM } from './discovery.ts';
import {
  integer,
  LoginTrkId,
  LogMobileNo,
  list,
  oneOf,
  record,
  type Sent,
  text,
  UserID,
  UserId,
} from './fields.ts';
import { method } from './method.ts';
import { maybe, string, table } from './replies.ts';

/** One entry of the phone book: its number in the list, its name and its mobile number. */
const CONTACT = { ID: integer(), DN: text(50), MN: text(10), EID: oneOf(''), DOB: oneOf('') };
export type SyncedContact = Sent<typeof CONTACT>;

/** The whole phone book. It is sent escaped, as the request's second text. */
const phoneBookEntries = list(record(CONTACT), 50_000);

/** Replaces the user's phone book. The caller handles refusals itself, including an ended session. */
export const SyncContactsNew = method(
  'SyncContactsNew',
  { LoginTrkId, UserID, LogMobileNo },
  { contacts: phoneBookEntries, large: true, session: false },
).returns({ session: maybe(string) });

/** The keywords that contain the typed text. */
export const GetAllCatagoryProfTypes = method(
  'GetAllCatagoryProfTypes',
  {
    LoginTrkId,
    UserId,
    /** What was typed, trimmed. */
    Profession: text(100),
    ProfessionId: oneOf(0),
    LogMobileNo,
  },
  { form: 'escaped', slow: true },
).returns({ keywords: table(KEYWORD_ITEM, 'any status') });

/** The suffix in the file name of a picture's full-size copy. */
export const GetOriginalExtension = method(
  'GetOriginalExtension',
  { UserId, LoginTrkId, LogMobileNo },
  { overlay: false },
).returns({ suffix: string });
