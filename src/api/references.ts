/** The professionals whom the user's contacts recommend, by profession. */
import type { Listing } from './discovery.ts';
import { id, LoginTrkId, UserId } from './fields.ts';
import { method, type RowsReply } from './method.ts';

/** One contact within one profession. */
export interface ContactProCountRow {
  /** The contact's user id. */
  I: number;
  /** Name. */
  N: string;
  /** How many professionals of this profession the contact recommends. */
  C: number;
  /** Profession id. */
  T: number;
  /** Phone number. */
  CN?: string;
  /** Picture address. */
  IU?: string;
}

export interface ContactPreferredProRow {
  /** The professional's user id. */
  PUI: number;
  /** Name. */
  PUN: string;
  /** Profession id. */
  PT: number;
  /** Phone number, may be empty. */
  PCON: string;
  /** About text. */
  SD: string;
  /** Picture address. */
  IU?: string;
  /** Missing or 0 means listed only. */
  TT?: Listing | 0;
}

export const GetUserCntctsProCount = method(
  'GetUserCntctsProCount',
  { UserId, LoginTrkId },
  { form: 'escaped', slow: true },
).returnsTexts<RowsReply<ContactProCountRow>>();

export const GetUserCntsPrfrdPros = method(
  'GetUserCntsPrfrdPros',
  {
    LoginTrkId,
    UserId,
    /** The contact's user id. */
    UCUserId: id,
    ProfessionType: id,
  },
  { form: 'escaped', slow: true },
).returnsTexts<RowsReply<ContactPreferredProRow>>();
