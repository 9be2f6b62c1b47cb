/*
 * Shows users their referrals and vouchers, and trades the one for the other. The two reading
 * calls first validate the pending referrals that have come true, so their figures are current;
 * redeeming relies on what is validated by then. It marks as many referrals as the chosen vouchers
 * cost, and then issues each voucher, which stores its number and sends it by SMS.
 */
import { randomBytes } from 'node:crypto';
import {
  GetMyReferredUsersCount,
  GetSummaryOfRewards,
  ManageRedeemVoucherForUser,
  type ReferralRow,
  referralsFor,
  VOUCHER_TIERS,
  type VoucherRow,
} from '../../../src/api/rewards.ts';
import { insert } from '../../database.ts';
import { dateTime } from '../../dates.ts';
import { type Call, type Handler, handle, refused } from '../../method.ts';

/**
 * Applies to each list by itself, so a reply may hold this many referrals of either sort.
 */
const MOST_ROWS = 5000;

export const methods: Handler[] = [
  handle(GetSummaryOfRewards, (_request, call) => {
    // Has to come before the count, which would otherwise miss the referrals that have just come
    // true.
    validateReferrals(call);
    const B = balanceOf(call);
    // From the vouchers, since a redeemed referral goes when that user deletes their account.
    const redeemed = call.db.prepare('SELECT total(referralsUsed) FROM vouchers WHERE userId = ?');
    // Unlike sum, total gives 0 and not null for a user without vouchers.
    const RUC = redeemed.pluck().get(call.userId) as number;
    // With 12 validated referrals and vouchers that used 5, B is 12, RUC is 5 and CUC is 17.
    return {
      summary: { Table: [{ CUC: B + RUC, RUC, B }], Table1: vouchersOf(call) },
      mayRedeem: B > 0 ? 1 : 0,
    };
  }),

  handle(GetMyReferredUsersCount, (_request, call) => {
    validateReferrals(call);
    // The comparison yields 0 or 1, so the second parameter picks the list: 0 for validated and
    // redeemed referrals, 1 for pending ones.
    const referred = call.db.prepare<[number, number], ReferralRow>(
      `SELECT name AS N, mobile AS M FROM referrals JOIN users ON id = referredId
       WHERE referrerId = ? AND (status = 'pending') = ? ORDER BY name COLLATE NOCASE LIMIT ${MOST_ROWS}`,
    );
    return { referrals: { Table: referred.all(call.userId, 0), Table1: referred.all(call.userId, 1) } };
  }),

  handle(ManageRedeemVoucherForUser, (request, call) => {
    const cost = referralsFor(request);
    // Checked before anything is written, because the update below would take fewer rows without
    // complaint.
    if (cost === 0 || cost > balanceOf(call)) return refused();
    // The limit sits in a subquery, as SQLite accepts one on UPDATE itself only when built for it.
    // Which of the validated referrals are spent is left open.
    call.db
      .prepare(
        `UPDATE referrals SET status = 'redeemed' WHERE referredId IN
           (SELECT referredId FROM referrals WHERE referrerId = ? AND status = 'validated' LIMIT ?)`,
      )
      .run(call.userId, cost);
    // Each tier whose field is set gives one voucher.
    for (const tier of VOUCHER_TIERS) if (request[tier.field]) issueVoucher(tier, call);
    return { error: '0' };
  }),
];

/** A referral is validated, for good, once the referred user's phone book holds the referrer's number. */
function validateReferrals({ db, userId }: Call): void {
  // The friends row belongs to the referred user and points at the caller, not the other way
  // round.
  db.prepare(
    `UPDATE referrals SET status = 'validated' WHERE referrerId = @userId AND status = 'pending'
     AND EXISTS (SELECT 1 FROM friends WHERE friends.userId = referredId AND friendId = @userId)`,
  ).run({ userId });
}

function balanceOf({ db, userId }: Call): number {
  const validated = db.prepare(
    `SELECT count(*) FROM referrals WHERE referrerId = ? AND status = 'validated'`,
  );
  return validated.pluck().get(userId) as number;
}

function vouchersOf({ db, userId }: Call): VoucherRow[] {
  const day = (time: number) => dateTime(time).slice(0, 10);
  // A voucher of 29 February expires on 1 March, since setFullYear rolls over a day that the year
  // lacks.
  const aYearAfter = (time: number) => new Date(time).setFullYear(new Date(time).getFullYear() + 1);
  return db
    .prepare<[number], Pick<VoucherRow, 'V' | 'A' | 'UC'> & { issuedAt: number }>(
      `SELECT number AS V, rupees AS A, referralsUsed AS UC, issuedAt FROM vouchers
       WHERE userId = ? ORDER BY id DESC LIMIT ${MOST_ROWS}`,
    )
    .all(userId)
    .map(({ issuedAt, ...voucher }) => ({ D: day(issuedAt), ED: day(aYearAfter(issuedAt)), ...voucher }));
}

function issueVoucher({ rupees, referrals }: (typeof VOUCHER_TIERS)[number], call: Call): void {
  const { db, userId, now } = call;
  // Six random bytes make twelve hex digits, and each group of four gets a hyphen in front:
  // 7a3c19e4b250 becomes KV-7A3C-19E4-B250.
  const number = `KV${randomBytes(6).toString('hex').toUpperCase().replace(/.{4}/g, '-$&')}`;
  insert(db, 'vouchers', { userId, number, rupees, referralsUsed: referrals, issuedAt: now.getTime() });
  const mobile = db.prepare('SELECT mobile FROM users WHERE id = ?').pluck().get(userId) as string;
  call.sendText(mobile, `Thank you for your referrals. Your Kovira voucher of Rs. ${rupees} is ${number}.`);
}
