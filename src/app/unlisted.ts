import { openFromHere } from '../shell/navigation.ts';
import { showpage } from '../shell/screens.ts';

/** The screens that no menu opens, each with its opener. Only the simulator asks for them. */
export const unlistedScreens: Record<string, () => Promise<unknown>> = {
  // account
  // discovery
  // connections
  'Friends & Followers': () => showpage('MFandF.htm'),
  'Professionals Connect': () => showpage('MProfessionalsConnect.htm'),
  // notifications
  'Notifications of a professional': () => openFromHere('MProNotifications.htm'),
  // workspace: clients, rewards, wall, support
  // workspace: messages to clients
  'Text message to clients': () => openFromHere('MProfessionalCorners.htm', { tab: 'tab1' }),
  'Audio message to clients': () => openFromHere('MProfessionalCorners.htm', { tab: 'tab2' }),
  'Text notification history': () => openFromHere('MFreeTextHistory.htm'),
  'Media notification history': () => openFromHere('MMediaHistory.htm'),
  // classifieds
  'Post a question or ad': () => openFromHere('MPostQorAd.htm'),
};
