import { registerLazily } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';

declare module '../core/operations.ts' {
  interface Operations
    extends Pick<
      typeof import('./professionalsCount.ts'),
      'GetProfsConnectedCount' | 'GetLnchProfsConnectedCount'
    > {}
}
registerLazily(
  ['GetProfsConnectedCount', 'GetLnchProfsConnectedCount'],
  () => import('./professionalsCount.ts'),
);

registerScreens({
  'MNewLanding.htm': () => import('./home.ts').then(({ searchHome }) => searchHome),
  'MSBC.htm': () => import('./categories.ts').then(({ categories }) => categories),
});
