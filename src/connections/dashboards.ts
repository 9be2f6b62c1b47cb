/** The two dashboards: the Professional Corner for professionals, and Profile for other users. */
import '../screens/MProLanding.css';
import { loadUserOnce } from '../account/user/record.ts';
import { GetRecommendersCount } from '../api/connections.ts';
import { ManageLoadingProgress } from '../core/busy.ts';
import { m_strmsgAjaxTimeOut } from '../core/dialogs.ts';
import { type CallOptions, callServer } from '../core/server.ts';
import { ValidateLoginTrkId } from '../core/session.ts';
import markup from '../screens/MProLanding.htm?raw';
import { showFooter } from '../shell/footer.ts';
import { leaveHub, openFromHere } from '../shell/navigation.ts';
import { callgetstrFCMTokenNo } from '../shell/pushToken.ts';
import { showpage } from '../shell/screens.ts';
import { shell } from '../shell/state.ts';
import type { Screen, View } from '../shell/view.ts';
import { ManageScreenNavigations } from '../shell/visits.ts';

export const professionalCorner: Screen = { markup, open: (view) => open(view, 'users') };
export const ownProfile: Screen = { markup, open: (view) => open(view, 'professionals') };

function open(view: View, others: 'professionals' | 'users') {
  for (const part of view.root.querySelectorAll(`[data-for=${others}]`)) part.remove();
  shell.m_nMinimizetheApp = 0;
  showFooter(view);
  /** How many recommend the user; null if that didn't load. */
  let recommenders: Promise<number | null>;

  async function AssignConCallBackForLanding(): Promise<void> {
    if (!ValidateLoginTrkId()) return;
    ManageScreenNavigations(view.page);
    recommenders = GetRecmdUsersCount({ signal: view.signal, failText: m_strmsgAjaxTimeOut });
    callgetstrFCMTokenNo();
    await Promise.all([recommenders, loadUserOnce({ signal: view.signal })]);
  }

  /** Without recommenders there is nobody to message, so it opens the screen that asks for recommendations. */
  async function MsgUrRecmdrsScreen(): Promise<void> {
    const { signal } = view;
    const count = await ManageLoadingProgress(
      async () => (await recommenders) ?? GetRecmdUsersCount({ signal, tellsFailure: true }),
      signal,
    );
    if (count) await openFromHere('MMsgUrFollowers.htm', { recommenders: count });
    else if (count === 0) await showpage('MRecmdUsers.htm');
  }

  return { start: AssignConCallBackForLanding, taps: { MsgUrRecmdrsScreen }, back: leaveHub };
}

async function GetRecmdUsersCount(options: CallOptions): Promise<number | null> {
  const reply = await callServer(GetRecommendersCount, {}, options);
  return reply && (reply.counts[0]?.IC ?? 0);
}
