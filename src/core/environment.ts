/** Detects the environment that the app runs in. */
import { core, Env, EnvDetail, phone } from './state.ts';

export const isMobile = {
  Android: (agent: string) => /android/i.test(agent),
  BlackBerry: (agent: string) => /blackberry/i.test(agent),
  iOS: (agent: string) => /iphone|ipad|ipod/i.test(agent),
  /** The browser's name in the user agent. */
  Browser: (agent: string) =>
    /firefox|chrome|safari/i.exec(agent)?.[0] ?? (/msie|.trident\//i.test(agent) ? 'IE' : ''),
};

/** Whether the user agent names no phone. */
export function isDesktop(agent: string): boolean {
  return !isMobile.Android(agent) && !isMobile.BlackBerry(agent) && !isMobile.iOS(agent);
}

/** A phone without device services is a phone's browser. */
export function FindEnvironment(): void {
  const { userAgent: agent, device } = phone;
  if (isDesktop(agent)) core.m_nEnv = Env.Desktop;
  else if (!device) core.m_nEnv = Env.PhoneBrowser;
  else core.m_nEnv = isMobile.iOS(agent) ? Env.IosApp : Env.AndroidApp;

  const isIosTablet = core.m_nEnv === Env.IosApp && !/iphone/i.test(agent);
  core.m_nEnvVal = isIosTablet ? EnvDetail.IosTablet : core.m_nEnv;
}
