/** Sharing a post to WhatsApp, as a picture of its card with a line of text. */
import './share.css';
import { type ClassifiedPostRow, GetShareQAMsg } from '../../api/classifieds.ts';
import { CloseModalPopUp, m_strmsgAjaxError, OpenModalPopUp, ZNAlert } from '../../core/dialogs.ts';
import { hostElement, html, type Markup, show } from '../../core/markup.ts';
import { callServer } from '../../core/server.ts';
import { settings } from '../../core/settings.ts';
import { latest } from '../../core/signals.ts';
import { core, Env } from '../../core/state.ts';
import { shortened } from '../../core/text.ts';
import { PrepareDefaultImage } from '../../device/pictures/addresses.ts';
import { checkWhatsApp, drawPicture, shareToWhatsApp } from '../../device/sharing.ts';
import { areCategoriesKnown } from '../masters.ts';
import { byline, calendarOf, type FactStyle, factsOf, paragraph } from './facts.ts';

/**
 * Turns a post into a picture and hands it to WhatsApp with a line of text. The text is fetched
 * first, then WhatsApp and the categories are checked, and only then is the card put into a dialog
 * and drawn. Two signals guard the steps: the pane's, and one that a newer share ends. Each wait
 * can outlast either of them or the dialog, so they are checked again before the next visible
 * step.
 */
const SHARE_AREA = 'divQRPopupDiv';
const BANNER = 'QOACategoryImages/ShareBottomBanner.jpg';
const LONGEST_TEXT = 200;

const asPlainText: FactStyle = { place: (text) => text, numbers: (numbers) => numbers.join(', ') };

/** No overlay covers the screen while the text is fetched, so another share can start; only the newest goes on. */
const nextShare = latest();

export async function sharePost(post: ClassifiedPostRow, pane: AbortSignal): Promise<void> {
  // Taking a new signal ends that of the share before it.
  const signal = nextShare();
  const reply = await callServer(GetShareQAMsg, { QAId: post.ID }, { signal: pane, tellsFailure: true });
  if (!reply || signal.aborted || !(await checkWhatsApp())) return;
  const isDrawable = await areCategoriesKnown(pane);
  if (signal.aborted || pane.aborted) return;
  if (!isDrawable) return ZNAlert(m_strmsgAjaxError);
  // A refusal or an empty text falls back to the default line.
  const text = reply.status === '1' && reply.text;
  await drawAndShare(PrepareQRPostToShareContent(post), text || defaultText(), signal);
}

function defaultText(): string {
  // The trim drops the trailing space when no web address is set.
  return `To view this classified and more content like this, get Kovira app. ${settings.webAddress}`.trim();
}

/** The user sees the card while it is drawn, and can cancel the share with back. */
async function drawAndShare(card: Markup, text: string, signal: AbortSignal): Promise<void> {
  const area = hostElement<HTMLDialogElement>(SHARE_AREA);
  show(area, card);
  OpenModalPopUp(SHARE_AREA);
  // iOS limits the size of a canvas.
  const scale = core.m_nEnv === Env.IosApp ? 5 : 10;
  const picture = await drawPicture(area.firstElementChild as HTMLElement, { format: 'jpeg', scale });
  // Going back closes the dialog, which cancels the share even though the picture has been drawn.
  if (signal.aborted || !area.open || !area.isConnected) return;
  if (picture) await shareToWhatsApp(picture, text);
  else ZNAlert(m_strmsgAjaxError);
  // A newer share uses the same dialog, so an overtaken one must leave it open.
  if (!signal.aborted) CloseModalPopUp(SHARE_AREA);
}

/**
 * The card leaves out the picture if the post has none, and cuts the text to 200. A post outside
 * the known categories gets the calendar layout with its text uncut.
 */
export function PrepareQRPostToShareContent(post: ClassifiedPostRow): Markup {
  const picture = post.I[0]?.IP;
  const facts = factsOf(post, asPlainText);
  return html`<div id="div_slideshow_container" class="share-card">
    ${picture && html`<img id="imgQR1" src="${PrepareDefaultImage(picture)}" alt="">`}
    <h2>${post.QT}</h2>
    <div id="divContentQAData4Share">
      <p class="soft">${byline(post.AN, post)}</p>
      ${facts ? html`${facts}${paragraph(shortened(post.QA, LONGEST_TEXT))}` : calendarOf(post)}
    </div>
    <img class="banner" src="${PrepareDefaultImage(BANNER)}" alt="">
  </div>`;
}
