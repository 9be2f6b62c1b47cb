/**
 * The cells of a professional's row: what result lists, the lists of friends and the profile card have in common.
 * Whatever a row lacks, or holds in an unreadable form, makes an empty cell.
 */
import type { FullProfileRow, LocationEntry, ProfessionalRow, RecommenderEntry } from '../api/discovery.ts';
import type { Json } from '../api/method.ts';
import { html, type Markup, tap } from '../core/markup.ts';
import { parseJson } from '../core/store.ts';
import { dialAddress, trimmed } from '../core/text.ts';
import { isPicture, PrepareDefaultImage } from '../device/pictures/addresses.ts';
import { PrepareDistanceValue } from '../shell/format.ts';

/** The fields that rows and profile card share. */
type Fields = Omit<ProfessionalRow, 'TTL' | 'LD' | 'TAT'>;

/** A row with the lists that it holds as texts read once, for all its cells. */
export type Professional<Row extends Fields = Fields> = Row & {
  /** The first business location; the lists show no other. */
  location: Partial<LocationEntry>;
  /** The user's friends who recommend this professional. */
  friends: RecommenderEntry[];
};

export function readProfessional<Row extends Fields>(row: Row): Professional<Row> {
  return { ...row, location: listIn(row.L)[0] ?? {}, friends: listIn(row.PB) };
}

function listIn<Entry>(text: Json<Entry[]>): Entry[] {
  const list = parseJson<Entry[]>(text);
  return Array.isArray(list) ? list : [];
}

/** The picture, which a tap shows large. */
export function picture({ UI, PN, IU, IC }: Professional): Markup {
  const image = html`<img class="avatar" src="${PrepareDefaultImage(IU)}" alt="" width="56" height="56" loading="lazy">`;
  if (!isPicture(IU)) return image;
  return html`<button class="picture" aria-label="Picture of ${PN}" ${tap('Cmn_ShowProfileImageInPopup', UI, IU, IC)}>${image}</button>`;
}

/** The name, which opens the profile card. */
export function name({ UI, PN }: Professional): Markup {
  return html`<button class="name" ${tap('GetFullProfessionalDetails', UI, 0, 0, 'SrchRslts')}>${trimmed(PN)}</button>`;
}

/** "Dentist, Smile Dental Care" */
export function title({ TTL, location }: Professional<ProfessionalRow>): string {
  return joined(trimmed(TTL) || trimmed(location.TTL), trimmed(location.CN));
}

/** "Banjara Hills, Hyderabad" */
export function place({ location }: Professional): string {
  return joined(trimmed(location.A), trimmed(location.LC));
}

/** "1.5 km"; empty for a business whose area isn't known. */
export function distance({ LD, location }: Professional<ProfessionalRow>): string {
  return location.A === '' ? '' : PrepareDistanceValue(LD);
}

/** The number to call, the first location's when the professional gave none; empty without any. */
export function phoneNumber({ CON, location }: Professional): string {
  const number = trimmed(CON || location.LCNJ?.[0]?.LCNJ);
  return number.toLowerCase() === 'undefined' ? '' : number;
}

/** Dials the professional. Without a number it shows the friends who could help, if there are any. */
export function call(row: Professional): Markup {
  const label = html`<i class="icon" data-icon="phone"></i>Call`;
  const number = phoneNumber(row);
  if (number) return html`<a class="call" href="${dialAddress(number)}">${label}</a>`;
  if (row.friends.length === 0) return html`<button class="call" disabled>${label}</button>`;
  return html`<button class="call" ${tap('GetPreferredByDetailsForCall', row.friends)}>${label}</button>`;
}

/** Average and number of ratings, or the invitation to be the first; both open the reviews. */
export function ratings(row: Professional): Markup {
  const { UI, RC, UR } = row;
  const open = (from: string) => tap('GetReviewInfo', UI, reviewContext(row), 0, '', from);
  if (!RC)
    return html`<button class="ratings" ${open('Search')}><i class="icon" data-icon="star"></i>RATE</button>`;
  const average = Math.trunc(UR) > 0 && `Avg.: ${Number(UR).toFixed(2)}`;
  return html`<button class="ratings" ${open('DirectConnects')}><i class="icon" data-icon="star-full"></i><b id="lblSrchRatingCount_${UI}">${average}</b><span id="lblSrchUserRatingCount_${UI}">${RC} Rating(s)</span></button>`;
}

/**
 * Brings the rows and the card of a professional up to date once the user has rated, also those that lie under the
 * reviews. A row that invites to be the first keeps its invitation.
 */
export function ManageRatingForSlctdUser(userId: number, average: number, count: number): void {
  if (!average) return;
  const averages = `#lblSrchRatingCount_${userId}, #lblPCRatingCount_${userId}, #lblNLRatingCount_${userId}`;
  const counts = `#lblSrchUserRatingCount_${userId}, #lblPCUSerRatingCount_${userId}, #lblNLRatingCount_${userId} ~ #spnReviewId`;
  for (const label of document.querySelectorAll(averages)) label.textContent = `Avg: ${average.toFixed(2)}`;
  if (!count) return;
  for (const label of document.querySelectorAll(counts)) label.textContent = `${count} Rating(s)`;
}

/** How many recommend the professional, and the first friend among them; empty without a friend. */
export function recommenders({ TRec, friends }: Professional): Markup {
  const [friend] = friends;
  if (!friend?.PB) return html``;
  const total = Math.max(TRec || 0, friends.length);
  return html`<button class="recommenders" ${tap('GetPreferredByDetails', friends, total)}><i class="icon" data-icon="people"></i><span>Recommended by : <b>${total}</b> <span>Including ${friend.PB}</span></span></button>`;
}

/** Follows the professional, or ends it. The profile card gives its own row, and may lie over a list. */
export function favourite({ UI, PF }: Professional, card?: FullProfileRow): Markup {
  const id = card ? `FD_${UI}` : UI;
  const follow = tap('ManagePreferredProviders', UI, card?.TT ?? 0, card?.PT ?? 0);
  return html`<button class="favourite" id="${id}" aria-pressed="${PF > 0 ? 'true' : 'false'}" ${follow}><i class="icon" data-icon="heart"></i>Favorite</button>`;
}

/** Whether the rows and cards on show say that the user follows a professional. */
export function isFavourite(userId: number): boolean {
  return favouriteButtons(userId).some((button) => button.ariaPressed === 'true');
}

export function markFavourite(userId: number, followed: boolean): void {
  for (const button of favouriteButtons(userId)) button.ariaPressed = String(followed);
}

function favouriteButtons(userId: number): Element[] {
  return [...document.querySelectorAll(`[id="${userId}"], #FD_${userId}`)];
}

/** What the reviews screen shows of the professional whom it was opened for. */
export interface ReviewContext {
  PreferredID: number;
  ProfsnName: string;
  SpclznName: string;
  CityAndArea: string;
  ProfType: number;
  ImgPath: string;
  SD: string;
  IC: number;
  BN: string;
}

export function reviewContext(row: Professional): ReviewContext {
  return {
    PreferredID: row.UI,
    ProfsnName: trimmed(row.PN),
    SpclznName: keywords(row),
    CityAndArea: place(row),
    ProfType: 0,
    ImgPath: row.IU,
    SD: row.SD,
    IC: row.IC || 0,
    BN: trimmed(row.location.CN),
  };
}

const LONGEST_KEYWORDS = 50;

/** The keywords, cut where they would fill more than a line or two. */
export function keywords({ SP }: Professional): string {
  const text = trimmed(SP);
  return text.length > LONGEST_KEYWORDS ? `${text.slice(0, LONGEST_KEYWORDS)}...` : text;
}

export function joined(...texts: string[]): string {
  return texts.filter(Boolean).join(', ');
}
