/** The cells of a professional's row, shared by all lists of people and the profile card. */
import type { FullProfileRow, LISTED, LocationEntry, ProfessionalRow } from '../api/discovery.ts';
import type { PlaceList } from '../api/recommenders.ts';
import type { Row } from '../api/replies.ts';
import { html, type Markup, show, tap } from '../core/markup.ts';
import { dialAddress, joined, shortened } from '../core/text.ts';
import { PrepareDefaultImage } from '../device/pictures/addresses.ts';
import { PrepareDistanceValue } from '../shell/format.ts';
import { discovery, type OwnChange } from './state.ts';

/** The fields that rows and profile card share. Some lists know only a location's area and city. */
type Fields = Omit<Row<typeof LISTED>, 'L'> & Pick<ProfessionalRow, 'UI'> & { L: Partial<LocationEntry>[] };

/** How a professional is listed, and under which profession. Most lists don't know, and pass 0 for both. */
type Listed = Pick<FullProfileRow, 'TT' | 'PT'>;

/** A row as all cells read it. */
export type Professional<Own extends Fields = Fields> = Own & {
  /** The first business location; the lists show no other. */
  location: Partial<LocationEntry>;
};

export function asProfessional<Own extends Fields>(row: Own): Professional<Own> {
  return { ...row, ...changedSince(row), location: row.L[0] ?? {} };
}

/** What the user has changed since the row was loaded. A list that is filtered draws its old rows again. */
function changedSince({ UI, readAt }: Fields): OwnChange['fields'] {
  const changes = discovery.ownChanges.filter(({ userId, savedAt }) => userId === UI && savedAt > readAt);
  return Object.assign({}, ...changes.map(({ fields }) => fields));
}

function keepOwnChange(userId: number, fields: OwnChange['fields']): void {
  discovery.ownChanges.push({ userId, savedAt: performance.now(), fields });
}

/** Marks the element that holds a person's cells, a row or the card, so that updates find it. */
export function belongsTo(userId: number): Markup {
  return html`data-user="${userId}"`;
}

/** All rows and cards of a person, including those under an overlay. */
function elementsOf(userId: number): HTMLElement[] {
  return [...document.querySelectorAll<HTMLElement>(`[data-user="${Number(userId)}"]`)];
}

function cellsOf(userId: number, selector: string): Element[] {
  return elementsOf(userId).flatMap((row) => row.querySelector(selector) ?? []);
}

/** The picture; a tap enlarges it. */
export function picture({ UI, PN, IU, IC }: Pick<Fields, 'UI' | 'PN' | 'IU' | 'IC'>): Markup {
  const image = html`<img class="avatar" src="${PrepareDefaultImage(IU)}" alt="" width="56" height="56" loading="lazy">`;
  if (!IU) return image;
  return html`<button class="picture" aria-label="Picture of ${PN}" ${tap('Cmn_ShowProfileImageInPopup', UI, IU, IC)}>${image}</button>`;
}

/** The name, which opens the profile card. `subPage` names the list in the visit report. */
export function name({ UI, PN }: Pick<Fields, 'UI' | 'PN'>, subPage = 'SrchRslts', listed?: Listed): Markup {
  return html`<button class="name" ${tap('GetFullProfessionalDetails', UI, listed?.PT ?? 0, listed?.TT ?? 0, subPage)}>${PN}</button>`;
}

/** "Dentist, Smile Dental Care" */
export function title({ TTL, location }: Pick<Professional<ProfessionalRow>, 'TTL' | 'location'>): string {
  return joined(TTL || location.TTL, location.CN);
}

/** "Banjara Hills, Hyderabad" */
export function place({ location }: Pick<Professional, 'location'>): string {
  return joined(location.A, location.LC);
}

/** The same for people who needn't be professionals. */
export function placeLine([first]: PlaceList): string {
  return place({ location: first ?? {} });
}

/** "1.5 km"; empty for a business whose area isn't known. */
export function distance({ LD, location }: Professional<ProfessionalRow>): string {
  return location.A === '' ? '' : PrepareDistanceValue(LD);
}

/** The number to call, the first location's when the professional gave none; empty without any. */
export function phoneNumber({ CON, location }: Pick<Professional, 'CON' | 'location'>): string {
  const number = CON || (location.LCNJ?.[0]?.LCNJ ?? '');
  return number.toLowerCase() === 'undefined' ? '' : number;
}

/** Dials the professional. Without a number it shows the friends who could help, if there are any. */
export function call(row: Pick<Professional, 'CON' | 'location' | 'PB'>): Markup {
  const label = html`<i class="icon" data-icon="phone"></i>Call`;
  const number = phoneNumber(row);
  if (number) return html`<a class="call" href="${dialAddress(number)}">${label}</a>`;
  if (row.PB.length === 0) return html`<button class="call" disabled>${label}</button>`;
  return html`<button class="call" ${tap('GetPreferredByDetailsForCall', row.PB)}>${label}</button>`;
}

/** The average and the number of ratings, or "RATE" while there is none. Opens the reviews. */
export function ratings(row: Professional, listed?: Listed): Markup {
  const subPage = row.RC || listed ? 'DirectConnects' : 'Search';
  const context = reviewContext(row, listed?.PT);
  const open = tap('GetReviewInfo', row.UI, context, listed?.TT ?? 0, subPage);
  return html`<button class="ratings" ${open}>${ratingLabel('Avg.', row.RC && row.UR, row.RC)}</button>`;
}

/** The average and "Reviews", for the lists that show no number of ratings. */
export function reviewsLink(row: Professional, subPage: string): Markup {
  const open = tap('GetReviewInfo', row.UI, reviewContext(row), 0, subPage);
  return html`<button class="ratings" ${open}>${ratingLabel('Avg.', row.UR, 0, 'Reviews')}</button>`;
}

/** The content of a `.ratings` button. Lists write "Avg."; the card, and what a new rating changes, "Avg". */
export function ratingLabel(
  heading: 'Avg.' | 'Avg',
  rating: number,
  count: number,
  withoutCount = 'RATE',
): Markup {
  const average = rating >= 1 ? `${heading}: ${rating.toFixed(2)}` : '';
  return html`<i class="icon" data-icon="${average || count > 0 ? 'star-full' : 'star'}"></i><b>${average}</b>${average && ' '}<span>${count > 0 ? `${count} Rating(s)` : withoutCount}</span>`;
}

/** Shows a professional's new figures in all their rows and on their card. A first rating replaces "RATE". */
export function ManageRatingForSlctdUser(userId: number, average: number, count: number): void {
  if (!average || !count) return;
  keepOwnChange(userId, { UR: average, RC: count });
  for (const cell of cellsOf(userId, '.ratings')) show(cell, ratingLabel('Avg', average, count));
}

/** How many recommend the professional, and the first friend among them. A row needs that friend's name. */
export function recommenders(row: Professional): Markup {
  return row.PB[0]?.PB ? recommendersOnCard(row) : html``;
}

/** The same for the profile card, where any friend will do. */
export function recommendersOnCard({ TRec, PB }: Professional): Markup {
  const [friend] = PB;
  if (!friend) return html``;
  const total = Math.max(TRec, PB.length);
  const named = friend.PB && html` <span>Including <span class="person">${friend.PB}</span></span>`;
  return html`<button class="recommenders" ${tap('GetPreferredByDetails', PB, total)}><i class="icon" data-icon="people"></i><span>Recommended by : <b>${total}</b>${named}</span></button>`;
}

/** Follows or unfollows the professional. The profile card passes its own row, which names the listing. */
export function favourite({ UI, PF }: Pick<Fields, 'UI' | 'PF'>, card?: FullProfileRow): Markup {
  const follow = tap('ManagePreferredProviders', UI, card?.TT ?? 0, card?.PT ?? 0);
  return html`<button class="favourite" aria-pressed="${PF > 0 ? 'true' : 'false'}" ${follow}><i class="icon" data-icon="heart"></i>Favorite</button>`;
}

/** Shares the professional's business card as a picture. */
export function share({ UI }: Pick<Fields, 'UI'>): Markup {
  return html`<button class="share icon-button" aria-label="Share business card" ${tap('GetOthersShareFullProfessionalDetails', UI)}><i class="icon" data-icon="share"></i></button>`;
}

/** Whether a professional's rows or card show that the user follows them. */
export function isFavourite(userId: number): boolean {
  return cellsOf(userId, '.favourite').some((button) => button.ariaPressed === 'true');
}

export function markFavourite(userId: number, followed: boolean): void {
  keepOwnChange(userId, { PF: followed ? 1 : 0 });
  for (const button of cellsOf(userId, '.favourite')) button.ariaPressed = String(followed);
}

/** The professional's details that the reviews screen shows. */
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

const LONGEST_KEYWORDS = 50;

export function reviewContext(row: Professional, ProfType = 0): ReviewContext {
  return {
    PreferredID: row.UI,
    ProfsnName: row.PN,
    SpclznName: shortened(row.SP, LONGEST_KEYWORDS),
    CityAndArea: place(row),
    ProfType,
    ImgPath: row.IU,
    SD: row.SD,
    IC: row.IC,
    BN: row.location.CN || row.BN,
  };
}
