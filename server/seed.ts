/** Fills an empty database with the people of the sample town; the same people every time. */
import type { Statement } from 'better-sqlite3';
import { phoneBook } from '../simulator/phone-book.ts';
import { type Chance, chance } from './chance.ts';
import { picturePath } from './pictures.ts';
import {
  CATEGORIES,
  type Category,
  COMMUNITIES,
  type Community,
  LANDMARKS,
  NOTICES,
  PROFESSIONS,
  REPLIES,
  REVIEWS,
  SAMPLE_ACCOUNTS,
} from './samples.ts';
import type { Db } from './schema.ts';
import { addressAt, LOCALITIES } from './town.ts';

/**
 * The sample doctor's acquaintances are also cut from the end of the user list by this number.
 * Below 33 that cut would reach the sample accounts, which stand last.
 */
const PLAIN_USERS = 50;
const PROFESSIONALS_PER_CATEGORY = 30;
const DAY = 24 * 60 * 60 * 1000;

/**
 * The given time is the anchor for every date, and all else comes from a fixed random stream, so
 * two runs with the same time give the same rows.
 */
export function seed(db: Db, now = new Date()): void {
  // The professions are written first and in the same transaction as everything else, so a single
  // row means that the filling was completed.
  if (db.prepare('SELECT 1 FROM professions').get()) return;
  // A failure in any insert undoes the whole town, so that the next start can try again. One
  // commit is also much faster than thousands.
  db.transaction(() => new Town(db, now.getTime()).fill())();
}

interface Person {
  mobile: string;
  name: string;
  woman: boolean;
  /**
   * Left out, it counts as true.
   */
  registered?: boolean;
}

interface Work {
  category: Category;
  trade: Category['trades'][number];
  /** The first is what this professional mainly does. */
  keywords: string[];
  business: string;
  /** How many pictures show the business; chance decides where this is left out. */
  pictures?: number;
}

/**
 * One run of the filling, used once and then dropped. The lists below grow as people are added,
 * and later steps pick from them by chance or by position, so the order of the steps in fill
 * matters.
 */
class Town {
  readonly #db: Db;
  readonly #now: number;
  /**
   * Each choice takes the next number of this one stream. A draw that is added, removed or moved
   * therefore changes everybody who comes after it.
   */
  readonly #pick: Chance = chance(2024);
  /**
   * Filled with the catalogue and read when a professional is added. The key is the name alone, so
   * of two keywords with the same name the later id is kept.
   */
  readonly #keywordIds = new Map<string, number>();
  /** Everybody who uses Kovira, and every professional, by id. */
  readonly #users: { id: number; mobile: string; name: string }[] = [];
  /**
   * Includes those who haven't registered, whom the user list leaves out. They stand in the order
   * of the categories, 30 to each, so that steps of 37 (37, 74, 111) land in a different category
   * each time.
   */
  readonly #professionals: number[] = [];
  /**
   * Numbers the portraits through, so that no two people share a picture path.
   */
  #portraits = 0;

  constructor(db: Db, now: number) {
    this.#db = db;
    this.#now = now;
  }

  fill(): void {
    // Users refer to professions and keywords, so these have to exist first.
    this.#addCatalogue();
    for (const category of CATEGORIES) {
      for (let count = 0; count < PROFESSIONALS_PER_CATEGORY; count += 1) this.#addSomeProfessional(category);
    }
    // The people of the phone book join before the friendships are made, so they get friends and
    // connections like the others.
    const known = this.#addPhoneBook();
    for (let count = 0; count < PLAIN_USERS; count += 1)
      this.#addUser(this.#somebody(this.#pick.of(COMMUNITIES)));
    this.#befriend();
    this.#connect();
    // Comes last so that the random friendships and connections don't touch these accounts, whose
    // surroundings are set by hand.
    this.#addSampleAccounts(known);
  }

  #insert(table: string, row: Record<string, string | number | null>): number {
    const columns = Object.keys(row);
    const values = columns.map((column) => `@${column}`);
    const sql = `INSERT INTO ${table} (${columns.join(', ')}) VALUES (${values.join(', ')})`;
    return Number(this.#prepared(sql).run(row).lastInsertRowid);
  }

  /**
   * Rows with the same columns in the same order give the same text, so each form of insert is
   * prepared only once.
   */
  readonly #statements = new Map<string, Statement<unknown[]>>();
  #prepared(sql: string): Statement<unknown[]> {
    const statement = this.#statements.get(sql) ?? this.#db.prepare(sql);
    this.#statements.set(sql, statement);
    return statement;
  }

  #addCatalogue(): void {
    for (const [id, name] of Object.entries(PROFESSIONS))
      this.#insert('professions', { id: Number(id), name });
    for (const category of CATEGORIES) {
      const categoryId = this.#insert('categories', { name: category.name });
      for (const { subCategory, keywords } of category.trades) {
        const subCategoryId = this.#insert('subCategories', { categoryId, name: subCategory });
        for (const name of keywords) {
          // A keyword may occur only once within a profession, whatever its case; a repetition in
          // the samples would break the unique rule and undo the filling.
          const id = this.#insert('keywords', { professionId: category.profession, subCategoryId, name });
          this.#keywordIds.set(name, id);
        }
      }
    }
    CLASSIFIED_CATEGORIES.forEach((name, index) => {
      this.#insert('classifiedCategories', { id: index + 1, name, picture: '' });
    });
  }

  #somebody(community: Community): Person {
    const woman = this.#pick.happens(0.5);
    const first = this.#pick.of(woman ? community.women : community.men);
    // Ten digits, the first from 6 to 9. The padding keeps the length for small numbers: 2 and
    // 4210 give 8000004210.
    const mobile = `${6 + this.#pick.below(4)}${String(this.#pick.below(1e9)).padStart(9, '0')}`;
    return { mobile, name: `${first} ${this.#pick.of(community.families)}`, woman };
  }

  #addUser(person: Person, work?: Work): number {
    const { mobile, name, woman, registered = true } = person;
    const pick = this.#pick;
    const years = 3 + pick.below(25);
    const id = this.#insert('users', {
      mobile,
      name,
      registered: registered ? 1 : 0,
      gender: woman ? 'F' : 'M',
      email:
        registered && pick.happens(0.4) ? `${name.toLowerCase().replace(/[^a-z]+/g, '.')}@example.com` : '',
      about:
        work && registered
          ? `${work.keywords[0]}. ${years} years of experience. ${pick.of(work.category.about)}.`
          : '',
      picture: registered && pick.happens(0.8) ? picturePath(woman ? 'woman' : 'man', this.#portraits++) : '',
      professionId: work?.category.profession ?? null,
      professionName: work ? (PROFESSIONS[work.category.profession] ?? '') : '',
      createdAt: this.#daysAgo(400),
    });
    // Only registered people can later have friends or know a professional.
    if (registered) this.#users.push({ id, mobile, name });
    if (work) {
      this.#professionals.push(id);
      for (const keyword of work.keywords) {
        // No keyword has the id 0, so the foreign key rejects a name that isn't in the catalogue,
        // and a misspelt sample stops the filling instead of passing unnoticed.
        this.#insert('userKeywords', { userId: id, keywordId: this.#keywordIds.get(keyword) ?? 0 });
      }
    }
    // Whoever was only listed by others hasn't published a number.
    const place = this.#addLocation(id, work, registered ? mobile : '', true);
    // The fields of the place are spread as columns here and in locations, so their names must
    // exist in both tables.
    if (registered) this.#insert('homeAddresses', { userId: id, ...place });
    return id;
  }

  /** The place of a plain user is their home. */
  #addLocation(userId: number, work: Work | undefined, mobile: string, main: boolean) {
    const pick = this.#pick;
    const locality = pick.of(LOCALITIES);
    // Moves the place by up to 1/300 of a degree, about 370 metres to the north or south, so that
    // people of one locality don't stand on the same spot.
    const latitude = round(locality.latitude + (pick.next() - 0.5) / 150);
    const longitude = round(locality.longitude + (pick.next() - 0.5) / 150);
    const { house, street, ...names } = addressAt(latitude, longitude);
    const place = { address: `${house} ${street}`, ...names, latitude, longitude };
    const landLine = pick.happens(0.3)
      ? `0402${7 + pick.below(2)}${String(pick.below(1e6)).padStart(6, '0')}`
      : '';
    const locationId = this.#insert('locations', {
      userId,
      main: main ? 1 : 0,
      ...place,
      pickedPlace: 1,
      business: work?.business ?? '',
      title:
        work && pick.happens(0.7) ? pick.of(['Owner', 'Proprietor', 'Partner', 'Consultant', 'Manager']) : '',
      landmark: work ? pick.of(LANDMARKS) : '',
      contactNumbers: work ? [mobile, landLine].filter(Boolean).join(',') : '',
    });
    // A given number wins, even 0. Otherwise six in ten businesses have one to four pictures, and
    // plain users have none.
    const count = work ? (work.pictures ?? (pick.happens(0.6) ? 1 + pick.below(4) : 0)) : 0;
    for (let number = 0; number < count; number += 1) {
      // Each location has a block of 20 numbers, the third one 60 to 79, so pictures aren't shared
      // as long as a place has no more than 20. Four pictures come out as shop, room, room, shop.
      const path = picturePath(number % 3 === 0 ? 'shop' : 'room', locationId * 20 + number);
      this.#insert('locationPictures', { locationId, path });
    }
    return place;
  }

  #work(category: Category, community: Community, keyword?: string): Work {
    const pick = this.#pick;
    const trade =
      category.trades.find(({ keywords }) => keyword && keywords.includes(keyword)) ??
      pick.of(category.trades);
    const main = keyword ?? pick.of(trade.keywords);
    // Each other keyword of the trade has a chance of one in four, and at most two are kept. The
    // main one is put before them because the profile text starts with the first.
    const others = trade.keywords.filter((other) => other !== main && pick.happens(0.25));
    const first = pick.of(pick.happens(0.5) ? community.businesses : community.families);
    return {
      category,
      trade,
      keywords: [main, ...others.slice(0, 2)],
      business: `${first} ${pick.of(trade.businesses)}`,
    };
  }

  #addSomeProfessional(category: Category): void {
    const pick = this.#pick;
    const community = pick.of(COMMUNITIES);
    const person = this.#somebody(community);
    if (category.profession === 7) person.name = `Dr. ${person.name}`;
    const work = this.#work(category, community);
    const registered = pick.happens(0.85);
    const id = this.#addUser({ ...person, registered }, work);
    // One in five has a second place, one in 25 a third, and so on. These are never the main one,
    // since an index allows a single main location for each user.
    while (pick.happens(0.2)) this.#addLocation(id, work, registered ? person.mobile : '', false);
  }

  /** Whoever holds the simulated phone finds these people among the friends. */
  #addPhoneBook(): { mobile: string; name: string }[] {
    const [community] = COMMUNITIES as [Community];
    // Takes the first usable mobile number of each entry: "+91 90000 00001" is cut to its last ten
    // digits, 9000000001. An entry without one is left out.
    return phoneBook.flatMap(({ name, numbers }) =>
      numbers
        .map((number) => number.replace(/\D/g, '').slice(-10))
        .filter((mobile) => /^[6-9]\d{9}$/.test(mobile))
        .slice(0, 1)
        .map((mobile) => {
          const [fullName = name, keyword, category] = CONTACTS_ON_KOVIRA[name] ?? [];
          const work = category && this.#work(category, community, keyword);
          this.#addUser({ mobile, name: fullName, woman: WOMEN.test(fullName) }, work || undefined);
          // Keeps the name from the phone book, such as "Dad", since the sample accounts store it
          // as their contact while the user goes by the full name.
          return { mobile, name };
        }),
    );
  }

  #befriend(): void {
    for (const user of this.#users) {
      // Between 4 and 12 draws; drawing oneself or the same person again leaves fewer friends.
      const count = 4 + this.#pick.below(9);
      for (let number = 0; number < count; number += 1) {
        const friend = this.#pick.of(this.#users);
        if (friend.id === user.id) continue;
        this.#addContact(user.id, friend);
        if (this.#pick.happens(0.7)) this.#addContact(friend.id, user);
      }
    }
  }

  #addContact(userId: number, { mobile, name }: { mobile: string; name: string }): void {
    // The same pair can come up twice or from both sides. The name stored first stays, where a
    // plain insert would fail on the primary key.
    this.#prepared('INSERT OR IGNORE INTO contacts (userId, mobile, name) VALUES (?, ?, ?)').run(
      userId,
      mobile,
      name,
    );
  }

  /** Some professionals are much better known than others. */
  #connect(): void {
    for (const { id } of this.#users) {
      // A set, because a professional may be drawn again but a pair can be connected only once.
      const known = new Set<number>();
      const count = 1 + this.#pick.below(9);
      for (let number = 0; number < count; number += 1) {
        // The power pulls the draws towards 0: 0.5 becomes about 0.31, so half of them fall on the
        // first third of the ranks.
        const rank = Math.floor(this.#pick.next() ** 1.7 * this.#professionals.length);
        // A step that shares no factor with the list's length spreads the well-known over all trades.
        const professional = this.#professionals[(rank * 97) % this.#professionals.length];
        if (professional !== undefined && professional !== id) known.add(professional);
      }
      for (const professional of known) this.#know(id, professional);
    }
  }

  /**
   * Adds the connection and, by chance, a profile view and a review. The inserts are plain, so a
   * caller must not pass the same pair twice.
   */
  #know(userId: number, professionalId: number): void {
    const pick = this.#pick;
    const recommended = pick.happens(0.75) ? 1 : 0;
    // Whoever doesn't recommend the professional follows them, so no connection has both flags at
    // 0.
    const followed = !recommended || pick.happens(0.7) ? 1 : 0;
    const createdAt = this.#daysAgo(300);
    this.#insert('connections', { userId, professionalId, followed, recommended, createdAt });
    if (pick.happens(0.4))
      this.#insert('profileViews', { professionalId, viewerId: userId, createdAt: this.#daysAgo(40) });
    if (!pick.happens(0.5)) return;
    const rating = recommended ? pick.of([5, 5, 5, 4, 4]) : pick.of([4, 3, 3, 2, 1]);
    const replied = pick.happens(0.25);
    this.#insert('reviews', {
      professionalId,
      userId,
      rating,
      text: pick.of(REVIEWS[rating] ?? ['']),
      createdAt,
      reply: replied ? pick.of(REPLIES) : '',
      repliedAt: replied ? Math.min(createdAt + DAY, this.#now) : null,
    });
  }

  #addSampleAccounts(known: { mobile: string; name: string }[]): void {
    // Categories and communities are taken by position, so reordering the samples changes what
    // these accounts are.
    const [doctors, , , boutiques] = CATEGORIES as [Category, Category, Category, Category];
    const [telugu, muslim] = COMMUNITIES as [Community, Community];
    const { user, doctor, tailor, newcomer } = SAMPLE_ACCOUNTS;

    const userId = this.#addUser({ ...user, woman: true });
    const clinic = { ...this.#work(doctors, telugu, 'Cardiologist'), business: 'Shankar Heart Clinic' };
    const doctorId = this.#addUser({ ...doctor, woman: false }, clinic);
    const hospital = { ...clinic, business: 'Lotus Hospital', pictures: 14 };
    const laboratory = { ...clinic, business: 'Shankar Diagnostics', pictures: 3 };
    for (const place of [hospital, laboratory]) this.#addLocation(doctorId, place, doctor.mobile, false);
    const tailorId = this.#addUser(
      { ...tailor, woman: true },
      this.#work(boutiques, muslim, 'Blouse Tailor'),
    );
    // Has only a number: no name, place or contacts, and isn't in the user list, so no later step
    // picks this account.
    this.#insert('users', { mobile: newcomer.mobile, registered: 1, createdAt: this.#now });

    for (const id of [userId, doctorId, tailorId]) for (const contact of known) this.#addContact(id, contact);
    for (const { id } of this.#users.slice(-PLAIN_USERS).slice(0, 30)) this.#know(id, doctorId);
    for (let step = 1; step <= 6; step += 1) this.#know(userId, this.#professionals[step * 37] ?? doctorId);
    // Has to run before the dentists are added: the friend who sends a notice is the ninth user
    // from the end, now a plain user but afterwards one of the twelve dentists.
    this.#notify(userId);
    this.#addDentists(userId, known);
  }

  /** Searching for a dentist shows the sample user some whom she knows, some of her friends', and others. */
  #addDentists(userId: number, known: { mobile: string }[]): void {
    const friends = this.#users.filter(({ mobile }) => known.some((contact) => contact.mobile === mobile));
    for (let number = 0; number < 12; number += 1) {
      const community = this.#pick.of(COMMUNITIES);
      const person = this.#somebody(community);
      person.name = `Dr. ${person.name}`;
      // True for 1, 5 and 9. Their remainders by 3 are 1, 2 and 0, so the first is known to all
      // friends but one, the second to all but two, the third to all.
      const isFriends = number % 4 === 1;
      const work = this.#work(CATEGORIES[0] as Category, community, 'Dentist');
      const dentist = this.#addUser(person, isFriends ? { ...work, pictures: 4 } : work);
      // The number of acquaintances grows with each dentist: none for 0, users 20 to 20 for 1,
      // users 60 to 62 for 3.
      for (const { id } of this.#users.slice(number * 20, number * 20 + number)) this.#know(id, dentist);
      if (number === 0) this.#know(userId, dentist);
      if (isFriends) for (const { id } of friends.slice(number % 3)) this.#know(id, dentist);
    }
  }

  #notify(userId: number): void {
    NOTICES.forEach(({ from, text }, index) => {
      const sender = {
        Kovira: null,
        friend: this.#users.at(-9)?.id,
        professional: this.#professionals[index * 37],
      }[from];
      // Notices lie 1.3 days apart with the newest last: the last one is 1.3 days old, the one
      // before it 2.6.
      const createdAt = this.#now - (NOTICES.length - index) * 1.3 * DAY;
      this.#insert('notices', {
        userId,
        senderId: sender ?? null,
        text,
        read: index < 2 ? 1 : 0,
        createdAt: Math.round(createdAt),
      });
    });
  }

  #daysAgo(most: number): number {
    // Rounded because the strict INTEGER columns refuse a fraction.
    return Math.round(this.#now - this.#pick.next() * most * DAY);
  }
}

/**
 * The position gives the id, counted from 1, so "Events" is 6. New entries belong at the end, or
 * the existing ones change their numbers.
 */
const CLASSIFIED_CATEGORIES = [
  'Promote your Business',
  'Sell Online',
  'Real Estate Sales',
  'Property Rentals',
  'Ask a Question',
  'Events',
  'List a Job',
  'Other Posts',
];

/** People who stand in the phone book under another name, or who are professionals. */
const CONTACTS_ON_KOVIRA: Record<string, [name: string, keyword?: string, category?: Category]> = {
  Dad: ['Raghava Rao'],
  'Dr. Meera Nair': ['Dr. Meera Nair', 'Paediatrician', CATEGORIES[0]],
  'Imran (electrician)': ['Imran Sheikh', 'Electrician', CATEGORIES[5]],
};
/**
 * The phone book doesn't state a gender, so it is taken from the name; a name that isn't matched
 * here counts as a man's.
 */
const WOMEN = /Aarti|Bhavana|Meera|Kavya|Lakshmi|Pooja|Zoya/;

function round(degrees: number): number {
  // Six decimals are about 11 centimetres: 12.3456789 becomes 12.345679.
  return Math.round(degrees * 1e6) / 1e6;
}
