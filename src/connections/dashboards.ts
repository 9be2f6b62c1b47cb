/** The two dashboards: the Professional Corner for professionals, and Profile for other users. */
import '../screens/MProLanding.css';
import { loadUserOnce } from '../account/user/record.ts';
import { GetRecommendersCount } from '../api/connections.ts';
import { ManageLoadingProgress } from '../core/busy.ts';
import { m_strmsgAjaxTimeOut } from '../core/dialogs.ts';
import { callServer } from '../core/server.ts';
import { ValidateLoginTrkId } from '../core/session.ts';
import markup from '../screens/MProLanding.htm?raw';
import { showFooter } from '../shell/footer.ts';
import { leaveHub, openFromHere } from '../shell/navigation.ts';
import { callgetstrFCMTokenNo } from '../shell/pushToken.ts';
import { showpage } from '../shell/screens.ts';
import { shell } from '../shell/state.ts';
import type { Screen, View } from '../shell/view.ts';
import { ManageScreenNavigations } from '../shell/visits.ts';
import { connections } from './state.ts';

/**
 * Both dashboards use the same markup. The second argument names the group whose parts are taken
 * out, not the group that is shown: the Professional Corner removes what is marked for "users".
 */
export const professionalCorner: Screen = { markup, open: (view) => open(view, 'users') };
export const ownProfile: Screen = { markup, open: (view) => open(view, 'professionals') };

function open(view: View, others: 'professionals' | 'users') {
  for (const part of view.root.querySelectorAll(`[data-for=${others}]`)) part.remove();
  shell.m_nMinimizetheApp = 0;
  showFooter(view);
  // Links the start to the tap. The start stores the running request here, and
  // `MsgUrRecmdrsScreen` waits for it, so an early tap doesn't act on an old count.
  let counting: Promise<void>;

  async function AssignConCallBackForLanding(): Promise<void> {
    // Without a valid login nothing is requested, and `counting` stays unset.
    if (!ValidateLoginTrkId()) return;
    ManageScreenNavigations(view.page);
    // Started without waiting, so the count and the user's record load side by side, and the tap
    // can already wait for the count.
    counting = GetRecmdUsersCount(view.signal);
    callgetstrFCMTokenNo();
    await Promise.all([counting, loadUserOnce({ signal: view.signal })]);
  }

  /** Without recommenders there is nobody to message, so it opens the screen that asks for recommendations. */
  async function MsgUrRecmdrsScreen(): Promise<void> {
    await ManageLoadingProgress(() => counting, view.signal);
    // Has to be read after the wait, as this copies the number; taken earlier, it would miss the
    // new count.
    const { recommenders } = connections;
    if (recommenders > 0) await openFromHere('MMsgUrFollowers.htm', { recommenders });
    else await showpage('MRecmdUsers.htm');
  }

  return { start: AssignConCallBackForLanding, taps: { MsgUrRecmdrsScreen }, back: leaveHub };
}

/** Without a count in the reply, the last one holds. */
async function GetRecmdUsersCount(signal: AbortSignal): Promise<void> {
  const reply = await callServer(GetRecommendersCount, {}, { signal, failText: m_strmsgAjaxTimeOut });
  // Only a missing count keeps the old one. A count of 0 is taken over, and the tap then leads to
  // the screen for recommendations.
  connections.recommenders = reply?.counts[0]?.IC ?? connections.recommenders;
}
