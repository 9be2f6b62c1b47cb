/** A professional's further business locations and their pictures, as the profile card shows them. */
import './businessLocations.css';
import type { Listing } from '../api/discovery.ts';
import {
  GetLocationsImageDetails,
  GetUserLocationsInfo,
  type LocationImageRow,
  type UserLocationRow,
} from '../api/places.ts';
import { html, type Markup, tap } from '../core/markup.ts';
import { callServer } from '../core/server.ts';
import type { Owner } from '../core/signals.ts';
import { GetMobileLink } from '../core/text.ts';
import { PrepareDefaultImage } from '../device/pictures/addresses.ts';
import { ServerContent } from '../shell/serverContent.ts';
import { placeSummary } from './geocoding/address.ts';

const PICTURES_SHOWN = 6;

interface Professional {
  userId: number;
  listing: Listing;
  /** Id of the location that the card shows itself; 0 for none. */
  mainLocation: number;
}

/** The professional's additional locations, if there are any. */
export function furtherLocations(
  element: HTMLElement,
  owner: Owner,
  { userId, listing, mainLocation }: Professional,
  shown?: () => void,
): ServerContent<UserLocationRow[]> {
  return new ServerContent(element, owner, {
    async load(signal) {
      const request = { LctnUserID: userId, TableType: listing };
      return (await callServer(GetUserLocationsInfo, request, { signal, overlay: false }))?.locations;
    },
    draw(rows) {
      const blocks = rows.flatMap((row, at) => (row.LID === mainLocation ? [] : locationBlock(row, at + 1)));
      return html`${blocks.length > 0 && html`<h2>Additional Location(s)</h2>`}${blocks}`;
    },
    shown,
    failText: 'The additional locations could not be loaded.',
  });
}

/** The pictures of one location, if there are any. */
export function locationPictures(
  element: HTMLElement,
  owner: Owner,
  LocationID: number,
): ServerContent<LocationImageRow[]> {
  return new ServerContent(element, owner, {
    load: async (signal) =>
      (await callServer(GetLocationsImageDetails, { LocationID }, { signal, overlay: false }))?.pictures,
    draw: (pictures) =>
      html`${pictures.length > 0 && html`<h2>Location Images</h2>${pictureStrip(pictures)}`}`,
    failText: 'The pictures could not be loaded.',
  });
}

function locationBlock(location: UserLocationRow, number: number): Markup {
  const { CN, TTL, LA, LM, LCNJ, LI } = location;
  const place = placeWithPincode(location);
  return html`<dl class="card pairs business-location">
    <div><dt>Business Name</dt><dd>${CN}</dd></div>
    <div><dt>Title/Designation</dt><dd>${TTL}</dd></div>
    <div><dt>Address ${number}</dt><dd>${LA} ${LM ? `${LM}, ${place}` : place}</dd></div>
    <div><dt>Contact Numbers</dt><dd>${callLinks(LCNJ.map((entry) => entry.LCNJ))}</dd></div>
    <div><dt>Photos</dt><dd>${LI.length > 0 && pictureStrip(LI)}</dd></div>
  </dl>`;
}

/** Area, city and state, and after a state its pincode. */
export function placeWithPincode({ A, LC, LS, PIN }: UserLocationRow): string {
  const names = placeSummary({ area: A, city: LC, state: LS });
  return LS && PIN ? `${names} - ${PIN}` : names;
}

/** The first pictures of a location; a tap opens the viewer on all of them. */
function pictureStrip(pictures: LocationImageRow[]): Markup {
  const thumbnails = pictures.slice(0, PICTURES_SHOWN).map(
    ({ ID, IP }, at) =>
      html`<button aria-label="Photo ${at + 1}" ${tap('Cmn_ShowImagesInPopup', ID, pictures)}
        ><img src="${PrepareDefaultImage(IP)}" alt="" loading="lazy"
      ></button>`,
  );
  return html`<div class="picture-strip">${thumbnails}</div>`;
}

/** Contact numbers as phone links. */
export function callLinks(numbers: string[]): Markup {
  const links = numbers.flatMap((number) => number.trim() || []).map(GetMobileLink);
  return html`${links.map((link, at) => html`${at > 0 && ', '}${link}`)}`;
}
