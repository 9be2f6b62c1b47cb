/** Where the business is: one chosen place, which the review shows and the server gets. */
import type { ListingRequest } from '../api/account.ts';
import { m_arrUTOPMsgs } from '../core/messages/account.ts';
import { latest } from '../core/tickets.ts';
import { bindTypingRules } from '../device/typingRules.ts';
import { placeSummary } from '../places/address.ts';
import { choosePlace, type Place, storedPlace, storePlace } from '../places/places.ts';
import type { View } from '../shell/screens.ts';

type Way = 'position' | 'map';

export function businessPlace(view: View) {
  const street = view.find<HTMLTextAreaElement>('#txtUTPAddress');
  const landmark = view.find<HTMLInputElement>('#txtUTPLandmark');
  const error = view.find('#lblUTPLocationMandDiv');
  const nextTicket = latest(view.ticket);
  let chosen: { place: Place; way: Way } | undefined;
  let isSuggested = false;

  bindTypingRules(view.root, { txtUTPAddress: { longest: 1000 }, txtUTPLandmark: { longest: 100 } });

  async function choose(way: Way): Promise<void> {
    error.textContent = '';
    const place = await choosePlace(way, 'listing', nextTicket(), chosen?.place);
    if (place) take(place, way);
  }

  function take(place: Place, way: Way): void {
    chosen = { place, way };
    street.value = place.street;
    view.find('#spnUTOPStateCityArea').textContent = placeSummary(place);
    view.find('#UTOPAddrSCA').hidden = false;
  }

  /** Starts with the place that the app knows, or else with the phone's. Later visits of the step change nothing. */
  function suggest(): void {
    if (isSuggested) return;
    isSuggested = true;
    const known = storedPlace();
    // What is kept as its address may repeat area, city and state.
    if (known) take({ ...known, street: '' }, 'position');
    else choose('position');
  }

  function isComplete(): boolean {
    error.textContent = chosen ? '' : m_arrUTOPMsgs.msgChooseLctn;
    return chosen !== undefined;
  }

  function request(place: Place, way: Way) {
    return {
      Address: street.value.replaceAll('\n', ' '),
      LandMark: landmark.value,
      Area: place.area,
      City: place.city,
      State: place.state,
      StateCityArea: placeSummary(place),
      Pincode: place.pincode,
      ELatitude: place.latitude,
      ELongitude: place.longitude,
      CurrLctnFlag: way === 'position' ? 1 : 2,
    } satisfies Partial<ListingRequest>;
  }

  return {
    choose,
    suggest,
    isComplete,
    /** Searches start at the business when the app knows no other place; without one, its next start would ask. */
    keep(): void {
      if (chosen && !storedPlace()) storePlace('MapLctnInfo', chosen.place, chosen.way, chosen.place.street);
    },
    /** Waits no longer for a place that was asked for. */
    stopChoosing: () => void nextTicket(),
    request: () => chosen && request(chosen.place, chosen.way),
  };
}
