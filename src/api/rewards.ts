/** Referrals, and the vouchers that they earn. */
import { flag, integer, LoginTrkId, LogMobileNo, oneOf, orText, UserId } from './fields.ts';
import { type Json, method } from './method.ts';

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

export interface RewardSummaryRow {
  /** All validated referrals. */
  CUC: number;
  /** Those redeemed. */
  RUC: number;
  /** The balance. */
  B: number;
}

export interface VoucherRow {
  /** The date of issue, dd/MM/yyyy. */
  D: string;
  /** The voucher's number. */
  V: string;
  /** The amount in rupees. */
  A: number;
  /** The date of expiry. */
  ED: string;
  /** The referrals used for it. */
  UC: number;
}

export interface ReferralRow {
  /** The name. */
  N: string;
  /** The mobile number. */
  M: string;
}

const ALL_TIME = { UserId, LoginTrkId, FromDate: oneOf(''), ToDate: oneOf(''), LogMobileNo };

export const GetSummaryOfRewards = method('GetSummaryOfRewards', ALL_TIME, { session: false }).returnsTexts<
  readonly [
    status: string,
    summary?: Json<{ Table: RewardSummaryRow[]; Table1: VoucherRow[] }>,
    mayRedeem?: string,
  ]
>();

/** `Table` holds the validated referrals, `Table1` the pending ones. */
export const GetMyReferredUsersCount = method('GetMyReferredUsersCount', ALL_TIME, {
  session: false,
}).returnsTexts<
  readonly [status: string, referrals?: Json<{ Table: ReferralRow[]; Table1: ReferralRow[] }>]
>();

/** Redeemed when the reply is "1", "0". */
export const ManageRedeemVoucherForUser = method(
  'ManageRedeemVoucherForUser',
  {
    LoginTrkId,
    UserId,
    TenUsers: flag,
    TwentyUsers: flag,
    FiftyUsers: flag,
    /** The balance that the user saw. */
    ExstngBalUsrCnt: orText(integer()),
    LogMobileNo,
  },
  { form: 'escaped' },
).returnsTexts<readonly [status: string, error?: string]>();
