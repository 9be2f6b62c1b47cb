/*
 * Connects the town's registered users to professionals and adds some profile views. The dentists
 * come first, then random picks for each user, then fixed additions for the sample doctor and the
 * sample user. All of them go through connect, which ignores a pair that exists, so the earliest
 * step decides a pair's flags.
 */
import { contactsOnKovira } from '../../samples/phoneBook.ts';
import { DENTISTS } from '../account/samples.ts';
import type { SampleUser, Seeder } from '../seeding/seeder.ts';

export function seed(seeder: Seeder): void {
  const { pick, townspeople, sampleAccount } = seeder;
  const people = townspeople();
  const users = people.filter(({ registered }) => registered);
  const professionals = people.filter(({ professionId }) => professionId !== null);
  // Some are much better known than others. A step of 97 spreads those over all trades.
  const someProfessional = () => {
    // The power pulls draws towards low ranks: 0.5 among 1000 professionals gives rank 307, and
    // the step turns that into index 779. The step reaches everyone unless their number is a
    // multiple of 97.
    const rank = Math.floor(pick.next() ** 1.7 * professionals.length);
    return professionals[(rank * 97) % professionals.length] as SampleUser;
  };

  connectDentists(seeder, users);
  for (const user of users) {
    for (let left = 1 + pick.below(9); left > 0; left -= 1) connect(seeder, user, someProfessional());
  }
  const plainUsers = users.filter(({ professionId }) => professionId === null);
  for (const user of plainUsers.slice(-30)) connect(seeder, user, sampleAccount('doctor'));
  // Takes indexes 37 to 222, so the town must have at least 223 professionals.
  for (let step = 1; step <= 6; step += 1) {
    connect(seeder, sampleAccount('user'), professionals[step * 37] as SampleUser);
  }
}

function connectDentists(seeder: Seeder, users: SampleUser[]): void {
  const { sampleAccount, userWithMobile } = seeder;
  const friends = contactsOnKovira().map(({ mobile }) => userWithMobile(mobile));
  for (const [index, { mobile, knownToUser, knownToFriends }] of DENTISTS.entries()) {
    // The slice is as long as the index: none for the first dentist, users 60 to 62 for index 3.
    const patients = users.slice(index * 20, index * 21);
    if (knownToUser) patients.push(sampleAccount('user'));
    if (knownToFriends) patients.push(...friends.slice(index % 3));
    for (const patient of patients) connect(seeder, patient, userWithMobile(mobile));
  }
}

function connect({ db, pick, insert, daysAgo }: Seeder, user: SampleUser, professional: SampleUser): void {
  if (user.id === professional.id) return;
  // A connection that isn't recommended is always followed, so no row starts with both flags at 0.
  const recommended = pick.happens(0.75) ? 1 : 0;
  const followed = !recommended || pick.happens(0.7) ? 1 : 0;
  db.prepare(
    `INSERT OR IGNORE INTO connections (userId, professionalId, followed, recommended, createdAt, recommendedAt)
     VALUES (@user, @professional, @followed, @recommended, @time, iif(@recommended, @time, NULL))`,
  ).run({ user: user.id, professional: professional.id, followed, recommended, time: daysAgo(300) });
  // Drawn even when the insert was ignored, so a repeated pair can gain further views.
  if (pick.happens(0.4)) {
    insert('profileViews', { professionalId: professional.id, viewerId: user.id, createdAt: daysAgo(40) });
  }
}
