/*
 * Registers the screens and operations of this folder under their names, with each module behind a
 * dynamic import, so that building the tables loads no module. The two declarations merge the same
 * tables into shared interfaces, which keeps names and types in step.
 */
import { lazily, type Registered, register } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';

const pages = {
  'MCurrLocation.htm': () => import('./picker.ts').then(({ picker }) => picker),
  'HomeLocation.htm': () => import('./home/location.ts').then(({ homeLocation }) => homeLocation),
  'MLocations.htm': () => import('./locations/editor.ts').then(({ locationEditor }) => locationEditor),
};
const operations = {
  ...lazily(() => import('./home/location.ts'), 'cmn_GetUsrHomeEPAddress'),
  ...lazily(() => import('./picker.ts'), 'showOnMap'),
};

registerScreens(pages);
register(operations);

declare module '../shell/pages.ts' {
  interface Pages extends Registered<typeof pages> {}
}
declare module '../core/operations.ts' {
  interface Operations extends Registered<typeof operations> {}
}
