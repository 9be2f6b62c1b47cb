/*
 * Gives the sample doctor three dated messages, up to three recommending professionals and six
 * profile views. Each row carries the doctor's id, which is read first. The recommenders and five
 * of the viewers come from one list of registered townspeople.
 */
import { contactsOnKovira } from '../../../samples/phoneBook.ts';
import { DAY, type Seeder } from '../../seeding/seeder.ts';

const MESSAGES: [daysAgo: number, text: string][] = [
  [74.1, 'Free blood pressure and ECG check this Sunday, 9 AM to 1 PM. Please bring your earlier reports.'],
  [30.8, 'The clinic is now open on Saturday evenings too, 5 PM to 8 PM.'],
  [9.05, 'Thank you for recommending me to your friends.<br>Wishing you and your family good health!'],
];

/** The sample doctor's past messages, recommending colleagues and this week's viewers. The tailor has none. */
export function seed({ db, now, pick, insert, daysAgo, townspeople, sampleAccount }: Seeder): void {
  const professionalId = sampleAccount('doctor').id;
  for (const [days, text] of MESSAGES) {
    // A fractional age such as 9.05 is rounded after scaling, so that createdAt stays a whole
    // number of milliseconds.
    insert('recommenderMessages', {
      professionalId,
      text,
      createdAt: now.getTime() - Math.round(days * DAY),
    });
  }
  const users = townspeople().filter(({ registered }) => registered);
  // Professionals' numbers are public, so these recommenders can be called. No friend's counts change through them.
  const friends = contactsOnKovira().map(({ mobile }) => mobile);
  const colleagues = users.filter(({ professionId, mobile }) => professionId && !friends.includes(mobile));
  // A pair that is already connected keeps its existing row and flags.
  const recommend = db.prepare(
    `INSERT OR IGNORE INTO connections (userId, professionalId, followed, recommended, createdAt, recommendedAt)
     VALUES (@id, @professionalId, 1, 1, @time, @time)`,
  );
  for (const { id } of colleagues.slice(0, 3)) recommend.run({ id, professionalId, time: daysAgo(30) });
  // The random picks may repeat a person; profileViews has no key on the pair, so each pick
  // becomes a view.
  const viewers = [sampleAccount('newcomer'), ...Array.from({ length: 5 }, () => pick.of(users))];
  for (const { id } of viewers)
    insert('profileViews', { professionalId, viewerId: id, createdAt: daysAgo(5) });
}
