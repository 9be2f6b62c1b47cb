/** The place that a question is about. */
import { m_arrRFSMsgs } from '../../core/messages/notifications.ts';
import { isApp } from '../../core/state.ts';
import { joined } from '../../core/text.ts';
import {
  choosePlace,
  type Place,
  placeToSend,
  requestLocationAccess,
  storedPlace,
  type Way,
} from '../../places/places.ts';
import type { View } from '../../shell/view.ts';

/**
 * Keeps the place of a question in `shown`, starting from the stored one; a choice by the user
 * replaces it, and toSend turns it into request fields. Both asynchronous steps check the form's
 * signal after waiting, so a closed form is neither changed nor sent.
 */
export function placeField(form: View) {
  const { signal } = form;
  const error = form.find('#lblRFSLocation');
  let shown: Place | undefined;

  // `shown` is set only here, which keeps it in step with the labels. A place with coordinates but
  // no area, city or state still shows the notice in divNoLctn.
  function showPlace(place: Place | undefined): void {
    shown = place;
    form.find('#lblRFSArea').textContent = place?.area ?? '';
    form.find('#lblRFSCity').textContent = place ? joined(place.city, place.state) : '';
    form.find('#divNoLctn').hidden = Boolean(place?.area || place?.city || place?.state);
    error.textContent = '';
  }

  async function OpenMapForRquestService(how: Way): Promise<void> {
    const place = await choosePlace(how, 'question', signal, shown);
    signal.throwIfAborted();
    if (place) showPlace(place);
  }

  /** The request's place fields. Without a place it waits for the position; undefined means: send nothing. */
  async function toSend() {
    const place = await placeToSend('question', signal, shown);
    signal.throwIfAborted();
    // This must come before the error is set, since showPlace empties the error text.
    showPlace(place);
    if (!place) {
      error.textContent = m_arrRFSMsgs.msgSlctValidLctn;
      error.scrollIntoView({ block: 'nearest' });
      return undefined;
    }
    return {
      Latitude: place.latitude,
      Longitude: place.longitude,
      State: place.state.trim(),
      City: place.city.trim(),
      Area: place.area.trim(),
      Address: place.street,
    };
  }

  showPlace(storedPlace());
  return { start: () => isApp() && requestLocationAccess(signal), taps: { OpenMapForRquestService }, toSend };
}
