import type { PictureSource } from './phone.ts';

/** Opens the browser's own file chooser, or a phone browser's camera; undefined when the user cancels. */
export function chooseFile(source: PictureSource): Promise<File | undefined> {
  return new Promise((chosen) => {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = 'image/jpeg,image/png';
    if (source === 'camera') input.setAttribute('capture', 'environment');
    input.onchange = () => chosen(input.files?.[0]);
    input.oncancel = () => chosen(undefined);
    input.click();
  });
}
