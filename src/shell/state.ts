import { userState } from '../core/userState.ts';
import type { Page } from './pages.ts';

/** The shell's state for this run of the app. */
export const shell = userState(
  {
    /** File name of the visible screen. */
    m_strCurrPage: '' as Page | '',
    /** 1 after a first back press on the home screen; the next one sends the app to the background. */
    m_nMinimizetheApp: 0,
    /** The classified post of a tapped push message, until the classifieds open, which then show it. */
    m_strNtfPostId: '',
    /** The page that each hub's footer led to last. */
    footerLedTo: {} as Partial<Record<Page | '', Page>>,
  },
  ['m_strCurrPage'],
);
