/** A small maps service of the sample town: addresses for points, and points for searched names. */
import type { FastifyInstance } from 'fastify';
import { addressAt, distance, formatAddress, LOCALITIES, type StreetAddress } from '../../samples/town.ts';

interface Component {
  long_name: string;
  short_name: string;
  types: string[];
}

export interface GeocodedPlace {
  formatted_address: string;
  address_components: Component[];
  geometry: { location: { lat: number; lng: number } };
}

/** Points farther than this many metres from every locality have no address. */
const KNOWN_WITHIN = 25_000;

/** A town block's height in degrees; along it, each block has the next of the locality's streets. */
const BLOCK = 1 / 500;

const MOST_FOUND = 6;

export function registerMaps(app: FastifyInstance): void {
  app.get('/maps/areas', () =>
    LOCALITIES.map(({ area, latitude, longitude }) => ({ area, latitude, longitude })),
  );
  app.get<{ Querystring: Record<string, unknown> }>('/maps/geocode', ({ query }) =>
    typeof query.address === 'string'
      ? searchPlaces(query.address)
      : placesAt(Number(query.lat), Number(query.lng)),
  );
}

/** The addresses of a point, the most exact first. */
export function placesAt(latitude: number, longitude: number): GeocodedPlace[] {
  const isKnown = LOCALITIES.some(
    (locality) => distance(latitude, longitude, locality.latitude, locality.longitude) < KNOWN_WITHIN,
  );
  if (!isKnown) return [];
  const address = addressAt(latitude, longitude);
  return [streetPlace(address, latitude, longitude), areaPlace(address, latitude, longitude)];
}

/** The areas and streets whose address has every word of the text. */
export function searchPlaces(text: string): GeocodedPlace[] {
  const words = text.toLowerCase().match(/[\p{L}\p{N}]+/gu) ?? [];
  if (!words.length) return [];
  return LOCALITIES.flatMap(({ latitude, longitude, streets }) => [
    areaPlace(addressAt(latitude, longitude), latitude, longitude),
    ...streets.map((_, block) => {
      const along = latitude + block * BLOCK;
      return streetPlace(addressAt(along, longitude), along, longitude);
    }),
  ])
    .filter((place) => words.every((word) => place.formatted_address.toLowerCase().includes(word)))
    .slice(0, MOST_FOUND);
}

function streetPlace(address: StreetAddress, latitude: number, longitude: number): GeocodedPlace {
  const area = areaPlace(address, latitude, longitude);
  return {
    ...area,
    formatted_address: formatAddress(address),
    address_components: [
      component(address.house, 'street_number'),
      component(address.street, 'route'),
      ...area.address_components,
    ],
  };
}

function areaPlace(address: StreetAddress, latitude: number, longitude: number): GeocodedPlace {
  const { area, city, state, pincode } = address;
  return {
    formatted_address: `${area}, ${city}, ${state} ${pincode}, India`,
    address_components: [
      component(area, 'sublocality'),
      component(city, 'locality'),
      component('Hyderabad', 'administrative_area_level_2'),
      component(state, 'administrative_area_level_1'),
      component('India', 'country'),
      component(pincode, 'postal_code'),
    ],
    geometry: { location: { lat: latitude, lng: longitude } },
  };
}

function component(name: string, type: string): Component {
  return { long_name: name, short_name: name, types: [type] };
}
