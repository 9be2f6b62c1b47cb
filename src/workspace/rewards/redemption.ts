/** The dialog "Redemption Options", which trades validated referrals for vouchers. */
import {
  ManageRedeemVoucherForUser as redeemMethod,
  referralsFor,
  type TierFlags,
  VOUCHER_TIERS,
} from '../../api/rewards.ts';
import { Answer, CloseModalPopUp, KoviraConfirm, OpenModalPopUp, ZNAlert } from '../../core/dialogs.ts';
import { m_arrRewardMsgs } from '../../core/messages/workspace.ts';
import { save } from '../../core/server.ts';
import type { View } from '../../shell/view.ts';

const DIALOG = 'divRedeemOptions';

/** What becomes of a choice that costs so many referrals. */
export function judgeChoice(cost: number, balance: number): 'none' | 'too high' | 'could be higher' | 'fine' {
  // The order matters: nothing ticked comes first, then a cost above the balance. With tiers of
  // 10, 20 and 50 and a balance of 25, a cost of 30 is 'too high', 10 'could be higher' because 20
  // is affordable, and 20 is 'fine'.
  if (cost === 0) return 'none';
  if (cost > balance) return 'too high';
  // Compares with single tiers only, not with sums of several.
  return VOUCHER_TIERS.some(({ referrals }) => cost < referrals && referrals <= balance)
    ? 'could be higher'
    : 'fine';
}

/** Returns the dialog's taps. */
export function redemptionDialog(
  view: View,
  balanceOf: () => number | undefined,
  redeemed: () => Promise<void>,
) {
  const form = view.find<HTMLFormElement>(`#${DIALOG} form`);
  // A form's data holds a checkbox only while it is ticked, so its presence gives the 1 or 0. The
  // data is read afresh on each call.
  const ticked = (field: keyof TierFlags) => (new FormData(form).has(field) ? 1 : 0);

  function OpenRedeemOptionsPopup(): void {
    const balance = balanceOf();
    // The balance is unknown until the summary has loaded. That differs from a balance of 0, which
    // gets the message below.
    if (balance === undefined) return;
    // Relies on the first tier being the cheapest.
    if (balance < VOUCHER_TIERS[0].referrals) {
      ZNAlert(m_arrRewardMsgs.lessthan10UsersMsg);
      return;
    }
    // Only this way of opening clears the ticks. The other two reopen the dialog after a question
    // or a failure and keep them.
    form.reset();
    OpenModalPopUp(DIALOG);
  }

  async function ManageRedeemVoucherForUser(): Promise<unknown> {
    // An unknown balance counts as 0, so whatever is ticked is then refused as too high.
    const balance = balanceOf() ?? 0;
    const tiers: TierFlags = {
      TenUsers: ticked('TenUsers'),
      TwentyUsers: ticked('TwentyUsers'),
      FiftyUsers: ticked('FiftyUsers'),
    };
    const verdict = judgeChoice(referralsFor(tiers), balance);
    if (verdict === 'none') return ZNAlert(m_arrRewardMsgs.NoChkBoxSlctd);
    if (verdict === 'too high') {
      return KoviraConfirm({ message: m_arrRewardMsgs.ExceedReferralCount, title: '', proceed: 'OK' });
    }
    // Only 'could be higher' needs the extra question; a 'fine' choice is redeemed at once.
    if (verdict === 'fine' || (await keepsLowerOption())) await redeem(tiers, balance);
  }

  /** "Cancel" brings the dialog back with its ticks. */
  async function keepsLowerOption(): Promise<boolean> {
    CloseModalPopUp(DIALOG);
    const message = m_arrRewardMsgs.AnotherRedeemOption;
    const answer = await KoviraConfirm({ message, title: 'Confirm', proceed: 'Ok', cancel: 'Cancel' });
    if (answer === Answer.Cancel) OpenModalPopUp(DIALOG);
    // Anything but the proceed button leaves the referrals untouched.
    return answer === Answer.Proceed;
  }

  // The balance sent is the one the choice was judged by. It is not read again after the question.
  async function redeem(tiers: TierFlags, ExstngBalUsrCnt: number): Promise<void> {
    const reply = await save(
      redeemMethod,
      { ...tiers, ExstngBalUsrCnt },
      { failText: m_arrRewardMsgs.FailedRedeemed },
    );
    // The dialog may already be closed by the question about a higher option. A failure therefore
    // opens it again for another try, while a success closes it and loads the new balance.
    if (reply) {
      ZNAlert(m_arrRewardMsgs.SuccessRedeemed);
      CloseModalPopUp(DIALOG);
      await redeemed();
    } else OpenModalPopUp(DIALOG);
  }

  return { OpenRedeemOptionsPopup, ManageRedeemVoucherForUser };
}
