/** Drawing a part of the page into a picture, and handing the picture to other apps. */
import { ZNAlert } from '../core/dialogs.ts';
import { m_arrQorAdMsgs } from '../core/messages/classifieds.ts';
import { mayFetch } from '../core/serverAddress.ts';
import { phone } from '../core/state.ts';
import { dataUrlOf } from '../platform/dataUrl.ts';
import { PHONE_ANSWERS_WITHIN } from './permissions.ts';
import { within } from './within.ts';

const IMAGE_LOADS_WITHIN = 10_000;
const DRAWN_WITHIN = 30_000;

export interface DrawOptions {
  format?: 'png' | 'jpeg';
  /** Picture pixels per CSS pixel; by default the screen's. */
  scale?: number;
}

/**
 * Draws the element on white; undefined if that fails. It is copied at once, so the caller may change or remove
 * it right away. The copy has no ancestors: the element's styles must hang on its own class or id. A hidden
 * element is drawn as wide as the page.
 */
export async function drawPicture(
  element: HTMLElement,
  options: DrawOptions = {},
): Promise<File | undefined> {
  const copy = element.cloneNode(true) as HTMLElement;
  copy.hidden = false;
  const stage = offScreen(element.offsetWidth || document.body.clientWidth);
  stage.append(copy);
  document.body.append(stage);
  const picture = await within(DRAWN_WITHIN, draw(copy, options));
  stage.remove();
  return picture;
}

function offScreen(width: number): HTMLElement {
  const stage = document.createElement('div');
  stage.inert = true;
  stage.ariaHidden = 'true';
  Object.assign(stage.style, { position: 'fixed', top: '0', right: '200vw', width: `${width}px` });
  return stage;
}

async function draw(
  copy: HTMLElement,
  { format = 'png', scale = devicePixelRatio }: DrawOptions,
): Promise<File> {
  const [{ snapdom }] = await Promise.all([
    import('@zumer/snapdom'),
    ...[...copy.querySelectorAll('img')].map(embedOrRemove),
  ]);
  const picture = await snapdom.toBlob(copy, { format, scale, dpr: 1, quality: 1, backgroundColor: '#fff' });
  return new File([picture], `Kovira.${format === 'png' ? 'png' : 'jpg'}`, { type: picture.type });
}

/** The renderer would give a slow line three seconds, and draw a grey box for an image that it can't fetch. */
async function embedOrRemove(image: HTMLImageElement): Promise<void> {
  if (!(await within(IMAGE_LOADS_WITHIN, embed(image)))) image.remove();
}

async function embed(image: HTMLImageElement): Promise<boolean> {
  image.loading = 'eager';
  // The security policy lets an image show these addresses, but not a script fetch them.
  if (!/^(data|blob):/.test(image.src)) {
    if (!mayFetch(image.src)) return false;
    image.src = await dataUrlOf(await (await fetch(image.src)).blob());
  }
  await image.decode();
  return true;
}

/** Opens the share sheet; browsers have none. Phones report a cancelled sheet as a failure, so none is shown. */
export async function sharePicture(picture: File, text = ''): Promise<void> {
  await phone.device?.share(text, [picture]).catch(() => {});
}

/** Whether WhatsApp can take a message. The user is told if it is missing, except in a browser. */
export async function checkWhatsApp(): Promise<boolean> {
  if (!phone.device) return false;
  const isInstalled = await within(PHONE_ANSWERS_WITHIN, phone.device.whatsApp.isInstalled());
  if (!isInstalled) ZNAlert(m_arrQorAdMsgs.msgWhatsAppNotInst);
  return isInstalled ?? false;
}

/** Resolves once WhatsApp has the message, or the user was told that it failed. */
export async function shareToWhatsApp(picture: File, text: string): Promise<void> {
  await phone.device?.whatsApp.share(text, picture).catch(() => ZNAlert(m_arrQorAdMsgs.msgWhatsAppNotInst));
}
