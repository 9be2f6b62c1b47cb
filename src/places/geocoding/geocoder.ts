/** Reverse geocoding through the maps service. */

import { number } from '../../api/replies.ts';
import { loadMaps, maps } from '../../core/maps.ts';
import { within } from '../../device/within.ts';
import { type Address, readAddress } from './address.ts';

export interface Point {
  latitude: number;
  longitude: number;
}

export type Place = Point & Address;

/** A point from stored or received coordinates; undefined unless both are known. */
export function readPoint(north: unknown, east: unknown): Point | undefined {
  const point = { latitude: number.read(north), longitude: number.read(east) };
  // A coordinate of 0 counts as unknown, so 0 with 78.5 gives undefined.
  return point.latitude && point.longitude ? point : undefined;
}

/** The request fields of the point that distances are measured from. */
export function positionFields(point: Point | undefined): { Latitude: string; Longitude: string } {
  // Without a point both fields are the text "0.0"; a latitude of 17.452 is sent as "17.452".
  return { Latitude: String(point?.latitude ?? '0.0'), Longitude: String(point?.longitude ?? '0.0') };
}

export const msgNoLocation = 'Unable to get the location information, please try again.';

const ADDRESS_WITHIN = 15_000;

export async function placeAt(point: Point): Promise<Place | undefined> {
  // The limit covers loading the maps library as well as the lookup, because `addressAt` does
  // both. Without an address the result is undefined, never a point alone.
  const address = await within(ADDRESS_WITHIN, addressAt(point));
  return address && { ...point, ...address };
}

async function addressAt({ latitude: lat, longitude: lng }: Point): Promise<Address | undefined> {
  await loadMaps();
  return new Promise((found) => {
    // Checked only after the load has been awaited. If the library still isn't there, answering
    // undefined keeps the promise from staying open.
    if (!maps) return found(undefined);
    // A status other than OK and an empty result list both end as undefined, so `readAddress` gets
    // at least one result here.
    new maps.Geocoder().geocode({ location: { lat, lng } }, (results, status) =>
      found(status === 'OK' && results?.length ? readAddress(results) : undefined),
    );
  });
}
