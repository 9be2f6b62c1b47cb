import type { Registered } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';

const pages = {
  'MProLanding.htm': () => import('./dashboards.ts').then(({ professionalCorner }) => professionalCorner),
  'MUserLanding.htm': () => import('./dashboards.ts').then(({ ownProfile }) => ownProfile),
};

registerScreens(pages);

declare module '../shell/screens.ts' {
  interface Pages extends Registered<typeof pages> {}
}
