import { ManageScreenNavigationInfo } from '../api/shell.ts';
import { isMobile } from '../core/environment.ts';
import { callServer } from '../core/server.ts';
import { core, m_nApkVersion, phone } from '../core/state.ts';
import { stored } from '../core/store.ts';
import { painted } from '../core/timing.ts';
import type { ReportedUser } from '../platform/phone.ts';
import type { Visited } from './pages.ts';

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

/** Tells the analytics service, if the build has one, which screen replaces the visible one. */
export function countScreen(page: string): void {
  phone.device?.analytics?.screen(page, reportedUser());
}

export function reportedUser(): ReportedUser {
  return {
    id: core.m_nLoginTrkId > 0 ? core.m_strUserId : '',
    name: stored.read('UName') ?? '',
    mobile: stored.read('REGMOB') ?? '',
  };
}
