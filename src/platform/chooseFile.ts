import type { PictureSource, ReadPicture } from './phone.ts';

/** Opens the browser's own file chooser, or a phone browser's camera; undefined when the user cancels. */
export function chooseFile(source: PictureSource): Promise<ReadPicture | undefined> {
  return new Promise((chosen) => {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = 'image/jpeg,image/png';
    if (source === 'camera') input.setAttribute('capture', 'environment');
    input.onchange = () => {
      const file = input.files?.[0];
      chosen(file && (async () => file));
    };
    input.oncancel = () => chosen(undefined);
    input.click();
  });
}
