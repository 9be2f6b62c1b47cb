/** The place in the header of the search screens, and the dialog that asks how to choose another. */
import './header.css';
import { OpenModalPopUp } from '../core/dialogs.ts';
import { html, show } from '../core/markup.ts';
import { visibleSignal } from '../core/signals.ts';
import { phone } from '../core/state.ts';
import type { View } from '../shell/view.ts';
import { choosePlace, storedPlace, type Way } from './places.ts';

/**
 * Fills a screen's `#tdLocationHeader`, a `.place-header` with `data-tap="OpenLocationInfoPopup"`, from the common place.
 * The screen runs `changePlace` for that tap.
 */
export function Cmn_NLLoadLSLocationData(view: View): void {
  const place = storedPlace();
  const { area, city, state } = place ?? { area: 'All Areas', city: 'All Cities', state: ' ' };
  const names = area && city && state ? [area, city] : ['Unnamed Location'];
  show(
    view.find('#tdLocationHeader'),
    html`<i class="icon" data-icon="pin"></i><span>${names.map((name) => html`<span>${name}</span>`)}</span>`,
  );
}

/**
 * Lets the user choose the common place, and tells whether it is another one than before; undefined if none was chosen.
 * Where the phone's place is fixed, a stored one stays.
 */
export async function changePlace(view: View, way?: Way): Promise<'other' | 'same' | undefined> {
  const before = storedPlace();
  if (phone.fixedPlace && before) return undefined;
  const how = way ?? (await askHowToLocate());
  // Opening the map leaves what is visible.
  const signal = how === 'map' ? view.signal : visibleSignal();
  const place = how && (await choosePlace(how, 'search', signal));
  if (!place) return undefined;
  Cmn_NLLoadLSLocationData(view);
  const isSame = place.latitude === before?.latitude && place.longitude === before.longitude;
  return isSame ? 'same' : 'other';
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
