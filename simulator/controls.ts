/** The form that sets the phone's conditions: position, permissions, connection and installed apps. */
import { CENTRE, LOCALITIES } from '../samples/town.ts';
import type { PermissionStatus } from '../src/platform/phone.ts';
import { byId } from './elements.ts';
import type { Conditions, Grant } from './phone.ts';

/**
 * The order here is the order of the options in each permission's list. The Record type makes the
 * compiler ask for a label whenever a status is added.
 */
const STATUSES: Record<PermissionStatus, string> = {
  'not requested': 'Not asked yet',
  granted: 'Allowed',
  'granted in use': 'Allowed while in use',
  'denied once': 'Refused once',
  'denied always': 'Refused for good',
  other: 'Restricted',
};

/**
 * Each name serves twice: as the name of a form control and as a key of `conditions.permissions`.
 */
const GRANTS: Grant[] = ['contacts', 'location', 'camera', 'microphone', 'notifications'];

/**
 * One shared object that is changed in place. The simulated phone holds the same reference through
 * its host, so replacing the object would cut it off from the form.
 */
export const conditions: Conditions = {
  connection: 'wifi',
  locationOn: true,
  position: { latitude: CENTRE.latitude, longitude: CENTRE.longitude },
  permissions: {
    contacts: 'not requested',
    location: 'not requested',
    camera: 'not requested',
    microphone: 'not requested',
    notifications: 'not requested',
  },
  prompts: 'ask',
  hasWhatsApp: true,
  badge: 0,
};

const form = byId<HTMLFormElement>('conditions');
const place = control<HTMLSelectElement>('place');
const latitude = control('latitude');
const longitude = control('longitude');
const TYPED = 'typed';

/**
 * The cast hides a missing control: a name that the form lacks gives null and fails at its first
 * use. It reads `form`, so that constant has to be set before the first call.
 */
function control<Control extends HTMLElement = HTMLInputElement>(name: string): Control {
  return form.elements.namedItem(name) as unknown as Control;
}

/** Fills the controls and calls `changed` after every change. */
export function bindControls(changed: () => void): void {
  const places = [{ area: 'Town centre', ...CENTRE }, ...LOCALITIES];
  // An option's value is either "latitude,longitude" or one of three plain words.
  // `showCoordinates` and `readControls` tell them apart.
  place.append(
    ...places.map((spot) => new Option(spot.area, `${spot.latitude},${spot.longitude}`)),
    new Option('The coordinates below', TYPED),
    new Option('Can’t be found', 'fails'),
    new Option('Never answers', 'silent'),
  );
  for (const grant of GRANTS) {
    const options = Object.entries(STATUSES).map(([status, label]) => new Option(label, status));
    control<HTMLSelectElement>(grant).append(...options);
  }
  showCoordinates();
  showConditions();
  // Values set by script raise no input event, so updating one control from another in here can't
  // start a loop.
  form.oninput = ({ target }) => {
    if (target === place) showCoordinates();
    // Editing a coordinate by hand deselects the named place, which would otherwise no longer
    // match the numbers.
    if (target === latitude || target === longitude) place.value = TYPED;
    readControls();
    changed();
  };
}

function showCoordinates(): void {
  const [north, east] = place.value.split(',');
  // The plain words contain no comma, so `east` is undefined and the last coordinates stay in
  // their fields.
  if (north && east) [latitude.value, longitude.value] = [north, east];
}

function readControls(): void {
  // Radio buttons that share a name come back as one list, whose value is that of the checked
  // button.
  conditions.connection = control<RadioNodeList & HTMLElement>('connection')
    .value as Conditions['connection'];
  conditions.locationOn = control('locationOn').checked;
  conditions.hasWhatsApp = control('hasWhatsApp').checked;
  // The two failures are passed on as words in place of a position; everything else takes the
  // numbers in the fields, whichever place is selected.
  conditions.position =
    place.value === 'fails' || place.value === 'silent'
      ? place.value
      : { latitude: Number(latitude.value), longitude: Number(longitude.value) };
  for (const grant of GRANTS) conditions.permissions[grant] = control(grant).value as PermissionStatus;
  conditions.prompts = control('prompts').value as Conditions['prompts'];
}

/** Updates the controls after the phone changed a condition. */
export function showConditions(): void {
  control('locationOn').checked = conditions.locationOn;
  for (const grant of GRANTS) control(grant).value = conditions.permissions[grant];
  byId('badge').textContent = String(conditions.badge);
}
