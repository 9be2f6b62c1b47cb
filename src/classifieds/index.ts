import type { Registered } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';

const pages = {
  'MBookmarkLanding.htm': () => import('./homeHub.ts').then(({ home }) => home),
  'MClassifiedReach.htm': () => import('./reach.ts').then(({ reach }) => reach),
  'MJobPortal.htm': () => import('./portals.ts').then(({ jobPortal }) => jobPortal),
  'MPropertyRelated.htm': () => import('./portals.ts').then(({ propertyPortal }) => propertyPortal),
};

registerScreens(pages);

declare module '../shell/screens.ts' {
  interface Pages extends Registered<typeof pages> {}
}
