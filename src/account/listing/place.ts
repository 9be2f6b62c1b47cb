/** Where the business is: one chosen place, which the review shows and the server gets. */
import type { ListingRequest } from '../../api/account.ts';
import { whileDisabled } from '../../core/busy.ts';
import { check, clearProblem } from '../../core/forms.ts';
import { m_arrUTOPMsgs } from '../../core/messages/account.ts';
import { latest } from '../../core/signals.ts';
import { core, Env } from '../../core/state.ts';
import { bindTypingRules } from '../../device/typingRules.ts';
import { placeSummary } from '../../places/geocoding/address.ts';
import { placeAt } from '../../places/geocoding/geocoder.ts';
import { bindStreet } from '../../places/locations/fields.ts';
import { choosePlace, type Place, storedPlace, storePlace, type Way } from '../../places/places.ts';
import type { View } from '../../shell/view.ts';

const DESKTOP_FLAG = { position: 1, map: 2 } as const;

export function businessPlace(view: View) {
  const street = view.find<HTMLTextAreaElement>('#txtUTPAddress');
  const landmark = view.find<HTMLInputElement>('#txtUTPLandmark');
  const positionButton = view.find<HTMLButtonElement>('#btnUTPPosition');
  const nextSignal = latest(view);
  const fillStreet = bindStreet(street);
  let chosen: { place: Place; way: Way } | undefined;
  let isRefused = false;

  bindTypingRules(view.root, { txtUTPAddress: { longest: 1000 }, txtUTPLandmark: { longest: 100 } });

  function choose(way: Way): Promise<void> {
    return search(way, (signal) => choosePlace(way, 'listing', signal, chosen?.place));
  }

  /** Uses the place that is found, unless another search has started meanwhile. */
  async function search(way: Way, find: (signal: AbortSignal) => Promise<Place | undefined>): Promise<void> {
    clearProblem(positionButton);
    const signal = nextSignal();
    const streetBefore = street.value;
    const place = await (way === 'map' ? find(signal) : whileDisabled(positionButton, () => find(signal)));
    signal.throwIfAborted();
    // The place's street must not replace one that was typed meanwhile.
    if (place) take(street.value === streetBefore ? place : { ...place, street: '' }, way);
    else isRefused = true;
  }

  function take(place: Place, way: Way): void {
    clearProblem(positionButton);
    fillStreet(place.street);
    chosen = { place, way };
    view.find('#spnUTOPStateCityArea').textContent = placeSummary(place);
    view.find('#UTOPAddrSCA').hidden = false;
  }

  /** Suggests the stored place, or else the phone's position. Doesn't ask again after a choice or a refusal. */
  function suggest(): void {
    if (chosen || isRefused) return;
    const known = storedPlace();
    // The stored place has no pincode. It is usually the user's home, whose street must not be published unasked.
    if (known) search('position', async () => ({ ...((await placeAt(known)) ?? known), street: '' }));
    else choose('position');
  }

  /** Coordinates alone aren't enough: the profile shows area, city and state. */
  function isComplete(): boolean {
    const isNamed = Boolean(chosen?.place.area && chosen.place.city && chosen.place.state);
    return check(positionButton, isNamed, m_arrUTOPMsgs.msgChooseLctn);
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
      CurrLctnFlag: core.m_nEnv === Env.Desktop ? DESKTOP_FLAG[way] : 0,
    } satisfies Partial<ListingRequest>;
  }

  return {
    choose,
    suggest,
    isComplete,
    chosen: () => chosen?.place,
    /** Stores the business as the search place if there is none, or the next start would open the onboarding. */
    keep(): void {
      if (chosen && !storedPlace()) storePlace('MapLctnInfo', chosen.place, chosen.way, chosen.place.street);
    },
    /** Aborts a running search for a place. */
    stopChoosing: () => void nextSignal(),
    request: () => chosen && request(chosen.place, chosen.way),
  };
}
