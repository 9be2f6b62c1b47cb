/** Notification preferences: which notices a user wants. */
import { LoginTrkId, LogMobileNo, oneOf, optional, UserID, UserId } from './fields.ts';
import { method } from './method.ts';
import { type Kind, numberOr, type Row, table } from './replies.ts';

/** Each preference's name in the load's reply and in the save's request, in wire order. */
export const SAVE_FIELDS = {
  WFPC: 'WhenFrndPostClsfd',
  WFSC: 'WhenFrndShareClsfd',
  WSRP: 'WhenSomoneRplytoPost',
  WNPT: 'WhenNewPostToThrd',
  ENPP: 'ENPostOffrsandPrmtns',
  NBPP: 'NBPostOffrsandPrmtns',
  ENOS: 'ENPostOnlineSales',
  NBOS: 'NBPostOnlineSales',
  ENRES: 'ENPostRealEstSales',
  NBRES: 'NBPostRealEstSales',
  ENPR: 'ENPostPropertyRntls',
  NBPR: 'NBPostPropertyRntls',
  ENENQ: 'ENPostEnquiries',
  NBENQ: 'NBPostEnquiries',
  ENEV: 'ENPostEvents',
  NBEV: 'NBPostEvents',
  ENJL: 'ENPostJobLstngs',
  NBJL: 'NBPostJobLstngs',
  ENOTH: 'ENPostOthers',
  NBOTH: 'NBPostOthers',
  TBD: 'TBD',
} as const;

export type Preference = keyof typeof SAVE_FIELDS;
export type SaveField = (typeof SAVE_FIELDS)[Preference];
export const PREFERENCES = Object.keys(SAVE_FIELDS) as Preference[];

/**
 * The classified categories in the order of their ids. "EN" before a code names the preference for posts from the
 * extended network, "NB" the one for posts nearby.
 */
export const CATEGORY_CODES = ['PP', 'OS', 'RES', 'PR', 'ENQ', 'EV', 'JL', 'OTH'] as const;

/** "1" is on. A preference that a save leaves out keeps its stored value. */
const choice = optional(oneOf('0', '1'));

const stored: Kind<'0' | '1' | undefined, number> = {
  read: (value) => choice.read(String(numberOr(-1).read(value))),
};
const STORED = Object.fromEntries(PREFERENCES.map((name) => [name, stored])) as Record<
  Preference,
  typeof stored
>;
export type NotificationPreferences = Row<typeof STORED>;

export const GetSystemNotifications = method(
  'GetSystemNotifications',
  { LoginTrkId, UserID, LogMobileNo },
  { form: 'escaped' },
).returns({ preferences: table(STORED) });

const choices = Object.fromEntries(Object.values(SAVE_FIELDS).map((field) => [field, choice]));

export const ManageSystemNtfctns = method(
  'ManageSystemNtfctns',
  { LoginTrkId, UserId, ...(choices as Record<SaveField, typeof choice>), LogMobileNo },
  { form: 'escaped' },
).returns();
