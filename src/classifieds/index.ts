import { registerLazily } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';

declare module '../core/operations.ts' {
  interface Operations
    extends Pick<typeof import('../account/userCounts.ts'), 'GetPplUsersAndFrndsCountInfo'> {}
}
registerLazily(['GetPplUsersAndFrndsCountInfo'], () => import('../account/userCounts.ts'));

const portals = () => import('./portals.ts');

registerScreens({
  'MBookmarkLanding.htm': () => import('./homeHub.ts').then(({ home }) => home),
  'MClassifiedReach.htm': () => import('./reach.ts').then(({ reach }) => reach),
  'MJobPortal.htm': () => portals().then(({ jobPortal }) => jobPortal),
  'MPropertyRelated.htm': () => portals().then(({ propertyPortal }) => propertyPortal),
});
