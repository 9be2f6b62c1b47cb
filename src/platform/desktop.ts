import { browserPhone } from './browser.ts';
import type { Phone } from './phone.ts';

/** Where desktop mode always is. Maps open there too. */
export const DESKTOP_PLACE = {
  latitude: 17.45221332,
  longitude: 78.50247697,
  area: 'West Marredpally',
  city: 'Secunderabad',
  state: 'Telangana',
  pincode: '500026',
  street: '',
  address: 'West Marredpally, Secunderabad, Telangana',
};

/** A desktop browser, in which the app can be tried out without a phone's position, camera and contacts. */
export const desktopPhone: Phone = {
  ...browserPhone,
  serverAddress: '/Kovira',
  toast: (text) => window.alert(text),
  position: async () => DESKTOP_PLACE,
  fixedPlace: DESKTOP_PLACE,
  hasNoCamera: true,
  sampleContacts: async () => (await import('./sampleContacts.ts')).SAMPLE_CONTACTS,
};
