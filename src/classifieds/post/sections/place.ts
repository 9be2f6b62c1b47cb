/** The post's place: the user's own at first, or the edited post's, until another is chosen. */
import type { ClassifiedPostRow } from '../../../api/classifieds.ts';
import { check, checkFilled, clearProblem, typedIn } from '../../../core/forms.ts';
import { html } from '../../../core/markup.ts';
import { m_arrQorAdMsgs as msgs } from '../../../core/messages/classifieds.ts';
import { stored } from '../../../core/store.ts';
import { joined, startOf } from '../../../core/text.ts';
import { askHowToLocate } from '../../../places/header.ts';
import { bindStreet } from '../../../places/locations/fields.ts';
import { choosePlace, type Place, placeToSend, storedPlace } from '../../../places/places.ts';
import { addCard, type Box, bindBox, boxMarkup, errorLine, type Form, type Section } from '../section.ts';

const ADDRESS = {
  id: 'txtQorAdAddress',
  label: 'Address/Landmark',
  hint: 'Enter Address/Landmark',
  longest: 255,
  required: true,
  error: 'lblQAAddress',
} satisfies Box;

export function place(form: Form): Section {
  addCard(form, placeMarkup(form));
  return bindPlace(form);
}

/** An event's place, with an address that the place suggests and the user can change. */
export function venue(form: Form): Section {
  addCard(form, html`${placeMarkup(form)}${boxMarkup(ADDRESS)}`);
  // An edited post shows its own address, even an empty one, and never falls back to the stored
  // place. Only a new post starts with the stored place's address.
  const address = bindBox(form, ADDRESS, form.post ? form.post.ADDR : storedPlace()?.address);
  const fillAddress = bindStreet(address);
  // Decides when a suggestion may replace the address. One that comes from `prepare` fills the box
  // only if nothing is typed there. One that follows the user's own choice of a place overwrites
  // the text, since the old address belongs to the old place. Suggestions are cut to the 255
  // characters that the box takes.
  const line = bindPlace(form, (suggested, wasAskedFor) => {
    if (typedIn(address) && !wasAskedFor) return;
    fillAddress(startOf(suggested, ADDRESS.longest));
    if (suggested) clearProblem(address);
  });
  // Takes over `taps` and `prepare` from the place and wraps the other two, so the spread has to
  // come first. The address is checked only once the place is valid.
  return {
    ...line,
    isValid: () => line.isValid() && checkFilled(address, msgs.msgEntrAddress),
    fill(record) {
      line.fill(record);
      record.Address = typedIn(address);
      record.AddressText = typedIn(address);
    },
  };
}

/**
 * Holds both faces of the field: a panel with the place and a button to change it, and a single
 * button to select one. Both buttons run the same tap, and `draw` in `bindPlace` shows one face at
 * a time.
 */
function placeMarkup({ category }: Form) {
  return html`<div class="field">
    <div id="divQAPlace" class="place">
      <span class="mark"><i class="icon" data-icon="pin"></i></span>
      <p><span id="spnSlctdLctn">${category.place.caption}</span><b id="lblQorAdPlace"></b></p>
      <button id="spnQAChngLctn" data-tap="OpenQALocationInfoPopup" aria-describedby="spnSlctdLctn lblLctnMandatoryDiv">Change</button>
    </div>
    <button id="spnQASlctLctn" data-tap="OpenQALocationInfoPopup" aria-describedby="lblLctnMandatoryDiv">
      <i class="icon" data-icon="pin"></i>${category.place.button}
    </button>
    <p id="divQANoLctn" class="soft" hidden>No location selected.</p>
    ${errorLine('lblLctnMandatoryDiv')}
  </div>`;
}

/**
 * Everything here turns on `shown`, the place the form would send now. `take` is the one step that
 * replaces it after opening, and it redraws as well, so the screen and the record agree.
 */
function bindPlace(form: Form, suggestAddress?: (address: string, wasAskedFor: boolean) => void) {
  const { view, post } = form;
  const select = view.find('#spnQASlctLctn');
  const change = view.find('#spnQAChngLctn');
  let shown = post ? placeOf(post) : storedPlace();

  // A place picked for an earlier form must not become this one's.
  stored.write('QAEMapLctnInfo', '');
  view.signal.addEventListener('abort', () => stored.write('QAEMapLctnInfo', ''));
  draw();

  function names(): string {
    return joined(shown?.area, shown?.city);
  }

  // There are three states. Without a place, the select button shows. With a named place, the
  // panel shows. With a place that has coordinates but neither area nor city, the panel shows
  // together with the line "No location selected."
  function draw(): void {
    view.find('#divQAPlace').hidden = !shown;
    select.hidden = shown !== undefined;
    view.find('#lblQorAdPlace').textContent = names();
    view.find('#divQANoLctn').hidden = !shown || names() !== '';
  }

  function take(found: Place): void {
    shown = found;
    form.markChanged();
    draw();
  }

  // Giving up at either question leaves the place and the address as they were. A place from the
  // map suggests its street, any other its full address; `true` tells `venue` that the user asked
  // for it.
  async function OpenQALocationInfoPopup(): Promise<void> {
    clearProblem(select);
    const how = await askHowToLocate();
    const found = how && (await choosePlace(how, 'post', view.signal, shown));
    if (!found) return;
    take(found);
    suggestAddress?.(how === 'map' ? found.street : found.address, true);
  }

  /** Waits for the position if the form has no place. */
  async function prepare(): Promise<boolean> {
    // The wait can outlast the screen, so the signal is checked before anything is drawn. If the
    // view has gone, this throws and the form stays untouched.
    const found = await placeToSend('post', view.signal, shown);
    view.signal.throwIfAborted();
    if (!found) view.find('#divQANoLctn').hidden = false;
    else if (found !== shown) {
      take(found);
      suggestAddress?.(found.address, false);
    }
    return found !== undefined;
  }

  return {
    taps: { OpenQALocationInfoPopup },
    prepare,
    // Coordinates alone are not enough. A place without area and city fails, as its name would be
    // empty.
    isValid: () => check(change, names() !== '', form.category.place.missing),
    fill(record) {
      // Without a place the coordinates are undefined, while the three names become empty strings.
      record.Latitude = shown?.latitude;
      record.Longitude = shown?.longitude;
      record.State = shown?.state.trim() ?? '';
      record.City = shown?.city.trim() ?? '';
      record.Area = shown?.area.trim() ?? '';
    },
  } satisfies Section;
}

/**
 * A row counts as having no place only if both coordinates are zero or missing; latitude 0 with
 * longitude 30 is kept. The street and address stay empty here, and `venue` takes an edited post's
 * address from `ADDR` instead.
 */
function placeOf({ LAT: latitude, LON: longitude, ...post }: ClassifiedPostRow): Place | undefined {
  if (!latitude && !longitude) return undefined;
  const { AREA: area, C: city, STATE: state } = post;
  return { latitude, longitude, area, city, state, street: '', address: '', pincode: '' };
}
