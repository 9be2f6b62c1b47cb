/** Referrals, and the vouchers that they earn. */
import { flag, integer, LoginTrkId, LogMobileNo, oneOf, UserId } from './fields.ts';
import { method } from './method.ts';
import { fact, number, type Row, rows, string, tables } from './replies.ts';

/** Under the server's address: a fragment with the programme's terms. */
export const REWARDS_TERMS_PAGE = '/KoviraSrvrFrms/MRewardsTerms.htm';

/** What can be redeemed, each with its field in the request. */
export const VOUCHER_TIERS = [
  { field: 'TenUsers', referrals: 10, rupees: 150 },
  { field: 'TwentyUsers', referrals: 20, rupees: 350 },
  { field: 'FiftyUsers', referrals: 50, rupees: 1000 },
] as const;

export type TierFlags = Record<(typeof VOUCHER_TIERS)[number]['field'], 0 | 1>;

/** How many referrals the ticked tiers cost together. */
export function referralsFor(flags: TierFlags): number {
  return VOUCHER_TIERS.reduce((sum, { field, referrals }) => sum + flags[field] * referrals, 0);
}

/** Counts of validated referrals. */
const TOTALS = {
  /** All. */
  CUC: number,
  /** Those redeemed. */
  RUC: number,
  /** The balance. */
  B: number,
};
export type TotalsRow = Row<typeof TOTALS>;

const VOUCHER = {
  /** The date of issue, dd/MM/yyyy. */
  D: string,
  /** The voucher's number. */
  V: string,
  /** The amount in rupees. */
  A: number,
  /** The date of expiry. */
  ED: string,
  /** The referrals used for it. */
  UC: number,
};
export type VoucherRow = Row<typeof VOUCHER>;

const REFERRAL = {
  /** The name. */
  N: string,
  /** The mobile number. */
  M: string,
};
export type ReferralRow = Row<typeof REFERRAL>;

const ALL_TIME = { UserId, LoginTrkId, FromDate: oneOf(''), ToDate: oneOf(''), LogMobileNo };

export const GetSummaryOfRewards = method('GetSummaryOfRewards', ALL_TIME, { session: false }).returns({
  summary: fact(tables({ Table: rows(TOTALS), Table1: rows(VOUCHER) }, 'any status')),
  /** 1 if the user may redeem any. */
  mayRedeem: number,
});

/** `Table` holds the validated referrals, `Table1` the pending ones. */
export const GetMyReferredUsersCount = method('GetMyReferredUsersCount', ALL_TIME, {
  session: false,
}).returns({ referrals: tables({ Table: rows(REFERRAL), Table1: rows(REFERRAL) }, 'status unread') });

export const ManageRedeemVoucherForUser = method(
  'ManageRedeemVoucherForUser',
  {
    LoginTrkId,
    UserId,
    TenUsers: flag,
    TwentyUsers: flag,
    FiftyUsers: flag,
    /** The balance that the user saw. */
    ExstngBalUsrCnt: integer(),
    LogMobileNo,
  },
  { form: 'escaped' },
).returns({ error: string });
