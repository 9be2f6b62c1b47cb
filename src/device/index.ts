import { lazily, type Registered, register } from '../core/operations.ts';
import { keepLongest } from './longest.ts';
import { replaceFailedPicture } from './pictures/addresses.ts';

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
// Before the fields' own listeners.
document.addEventListener('input', keepLongest, true);
// Only a capturing listener hears it, since the event doesn't bubble.
document.addEventListener('error', replaceFailedPicture, true);

declare module '../core/operations.ts' {
  interface Operations extends Registered<typeof operations> {}
}
