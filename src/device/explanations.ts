/** Why the app needs a permission that was refused, with a way to the settings that can still give it. */
import { Answer, KoviraConfirm } from '../core/dialogs.ts';
import { m_arrMsgs } from '../core/messages/common.ts';
import { core, Env, phone } from '../core/state.ts';
import { shell } from '../shell/state.ts';

type Reason = { android: keyof typeof m_arrMsgs; ios: keyof typeof m_arrMsgs };

interface Explanation {
  title: string;
  byScreen: Record<string, Reason>;
  /** On any other screen. */
  otherwise: Reason;
}

const contacts: Explanation = {
  title: 'Read Contacts Permission',
  byScreen: {
    'MSearch.htm': { android: 'msgSearchCtnsMsg', ios: 'msgIOSSearchCtnsMsg' },
    'MToviConnects.htm': { android: 'msgToviConnectCtnsMsg', ios: 'msgIOSToviConnectCtnsMsg' },
    'MInvites.htm': { android: 'msgInvitesCtnsMsg', ios: 'msgIOSInvitesCtnsMsg' },
    'MAskFriends.htm': { android: 'msgFollowAskCtnsMsg', ios: 'msgFollowAskIOSCtnsMsg' },
    'MAddClientMbl.htm': { android: 'msgClntCtnsMsg', ios: 'msgIOSClientCtnsMsg' },
    'MContactsForPros.htm': { android: 'msgMyProsCtnsMsg', ios: 'msgIOSMyProsCtnsMsg' },
    'MProLanding.htm': { android: 'msgProLandingCtnsMsg', ios: 'msgIOSProLandingCtnsMsg' },
  },
  otherwise: { android: 'msgHomeCtnsMsg', ios: 'msgIOSHomeCtnsMsg' },
};

const location: Explanation = {
  title: 'Locations Permission',
  byScreen: {
    'MLocations.htm': { android: 'msgLocationLocMsg', ios: 'msgIOSLocationLocMsg' },
    'MUTOP.htm': { android: 'msgLocationLocMsg', ios: 'msgIOSLocationLocMsg' },
    'MUserValidation.htm': { android: 'msgLocationLocMsg', ios: 'msgIOSLocationLocMsg' },
    'MEditProfile.htm': { android: 'msgEditProfileLocMsg', ios: 'msgIOSEditProfileLocMsg' },
    'MFullDetails.htm': { android: 'msgFullDetailsLocMsg', ios: 'msgIOSFullDetailsLocMsg' },
    'MRequestForService.htm': { android: 'msgRFSLocMsg', ios: 'msgIOSRFSLocMsg' },
    'MContactsForPros.htm': { android: 'msgCFPLocMsg', ios: 'msgIOSCFPLocMsg' },
    'MQandR.htm': { android: 'msgQorAdLocMsg', ios: 'msgIOSQorAdLocMsg' },
    'MProLanding.htm': { android: 'msgSetHomeLocMsg', ios: 'msgIOSSetHomeLocMsg' },
  },
  otherwise: { android: 'msgSearchLocMsg', ios: 'msgIOSSearchLocMsg' },
};

const explanations = { contacts, location };

/** Explains a permission in the words of the screen on show, and tells whether the user went to the settings. */
export async function explainPermission(what: keyof typeof explanations): Promise<boolean> {
  const { title, byScreen, otherwise } = explanations[what];
  const reason = byScreen[shell.m_strCurrPage] ?? otherwise;
  const message = m_arrMsgs[core.m_nEnv === Env.IosApp ? reason.ios : reason.android];
  const answer = await KoviraConfirm({ title, message, proceed: 'Settings', cancel: 'Not Now' });
  if (answer !== Answer.Proceed) return false;
  await phone.device?.permissions.openSettings('app');
  return true;
}
