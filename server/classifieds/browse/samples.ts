/** The sample posts, newest first. */
import { Audience, Category } from '../../../src/api/classifieds.ts';
import type { Row } from '../../database.ts';
import type { PictureKind } from '../../seeding/pictures.ts';

/**
 * An entry is plain data until the seeder turns it into one row in posts plus a row for each
 * picture and reply. It has no time of its own: its place in SAMPLE_POSTS decides when it was
 * posted. Whatever `columns` holds is spread last over the values the seeder derives, so it wins
 * over them, as an audience does over the default of everyone.
 */
export interface SamplePost {
  /**
   * Decides which derived columns get a value: sales, properties and rentals take the poster's
   * mobile as contact1, jobs take it as jobContact, and events get an eventLength, which is 0 for
   * the rest.
   */
  category: Category;
  /**
   * Stored as it stands; unlike in the text, a line feed here would not be turned into a line
   * break tag.
   */
  title: string;
  /** With line feeds. */
  text: string;
  /** A sample account, a friend of the sample accounts, or a friend of such a friend; by default anybody. */
  by?: 'user' | 'doctor' | 'tailor' | 'friend' | 'friendOfFriend';
  /**
   * Their order matters, since the index is part of the number handed to picturePath: two sofas on
   * post 7 get 70 and 71. Keep to ten at most, as an eleventh picture of post 7 would get 80, the
   * number of the first one of post 8.
   */
  pictures?: PictureKind[];
  /** Written in turn by somebody else and by the poster. */
  replies?: string[];
  /** An event's first and last day, or the day from which a rental is free, counted from today. */
  days?: [number, number?];
  /** Further columns of the post. */
  columns?: Row;
}

/**
 * Leaves out the three fields that the builders take as arguments. postIn spreads the details
 * last, so a title among them would replace the argument; this type makes the compiler reject one
 * written there.
 */
type Details = Omit<SamplePost, 'category' | 'title' | 'text'>;

/**
 * Works in two steps: the first call fixes the category, and the function it returns makes the
 * entries. For example, sale(title, text, { pictures: ['room'], columns: { price: '3500' } })
 * gives those two details next to the title, the text and Category.sellOnline. With no third
 * argument the details are empty, as for the found keys: the seeder then lets any registered
 * person post it, without pictures, replies or dates.
 */
const postIn =
  (category: Category) =>
  (title: string, text: string, details: Details = {}): SamplePost => ({ category, title, text, ...details });

/**
 * Each builder from here to `other` is bound to one category, and the choice of builder is all
 * that sets an entry's category. A promotion gets no phone number from the seeder.
 */
const promotion = postIn(Category.promoteYourBusiness);
/**
 * The seeder copies the poster's mobile into contact1 for this category and the next two, so an
 * entry needs no number of its own.
 */
const sale = postIn(Category.sellOnline);
const property = postIn(Category.realEstateSales);
/**
 * Its `days` hold one number: [6] gives a fromDate six days after seeding and leaves toDate empty.
 */
const rental = postIn(Category.propertyRentals);
const question = postIn(Category.askAQuestion);
/**
 * Give both numbers in `days`, even for a single day: [4, 4] starts and ends four days after
 * seeding, while [4] would leave toDate empty. Whether the event is timed or lasts all day follows
 * from the venue's fromTime.
 */
const event = postIn(Category.events);
/**
 * Here the poster's mobile goes to jobContact, and contact1 stays empty.
 */
const job = postIn(Category.listAJob);
const other = postIn(Category.otherPosts);

/**
 * The price is text, as in the other entries, some of which say '1.15 crore' or the like. The unit
 * is spelled as in RENT_UNITS, the list that the posting methods offer.
 */
const monthly = (price: string) => ({ price, unit: 'per month' });
/**
 * An empty fromTime is what makes the seeder mark an event as lasting all day: '18:30' gives a
 * timed one, while the crafts fair, which passes just an address, gets allDay. The defaults also
 * give every venue the same three columns.
 */
const venue = (address: string, fromTime = '', toTime = '') => ({ address, fromTime, toTime });
/**
 * `salary` is the lower and the upper end, in that order, and either may be missing: ['14000']
 * gives salaryFrom '14000' and an empty salaryTo, and no argument leaves both empty. Further
 * elements would be ignored.
 */
const terms = (
  company: string,
  jobTitle: string,
  qualification: string,
  experience: string,
  salary: string[] = [],
) => ({
  company,
  jobTitle,
  qualification,
  experience,
  salaryFrom: salary[0] ?? '',
  salaryTo: salary[1] ?? '',
});

/**
 * The index is the age: entries 0 and 1 were posted yesterday, 2 and 3 the day before, so a new
 * entry at the top makes the others older. `days`, though, count from the day of seeding. The
 * drawing competition, at index 27, is posted 14 days back and held 6 days back; at index 8 it
 * would be posted 5 days back, after its own event. Replies are inserted directly, so the guitar
 * sale can have two although its repliesDisabled is set.
 */
export const SAMPLE_POSTS: SamplePost[] = [
  rental(
    'Bright 2 BHK with balcony, 5 minutes from the metro',
    'Second floor, east facing, with a lift and covered parking.\nWater all day. Families preferred; two months’ deposit.',
    {
      by: 'friendOfFriend',
      pictures: ['flats', 'sofa', 'room'],
      days: [6],
      columns: monthly('18500'),
      replies: [
        'Is maintenance included in the rent?',
        'It is extra, ₹1,200 a month.',
        'Could I see it on Sunday morning?',
        'Yes, any time after 10.',
      ],
    },
  ),
  sale(
    'Geared bicycle, one year old',
    '21 gears, disc brakes, serviced last month. Comes with a helmet and a lock.\nSelling because we are moving.',
    {
      by: 'friend',
      pictures: ['bicycle'],
      columns: { price: '7500' },
      replies: ['What is the frame size?', '18 inches. Good for 5′6″ to 6′.'],
    },
  ),
  event(
    'Carnatic music evening by the lake',
    'Vocal and violin by the students of Swara Music School. Entry is free; bring a mat to sit on.',
    {
      by: 'friendOfFriend',
      pictures: ['festival'],
      days: [0, 0],
      columns: venue('Open-air theatre, Lake Park', '18:30', '21:00'),
      replies: ['Is there parking nearby?', 'Yes, at the north gate.'],
    },
  ),
  job(
    'Receptionist wanted for a dental clinic',
    'Appointments, billing and phone calls. Monday to Saturday, 10 am to 6 pm. Telugu and English needed.',
    {
      columns: terms('Smile Dental Care', 'Receptionist', 'Any degree', '1 to 2 years', ['15000', '18000']),
      replies: ['Is part time possible?', 'Not at the moment, sorry.'],
    },
  ),
  question(
    'Which school would you choose for class 1?',
    'We have just moved here and are looking for a CBSE school within 3 km. A playground matters more to us than rankings.',
    {
      by: 'friend',
      columns: { audience: Audience.friends },
      replies: [
        'Our daughter is very happy at Green Valley. Admissions close in February.',
        'Thank you, we will visit this week!',
      ],
    },
  ),
  sale(
    'Three-seater sofa, like new',
    'Teak frame with washable covers. No stains, no pets. You would need to arrange the transport.',
    {
      by: 'user',
      pictures: ['sofa', 'sofa'],
      columns: { price: '14000' },
      replies: ['Would you take 12,000?', 'I can do 13,000 if you collect it this weekend.'],
    },
  ),
  promotion(
    'Home-made pickles and podis, delivered free',
    'Avakaya, gongura and lemon, made in small batches with cold-pressed oil.\nFree delivery within 3 km.',
    {
      by: 'friendOfFriend',
      pictures: ['shop'],
      replies: ['The gongura is wonderful. Ordering again!'],
    },
  ),
  property(
    '3 BHK in a gated community, ready to move in',
    '1,650 sq. ft. on the fifth floor, with two parking places, a gym and a children’s park. Clear title.',
    {
      pictures: ['flats', 'room', 'sofa', 'room'],
      columns: { price: '1.15 crore', unit: 'in total' },
      replies: ['Is it approved for bank loans?', 'Yes, by all the major banks.'],
    },
  ),
  other(
    'Found: a bunch of keys near the temple',
    'Four keys on a blue elephant key ring, found on Tuesday evening. I have left them with the flower seller.',
  ),
  event(
    'Free heart check-up camp',
    'Blood pressure, sugar and ECG for everybody over 40. Please come on an empty stomach.',
    {
      by: 'doctor',
      pictures: ['room'],
      days: [9, 9],
      columns: venue('Community Hall, first floor', '08:00', '13:00'),
      replies: ['Do we have to register?', 'No, just walk in.'],
    },
  ),
  sale('Acoustic guitar with bag and tuner', 'Full size, with new strings. A good first guitar.', {
    pictures: ['guitar'],
    columns: { price: '4200', repliesDisabled: 1 },
    replies: ['I will take it!', 'It is yours. Sold, thank you all.'],
  }),
  rental(
    'Furnished room for a working woman',
    'Attached bathroom, Wi-Fi and use of the kitchen, in a quiet lane near the bus stop.',
    {
      by: 'friend',
      pictures: ['room'],
      days: [0],
      columns: { ...monthly('7000'), audience: Audience.friendsOfFriends },
    },
  ),
  job('Accountant, full time', 'GST returns, payroll and monthly closing for a trading firm of 20 people.', {
    by: 'friendOfFriend',
    columns: terms('Sri Balaji Traders', 'Accountant', 'B.Com', '3 years or more', ['28000', '35000']),
  }),
  promotion(
    'Wedding season: blouses stitched in 48 hours',
    'Maggam work, princess cut and alterations. Bring this post for 10% off your first order.',
    {
      by: 'tailor',
      pictures: ['shop', 'room'],
      replies: ['Do you collect from home?', 'Yes, within the colony.'],
    },
  ),
  question(
    'Who repairs old mechanical watches?',
    'My grandfather’s watch has stopped, and I would like somebody careful to look at it.',
    {
      by: 'user',
      replies: ['Try the small shop opposite the clock tower. He has done it for forty years.'],
    },
  ),
  event(
    'Handloom and crafts fair',
    'Sixty stalls of weavers and potters from all over the state, with a food court.',
    {
      pictures: ['festival', 'shop'],
      days: [-1, 2],
      columns: venue('Parade Grounds, gate 2'),
    },
  ),
  property(
    'Corner plot of 200 sq. yards',
    'North-east corner on a 40 ft road, in an approved layout with water and drainage.',
    {
      by: 'friendOfFriend',
      columns: { price: '62000', unit: 'per sq. yard' },
      replies: ['Is the price negotiable?', 'A little, for a quick sale.'],
    },
  ),
  sale(
    'Double-door fridge, 260 litres',
    'Four years old and frost free. The compressor is still under warranty.',
    { pictures: ['fridge'], columns: { price: '11000' } },
  ),
  other(
    'Two kittens are looking for a home',
    'Ten weeks old, vaccinated and litter trained. We would love them to stay together.',
    {
      by: 'friend',
      replies: ['Are they good with children?', 'Very. They have grown up with ours.'],
    },
  ),
  job('Delivery staff with own two-wheeler', 'Medicines within 5 km. Petrol is paid, and Sundays are off.', {
    columns: terms(
      'Lifeline Pharmacy',
      'Delivery Executive',
      'Class 10, driving licence',
      'Freshers welcome',
      ['14000'],
    ),
  }),
  rental(
    'Independent house with a small garden',
    'Three bedrooms, a borewell and space for a car. Pets are welcome.',
    {
      pictures: ['house', 'sofa'],
      days: [20],
      columns: monthly('27000'),
      replies: ['Is there an inverter?', 'Yes, and a solar water heater.'],
    },
  ),
  promotion(
    'Morning yoga: the first week is free',
    'Small batches at 6 and 7 am on our terrace. Beginners and seniors are welcome.',
    { by: 'friend' },
  ),
  event(
    'Sunday clean-up and tree planting',
    'Gloves, saplings and breakfast are provided. Children are welcome with a parent.',
    {
      by: 'friend',
      days: [4, 4],
      columns: venue('Main gate of the colony park', '07:00', '09:30'),
      replies: ['Count in the four of us.'],
    },
  ),
  question(
    'Is the water supply off in your lane too?',
    'We have had none since yesterday morning. Does anybody know when it will be back?',
    {
      replies: [
        'A pipeline is being repaired. They said by tomorrow noon.',
        'Thanks! We have booked a tanker.',
      ],
    },
  ),
  sale(
    'Children’s bicycle, 5 to 8 years',
    'With training wheels and a basket. A few scratches, and everything works.',
    {
      by: 'friendOfFriend',
      pictures: ['bicycle', 'bicycle'],
      columns: { price: '1800' },
    },
  ),
  property(
    'Duplex house, 12 years old',
    'Four bedrooms on 180 sq. yards. Painted this year. No agents, please.',
    {
      by: 'friend',
      pictures: ['house', 'room', 'sofa'],
      columns: { price: '1.9 crore', unit: 'in total' },
    },
  ),
  job('Maths teacher for classes 8 to 10', 'Evening batches of twelve students, from 5 to 8 pm.', {
    by: 'friend',
    columns: terms('Vidya Tutorials', 'Maths Teacher', 'M.Sc. or B.Ed.', '2 years'),
  }),
  event(
    'Children’s drawing competition',
    'For ages 5 to 14. Paper is provided; please bring your own colours.',
    {
      pictures: ['festival'],
      days: [-6, -6],
      columns: venue('City Library, reading hall', '10:00', '12:00'),
      replies: ['Thank you for organising it. My son loved it.'],
    },
  ),
  other(
    'Car pool to Hitec City on weekdays',
    'I leave at 8:15 and return at about 6:30. Two seats are free; we share the petrol.',
    {
      by: 'friendOfFriend',
      replies: ['Do you pass Begumpet?', 'Yes, at about 8:35.'],
    },
  ),
  rental(
    'Shop on the main road, 300 sq. ft.',
    'Ground floor with a shutter and three-phase power. Suits a pharmacy or a boutique.',
    { pictures: ['shop'], days: [12], columns: monthly('22000') },
  ),
  promotion(
    'AC service before the summer: ₹499',
    'Filter and coil cleaning with a gas check. Thirty days’ guarantee on all work.',
    { pictures: ['shop'] },
  ),
  question(
    'Looking for a cook for two meals a day',
    'Vegetarian food for a family of four. Can you recommend somebody reliable?',
    { by: 'friendOfFriend' },
  ),
  event('Weekend pottery workshop', 'Two days at the wheel. Clay, firing and lunch are included.', {
    by: 'friendOfFriend',
    days: [15, 16],
    columns: venue('Mitti Studio, behind the post office', '10:00', '16:00'),
  }),
  sale('Study table with a bookshelf', 'Solid wood, 4 by 2 feet, with two drawers. The chair is included.', {
    pictures: ['room'],
    columns: { price: '3500' },
  }),
  property(
    '2 BHK near the railway station',
    '1,050 sq. ft. on the first floor. Let at present, so it also suits an investor.',
    {
      pictures: ['flats'],
      columns: { price: '5800', unit: 'per sq. ft.' },
    },
  ),
  job(
    'Cook and helper for a tiffin centre',
    'South Indian breakfast, from 5 am to 1 pm. Meals and a room are provided.',
    {
      columns: terms('Annapurna Tiffins', 'Cook', 'None needed', '5 years', ['20000', '24000']),
    },
  ),
  event('Blood donation drive', 'Donors should be 18 to 60 years old and bring an identity card.', {
    by: 'user',
    days: [-12, -11],
    columns: venue('Red Building, college campus'),
  }),
  other(
    'School books to give away',
    'Complete sets for classes 6 and 9, in good condition. Free for anybody who needs them.',
    { replies: ['I would be grateful for the class 9 set.'] },
  ),
];
