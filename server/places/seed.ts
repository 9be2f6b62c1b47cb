/*
 * Gives the sample users their places: a home, business locations and pictures. `seed` decides
 * which businesses a user has, `businessName` makes up a name from the user's family and first
 * keyword, and `addPlaces` writes the rows. Users and their keywords must be in the database
 * before this runs, since the names are read from there and the rows refer to the users.
 */
import { SAMPLE_ACCOUNTS } from '../../samples/accounts.ts';
import { addressAt, LOCALITIES } from '../../samples/town.ts';
import { COMMUNITIES, DENTISTS } from '../account/samples.ts';
import { tradeOf } from '../professions/samples.ts';
import type { Chance } from '../seeding/chance.ts';
import { picturePath } from '../seeding/pictures.ts';
import type { SampleUser, Seeder } from '../seeding/seeder.ts';

const TITLES = ['Owner', 'Proprietor', 'Partner', 'Consultant', 'Manager'];

const LANDMARKS = [
  'Opposite the State Bank',
  'Near the metro station',
  'Beside the Hanuman temple',
  'Behind the post office',
  'Above the pharmacy',
  'Next to the vegetable market',
  'Near the government school',
  'Opposite the park',
  '',
];

interface Business {
  name: string;
  /** How many pictures it has; random if left out. */
  pictures?: number;
}

export function seed(seeder: Seeder): void {
  const { pick, townspeople, sampleAccount } = seeder;
  for (const user of [...townspeople(), sampleAccount('tailor')]) {
    if (user.professionId === null) addPlaces(seeder, user, []);
    else {
      const name = businessName(seeder, user);
      const showcase = DENTISTS.some(
        ({ mobile, knownToFriends }) => knownToFriends && mobile === user.mobile,
      );
      const businesses: Business[] = [{ name, pictures: showcase ? 4 : undefined }];
      // Each further branch has a chance of 0.2, so one in five gets a second location and one in
      // 25 a third. All branches share the name. A showcase dentist keeps to one location.
      while (!showcase && pick.happens(0.2)) businesses.push({ name });
      addPlaces(seeder, user, businesses);
    }
  }
  addPlaces(seeder, sampleAccount('user'), [], SAMPLE_ACCOUNTS.user.area);
  addPlaces(seeder, sampleAccount('doctor'), [
    { name: 'Shankar Heart Clinic' },
    { name: 'Lotus Hospital', pictures: 14 },
    { name: 'Shankar Diagnostics', pictures: 3 },
  ]);
}

function businessName({ db, pick }: Seeder, user: SampleUser): string {
  // Everyone with a profession needs a keyword at position 0 that the sample trades know;
  // otherwise `tradeOf` throws and the seeding stops.
  const keyword = db
    .prepare(
      'SELECT name FROM keywords JOIN userKeywords ON keywordId = id WHERE userId = ? AND position = 0',
    )
    .pluck()
    .get(user.id) as string;
  const family = user.name.split(' ').at(-1) ?? '';
  const community = COMMUNITIES.find(({ families }) => families.includes(family));
  const first = community && pick.happens(0.5) ? pick.of(community.businesses) : family;
  return `${first} ${pick.of(tradeOf(keyword).trade.businesses)}`;
}

/** The main location is also the user's home; a plain user has no other. */
function addPlaces(seeder: Seeder, user: SampleUser, businesses: Business[], area?: string): void {
  const { pick, insert } = seeder;
  // Drawn once, so that the home address and the main location are the same place.
  const home = randomPlace(pick, area);
  if (user.registered) insert('homeAddresses', { userId: user.id, ...home });
  if (businesses.length === 0) insert('locations', { userId: user.id, main: 1, ...home, pickedPlace: 1 });
  for (const [index, business] of businesses.entries()) {
    const locationId = insert('locations', {
      userId: user.id,
      main: index === 0 ? 1 : 0,
      ...(index === 0 ? home : randomPlace(pick)),
      pickedPlace: 1,
      business: business.name,
      title: pick.happens(0.7) ? pick.of(TITLES) : '',
      landmark: pick.of(LANDMARKS),
      contactNumbers: contactNumbers(pick, user),
    });
    // `??` lets an explicit 0 mean no pictures; only a missing number is drawn, as 0 or 1 to 4.
    const pictures = business.pictures ?? (pick.happens(0.6) ? 1 + pick.below(4) : 0);
    for (let number = 0; number < pictures; number += 1) {
      // Leaves 20 numbers to each location, so that none share a picture number: location 7 with
      // 14 pictures takes 140 to 153, and location 8 starts at 160.
      const path = picturePath(number % 3 === 0 ? 'shop' : 'room', locationId * 20 + number);
      insert('locationPictures', { locationId, path });
    }
  }
}

function randomPlace(pick: Chance, area?: string) {
  const locality = LOCALITIES.find((one) => one.area === area) ?? pick.of(LOCALITIES);
  // Moves a coordinate by up to 1/300 of a degree either way, then rounds to six decimals. A draw
  // of 0.8 adds 0.002, so 17.4 becomes 17.402.
  const near = (degrees: number) => Math.round((degrees + (pick.next() - 0.5) / 150) * 1e6) / 1e6;
  const [latitude, longitude] = [near(locality.latitude), near(locality.longitude)];
  const { house, street, ...names } = addressAt(latitude, longitude);
  return { address: `${house} ${street}`, ...names, latitude, longitude };
}

/** A professional who was only listed by others hasn't published a mobile number. */
function contactNumbers(pick: Chance, { registered, mobile }: SampleUser): string {
  const numbers = registered ? [mobile] : [];
  // Padding keeps the length at 11 digits: 7 and 4521 give 04027004521.
  if (pick.happens(0.3)) numbers.push(`0402${7 + pick.below(2)}${String(pick.below(1e6)).padStart(6, '0')}`);
  return numbers.join(',');
}
