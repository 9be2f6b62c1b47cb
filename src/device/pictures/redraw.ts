/** The server's limit and slow lines allow no photo at a camera's full size. */
const LONGER_SIDE = 2048;
const QUALITY = 0.85;

/**
 * The picture as an upright JPEG of at most 2048 pixels, without the notes of the camera, such as where the photo was
 * taken. Undefined when it can't be decoded, and for a GIF, which would lose its animation.
 */
export async function redraw(picture: File): Promise<File | undefined> {
  if ((await picture.slice(0, 3).text()) === 'GIF') return undefined;
  const address = URL.createObjectURL(picture);
  try {
    const content = await drawnAsJpeg(await load(address));
    const name = `${picture.name.replace(/\.[^.]*$/, '')}.jpg`;
    return content ? new File([content], name, { type: content.type }) : undefined;
  } catch {
    return undefined;
  } finally {
    URL.revokeObjectURL(address);
  }
}

/** An image element, unlike a bitmap, is decoded only at the size in which it is drawn. That spares a phone's memory. */
function load(address: string): Promise<HTMLImageElement> {
  return new Promise((loaded, failed) => {
    const image = new Image();
    image.onload = () => loaded(image);
    image.onerror = failed;
    image.src = address;
  });
}

function drawnAsJpeg(image: HTMLImageElement): Promise<Blob | null> {
  const { naturalWidth, naturalHeight } = image;
  const scale = Math.min(1, LONGER_SIDE / Math.max(naturalWidth, naturalHeight));
  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, Math.round(naturalWidth * scale));
  canvas.height = Math.max(1, Math.round(naturalHeight * scale));
  const pen = canvas.getContext('2d') as CanvasRenderingContext2D;
  // A JPEG has no transparency, which would turn black.
  pen.fillStyle = '#fff';
  pen.fillRect(0, 0, canvas.width, canvas.height);
  pen.imageSmoothingQuality = 'high';
  pen.drawImage(image, 0, 0, canvas.width, canvas.height);
  return new Promise((drawn) => canvas.toBlob(drawn, 'image/jpeg', QUALITY));
}
