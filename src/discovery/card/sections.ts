/** The sections of the profile card. A missing field only drops its own line. */

import type { FullProfileLocationRow, FullProfileRow } from '../../api/discovery.ts';
import { html, type Markup, tap } from '../../core/markup.ts';
import { joined, trimmed } from '../../core/text.ts';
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
  recommenders,
  reviewContext,
} from '../cells.ts';
import { isOwn } from '../rows.ts';

/** The main business location; some professionals have none. */
type Location = Partial<FullProfileLocationRow>;

/** The card as other users see it. In their own view of it, professionals neither rate nor recommend themselves. */
export function profileCard(row: FullProfileRow, location: Location, isOwnView: boolean): Markup {
  const professional = asProfessional(row);
  const keywords = trimmed(row.SP);
  return html`<section class="card who" ${belongsTo(row.UI)}>
      ${picture(professional)}
      <h2>${trimmed(row.PN)}</h2>
      <p>${joined(location.ULT, location.ULCN)}</p>
      ${keywords && html`<p class="keywords"><b>Keywords: </b>${keywords}</p>`}
      <p class="place">${place(professional)}</p>
      <div class="trust">${ratings(professional, isOwnView)}${!isOwnView && recommenders(professional)}</div>
      ${actions(professional)}
    </section>
    ${facts(professional, location, isOwnView)}
    <section id="divPhotosHdr" hidden>
      <h2>Location Images</h2>
      <div id="divFDNewLoctnImgDisplay"></div>
    </section>
    <section class="further-locations"></section>`;
}

function ratings(professional: Professional<FullProfileRow>, isOwnView: boolean): Markup {
  const { UI, UR, RC, SP, PT, BN, TT } = professional;
  const context = {
    ...reviewContext(professional),
    SpclznName: trimmed(SP),
    ProfType: PT,
    BN: trimmed(BN),
  };
  const isRated = Math.trunc(UR) > 0;
  const open = isRated
    ? tap('GetReviewInfo', UI, context, TT, 'FullDetails')
    : tap('GetReviewInfo', UI, context, 0, 'Search');
  const label = isRated ? ratingLabel(`Avg: ${Number(UR).toFixed(2)}`, Number(RC)) : ratingLabel('', 0);
  return html`<button class="ratings" ${isOwnView ? html`disabled` : open}>${label}</button>`;
}

/** "Call" dials the professional's own number only; the business numbers are listed with the address. */
function actions(professional: Professional<FullProfileRow>): Markup {
  const direct = { ...professional, location: {}, friends: [] };
  return html`<div class="actions">
      ${call(direct)}
      ${!isOwn(professional) && favourite(professional, professional)}
      <button ${tap('GetOthersShareFullProfessionalDetails', professional.UI)}><i class="icon" data-icon="share"></i>Share</button>
    </div>
    ${!phoneNumber(direct) && html`<p class="soft">Please contact your tovi to get more information about this professional</p>`}`;
}

/** The description, address, map link and contact numbers. */
function facts({ SD }: Professional, location: Location, isOwnView: boolean): Markup {
  const { ULA, ULL, ULAR, ULC, ULS, ULLA, ULLO, ULCON } = location;
  const about = trimmed(SD);
  const names = joined(ULAR, ULC, ULS);
  const address = [trimmed(ULA), names, trimmed(ULL)].filter(Boolean).join('\n');
  const point = pointOf(location);
  const coordinates = coordinatesText(ULLA, ULLO);
  const numbers = trimmed(ULCON).split(',').map(trimmed).filter(Boolean);
  return html`<ul class="card facts">
    ${about && fact('info', html`<span class="multiline">${about}</span>`)}
    ${address && fact('pin', html`${address}`)}
    ${point && fact('map', html`Map Link : ${isOwnView ? coordinates : mapLink(point, coordinates)}`)}
    ${numbers.length > 0 && fact('phone', html`Contact No(s) : ${callLinks(numbers)}`)}
  </ul>`;
}

function mapLink(point: Point, label: string): Markup {
  return html`<button class="link" ${tap('showOnMap', point)}>${label}</button>`;
}

function fact(icon: string, content: Markup): Markup {
  return html`<li><i class="icon" data-icon="${icon}"></i><p>${content}</p></li>`;
}

/** The business's coordinates. Without an area they are a default, not a chosen place, and are ignored. */
function pointOf({ ULLA, ULLO, ULAR }: Location): Point | undefined {
  return trimmed(ULAR) ? readPoint(ULLA, ULLO) : undefined;
}
