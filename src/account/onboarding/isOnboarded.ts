/** Whether a signed-in user can skip the onboarding. */
import { ownRecord } from '../../core/user.ts';
import { cmn_checkAvailability } from '../../device/permissions.ts';
import { choosePlace, storedPlace } from '../../places/places.ts';

/** Asks the user nothing: a position that isn't allowed yet counts as missing. */
export async function isOnboarded(): Promise<boolean> {
  if (!cmn_IsUserNameAndLctnExists()) return false;
  if (storedPlace()) return true;
  const isLocated = await cmn_checkAvailability('location', { silently: true });
  if (isLocated) choosePlace('position', 'background');
  return isLocated === true;
}

/** Whether the user's record has a name and a home. */
function cmn_IsUserNameAndLctnExists(): boolean {
  const user = ownRecord();
  return Boolean(user?.N && user.ISL);
}
