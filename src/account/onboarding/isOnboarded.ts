/** Whether a signed-in user can skip the onboarding. */
import { readStored } from '../../core/store.ts';
import { ownRecord } from '../../core/user.ts';
import { type AvailabilityOptions, cmn_checkAvailability } from '../../device/permissions.ts';
import { choosePlace } from '../../places/places.ts';

/** A stored place will do, even without names, or an allowed position. By default, nobody is asked to allow it. */
export async function isOnboarded(asking: AvailabilityOptions = { silently: true }): Promise<boolean> {
  if (!cmn_IsUserNameAndLctnExists()) return false;
  if (readStored('MapLctnInfo')) return true;
  const isLocated = await cmn_checkAvailability('location', asking);
  if (isLocated) choosePlace('position', 'background');
  return isLocated === true;
}

/** Whether the user's record has a name and a home. */
function cmn_IsUserNameAndLctnExists(): boolean {
  const user = ownRecord();
  return Boolean(user?.N && user.ISL);
}
