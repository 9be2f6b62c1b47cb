/** The professionals whom the user's contacts recommend, by profession. */
import { Listing } from './discovery.ts';
import { id, LoginTrkId, UserId } from './fields.ts';
import { method } from './method.ts';
import { choice, number, type Row, string, table, whole } from './replies.ts';

/** One contact within one profession. */
const CONTACT_PRO_COUNT = {
  /** The contact's user id. */
  I: number,
  /** Name. */
  N: string,
  /** How many professionals of this profession the contact recommends. */
  C: whole,
  /** Profession id. */
  T: number,
  /** Phone number. */
  CN: string,
  /** Picture address. */
  IU: string,
};
export type ContactProCountRow = Row<typeof CONTACT_PRO_COUNT>;

const CONTACT_PREFERRED_PRO = {
  /** The professional's user id. */
  PUI: number,
  /** Name. */
  PUN: string,
  /** Profession id. */
  PT: number,
  /** Phone number, may be empty. */
  PCON: string,
  /** About text. */
  SD: string,
  /** Picture address. */
  IU: string,
  /** Whether the professional is registered. Without this, only listed. */
  TT: choice<Listing>(Listing.listedOnly, Listing.registered),
};
export type ContactPreferredProRow = Row<typeof CONTACT_PREFERRED_PRO>;

export const GetUserCntctsProCount = method(
  'GetUserCntctsProCount',
  { UserId, LoginTrkId },
  { form: 'escaped', slow: true },
).returns({ contacts: table(CONTACT_PRO_COUNT) });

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
).returns({ professionals: table(CONTACT_PREFERRED_PRO) });
