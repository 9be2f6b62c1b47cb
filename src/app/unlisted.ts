import './index.ts';
import { openFrom, openFromHere } from '../shell/navigation.ts';
import { showpage } from '../shell/screens.ts';
import { openWorkspaceScreen } from '../workspace/origins.ts';

/** The screens that no menu opens, each with its opener. Only the simulator asks for them. */
export const unlistedScreens: Record<string, () => Promise<unknown>> = {
  // account
  'Become a professional': () => showpage('MUserToProf.htm'),
  'Profile after registration': () => showpage('MEditProfile.htm', { fromRegistration: true }),
  // discovery
  // connections
  'Friends & Followers': () => showpage('MFandF.htm'),
  'Professionals Connect': () => showpage('MProfessionalsConnect.htm'),
  // notifications
  'Notifications of a professional': () => openFromHere('MProNotifications.htm'),
  Questions: () => openFromHere('MRequestForService.htm', { comeFrom: 'menu' }),
  'Questions for you': () => openFromHere('MRequestForService.htm', { comeFrom: 'header' }),
  // workspace: clients, rewards, wall, support
  'My Client List': () => openWorkspaceScreen('MClientInfo.htm'),
  'New client': () => openFrom('MClientInfo.htm', 'MAddClient.htm'),
  'Phone Contacts': () => openFromHere('MPhoneContacts.htm'),
  'Referral Program': () => openWorkspaceScreen('MRewards.htm'),
  'Kovira Wall': () => openWorkspaceScreen('MBlogInfo.htm'),
  Support: () => openWorkspaceScreen('MSupport.htm'),
  Benefits: () => openWorkspaceScreen('MProfBenefits.htm'),
  // workspace: messages to clients
  'Text message to clients': () => openFromHere('MProfessionalCorners.htm', { tab: 'tab1' }),
  'Audio message to clients': () => openFromHere('MProfessionalCorners.htm', { tab: 'tab2' }),
  'Text notification history': () => openFromHere('MFreeTextHistory.htm'),
  'Media notification history': () => openFromHere('MMediaHistory.htm'),
  // classifieds
  'Post a question or ad': () => openFromHere('MPostQorAd.htm'),
};
