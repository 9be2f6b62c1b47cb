/** Registers what the intro needs, and no more: this is part of the main bundle. */
import '../account/afterDeletion.ts';
import { launch } from '../account/launch.ts';
import { lazily, type Registered, register } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';

const pages = {
  'MLaunch.htm': async () => launch,
  // The only way on from the intro, so the other screens are registered with it.
  'MRegistration.htm': async () => {
    const [{ registration }] = await Promise.all([
      import('../account/registration.ts'),
      import('./index.ts'),
    ]);
    return registration;
  },
};
const operations = lazily(() => import('../discovery/professionalsCount.ts'), 'GetLnchProfsConnectedCount');

registerScreens(pages);
register(operations);

declare module '../shell/pages.ts' {
  interface Pages extends Registered<typeof pages> {}
}
declare module '../core/operations.ts' {
  interface Operations extends Registered<typeof operations> {}
}
