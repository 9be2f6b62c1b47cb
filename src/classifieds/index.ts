/*
 * Makes the classifieds' pages and one operation known to the app as soon as this module is
 * imported. Each page name maps to a function that imports its module only when called, so
 * registering loads no screen. The declarations at the end derive their types from the same two
 * constants, so a new entry is typed by being added there.
 */
import { lazily, type Registered, register } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';

const pages = {
  'MBookmarkLanding.htm': () => import('./homeHub.ts').then(({ home }) => home),
  'MClassifiedReach.htm': () => import('./reach.ts').then(({ reach }) => reach),
  'MJobPortal.htm': () => import('./portals.ts').then(({ jobPortal }) => jobPortal),
  'MPropertyRelated.htm': () => import('./portals.ts').then(({ propertyPortal }) => propertyPortal),
  'MPostQorAd.htm': () => import('./post/shortComposer.ts').then(({ shortComposer }) => shortComposer),
  'MQandR.htm': () => import('./screen.ts').then(({ classifiedsScreen }) => classifiedsScreen),
};
const operations = { ...lazily(() => import('./screen.ts'), 'OnPostClickInNtfScreen') };

registerScreens(pages);
register(operations);

declare module '../shell/pages.ts' {
  interface Pages extends Registered<typeof pages> {}
}
declare module '../core/operations.ts' {
  interface Operations extends Registered<typeof operations> {}
}
