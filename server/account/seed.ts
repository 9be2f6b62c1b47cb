/*
 * Fills `users` and `userKeywords` with sample people. `seed` first builds the whole list: random
 * professionals for each category, contacts, plain users, dentists and the sample accounts. Then
 * it writes them one by one: `addUser` inserts the row and returns its id, and for a person with a
 * keyword `addProfession` turns that row into a professional's. The professions and keywords must
 * be in their tables before this runs, because the new rows refer to them.
 */
import { SAMPLE_ACCOUNTS } from '../../samples/accounts.ts';
import { contactsOnKovira } from '../../samples/phoneBook.ts';
import { Profession } from '../../src/api/places.ts';
import { CATEGORIES, PROFESSIONS, tradeOf } from '../professions/samples.ts';
import type { Chance } from '../seeding/chance.ts';
import { picturePath } from '../seeding/pictures.ts';
import type { Seeder } from '../seeding/seeder.ts';
import { COMMUNITIES, DENTISTS } from './samples.ts';

const PLAIN_USERS = 50;
const PROFESSIONALS_PER_CATEGORY = 30;

interface Person {
  mobile: string;
  name: string;
  woman: boolean;
  /**
   * Left out, it counts as true in `addUser`. When false, the person gets no email, picture or
   * about text.
   */
  registered?: boolean;
  /** What a professional mainly does. */
  keyword?: string;
}

/** Contacts who are in the phone book under another name, or who are professionals. */
const CONTACT_DETAILS: Record<string, Partial<Person>> = {
  Dad: { name: 'Raghava Rao' },
  'Dr. Meera Nair': { keyword: 'Paediatrician' },
  'Imran (electrician)': { name: 'Imran Sheikh', keyword: 'Electrician' },
};
/**
 * Tested on the name in the phone book, before `CONTACT_DETAILS` can replace it. A match anywhere
 * is enough, as in "Dr. Meera Nair"; a contact without one becomes a man unless the details say
 * otherwise.
 */
const WOMEN = /Aarti|Bhavana|Meera|Kavya|Lakshmi|Pooja|Zoya/;

export function seed(seeder: Seeder): void {
  const { pick, insert, now } = seeder;
  const { user, doctor, tailor, newcomer } = SAMPLE_ACCOUNTS;
  // In each entry the later spread wins: a dentist's fixed number replaces the random one, and
  // "Dad" becomes Raghava Rao.
  const people: Person[] = [
    ...CATEGORIES.flatMap(({ trades }) =>
      Array.from({ length: PROFESSIONALS_PER_CATEGORY }, () => ({
        ...randomPerson(pick, pick.of(pick.of(trades).keywords)),
        registered: pick.happens(0.85),
      })),
    ),
    ...contactsOnKovira().map((contact) => ({
      ...contact,
      woman: WOMEN.test(contact.name),
      ...CONTACT_DETAILS[contact.name],
    })),
    ...Array.from({ length: PLAIN_USERS }, () => randomPerson(pick)),
    ...DENTISTS.map(({ mobile }) => ({ ...randomPerson(pick, 'Dentist'), mobile })),
    { ...user, woman: true },
    { ...doctor, woman: false, keyword: 'Cardiologist' },
    { ...tailor, woman: true, keyword: 'Blouse Tailor' },
  ];
  // The place in the list is the portrait number, so inserting a group shifts the number of
  // everybody after it.
  for (const [portrait, person] of people.entries()) {
    const id = addUser(seeder, person, portrait);
    if (person.keyword) addProfession(seeder, id, person.keyword);
  }
  // The newcomer has a login-ready row but no name or profession; the column defaults fill the
  // rest.
  insert('users', { mobile: newcomer.mobile, registered: 1, createdAt: now.getTime() });
}

function randomPerson(pick: Chance, keyword?: string): Person {
  const community = pick.of(COMMUNITIES);
  const woman = pick.happens(0.5);
  const title = keyword && tradeOf(keyword).category.profession === Profession.doctor ? 'Dr. ' : '';
  const name = `${title}${pick.of(woman ? community.women : community.men)} ${pick.of(community.families)}`;
  // Ten digits, the first from 6 to 9, as `isMobileNumber` demands. The padding keeps the length:
  // 2 and 4711 give 8000004711.
  const mobile = `${6 + pick.below(4)}${String(pick.below(1e9)).padStart(9, '0')}`;
  return { mobile, name, woman, keyword };
}

function addUser({ pick, insert, daysAgo }: Seeder, person: Person, portrait: number): number {
  const { mobile, name, woman, registered = true } = person;
  // The email is made from the name: "Dr. Anu Nair" gives dr.anu.nair, since each run of other
  // characters becomes one dot.
  return insert('users', {
    mobile,
    name,
    registered: registered ? 1 : 0,
    gender: woman ? 'F' : 'M',
    email:
      registered && pick.happens(0.4) ? `${name.toLowerCase().replace(/[^a-z]+/g, '.')}@example.com` : '',
    picture: registered && pick.happens(0.8) ? picturePath(woman ? 'woman' : 'man', portrait) : '',
    createdAt: daysAgo(400),
  });
}

function addProfession({ db, pick }: Seeder, userId: number, keyword: string): void {
  const { category, trade } = tradeOf(keyword);
  const about = `${keyword}. ${3 + pick.below(25)} years of experience. ${pick.of(category.about)}.`;
  // Setting `professionId` also fires the trigger that counts professionals. The row itself tells
  // whether the about text is stored.
  db.prepare(
    `UPDATE users SET professionId = ?, professionName = ?, about = iif(registered, ?, '') WHERE id = ?`,
  ).run(category.profession, PROFESSIONS[category.profession], about, userId);

  // The main keyword is left out here because it is added first below; twice would break the
  // primary key of `userKeywords`.
  const others = trade.keywords.filter((other) => other !== keyword && pick.happens(0.25));
  // The id is looked up by profession and name. A keyword that isn't in the table adds no row and
  // raises no error.
  const add = db.prepare(
    `INSERT INTO userKeywords (userId, keywordId, position)
     SELECT ?, id, ? FROM keywords WHERE professionId = ? AND name = ?`,
  );
  // At most three keywords, with the main one at position 0.
  for (const [position, name] of [keyword, ...others.slice(0, 2)].entries()) {
    add.run(userId, position, category.profession, name);
  }
}
