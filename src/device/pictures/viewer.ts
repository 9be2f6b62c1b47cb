/** The dialog that shows pictures as large as the screen allows, one at a time. */

import type { LocationImageRow } from '../../api/places.ts';
import { OpenModalPopUp } from '../../core/dialogs.ts';
import { hostElement } from '../../core/markup.ts';
import { onSwipe } from '../../shell/swipe.ts';
import { fullSizePath, PrepareDefaultImage } from './addresses.ts';

export type Picture = Pick<LocationImageRow, 'ID' | 'IP' | 'IC'>;

/** The value of `IC` for a picture with a full-size copy. */
export const FULL_SIZE_EXISTS = 2;

let pictures: Picture[] = [];
let current = 0;

/** Opens the viewer at one of the pictures. */
export function Cmn_ShowImagesInPopup(id: number, these: Picture[]): void {
  if (these.length === 0) return;
  pictures = these;
  const tapped = pictures.findIndex(({ ID }) => ID === id);
  showPicture(Math.max(tapped, 0));
  OpenModalPopUp('divImagesPopup');
}

/** Opens the viewer on a person's picture. */
export function Cmn_ShowProfileImageInPopup(id: number, address: string, sizes: number): void {
  if (address) Cmn_ShowImagesInPopup(id, [{ ID: id, IP: address, IC: sizes }]);
}

export function Cmn_PreviousImage(): void {
  showPicture(current - 1);
}

export function Cmn_NextImage(): void {
  showPicture(current + 1);
}

function showPicture(at: number): void {
  const picture = pictures[at];
  if (!picture) return;
  current = at;
  hostElement('LnkPrevious').hidden = at === 0;
  hostElement('LnkNext').hidden = at === pictures.length - 1;
  const image = imageAt(picture.IP);
  hostElement('tdImagesData').replaceChildren(image);
  if (picture.IC === FULL_SIZE_EXISTS && picture.IP) sharpen(image, picture.IP);
}

/** Puts the full-size copy in the picture's place once it is there. */
async function sharpen(image: HTMLImageElement, path: string): Promise<void> {
  const full = imageAt(await fullSizePath(path));
  full.onload = () => image.replaceWith(full);
}

function imageAt(path: string): HTMLImageElement {
  const image = new Image();
  image.alt = pictures.length > 1 ? `Picture ${current + 1} of ${pictures.length}` : 'Picture';
  image.src = PrepareDefaultImage(path);
  onSwipe(image, (direction) => (direction === 'left' ? Cmn_NextImage() : Cmn_PreviousImage()));
  return image;
}
