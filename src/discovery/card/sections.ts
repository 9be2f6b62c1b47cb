/** The sections of the profile card. A missing field only drops its own line. */

import type { FullProfileLocationRow, FullProfileRow } from '../../api/discovery.ts';
import { html, type Markup, tap } from '../../core/markup.ts';
import { joined } from '../../core/text.ts';
import { callLinks } from '../../places/businessLocations.ts';
import { coordinatesText } from '../../places/geocoding/address.ts';
import { type Point, readPoint } from '../../places/geocoding/geocoder.ts';
import {
  asProfessional,
  belongsTo,
  call,
  favourite,
  type Professional,
  phoneNumber,
  picture,
  place,
  ratingLabel,
  recommendersOnCard,
  reviewContext,
} from '../cells.ts';
import { isOwn } from '../rows.ts';

/** The card as other users see it. In their own view of it, professionals neither rate nor recommend themselves. */
export function profileCard(
  row: FullProfileRow,
  location: FullProfileLocationRow | undefined,
  isOwnView: boolean,
): Markup {
  // Adds what the user changed since the row was loaded, such as a new rating or follow, and the
  // first entry of `row.L` as `location`. That is not the `location` parameter, whose `UL…` fields
  // feed the line under the name and the facts.
  const professional = asProfessional(row);
  return html`<section class="card who" ${belongsTo(row.UI)}>
      ${picture(professional)}
      <h2 class="person">${row.PN}</h2>
      <p>${joined(location?.ULT, location?.ULCN)}</p>
      ${row.SP && html`<p class="keywords"><b>Keywords: </b>${row.SP}</p>`}
      <p class="place">${place(professional)}</p>
      <div class="trust">${ratings(professional, isOwnView)}${!isOwnView && recommendersOnCard(professional)}</div>
      ${actions(professional)}
    </section>
    ${facts(professional, location, isOwnView)}
    <section id="divPhotosHdr"></section>
    <section class="further-locations"></section>`;
}

/**
 * Draws the rating button, which opens the reviews, or is disabled in the own view. An average
 * below 1 counts as unrated and passes a count of 0, so the label falls back to "RATE": `UR` 4.5
 * with `RC` 12 gives "Avg: 4.50" and "12 Rating(s)", while `UR` 0 gives only "RATE".
 */
function ratings(professional: Professional<FullProfileRow>, isOwnView: boolean): Markup {
  const { UI, UR, RC, SP, PT, BN, TT } = professional;
  // The spread comes first, so the full `SP` and the row's own `BN` replace the shortened keywords
  // and the location's name that `reviewContext` puts there.
  const context = { ...reviewContext(professional, PT), SpclznName: SP, BN };
  const isRated = UR >= 1;
  const open = tap('GetReviewInfo', UI, context, TT, isRated ? 'FullDetails' : 'Search');
  return html`<button class="ratings" ${isOwnView ? html`disabled` : open}>${ratingLabel('Avg', UR, isRated ? RC : 0)}</button>`;
}

/** "Call" dials the professional's own number only; the business numbers are listed with the address. */
function actions(professional: Professional<FullProfileRow>): Markup {
  // Emptying `location` stops `phoneNumber` from falling back to the location's number, and
  // emptying `PB` stops `call` from offering friends instead. Without `CON` the button is
  // therefore disabled and the hint below appears.
  const direct = { ...professional, location: {}, PB: [] };
  return html`<div class="actions">
      ${call(direct)}
      ${!isOwn(professional) && favourite(professional, professional)}
      <button ${tap('GetOthersShareFullProfessionalDetails', professional.UI)}><i class="icon" data-icon="share"></i>Share</button>
    </div>
    ${!phoneNumber(direct) && html`<p class="soft">Please contact your friend to get more information about this professional</p>`}`;
}

function facts(
  { SD }: Professional,
  location: FullProfileLocationRow | undefined,
  isOwnView: boolean,
): Markup {
  return html`<ul class="card facts">
    ${SD && fact('info', html`<span class="multiline">${SD}</span>`)}
    ${location && whereabouts(location, isOwnView)}
  </ul>`;
}

/** The address, map link and contact numbers. */
function whereabouts(
  { ULA, ULL, ULAR, ULC, ULS, ULLA, ULLO, ULCON }: FullProfileLocationRow,
  isOwnView: boolean,
): Markup {
  // Up to three lines; empty ones are filtered out so that they leave no blank line. If nothing
  // remains, the address is an empty string and its entry is dropped.
  const address = [ULA, joined(ULAR, ULC, ULS), ULL].filter(Boolean).join('\n');
  // Without an area the coordinates are a default, not a chosen place.
  const point = ULAR ? readPoint(ULLA, ULLO) : undefined;
  const coordinates = coordinatesText(ULLA, ULLO);
  // Splitting an empty string yields one empty piece, so without the filter the contact entry
  // would appear with no number in it. "111, ,222" keeps "111" and "222".
  const numbers = ULCON.split(',').filter((number) => number.trim());
  return html`${address && fact('pin', html`${address}`)}
    ${point && fact('map', html`Map Link : ${isOwnView ? coordinates : mapLink(point, coordinates)}`)}
    ${numbers.length > 0 && fact('phone', html`Contact No(s) : ${callLinks(numbers)}`)}`;
}

/**
 * The tap carries the point itself; the label is only the visible text.
 */
function mapLink(point: Point, label: string): Markup {
  return html`<button class="link" ${tap('showOnMap', point)}>${label}</button>`;
}

function fact(icon: string, content: Markup): Markup {
  return html`<li><i class="icon" data-icon="${icon}"></i><p>${content}</p></li>`;
}
