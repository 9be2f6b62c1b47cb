import { registerScreens } from '../shell/screens.ts';

registerScreens({
  'MLaunch.htm': () => import('./launch.ts').then(({ launch }) => launch),
});
