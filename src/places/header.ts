/** The place in the header of the search screens, and the dialog that asks how to choose another. */
import './header.css';
import { OpenModalPopUp } from '../core/dialogs.ts';
import { html, show } from '../core/markup.ts';
import { phone } from '../core/state.ts';
import type { View } from '../shell/view.ts';
import { choosePlace, type Place, storedPlace, type Way } from './places.ts';

/**
 * Fills a screen's `#tdLocationHeader`, a button with `data-tap="OpenLocationInfoPopup"`, from the common place.
 * The screen runs `changePlace` for that tap, and searches again when a place comes back.
 */
export function Cmn_NLLoadLSLocationData(view: View): void {
  const place = storedPlace();
  const { area, city, state } = place ?? { area: 'All Areas', city: 'All Cities', state: ' ' };
  const names = area && city && state ? [area, city] : ['Unnamed Location'];
  const header = view.find('#tdLocationHeader');
  header.classList.add('place-header');
  show(
    header,
    html`<i class="icon" data-icon="pin"></i><span>${names.map((name) => html`<span>${name}</span>`)}</span>`,
  );
}

/**
 * Lets the user choose another common place; undefined if it stays the same. Where the phone's place is fixed, a stored
 * one stays.
 */
export async function changePlace(view: View): Promise<Place | undefined> {
  const before = storedPlace();
  if (phone.fixedPlace && before) return undefined;
  const how = await askHowToLocate();
  const place = how && (await choosePlace(how, 'search', view.signal));
  if (!place) return undefined;
  Cmn_NLLoadLSLocationData(view);
  const isSame = place.latitude === before?.latitude && place.longitude === before.longitude;
  return isSame ? undefined : place;
}

/** "Current Location" or "Pick Location"; undefined when the dialog is dismissed. A fixed place leaves no choice. */
export async function askHowToLocate(): Promise<Way | undefined> {
  if (phone.fixedPlace) return 'position';
  const dialog = document.querySelector<HTMLDialogElement>('dialog#locationModal');
  return new Promise((answer) => {
    if (!dialog) return answer(undefined);
    dialog.returnValue = '';
    dialog.onclose = () => answer((dialog.returnValue || undefined) as Way | undefined);
    OpenModalPopUp(dialog.id);
  });
}
