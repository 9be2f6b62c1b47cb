/**
 * Ways between the screens that several others open. Where back leads from each of them is remembered when it is
 * opened, and read by the back rule that these screens share.
 */

import { register } from '../core/operations.ts';
import { callPrefix } from '../core/serverAddress.ts';
import { settings } from '../core/settings.ts';
import { core, Env, phone } from '../core/state.ts';
import { registerScreens, type Screen, showpage } from './screens.ts';
import { shell } from './state.ts';

export const HOME = 'MBookmarkLanding.htm';
export const CLASSIFIEDS = 'MQandR.htm';

/** Opens a screen from which back leads to the one on show now. */
export async function openFromHere(page: string): Promise<void> {
  if (page === shell.m_strCurrPage) return;
  shell.backTo[page] = shell.m_strCurrPage;
  await showpage(page);
}

/** Back from a screen that was opened so. */
export async function goBack(): Promise<void> {
  await showpage(shell.backTo[shell.m_strCurrPage] ?? HOME);
}

/**
 * Follows the footer. Back on the hub that is left leads to where its footer led last; from the classifieds it
 * leads to the hub. Only a screen that really opened counts.
 */
export async function followFooter(page: string): Promise<void> {
  const hub = shell.m_strCurrPage;
  if (page === CLASSIFIEDS) await openFromHere(page);
  else await showpage(page);
  if (shell.m_strCurrPage === page) shell.backTo[hub] = page;
}

/** Back from a hub. The ways that footers led are forgotten, so that the next back leads home. */
export async function leaveHub(): Promise<void> {
  const page = shell.backTo[shell.m_strCurrPage] ?? HOME;
  ClearFooterBackNavValues();
  await showpage(page);
}

export function ClearFooterBackNavValues(): void {
  shell.backTo = {};
}

/** Opens the server's page of questions and answers. Its pages are known by their whole address. */
export async function NvgteFAQsScreen(): Promise<void> {
  const address = `${callPrefix()}/MFAQs.htm`;
  const fetchScreen = async (): Promise<Screen> => {
    const { fetchFaqs } = await import('./faqs.ts');
    return { markup: await fetchFaqs(address), open: () => ({ back: goBack }) };
  };
  registerScreens({ [address]: fetchScreen });
  await openFromHere(address);
}

/** Opens the app's page in the phone's store, where one can rate it. */
export function cmn_launchApplication(): void {
  phone.device?.rateInStore(core.m_nEnv === Env.IosApp ? settings.appStoreId : settings.playStoreId);
}

declare module '../core/operations.ts' {
  interface Operations {
    openFromHere: typeof openFromHere;
    followFooter: typeof followFooter;
    NvgteFAQsScreen: typeof NvgteFAQsScreen;
    cmn_launchApplication: typeof cmn_launchApplication;
  }
}
register({ openFromHere, followFooter, NvgteFAQsScreen, cmn_launchApplication });
