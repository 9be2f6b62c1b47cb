/*
 * Gives the sample user and the sample doctor a voucher and referrals in every status. The
 * referred are drawn from the registered townspeople, and as many are redeemed as the voucher
 * used.
 */
import { VOUCHER_TIERS } from '../../../src/api/rewards.ts';
import type { Seeder } from '../../seeding/seeder.ts';

const [{ referrals, rupees }] = VOUCHER_TIERS;

/** Each has redeemed the lowest tier once. */
const REFERRERS = [
  { account: 'user', voucher: 'KV-7A3C-19E4-B250', validated: 20, pending: 3 },
  { account: 'doctor', voucher: 'KV-52D8-C6F1-094B', validated: 12, pending: 2 },
] as const;

export function seed({ insert, daysAgo, townspeople, sampleAccount }: Seeder): void {
  const people = townspeople().filter(({ registered }) => registered);
  for (const { account, voucher, validated, pending } of REFERRERS) {
    const userId = sampleAccount(account).id;
    insert('vouchers', { userId, number: voucher, rupees, referralsUsed: referrals, issuedAt: daysAgo(90) });
    for (const [status, count] of Object.entries({ redeemed: referrals, validated, pending })) {
      // Splice takes people off the end, so nobody is referred twice, which the primary key would
      // reject. A count of 0 would take everybody.
      for (const { id } of people.splice(-count))
        insert('referrals', { referredId: id, referrerId: userId, status });
    }
  }
}
