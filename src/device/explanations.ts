/** The dialog that explains a refused permission and offers to open the phone's settings. */
import { isConfirmed } from '../core/dialogs.ts';
import { m_arrMsgs } from '../core/messages/common.ts';
import { core, Env, phone } from '../core/state.ts';

const TITLES = { contacts: 'Read Contacts Permission', location: 'Locations Permission' };

/** What a permission is for. The first two are the usual reasons. */
const REASONS = {
  contacts: { android: 'msgHomeCtnsMsg', ios: 'msgIOSHomeCtnsMsg' },
  location: { android: 'msgLocationLocMsg', ios: 'msgIOSLocationLocMsg' },
  invitations: { android: 'msgInvitesCtnsMsg', ios: 'msgIOSInvitesCtnsMsg' },
  reviews: { android: 'msgFollowAskCtnsMsg', ios: 'msgFollowAskIOSCtnsMsg' },
  clients: { android: 'msgClntCtnsMsg', ios: 'msgIOSClientCtnsMsg' },
  profile: { android: 'msgEditProfileLocMsg', ios: 'msgIOSEditProfileLocMsg' },
} as const satisfies Record<string, Record<'android' | 'ios', keyof typeof m_arrMsgs>>;

export type PermissionReason = keyof typeof REASONS;

/** True when the user chose to open the settings. */
export async function explainPermission(
  what: keyof typeof TITLES,
  reason: PermissionReason = what,
): Promise<boolean> {
  const { android, ios } = REASONS[reason];
  const message = m_arrMsgs[core.m_nEnv === Env.IosApp ? ios : android];
  const labels = { title: TITLES[what], proceed: 'Settings', cancel: 'Not Now' };
  if (!(await isConfirmed(message, labels))) return false;
  await phone.device?.permissions.openSettings('app');
  return true;
}
