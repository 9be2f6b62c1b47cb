import { userState } from '../core/userState.ts';

/** The shell's state for this run of the app. */
export const shell = userState(
  {
    /** File name of the visible screen. */
    m_strCurrPage: '',
    /** 1 after a first back press on the home screen; the next one sends the app to the background. */
    m_nMinimizetheApp: 0,
    /** The classified post that a tapped message was about; the classifieds open on it. */
    m_strNtfPostId: '',
    /** The page that each hub's footer led to last. */
    footerLedTo: {} as Record<string, string | undefined>,
  },
  ['m_strCurrPage'],
);
