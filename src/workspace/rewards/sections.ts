/** The parts of the rewards screen that show the server's rows. */

import type { ReferralRow, TotalsRow, VoucherRow } from '../../api/rewards.ts';
import { html, type Markup, tapFor } from '../../core/markup.ts';
import { m_arrRewardMsgs } from '../../core/messages/workspace.ts';
import { filled, GetMobileLink } from '../../core/text.ts';
import { ConvertDDMMMYYYYFormat } from '../../device/dates/texts.ts';

/**
 * The taps these parts rely on. The names must match those that `open` in rewards.ts returns.
 */
interface Taps {
  CopyVoucher(number: string): unknown;
  RewardsTermsandConditions(): unknown;
}
const tap = tapFor<Taps>();

/** Without totals there are only the vouchers. */
export function rewardSummary(totals: TotalsRow | undefined, vouchers: VoucherRow[]): Markup {
  return html`${totals && counts(totals)}<ul id="divVouchers" class="cards">${vouchers.map(voucherCard)}</ul>`;
}

/**
 * `B` is the same figure that the redemption dialog uses as the balance, so what the user reads
 * here is what a choice is judged by.
 */
function counts({ CUC, RUC, B }: TotalsRow): Markup {
  return html`<dl class="card totals">
      ${line('Total Referrals', CUC)}${line('Redeemed Referrals', RUC)}${line('Balance Referrals', B, 'sum')}
    </dl>
    <p class="soft">
      The Voucher code will be sent via SMS. Please do not call Kovira Support number seeking the Voucher code
      details. Redemption hours: 10 am - 7 pm, Monday - Friday.
    </p>
    <button class="link" ${tap('RewardsTermsandConditions')}>Terms &amp; Conditions</button>`;
}

function voucherCard({ D, V, A, ED, UC }: VoucherRow): Markup {
  // Built for each voucher but placed only if there is a number to copy; without one the line
  // stays blank.
  const copy = html`<button class="icon-button" aria-label="Copy voucher number" ${tap('CopyVoucher', V)}><i class="icon" data-icon="copy"></i></button>`;
  return html`<li class="card"><dl>
    ${line('Date', ConvertDDMMMYYYYFormat(D))}
    ${line('Voucher Number', html`${V}${V && copy}`)}
    ${line('Amount', `INR ${A}`)}
    ${line('Expiry Date', ConvertDDMMMYYYYFormat(ED))}
    ${line('Referrals Used', UC)}
  </dl></li>`;
}

/**
 * Takes plain values as well as finished markup, which the voucher number needs for its copy
 * button. `style` becomes the class of the line, as 'sum' does for the balance.
 */
function line(label: string, value: string | number | Markup, style = ''): Markup {
  return html`<div class="${style}"><dt>${label} : </dt><dd>${value}</dd></div>`;
}

/**
 * Each list has a heading with its count, which is shown even when the table is left out for want
 * of rows.
 */
export function referralLists(validated: ReferralRow[], pending: ReferralRow[]): Markup {
  // One message holds both texts: the part before the line break, with the count filled in,
  // becomes the heading, and the part after it the note. A message without a break would leave the
  // note undefined, and a third line would be dropped.
  const [pendingCount, pendingNote] = filled(m_arrRewardMsgs.NoInCmplteRewardsCnt, {
    Count: pending.length,
  }).split('\n');
  return html`<h2>${m_arrRewardMsgs.NoCmplteRewardsCnt}${validated.length}</h2>
    ${referralTable(validated)}
    <hr>
    <h2>${pendingCount}</h2>
    <p class="soft">${pendingNote}</p>
    ${referralTable(pending)}`;
}

function referralTable(referrals: ReferralRow[]): Markup {
  // Without this an empty list would still show the table's column heads.
  if (referrals.length === 0) return html``;
  // A person without a mobile number gets an empty cell, and no link is built.
  const rows = referrals.map(
    ({ N, M }) => html`<tr><td class="person">${N}</td><td>${M && GetMobileLink(M)}</td></tr>`,
  );
  return html`<div class="rows"><table>
    <thead><tr><th>Name</th><th>Mobile Number</th></tr></thead><tbody>${rows}</tbody>
  </table></div>`;
}
