import { registerLazily } from '../core/operations.ts';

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
