/** Pictures as users have them, and what arrives of them on the server. */
import type { Page } from '@playwright/test';
import { withCameraData } from '../../samples/cameraData.ts';
import type { Server } from '../../server/server.ts';

let photo: Buffer | undefined;

/** What a phone's gallery returns: 12 megapixels in 4 MB, lying on their side. Upright they are blue above green. */
export async function cameraPhoto(page: Page): Promise<Buffer> {
  if (photo) return photo;
  const jpeg = await drawPicture(
    page,
    'image/jpeg',
    [4032, 3024],
    [
      ['#0f0', 4032],
      ['#00f', 2016],
    ],
  );
  const content = await withCameraData(new Blob([Uint8Array.from(jpeg)])).arrayBuffer();
  photo = Buffer.concat([Buffer.from(content)], 4 * 1024 * 1024);
  return photo;
}

/** A picture with coloured areas, each from the left edge to the given width. The rest is transparent. */
export async function drawPicture(
  page: Page,
  type: string,
  size: [width: number, height: number],
  areas: [colour: string, width: number][] = [],
): Promise<Buffer> {
  const address = await page.evaluate(
    ({ type, size: [width, height], areas }) => {
      const canvas = Object.assign(document.createElement('canvas'), { width, height });
      const pen = canvas.getContext('2d') as CanvasRenderingContext2D;
      for (const [colour, width] of areas) {
        pen.fillStyle = colour;
        pen.fillRect(0, 0, width, height);
      }
      return canvas.toDataURL(type);
    },
    { type, size, areas },
  );
  return Buffer.from(address.slice(address.indexOf(',') + 1), 'base64');
}

/** The newest picture on the server. Its colours are those at the top and at the bottom, as "001" for blue. */
export async function arrivedPicture(page: Page, { db }: Server) {
  const newest = db.prepare<[], { type: string; content: Buffer }>(
    'SELECT type, content FROM files ORDER BY rowid DESC LIMIT 1',
  );
  const { type, content } = newest.get() ?? { type: '', content: Buffer.alloc(0) };
  const drawn = await page.evaluate(async (encoded) => {
    const bytes = Uint8Array.from(atob(encoded), (byte) => byte.charCodeAt(0));
    const picture = await createImageBitmap(new Blob([bytes]));
    const { width, height } = picture;
    const pen = new OffscreenCanvas(width, height).getContext('2d') as OffscreenCanvasRenderingContext2D;
    pen.drawImage(picture, 0, 0);
    const colours = [0, height - 1].map((y) =>
      [...pen.getImageData(0, y, 1, 1).data.subarray(0, 3)].map((part) => Math.round(part / 255)).join(''),
    );
    return { width, height, colours };
  }, content.toString('base64'));
  return { ...drawn, type, hasNotes: content.includes('Exif') };
}
