/** The town of the sample data: where its localities lie, and the address of any point in it. */

export interface Locality {
  readonly area: string;
  readonly city: string;
  readonly pincode: string;
  readonly latitude: number;
  readonly longitude: number;
  /**
   * `addressAt` picks one by remainder, so an empty list would give an address without a street.
   */
  readonly streets: readonly string[];
}

export interface StreetAddress {
  readonly house: string;
  readonly street: string;
  readonly area: string;
  readonly city: string;
  readonly state: string;
  readonly pincode: string;
}

/**
 * Shared by all the localities, so it isn't kept with each of them.
 */
export const STATE = 'Telangana';

/** The middle of the sample town, and the simulated phone's first position. */
export const CENTRE = { latitude: 17.45221332, longitude: 78.50247697 };

export const LOCALITIES: readonly Locality[] = [
  place('Karkhana', 'Secunderabad', '500009', 17.4596, 78.5003, ['Vikrampuri Road', 'Kakaguda Road']),
  place('West Marredpally', 'Secunderabad', '500026', 17.4496, 78.5056, ['Nehru Nagar Road', 'Park Lane']),
  place('East Marredpally', 'Secunderabad', '500026', 17.4519, 78.5148, [
    'Tukaram Gate Road',
    'Temple Street',
  ]),
  place('Sindhi Colony', 'Secunderabad', '500003', 17.4421, 78.4869, ['Prenderghast Road', 'Minister Road']),
  place('Regimental Bazaar', 'Secunderabad', '500025', 17.4352, 78.4998, ['Station Road', 'Market Street']),
  place('Padmarao Nagar', 'Secunderabad', '500025', 17.4262, 78.5061, ['Skandagiri Road', 'Hamalbasti Road']),
  place('Sitaphalmandi', 'Secunderabad', '500061', 17.4271, 78.5178, ['Chilkalguda Road', 'School Street']),
  place('Mettuguda', 'Secunderabad', '500017', 17.4364, 78.5203, [
    'Lalaguda Main Road',
    'Railway Colony Road',
  ]),
  place('Tarnaka', 'Secunderabad', '500017', 17.4284, 78.5386, [
    'Osmania University Road',
    'Vijayapuri Road',
  ]),
  place('Malkajgiri', 'Secunderabad', '500047', 17.4478, 78.5301, ['Anandbagh Road', 'Mirjalguda Road']),
  place('Neredmet', 'Secunderabad', '500056', 17.4787, 78.5352, ['Vinayak Nagar Road', 'Old Neredmet Road']),
  place('Sainikpuri', 'Secunderabad', '500094', 17.4893, 78.5508, ['Defence Colony Road', 'Bhavans Road']),
  place('Trimulgherry', 'Secunderabad', '500015', 17.4716, 78.5082, ['Lal Bazaar Road', 'Cantonment Road']),
  place('Bowenpally', 'Secunderabad', '500011', 17.4731, 78.4842, ['Tadbund Road', 'Seetharampur Road']),
  place('Alwal', 'Secunderabad', '500010', 17.5019, 78.5083, ['Lothkunta Road', 'Lake View Road']),
  place('Begumpet', 'Hyderabad', '500016', 17.4441, 78.4662, ['Airport Road', 'Prakash Nagar Road']),
  place('Ameerpet', 'Hyderabad', '500038', 17.4374, 78.4487, ['Dharam Karam Road', 'Satyam Theatre Road']),
  place('Habsiguda', 'Hyderabad', '500007', 17.4078, 78.5432, ['Street No. 8', 'Kakatiya Nagar Road']),
];

/**
 * A function declaration is hoisted, so the list above can call it before this line.
 */
function place(
  area: string,
  city: string,
  pincode: string,
  latitude: number,
  longitude: number,
  streets: string[],
): Locality {
  return { area, city, pincode, latitude, longitude, streets };
}

/**
 * This holds from south to north. A degree of longitude is shorter, which `distance` allows for.
 */
export const METRES_PER_DEGREE = 111_195;

/** Metres between two points; exact enough for a town. */
export function distance(
  latitude1: number,
  longitude1: number,
  latitude2: number,
  longitude2: number,
): number {
  const north = (latitude2 - latitude1) * METRES_PER_DEGREE;
  // Meridians draw closer away from the equator: at 17.45° the cosine is about 0.954, so a degree
  // of longitude is about 106 km. Only the first point's latitude is used, which hardly matters
  // over a few kilometres.
  const east = (longitude2 - longitude1) * METRES_PER_DEGREE * Math.cos((latitude1 * Math.PI) / 180);
  // Treats the ground as flat and rounds to whole metres, so points less than half a metre apart
  // get 0.
  return Math.round(Math.hypot(north, east));
}

/** The same point always has the same address; houses change every few metres and streets with the block. */
export function addressAt(latitude: number, longitude: number): StreetAddress {
  const away = (locality: Locality) => distance(latitude, longitude, locality.latitude, locality.longitude);
  // On a tie the earlier locality in the list stays.
  const nearest = LOCALITIES.reduce((best, locality) => (away(locality) < away(best) ? locality : best));
  // Each side of a block is 1/500 of a degree, some 220 m from south to north. The town's centre
  // gives 8726 + 39251 = 47977, an odd number, so a locality with two streets yields its second.
  const block = Math.abs(Math.floor(latitude * 500) + Math.floor(longitude * 500));
  // A step of 1/10,000 of a degree, about 11 m northwards, adds 7 to the north and 1 to the east
  // before the remainder is taken. The centre gives 174522 × 7 + 785024 = 2006678, which leaves 38
  // and so house 39. With the 1 added below, houses run from 1 to 180.
  const house = Math.abs(Math.floor(latitude * 10_000) * 7 + Math.floor(longitude * 10_000)) % 180;
  return {
    house: String(house + 1),
    street: nearest.streets[block % nearest.streets.length] ?? '',
    area: nearest.area,
    city: nearest.city,
    state: STATE,
    pincode: nearest.pincode,
  };
}

export function formatAddress(address: StreetAddress): string {
  const { house, street, area, city, state, pincode } = address;
  return `${house}, ${street}, ${area}, ${city}, ${state} ${pincode}, India`;
}
