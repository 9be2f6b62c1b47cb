/*
 * Pairs titles and page labels with functions that navigate only when called, so building the list
 * opens nothing. The import of `./index.ts` is there for its effect: it registers the screens and
 * operations of the folders, which the callbacks then ask for by page name. Some callbacks only
 * name a page, others also pass arguments or say which screen it is opened from.
 */
import './index.ts';
import { Profession } from '../api/places.ts';
import type { OfferedScreen } from '../platform/phone.ts';
import { openFrom, openFromHere } from '../shell/navigation.ts';
import { showpage, showRoute } from '../shell/screens.ts';
import { openWorkspaceScreen } from '../workspace/origins.ts';

/** The screens that no menu opens. Only the simulator asks for them. */
export const unlistedScreens: OfferedScreen[] = [
  // account
  { title: 'Profession Selection', page: 'MUserToProf.htm', open: () => showpage('MUserToProf.htm') },
  {
    title: 'Profile',
    page: 'MEditProfile.htm (after registration)',
    // The origin comes first, then the page to open. The note in brackets belongs to the label
    // alone and must stay out of the page name passed here.
    open: () => openFrom('MNewLanding.htm', 'MEditProfile.htm', { fromRegistration: true }),
  },
  // discovery
  { title: 'Search by Category', page: 'MLanding.htm', open: () => showpage('MLanding.htm') },
  {
    title: 'Search for Doctors',
    page: 'MSearch.htm',
    open: () => showpage('MSearch.htm', { professionId: Profession.doctor }),
  },
  { title: 'Search by Profession', page: 'MGlobalSearch.htm', open: () => showpage('MGlobalSearch.htm') },
  {
    title: 'Professionals with References',
    page: 'MToviConnects.htm',
    open: () => showpage('MToviConnects.htm'),
  },
  {
    title: 'Search Categories',
    page: 'MNewLanding.htm (all categories)',
    open: () => showpage('MNewLanding.htm', { allCategories: true }),
  },
  // connections
  { title: 'Friends & Followers', page: 'MFandF.htm', open: () => showpage('MFandF.htm') },
  {
    title: 'Professionals Connect',
    page: 'MProfessionalsConnect.htm',
    open: () => showpage('MProfessionalsConnect.htm'),
  },
  // notifications
  {
    title: 'Notifications',
    page: 'MProNotifications.htm',
    open: () => openFromHere('MProNotifications.htm'),
  },
  {
    title: 'Questions',
    page: 'MRequestForService.htm',
    open: () => openFromHere('MRequestForService.htm', { comeFrom: 'menu' }),
  },
  {
    title: 'Questions',
    page: 'MRequestForService.htm (For You)',
    // Differs from the entry before it only in `comeFrom`, "header" instead of "menu"; the title
    // is the same, so the label tells them apart.
    open: () => openFromHere('MRequestForService.htm', { comeFrom: 'header' }),
  },
  // workspace: clients, rewards, wall, support
  { title: 'My Client List', page: 'MClientInfo.htm', open: () => openWorkspaceScreen('MClientInfo.htm') },
  {
    title: 'Add Client',
    page: 'MAddClient.htm',
    // The route nests backwards: `MNewLanding.htm` led to `MClientInfo.htm`, and that led to
    // `MAddClient.htm`.
    open: () =>
      showRoute({
        page: 'MAddClient.htm',
        from: { page: 'MClientInfo.htm', from: { page: 'MNewLanding.htm' } },
      }),
  },
  { title: 'Phone Contacts', page: 'MPhoneContacts.htm', open: () => openFromHere('MPhoneContacts.htm') },
  { title: 'Referral Program', page: 'MRewards.htm', open: () => openWorkspaceScreen('MRewards.htm') },
  { title: 'Kovira Wall', page: 'MBlogInfo.htm', open: () => openWorkspaceScreen('MBlogInfo.htm') },
  { title: 'Support', page: 'MSupport.htm', open: () => openWorkspaceScreen('MSupport.htm') },
  { title: 'Benefits', page: 'MProfBenefits.htm', open: () => openWorkspaceScreen('MProfBenefits.htm') },
  // workspace: messages to clients
  {
    title: 'Client Communication',
    page: 'MProfessionalCorners.htm',
    open: () => openFromHere('MProfessionalCorners.htm', { tab: 'tab1' }),
  },
  {
    title: 'Client Communication',
    page: 'MediaNotifications.htm',
    // Label and target differ: this opens `MProfessionalCorners.htm` on "tab2", so `page` can't
    // serve as the argument of a navigation call.
    open: () => openFromHere('MProfessionalCorners.htm', { tab: 'tab2' }),
  },
  // classifieds
  { title: 'Post a Question or Ad', page: 'MPostQorAd.htm', open: () => openFromHere('MPostQorAd.htm') },
];
