/** The phone book, keyword suggestions and full-size pictures. */
import type { KeywordItem } from './discovery.ts';
import { type DataSet, type Json, method } from './method.ts';

/** One entry of the phone book; the list goes escaped as the request's second text. */
export interface SyncedContact {
  ID: number;
  /** Name, at most 50 characters. */
  DN: string;
  /** Ten digits. */
  MN: string;
  EID: '';
  DOB: '';
}

/** Replaces the user's phone book. Its caller looks at a refusal itself, an ended session included. */
export const SyncContactsNew = method<object, readonly [status: string, session?: string]>(
  'SyncContactsNew',
  ['LoginTrkId', 'UserID', 'LogMobileNo'],
  { session: false },
);

export interface KeywordSuggestionRequest {
  /** What was typed, trimmed. */
  Profession: string;
  ProfessionId: 0;
}

/** The keywords that contain the typed text. */
export const GetAllCatagoryProfTypes = method<
  KeywordSuggestionRequest,
  readonly [status: string, keywords?: Json<DataSet<KeywordItem>>]
>('GetAllCatagoryProfTypes', ['LoginTrkId', 'UserId', 'Profession', 'ProfessionId', 'LogMobileNo'], {
  form: 'escaped',
  slow: true,
});

/** What stands between the name and the extension of a picture's full-size copy. */
export const GetOriginalExtension = method<object, readonly [status: string, suffix?: string]>(
  'GetOriginalExtension',
  ['UserId', 'LoginTrkId', 'LogMobileNo'],
  { overlay: false },
);
