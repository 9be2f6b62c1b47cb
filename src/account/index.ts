/*
 * Makes the account screens and operations known to the rest of the app under their names. Both
 * tables hold functions that import a module on demand, so the screens' code isn't loaded by
 * registering them. The `declare module` blocks derive their types from the same tables, so a new
 * entry is also typed for callers elsewhere.
 */
import { lazily, type Registered, register } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';

const pages = {
  'MUTOP.htm': () => import('./listing/wizard.ts').then(({ listing }) => listing),
  'MUserValidation.htm': () => import('./onboarding/onboarding.ts').then(({ onboarding }) => onboarding),
  'MUserToProf.htm': () => import('./listing/shortListing.ts').then(({ shortListing }) => shortListing),
  'MEditProfile.htm': () => import('./profile/editProfile.ts').then(({ editProfile }) => editProfile),
};
const operations = {
  ...lazily(() => import('./addressSaves.ts'), 'InsertUserAddress'),
  ...lazily(() => import('./deletion.ts'), 'KoviraAccountDeleteConfirm'),
  ...lazily(() => import('./user/record.ts'), 'changeOwnRecord'),
  ...lazily(() => import('./user/counts.ts'), 'GetPplUsersAndFrndsCountInfo'),
};

registerScreens(pages);
register(operations);

declare module '../shell/pages.ts' {
  interface Pages extends Registered<typeof pages> {}
}
declare module '../core/operations.ts' {
  interface Operations extends Registered<typeof operations> {}
}
