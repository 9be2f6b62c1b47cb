import { registerLazily } from '../core/operations.ts';

declare module '../core/operations.ts' {
  interface Operations
    extends Pick<
      typeof import('./bell.ts'),
      'GetNotificationsCount' | 'NvgteToNtfcnsScreen' | 'fnNotificationNavigation'
    > {}
}
registerLazily(
  ['GetNotificationsCount', 'NvgteToNtfcnsScreen', 'fnNotificationNavigation'],
  () => import('./bell.ts'),
);
