/** The dialog that explains a refused permission and offers to open the phone's settings. */
import { isConfirmed } from '../core/dialogs.ts';
import { m_arrMsgs } from '../core/messages/common.ts';
import { core, Env, phone } from '../core/state.ts';
import type { Page } from '../shell/pages.ts';
import { shell } from '../shell/state.ts';

type Reason = { android: keyof typeof m_arrMsgs; ios: keyof typeof m_arrMsgs };

interface Explanation {
  title: string;
  usual: Reason;
  /** Screens with their own text. */
  byScreen: Partial<Record<Page | '', Reason>>;
}

const contacts: Explanation = {
  title: 'Read Contacts Permission',
  usual: { android: 'msgHomeCtnsMsg', ios: 'msgIOSHomeCtnsMsg' },
  byScreen: {
    'MInvites.htm': { android: 'msgInvitesCtnsMsg', ios: 'msgIOSInvitesCtnsMsg' },
    'MAskFriends.htm': { android: 'msgFollowAskCtnsMsg', ios: 'msgFollowAskIOSCtnsMsg' },
    'MAddClientMbl.htm': { android: 'msgClntCtnsMsg', ios: 'msgIOSClientCtnsMsg' },
  },
};

const location: Explanation = {
  title: 'Locations Permission',
  usual: { android: 'msgLocationLocMsg', ios: 'msgIOSLocationLocMsg' },
  byScreen: {
    'MEditProfile.htm': { android: 'msgEditProfileLocMsg', ios: 'msgIOSEditProfileLocMsg' },
  },
};

const explanations = { contacts, location };

/** Shows the current screen's explanation. True when the user chose to open the settings. */
export async function explainPermission(what: keyof typeof explanations): Promise<boolean> {
  const { title, usual, byScreen } = explanations[what];
  const reason = byScreen[shell.m_strCurrPage] ?? usual;
  const message = m_arrMsgs[core.m_nEnv === Env.IosApp ? reason.ios : reason.android];
  if (!(await isConfirmed(message, { title, proceed: 'Settings', cancel: 'Not Now' }))) return false;
  await phone.device?.permissions.openSettings('app');
  return true;
}
