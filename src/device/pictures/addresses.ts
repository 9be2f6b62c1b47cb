/** Addresses of pictures: the server gives them as paths, or not at all. */
import { GetOriginalExtension } from '../../api/device.ts';
import { callServer } from '../../core/server.ts';
import { callPrefix } from '../../core/serverAddress.ts';
import { isApp } from '../../core/state.ts';

const NO_PICTURE = './img/profile-pic-placeholder.svg';

/**
 * Phones cache pictures for long, and people change theirs: each run of the app fetches them anew. Browsers do so
 * only after an upload.
 */
const startedAt = Date.now();
let uploadedAt: number | undefined;

/** Makes every picture load again, since an upload may have changed one without changing its address. */
export function renewPictureAddresses(): void {
  uploadedAt = Date.now();
}

/** The address to display for a picture of the server's or a preview; the silhouette without one. */
export function PrepareDefaultImage(path: string | undefined): string {
  if (!path) return NO_PICTURE;
  if (path.startsWith('blob:')) return path;
  const address = serverAddress(path);
  const stamp = uploadedAt ?? (isApp() && startedAt);
  return address && stamp ? `${address}?${stamp}` : (address ?? NO_PICTURE);
}

/**
 * For every picture that doesn't load: a person gets the silhouette, and so does the viewer, which would be an empty
 * black page. Any other picture goes. The map renews its own.
 */
export function replaceFailedPicture({ target: image }: Event): void {
  if (!(image instanceof HTMLImageElement) || image.closest('.map-area')) return;
  if (image.matches('.avatar, #divImagesPopup img') && image.getAttribute('src') !== NO_PICTURE)
    image.src = NO_PICTURE;
  else image.hidden = true;
}

const WHOLE_ADDRESS = /^https?:\/\/[^/]/i;

/** Undefined for what isn't a web address; a script's, say. */
export function serverAddress(path: string): string | undefined {
  // The usual form. Long lists notice the time that it takes to take an address apart.
  if (WHOLE_ADDRESS.test(path)) return path;
  const folder = new URL(`${callPrefix()}/`, location.href);
  if (!URL.canParse(path, folder)) return undefined;
  const { protocol, href } = new URL(path, folder);
  return protocol === 'http:' || protocol === 'https:' ? href : undefined;
}

let suffix: string | undefined;

/** The path of a picture's full-size copy. */
export async function fullSizePath(path: string): Promise<string> {
  if (suffix === undefined) {
    const reply = await callServer(GetOriginalExtension, {}, { failText: null });
    if (reply && reply.status !== '0') suffix = reply.suffix;
  }
  return PrepareImageWithOrgExt(path, suffix ?? '');
}

/** The suffix stands before the extension, which is in small letters there. */
export function PrepareImageWithOrgExt(path: string, suffix: string): string {
  const [, name, extension] = /^(.*[^/])(\.[^./]*)$/s.exec(path) ?? [];
  return suffix && name && extension ? name + suffix + extension.toLowerCase() : path;
}
