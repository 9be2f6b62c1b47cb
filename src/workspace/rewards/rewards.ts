/** "Referral Program": the summary with its vouchers, the referred people, and the terms. */
import '../../screens/MRewards.css';
import {
  GetMyReferredUsersCount,
  REWARDS_TERMS_PAGE,
  GetSummaryOfRewards as summaryMethod,
} from '../../api/rewards.ts';
import { m_strmsgAjaxError, ZNAlert } from '../../core/dialogs.ts';
import { html, show } from '../../core/markup.ts';
import { callServer, recordsIn } from '../../core/server.ts';
import { callPrefix } from '../../core/serverAddress.ts';
import { fetchServerPage } from '../../core/serverPage.ts';
import { parseJson } from '../../core/store.ts';
import { numberOf } from '../../core/values.ts';
import { cmn_CopyText } from '../../device/clipboard.ts';
import markup from '../../screens/MRewards.htm?raw';
import { goBack } from '../../shell/navigation.ts';
import { Panes } from '../../shell/panes.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { redemptionDialog } from './redemption.ts';
import { referralCounts, referralLists, voucherCard } from './sections.ts';

const ALL_TIME = { FromDate: '', ToDate: '' } as const;

export const rewards: Screen = { markup, open };

function open(view: View): Behaviour {
  const panes = new Panes(view, ['summary', 'details', 'terms']);
  const redeemBar = view.find('#divRedeemNow');
  const counts = view.find('#divRewardCounts');
  let tabUnderTerms = panes.current;
  /** Undefined until a summary has given it. */
  let balance: number | undefined;

  async function GetSummaryOfRewards(): Promise<void> {
    panes.show('summary');
    const { signal } = panes;
    const reply = await callServer(summaryMethod, ALL_TIME, { signal });
    if (signal.aborted) return;
    const summary = parseJson(reply?.[1]);
    const problem = view.find('#lblSummaryProblem');
    problem.textContent = m_strmsgAjaxError;
    problem.hidden = summary !== undefined;
    if (!summary) return;
    const [totals] = recordsIn(summary.Table);
    balance = totals && numberOf(totals.B);
    counts.hidden = !totals;
    if (totals) show(view.find('#divRewardCounts dl'), referralCounts(totals));
    show(view.find('#divVouchers'), html`${recordsIn(summary.Table1).map(voucherCard)}`);
    if (reply?.[2] === '1') redeemBar.hidden = false;
  }

  async function GetMyRewardsData(): Promise<void> {
    panes.show('details');
    redeemBar.hidden = true;
    const { signal } = panes;
    const reply = await callServer(GetMyReferredUsersCount, ALL_TIME, { signal });
    if (signal.aborted) return;
    const referrals = parseJson(reply?.[1]);
    const isReadable = referrals || (reply && ['', 'null'].includes(reply[1] ?? ''));
    show(
      view.find('#divReferrals'),
      isReadable
        ? referralLists(recordsIn(referrals?.Table), recordsIn(referrals?.Table1))
        : html`<p class="empty">${m_strmsgAjaxError}</p>`,
    );
  }

  async function RewardsTermsandConditions(): Promise<void> {
    const { signal } = panes;
    const terms = await fetchServerPage(callPrefix() + REWARDS_TERMS_PAGE, signal).catch(() => undefined);
    if (signal.aborted) return;
    if (!terms) return ZNAlert(m_strmsgAjaxError);
    const panel = view.find('.clsRwdTrmsCndtns');
    show(panel, terms);
    tabUnderTerms = panes.current;
    panes.show('terms');
    panel.focus({ preventScroll: true });
  }

  return {
    start: GetSummaryOfRewards,
    taps: {
      GetSummaryOfRewards,
      GetMyRewardsData,
      RewardsTermsandConditions,
      CopyVoucher: (number: string) => cmn_CopyText(number, 'Voucher'),
      ...redemptionDialog(view, () => balance, GetSummaryOfRewards),
    },
    back: () => (panes.current === 'terms' ? panes.returnTo(tabUnderTerms) : goBack()),
  };
}
