/*
 * Fills phone books, from which the friends view derives friendships. Registered users get random
 * entries, and the three sample accounts share one simulated book.
 */
import { contactsNotOnKovira, contactsOnKovira } from '../../samples/phoneBook.ts';
import type { Seeder } from '../seeding/seeder.ts';

export function seed({ db, pick, townspeople, sampleAccount }: Seeder): void {
  const add = db.prepare('INSERT OR IGNORE INTO contacts (userId, mobile, name) VALUES (?, ?, ?)');
  const users = townspeople().filter(({ registered }) => registered);
  for (const user of users) {
    for (let left = 4 + pick.below(9); left > 0; left -= 1) {
      const friend = pick.of(users);
      // Drawing oneself uses up a turn, so a user may get fewer entries than turns.
      if (friend === user) continue;
      add.run(user.id, friend.mobile, friend.name);
      // Without this second entry the friendship is one-way.
      if (pick.happens(0.7)) add.run(friend.id, user.mobile, user.name);
    }
  }
  // The sample accounts have sent the simulated phone's contacts.
  for (const { id } of (['user', 'doctor', 'tailor'] as const).map(sampleAccount)) {
    for (const { mobile, name } of [...contactsOnKovira(), ...contactsNotOnKovira()])
      add.run(id, mobile, name);
  }
}
