/*
 * Gives three sample accounts the same series of notices, with senders picked anew for each
 * notice. It looks up townspeople, sample accounts and contacts by what is already stored, so
 * users must be seeded first.
 */
import { contactsOnKovira } from '../../samples/phoneBook.ts';
import { DAY, type Seeder } from '../seeding/seeder.ts';
import { profileLink } from './notices.ts';

/** Notices may hold simple markup. */
const NOTICES = [
  { from: 'Kovira', text: 'Welcome to Kovira!<br>Invite your friends to see whom they recommend.' },
  { from: 'friend', text: 'I have just joined Kovira. Have a look at the professionals I recommend.' },
  { from: 'professional', text: 'We are open this Sunday from 10 AM to 2 PM.' },
  { from: 'professional', text: 'Dear customers, we have moved to a bigger place in the same street.' },
  { from: 'Kovira', text: 'Do you know a good plumber?<br>Recommend the professionals you trust.' },
] as const;

export function seed(seeder: Seeder): void {
  const { pick, insert, now, townspeople, sampleAccount, userWithMobile } = seeder;
  // Marks news of connections as told up to now.
  insert('connectionNews', { toldAt: now.getTime() });
  const professionals = townspeople().filter(({ registered, professionId }) => registered && professionId);
  for (const account of ['user', 'doctor', 'tailor'] as const) {
    for (const [index, { from, text }] of NOTICES.entries()) {
      const professional = pick.of(professionals);
      // Looked up for each notice, though only the entry that from names is used; null marks a
      // notice of Kovira itself.
      const senders = {
        Kovira: null,
        friend: userWithMobile(pick.of(contactsOnKovira()).mobile).id,
        professional: professional.id,
      };
      const link = from === 'professional' ? `<br>${profileLink(professional.id, 'View profile').text}` : '';
      // The first two are read. Ages run from 5 × 1.3 = 6.5 days down to 1.3 days.
      insert('notices', {
        userId: sampleAccount(account).id,
        senderId: senders[from],
        text: text + link,
        read: index < 2 ? 1 : 0,
        createdAt: Math.round(now.getTime() - (NOTICES.length - index) * 1.3 * DAY),
      });
    }
  }
}
