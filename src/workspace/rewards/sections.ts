/** The parts of the rewards screen that show the server's rows. */

import type { ReferralRow, RewardSummaryRow, VoucherRow } from '../../api/rewards.ts';
import { html, type Markup, tapFor } from '../../core/markup.ts';
import { m_arrRewardMsgs } from '../../core/messages/workspace.ts';
import { filled, GetMobileLink, trimmed } from '../../core/text.ts';
import { ConvertDDMMMYYYYFormat } from '../../device/dates/texts.ts';

const tap = tapFor<{ CopyVoucher(number: string): unknown }>();

export function referralCounts({ CUC, RUC, B }: RewardSummaryRow): Markup {
  return html`${line('Total Referrals', CUC)}${line('Redeemed Referrals', RUC)}${line('Balance Referrals', B, 'sum')}`;
}

export function voucherCard({ D, V, A, ED, UC }: VoucherRow): Markup {
  const number = trimmed(V);
  const copy = html`<button class="icon-button" aria-label="Copy voucher number" ${tap('CopyVoucher', number)}><i class="icon" data-icon="copy"></i></button>`;
  return html`<li class="card"><dl>
    ${line('Date', ConvertDDMMMYYYYFormat(D))}
    ${line('Voucher Number', html`${number}${number && copy}`)}
    ${line('Amount', trimmed(A) && `INR ${trimmed(A)}`)}
    ${line('Expiry Date', ConvertDDMMMYYYYFormat(ED))}
    ${line('Referrals Used', UC)}
  </dl></li>`;
}

function line(label: string, value: string | number | Markup, style = ''): Markup {
  return html`<div class="${style}"><dt>${label} : </dt><dd>${value}</dd></div>`;
}

export function referralLists(validated: ReferralRow[], pending: ReferralRow[]): Markup {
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
  if (referrals.length === 0) return html``;
  const rows = referrals.map(
    ({ N, M }) => html`<tr><td>${trimmed(N)}</td><td>${trimmed(M) && GetMobileLink(trimmed(M))}</td></tr>`,
  );
  return html`<div class="rows"><table>
    <thead><tr><th>Name</th><th>Mobile Number</th></tr></thead><tbody>${rows}</tbody>
  </table></div>`;
}
