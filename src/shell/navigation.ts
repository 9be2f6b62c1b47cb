/** The way back: a screen remembers the route that it was opened from. Only this module writes that. */
import { settings } from '../core/settings.ts';
import { core, Env, phone } from '../core/state.ts';
import type { Page } from './pages.ts';
import { bodyRoute, type Passed, type PlainPage, type Route, showpage, showRoute } from './screens.ts';
import { shell } from './state.ts';

export const HOME = 'MBookmarkLanding.htm';
export const SEARCH_HOME = 'MNewLanding.htm';
export const CLASSIFIEDS = 'MQandR.htm';

/** Opens a screen from which back leads to the body's current one. Reopening an earlier screen shortens the way. */
export function openFromHere<P extends Page>(page: P, ...[args]: Passed<P>): Promise<void> {
  const here = bodyRoute();
  const earlier = findOnWay(here, page);
  return showRoute({ page, args, from: earlier ? earlier.from : here });
}

function findOnWay(route: Route | undefined, page: Page): Route | undefined {
  return !route || route.page === page ? route : findOnWay(route.from, page);
}

/** Opens a screen from which back leads to a fixed other one. */
export function openFrom<P extends Page>(origin: PlainPage, page: P, ...[args]: Passed<P>): Promise<void> {
  return showRoute({ page, args, from: { page: origin } });
}

/** Opens a screen in place of the current one, with the same way back. */
export function openInstead<P extends Page>(page: P, ...[args]: Passed<P>): Promise<void> {
  return showRoute({ page, args, from: bodyRoute()?.from });
}

/** Returns to where the body's screen was opened from; home if that isn't known. */
export function goBack(): Promise<void> {
  return showRoute(bodyRoute()?.from ?? { page: HOME });
}

/** Follows the footer. Back on the hub that is left will lead to where its footer led last, if that screen opened. */
export async function followFooter(page: PlainPage): Promise<void> {
  const hub = bodyRoute();
  await showRoute({ page, from: page === CLASSIFIEDS ? hub : undefined });
  if (hub && shell.m_strCurrPage === page) shell.footerLedTo[hub.page] = page;
}

/** Back from a screen with the footer. The footers' ways are forgotten, so that the next back leads home. */
export function leaveHub(): Promise<void> {
  const page = shell.footerLedTo[shell.m_strCurrPage];
  ClearFooterBackNavValues();
  return page ? showpage(page) : goBack();
}

/** Forgets where the footers led. */
export function ClearFooterBackNavValues(): void {
  shell.footerLedTo = {};
}

/** Opens the app's page in the phone's store, where one can rate it. */
export function cmn_launchApplication(): void {
  phone.device?.rateInStore(core.m_nEnv === Env.IosApp ? settings.appStoreId : settings.playStoreId);
}

export function openWebLink(address: string): void {
  phone.openOutside(address);
}
