import { type AppScreen, button, isSimulated, pageOf, tap } from './actions.ts';
import { cameraPhoto } from './pictureFiles.ts';

const PNG = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mPgjvX7DwADWwG2Wk0hGQAAAABJRU5ErkJggg==',
  'base64',
);

/** What the simulated phone's gallery offers, and the file that stands for each in a browser: here a camera's photo. */
const FILES = {
  Hills: { name: 'hills.jpg' },
  Sunset: { name: 'sunset.jpg' },
  Dunes: { name: 'dunes.png', buffer: PNG },
  'Wrong type': { name: 'animation.gif', buffer: Buffer.from('GIF89a') },
};

/**
 * Taps the button that opens the gallery or the camera, by default that of the open picture sheet, and picks a sample.
 * A phone's permission request is allowed.
 */
export async function choosePicture(
  screen: AppScreen,
  sample: keyof typeof FILES | 'Cancel' = 'Hills',
  opener = 'Select Picture',
): Promise<void> {
  const page = pageOf(screen);
  if (!isSimulated(screen)) {
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), tap(screen, opener)]);
    if (sample === 'Cancel') return chooser.element().dispatchEvent('cancel');
    return chooser.setFiles({ buffer: await cameraPhoto(page), mimeType: 'image/jpeg', ...FILES[sample] });
  }
  await tap(screen, opener);
  const allow = button(page.getByRole('alertdialog', { name: 'take pictures' }), 'Allow');
  const gallery = page.getByRole('alertdialog', { name: /^(Photos|Camera)$/ });
  await allow.or(gallery).waitFor();
  if (await allow.isVisible()) await allow.click();
  await tap(gallery, sample);
}
