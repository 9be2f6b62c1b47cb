import { ManageScreenNavigationInfo } from '../api/shell.ts';
import { isMobile } from '../core/environment.ts';
import { callServer } from '../core/server.ts';
import { core, m_nApkVersion, phone } from '../core/state.ts';
import { painted } from '../core/timing.ts';
import type { Visited } from './pages.ts';
import { shell } from './state.ts';

/** Reports a visit to a screen, or to a view inside it. The user never hears of a report that fails. */
export async function ManageScreenNavigations(page: Visited, subPage = ''): Promise<void> {
  await painted();
  callServer(
    ManageScreenNavigationInfo,
    {
      PageName: page,
      SubPageName: subPage,
      UserAgent: isMobile.Browser(phone.userAgent),
      DeviceType: core.m_nEnv,
      AppVersion: m_nApkVersion,
    },
    { failText: null },
  );
}

/** Tells the usage figures which screen replaces the visible one, and for which user. */
export function countScreen(page: string): void {
  const analytics = phone.device?.analytics;
  try {
    analytics?.setUser(core.m_nLoginTrkId > 0 ? core.m_strUserId : '');
    analytics?.stopTrace(shell.m_strCurrPage);
    analytics?.startTrace(page);
    analytics?.event('select_content', { content_type: 'page_view', item_id: page });
    analytics?.event('page_view', { page });
    analytics?.screen(page);
  } catch {
    // The screen opens all the same.
  }
}
