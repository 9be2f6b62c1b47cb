import { registerLazily } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';
import { launch } from './launch.ts';

declare module '../core/operations.ts' {
  interface Operations extends Pick<typeof import('./userRecord.ts'), 'GetUserDetails'> {}
}
registerLazily(['GetUserDetails'], () => import('./userRecord.ts'));

registerScreens({
  // The first screen that anyone sees comes with the app itself.
  'MLaunch.htm': async () => launch,
  'MRegistration.htm': () => import('./registration.ts').then(({ registration }) => registration),
  'MUTOP.htm': () => import('./listing/wizard.ts').then(({ listing }) => listing),
  'MUserValidation.htm': () => import('./onboarding.ts').then(({ onboarding }) => onboarding),
});
