/*
 * Gives a random half of the connections a review whose stars follow from the recommendation, and
 * about a quarter of those reviews a reply. The connections must be stored first; they are read in
 * a fixed order, so that the same stream of choices falls on the same pairs. A pair stands only
 * once in connections, which keeps the unique pair in reviews satisfied.
 */
import { DAY, type Seeder } from '../seeding/seeder.ts';

/** What people write, by the number of stars they give. */
const REVIEWS: Record<number, string[]> = {
  5: [
    'Very professional and on time. Highly recommended!',
    'Explained everything patiently. My whole family goes there now.',
    'Excellent work at a fair price.',
    'The best in this area, without a doubt.',
    '',
  ],
  4: [
    'Good experience overall. There is a short wait on weekends.',
    'Neat work and friendly staff.',
    'Knows the job well. Parking is a little difficult.',
    '',
  ],
  3: ['Decent, but came an hour late.', 'The work is fine, the price a bit high.', ''],
  2: ['Had to call twice before somebody came.'],
  1: ['Did not turn up on the agreed day.'],
};

const THANKS = [
  'Thank you for your kind words!',
  'Thank you, it was a pleasure.',
  'Thanks a lot, see you again soon.',
];
const APOLOGIES = [
  'Thank you for telling us. We will do better next time.',
  'We are sorry. Please give us a call.',
];

/** About half of the people who know a professional have written a review. */
export function seed({ db, pick, insert, now }: Seeder): void {
  const connections = db.prepare<
    [],
    { userId: number; professionalId: number; recommended: number; createdAt: number }
  >('SELECT userId, professionalId, recommended, createdAt FROM connections ORDER BY userId, professionalId');
  for (const { recommended, ...connection } of connections.all()) {
    if (!pick.happens(0.5)) continue;
    // Repeated numbers are weights: a recommendation gives 5 stars in three of five cases. A 4 can
    // also come without one, and still gets thanks, as the reply goes by the stars.
    const rating = pick.of(recommended ? [5, 5, 5, 4, 4] : [4, 3, 3, 2, 1]);
    const replied = pick.happens(0.25);
    insert('reviews', {
      ...connection,
      rating,
      text: pick.of(REVIEWS[rating] ?? ['']),
      reply: replied ? pick.of(rating > 3 ? THANKS : APOLOGIES) : '',
      repliedAt: replied ? Math.min(connection.createdAt + DAY, now.getTime()) : null,
    });
  }
}
