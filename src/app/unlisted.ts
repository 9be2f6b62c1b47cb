import './index.ts';
import { Profession } from '../api/places.ts';
import { openFrom, openFromHere } from '../shell/navigation.ts';
import { showpage, showRoute } from '../shell/screens.ts';
import { openWorkspaceScreen } from '../workspace/origins.ts';

/** The screens that no menu opens, each named by its page, with its opener. Only the simulator asks for them. */
export const unlistedScreens: Record<string, () => Promise<unknown>> = {
  // account
  'MUserToProf.htm': () => showpage('MUserToProf.htm'),
  'MEditProfile.htm (after registration)': () =>
    openFrom('MNewLanding.htm', 'MEditProfile.htm', { fromRegistration: true }),
  // discovery
  'MLanding.htm': () => showpage('MLanding.htm'),
  'MSearch.htm': () => showpage('MSearch.htm', { professionId: Profession.doctor }),
  'MGlobalSearch.htm': () => showpage('MGlobalSearch.htm'),
  'MToviConnects.htm': () => showpage('MToviConnects.htm'),
  'MNewLanding.htm (all categories)': () => showpage('MNewLanding.htm', { allCategories: true }),
  // connections
  'MFandF.htm': () => showpage('MFandF.htm'),
  'MProfessionalsConnect.htm': () => showpage('MProfessionalsConnect.htm'),
  // notifications
  'MProNotifications.htm': () => openFromHere('MProNotifications.htm'),
  'MRequestForService.htm': () => openFromHere('MRequestForService.htm', { comeFrom: 'menu' }),
  'MRequestForService.htm (For You)': () => openFromHere('MRequestForService.htm', { comeFrom: 'header' }),
  // workspace: clients, rewards, wall, support
  'MClientInfo.htm': () => openWorkspaceScreen('MClientInfo.htm'),
  'MAddClient.htm': () =>
    showRoute({
      page: 'MAddClient.htm',
      from: { page: 'MClientInfo.htm', from: { page: 'MNewLanding.htm' } },
    }),
  'MPhoneContacts.htm': () => openFromHere('MPhoneContacts.htm'),
  'MRewards.htm': () => openWorkspaceScreen('MRewards.htm'),
  'MBlogInfo.htm': () => openWorkspaceScreen('MBlogInfo.htm'),
  'MSupport.htm': () => openWorkspaceScreen('MSupport.htm'),
  'MProfBenefits.htm': () => openWorkspaceScreen('MProfBenefits.htm'),
  // workspace: messages to clients
  'MProfessionalCorners.htm': () => openFromHere('MProfessionalCorners.htm', { tab: 'tab1' }),
  'MediaNotifications.htm': () => openFromHere('MProfessionalCorners.htm', { tab: 'tab2' }),
  // classifieds
  'MPostQorAd.htm': () => openFromHere('MPostQorAd.htm'),
};
