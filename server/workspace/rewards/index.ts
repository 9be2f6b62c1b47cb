/** Referrals, and the vouchers that they earn. */
import { account } from '../../account/index.ts';
import type { Subsystem } from '../../subsystem.ts';
import { methods } from './methods.ts';
import { seed } from './seed.ts';
import { registerTerms } from './terms.ts';

/**
 * A referral moves from pending to validated to redeemed, and goes when either of its two users
 * does. The index by referrer and status serves the count of the balance and the choice of
 * referrals to redeem.
 */
const tables = `
CREATE TABLE vouchers (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  number TEXT NOT NULL,
  rupees INTEGER NOT NULL,
  referralsUsed INTEGER NOT NULL,
  issuedAt INTEGER NOT NULL
) STRICT;
CREATE INDEX vouchersByUser ON vouchers (userId);

-- A user can have been referred by one person only.
CREATE TABLE referrals (
  referredId INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE,
  referrerId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  status TEXT NOT NULL DEFAULT 'pending' CHECK (status IN ('pending', 'validated', 'redeemed'))
) STRICT;
CREATE INDEX referralsByReferrer ON referrals (referrerId, status);
`;

/**
 * The terms are a plain page, so they come through a route and not through a method.
 */
export const rewards: Subsystem = { tables, seed, seedAfter: [account], methods, routes: registerTerms };
