/** What the search screens read from the phone: the contacts, and the place where searches start. */

import { isApp } from '../core/state.ts';
import { syncAllowedContacts } from '../device/contacts.ts';
import { cmn_checkAvailability } from '../device/permissions.ts';
import { Cmn_NLLoadLSLocationData } from '../places/header.ts';
import { choosePlace, storedPlace } from '../places/places.ts';
import type { View } from '../shell/view.ts';

export async function askForContactsAndPlace(view: View): Promise<void> {
  if (!isApp()) return;
  if (await cmn_checkAvailability('contacts')) syncAllowedContacts();
  if (!storedPlace() && !view.signal.aborted) takePosition(view);
}

/** Runs in the background, since getting a position can be slow. */
export async function takePosition(view: View): Promise<void> {
  const place = await choosePlace('position', 'background', view.signal);
  if (place && view.root.querySelector('.place-header')) Cmn_NLLoadLSLocationData(view);
}
