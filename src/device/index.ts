import { lazily, type Registered, register } from '../core/operations.ts';

const operations = {
  ...lazily(() => import('./clearBox.ts'), 'clearBox'),
  ...lazily(
    () => import('./pictures/viewer.ts'),
    'Cmn_ShowImagesInPopup',
    'Cmn_ShowProfileImageInPopup',
    'Cmn_PreviousImage',
    'Cmn_NextImage',
  ),
};

register(operations);

declare module '../core/operations.ts' {
  interface Operations extends Registered<typeof operations> {}
}
