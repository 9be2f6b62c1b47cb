/*
 * Connects page names and operation names to the modules that implement them. Importing it is
 * enough, since it registers both tables as a side effect and exports nothing itself. The modules
 * are named in dynamic imports inside functions, so they load when a loader is called and not
 * along with this one. The declarations at the end derive types from the same tables, so a new
 * entry needs no separate typing.
 */
import { lazily, type Registered, register } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';

const pages = {
  'MNewLanding.htm': () => import('./searchHome/searchHome.ts').then(({ searchHome }) => searchHome),
  'MSBC.htm': () => import('./categories/categories.ts').then(({ categories }) => categories),
  'MFullDetails.htm': () => import('./card/card.ts').then(({ card }) => card),
  'MProfUserDetails.htm': () => import('./card/ownView.ts').then(({ ownView }) => ownView),
  'MLanding.htm': () => import('./byProfession/landing.ts').then(({ landing }) => landing),
  'MSearch.htm': () => import('./byProfession/search.ts').then(({ professionSearch }) => professionSearch),
  'MGlobalSearch.htm': () => import('./byProfession/search.ts').then(({ globalSearch }) => globalSearch),
  'MSearchArea.htm': () => import('./searchArea/form.ts').then(({ searchAreaForm }) => searchAreaForm),
  'MToviConnects.htm': () => import('./byProfession/references.ts').then(({ references }) => references),
};
/**
 * The strings are the names of functions that the module exports, and cells refer to them by the
 * same names in `tap`, so a rename has to reach all these places.
 */
const operations = {
  ...lazily(() => import('./searchHome/counts.ts'), 'GetUserTovisCount'),
  ...lazily(() => import('./card/card.ts'), 'GetFullProfessionalDetails'),
  ...lazily(() => import('./card/ownView.ts'), 'ValidateProfUserDetailsPage', 'GetUserViewOfYourProfile'),
  ...lazily(
    () => import('./card/share.ts'),
    'GetShareFullProfessionalDetails',
    'GetOthersShareFullProfessionalDetails',
  ),
  ...lazily(() => import('./aboutText.ts'), 'OpenSelfDescPopup'),
  ...lazily(() => import('./favourite.ts'), 'ManagePreferredProviders'),
  ...lazily(() => import('./recommendersPopup.ts'), 'GetPreferredByDetails', 'GetPreferredByDetailsForCall'),
};

registerScreens(pages);
register(operations);

/**
 * Merges the table's types into the shared interface; this has no effect at run time.
 */
declare module '../shell/pages.ts' {
  interface Pages extends Registered<typeof pages> {}
}
declare module '../core/operations.ts' {
  interface Operations extends Registered<typeof operations> {}
}
