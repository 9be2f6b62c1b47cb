// @vitest-environment node
import Fastify from 'fastify';
import { expect, test } from 'vitest';
import { CENTRE, LOCALITIES } from '../../../samples/town.ts';
import { type GeocodedPlace, registerMaps } from '../../../server/places/maps.ts';

const app = Fastify();
// The routes are called through Fastify's `inject`, so no port is opened.
registerMaps(app);

async function geocode(query: Record<string, string>): Promise<GeocodedPlace[]> {
  const reply = await app.inject({ url: '/maps/geocode', query });
  // Checked for every query, so a search without a result must also answer 200, with an empty
  // list.
  expect(reply.statusCode).toBe(200);
  return reply.json();
}

function addressOf({ lat, lng }: { lat: number; lng: number }): Promise<GeocodedPlace[]> {
  return geocode({ lat: String(lat), lng: String(lng) });
}

test('a point has its street address first and its area, in four parts, next', async () => {
  const places = await addressOf({ lat: CENTRE.latitude, lng: CENTRE.longitude });
  // `toEqual` also fixes the count at two. The first address has a house number and one part more
  // than the second, whose four parts are the area, the city, the state with its pincode, and the
  // country.
  expect(places.map((place) => place.formatted_address)).toEqual([
    expect.stringMatching(/^\d+, [^,]+, [^,]+, Secunderabad, Telangana 5000\d\d, India$/),
    expect.stringMatching(/^[^,]+, Secunderabad, Telangana 5000\d\d, India$/),
  ]);
  for (const { formatted_address: text, address_components: parts } of places) {
    const pincode = parts.find((part) => part.types.includes('postal_code'));
    // The pincode is given twice, in the text and as a component, and the two must agree.
    expect(text).toContain(`Telangana ${pincode?.short_name}, India`);
  }
});

test('every street can be searched, and its found point lies in it', async () => {
  for (const { area, streets } of LOCALITIES) {
    for (const street of streets) {
      // The area is in capitals and stands before the street, the reverse of a formatted address,
      // so neither case nor order may matter to the search.
      const [found] = await geocode({ address: `${area.toUpperCase()}, ${street}` });
      expect(found?.formatted_address).toContain(`${street}, ${area}`);
      // Goes back from the found point to an address. Getting the same text proves that the point
      // lies in the street searched for and not in a neighbouring one.
      const [there] = await addressOf(found?.geometry.location ?? { lat: 0, lng: 0 });
      expect(there?.formatted_address).toBe(found?.formatted_address);
    }
  }
});

test.each([
  ['the open sea', { lat: '0', lng: '78' }],
  ['no numbers', { lat: 'here', lng: '' }],
  ['an unknown name', { address: 'Atlantis' }],
  ['only signs', { address: ' ,.% ' }],
  ['no question', {}],
])('%s has no address', async (_, query) => {
  expect(await geocode(query as Record<string, string>)).toEqual([]);
});
