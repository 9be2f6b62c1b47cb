/** The terms of the referral programme: a fragment that the app shows inside its rewards screen. */
import type { FastifyInstance } from 'fastify';
import { REWARDS_TERMS_PAGE, VOUCHER_TIERS } from '../../../src/api/rewards.ts';

/**
 * The tiers come from the list that redeeming uses, so the page can't name other prices. The year
 * of validity has to agree with the expiry date that vouchersOf works out.
 */
const TERMS = [
  'A referral is a person who gave your mobile number as their referral number when they joined Kovira. Each person counts once.',
  'A referral is validated when Kovira finds your number in that person’s contacts. Until then it is pending.',
  `Validated referrals can be redeemed for gift vouchers: ${VOUCHER_TIERS.map(({ referrals, rupees }) => `${referrals} for Rs. ${rupees}`).join(', ')}.`,
  'Each referral can be redeemed once. A redemption can’t be undone.',
  'The voucher number is sent by SMS and shown in your summary. It is valid for one year and can’t be exchanged for cash.',
  'Deleting your account ends your referrals and removes your vouchers from Kovira.',
];

/**
 * Built once, when the module loads. The terms go in unescaped, so a new one has to be valid HTML.
 */
const page = `<h2>Terms &amp; Conditions</h2><ol>${TERMS.map((term) => `<li>${term}</li>`).join('')}</ol>`;

/**
 * The charset is needed for the curly apostrophes in the terms.
 */
export function registerTerms(app: FastifyInstance): void {
  app.get(`/Kovira${REWARDS_TERMS_PAGE}`, (_request, reply) =>
    reply.type('text/html; charset=utf-8').send(page),
  );
}
