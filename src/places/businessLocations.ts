/** A professional's further business locations and their pictures, as the profile card shows them. */
import './businessLocations.css';
import type { Listing } from '../api/discovery.ts';
import {
  GetLocationsImageDetails,
  GetUserLocationsInfo,
  type LocationImageRow,
  type UserLocationRow,
} from '../api/places.ts';
import { html, type Markup, show, tap } from '../core/markup.ts';
import { acceptedRows, callServer, recordsIn } from '../core/server.ts';
import { parseJson } from '../core/store.ts';
import { GetMobileLink, trimmed } from '../core/text.ts';
import { PrepareDefaultImage } from '../device/pictures/addresses.ts';
import { placeSummary } from './geocoding/address.ts';

const PICTURES_SHOWN = 6;

interface Owner {
  userId: number;
  listing: Listing;
  /** Id of the location that the card shows itself; 0 for none. */
  mainLocation: number;
}

/** Shows the owner's additional locations in the container, if there are any. */
export async function showBusinessLocations(
  container: Element,
  owner: Owner,
  signal: AbortSignal,
): Promise<void> {
  const request = { LctnUserID: owner.userId, TableType: owner.listing };
  const reply = await callServer(GetUserLocationsInfo, request, { signal, overlay: false });
  const locations = reply?.[0] === '1' && parseJson(reply[1]);
  if (!Array.isArray(locations)) return;
  const blocks = locations.flatMap((location, at) =>
    !location || Number(location.LID) === owner.mainLocation ? [] : locationBlock(location, at + 1),
  );
  if (blocks.length) show(container, html`<h2>Additional Location(s)</h2>${blocks}`);
}

/** The pictures of one location as a strip; undefined when there are none. */
export async function locationPictures(location: number, signal: AbortSignal): Promise<Markup | undefined> {
  const reply = await callServer(
    GetLocationsImageDetails,
    { LocationID: location },
    { signal, overlay: false },
  );
  const pictures = acceptedRows(reply);
  return pictures.length > 0 ? pictureStrip(pictures) : undefined;
}

function locationBlock(location: UserLocationRow, number: number): Markup {
  const { CN, TTL, LA, LM, LCNJ, LI } = location;
  const place = placeWithPincode(location);
  const landmark = trimmed(LM);
  const pictures = recordsIn(LI);
  return html`<dl class="card business-location">
    <dt>Business Name</dt><dd>${trimmed(CN)}</dd>
    <dt>Title/Designation</dt><dd>${trimmed(TTL)}</dd>
    <dt>Address ${number}</dt><dd>${trimmed(LA)} ${landmark ? `${landmark}, ${place}` : place}</dd>
    <dt>Contact Numbers</dt><dd>${callLinks(recordsIn(LCNJ).map((entry) => entry.LCNJ))}</dd>
    <dt>Photos</dt><dd>${pictures.length > 0 && pictureStrip(pictures)}</dd>
  </dl>`;
}

/** Area, city and state, and after a state its pincode. */
export function placeWithPincode({ A, LC, LS, PIN }: UserLocationRow): string {
  const names = placeSummary({ area: trimmed(A), city: trimmed(LC), state: trimmed(LS) });
  return trimmed(LS) && PIN && trimmed(PIN) ? `${names} - ${PIN}` : names;
}

/** The first pictures of a location; a tap opens the viewer on all of them. */
function pictureStrip(pictures: LocationImageRow[]): Markup {
  const thumbnails = pictures.slice(0, PICTURES_SHOWN).map(
    ({ ID, IP }, at) =>
      html`<button aria-label="Photo ${at + 1}" ${tap('Cmn_ShowImagesInPopup', ID, pictures)}
        ><img class="avatar" src="${PrepareDefaultImage(IP)}" alt="" width="80" height="80" loading="lazy"
      ></button>`,
  );
  return html`<div class="picture-strip">${thumbnails}</div>`;
}

/** Contact numbers as phone links. */
export function callLinks(numbers: string[]): Markup {
  const links = numbers.map(trimmed).filter(Boolean).map(GetMobileLink);
  return html`${links.map((link, at) => html`${at > 0 && ', '}${link}`)}`;
}
