/** What the search screens read from the phone: the contacts, and the place where searches start. */

import { syncAllowedContacts } from '../device/contacts.ts';
import { cmn_checkAvailability } from '../device/permissions.ts';
import { Cmn_NLLoadLSLocationData } from '../places/header.ts';
import { choosePlace, requestLocationAccess, storedPlace } from '../places/places.ts';
import type { View } from '../shell/view.ts';

export async function askForContactsAndPlace(view: View): Promise<void> {
  const isAllowed = await cmn_checkAvailability('contacts');
  if (isAllowed) syncAllowedContacts();
  if (storedPlace() || view.signal.aborted) return;
  // Not awaited, since the user and the position can both be slow.
  if (isAllowed === null) takePosition(view);
  else askForPlace(view);
}

export async function askForPlace(view: View): Promise<void> {
  if ((await requestLocationAccess(view.signal)) && !storedPlace()) await takePosition(view);
}

async function takePosition(view: View): Promise<void> {
  const place = await choosePlace('position', 'background', view.signal);
  if (place) Cmn_NLLoadLSLocationData(view);
}
