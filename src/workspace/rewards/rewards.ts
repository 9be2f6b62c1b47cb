/** "Referral Program": the summary with its vouchers, the referred people, and the terms. */
import '../../screens/MRewards.css';
import {
  GetMyReferredUsersCount,
  REWARDS_TERMS_PAGE,
  GetSummaryOfRewards as summaryMethod,
} from '../../api/rewards.ts';
import { m_strmsgAjaxError, ZNAlert } from '../../core/dialogs.ts';
import { show } from '../../core/markup.ts';
import { callServer } from '../../core/server.ts';
import { callPrefix } from '../../core/serverAddress.ts';
import { fetchServerPage } from '../../core/serverPage.ts';
import { cmn_CopyText } from '../../device/clipboard.ts';
import markup from '../../screens/MRewards.htm?raw';
import { goBack } from '../../shell/navigation.ts';
import { Panes } from '../../shell/panes.ts';
import { ServerContent } from '../../shell/serverContent.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { redemptionDialog } from './redemption.ts';
import { referralLists, rewardSummary } from './sections.ts';

const ALL_TIME = { FromDate: '', ToDate: '' } as const;

export const rewards: Screen = { markup, open };

function open(view: View): Behaviour {
  const panes = new Panes(view, ['summary', 'details', 'terms']);
  const redeemBar = view.find('#divRedeemNow');
  // The tab to which back returns from the terms.
  let tabUnderTerms = panes.current;

  // Its data also feeds the redemption dialog, which takes the balance from the first row of
  // `Table`.
  const summary = new ServerContent(view.find('#divRewardCounts'), panes, {
    load: (signal) => callServer(summaryMethod, ALL_TIME, { signal }),
    draw: ({ summary: { Table, Table1 } }) => rewardSummary(Table[0], Table1),
    shown({ mayRedeem }) {
      // The bar is only ever revealed here. `GetMyRewardsData` hides it, and loading the summary
      // again brings it back if redeeming is allowed.
      if (mayRedeem === 1) redeemBar.hidden = false;
    },
  });
  const referrals = new ServerContent(view.find('#divReferrals'), panes, {
    load: async (signal) => (await callServer(GetMyReferredUsersCount, ALL_TIME, { signal }))?.referrals,
    draw: ({ Table, Table1 }) => referralLists(Table, Table1),
  });

  function GetSummaryOfRewards(): Promise<void> {
    panes.show('summary');
    return summary.reload();
  }

  function GetMyRewardsData(): Promise<void> {
    panes.show('details');
    // The bar lies outside the panes' own switching, so it has to be hidden by hand on this tab.
    redeemBar.hidden = true;
    return referrals.reload();
  }

  async function RewardsTermsandConditions(): Promise<void> {
    // Taken before the wait, so that the check after it concerns the signal under which the
    // request was made.
    const { signal } = panes;
    // The catch turns every failure into undefined, an abort included. The next line has to come
    // before the alert, or a user who has left would still be told of an error.
    const terms = await fetchServerPage(callPrefix() + REWARDS_TERMS_PAGE, signal).catch(() => undefined);
    signal.throwIfAborted();
    if (!terms) return ZNAlert(m_strmsgAjaxError);
    const panel = view.find('.clsRwdTrmsCndtns');
    show(panel, terms);
    // Must be noted before the terms are shown, since `current` changes with that and back would
    // lead to the terms themselves.
    tabUnderTerms = panes.current;
    panes.show('terms');
    panel.focus({ preventScroll: true });
  }

  // The dialog gets the balance as a function, so it sees the latest summary at each tap and
  // undefined while there is none. After a redemption it calls `GetSummaryOfRewards`, which shows
  // the summary tab and loads it again.
  return {
    start: GetSummaryOfRewards,
    taps: {
      GetSummaryOfRewards,
      GetMyRewardsData,
      RewardsTermsandConditions,
      CopyVoucher: (number: string) => cmn_CopyText(number, 'Voucher'),
      ...redemptionDialog(view, () => summary.data?.summary.Table[0]?.B, GetSummaryOfRewards),
    },
    // From the terms, back only returns to the tab beneath them; from either tab it leaves the
    // screen.
    back: () => (panes.current === 'terms' ? panes.returnTo(tabUnderTerms) : goBack()),
  };
}
