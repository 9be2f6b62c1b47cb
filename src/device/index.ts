/** What is set off in this folder before any of its modules is needed. */
import { registerLazily } from '../core/operations.ts';

declare module '../core/operations.ts' {
  interface Operations
    extends Pick<typeof import('./permissions.ts'), 'cmn_checkAvailability'>,
      Pick<typeof import('./contacts.ts'), 'fnGetDateTime' | 'syncAllowedContacts'>,
      Pick<typeof import('./clearBox.ts'), 'clearBox'>,
      Pick<
        typeof import('./pictures/viewer.ts'),
        'Cmn_ShowImagesInPopup' | 'Cmn_ShowProfileImageInPopup' | 'Cmn_PreviousImage' | 'Cmn_NextImage'
      > {}
}
registerLazily(['cmn_checkAvailability'], () => import('./permissions.ts'));
registerLazily(['fnGetDateTime', 'syncAllowedContacts'], () => import('./contacts.ts'));
registerLazily(['clearBox'], () => import('./clearBox.ts'));
registerLazily(
  ['Cmn_ShowImagesInPopup', 'Cmn_ShowProfileImageInPopup', 'Cmn_PreviousImage', 'Cmn_NextImage'],
  () => import('./pictures/viewer.ts'),
);
