/*
 * Gives the sample doctor and the sample tailor their clients. Both lists begin with the sample
 * user, whose name and number come from the shared accounts, so that a lookup by number finds a
 * user behind that client. The sample messages name some of these numbers, so a change here has to
 * be made there too.
 */
import { SAMPLE_ACCOUNTS } from '../../../samples/accounts.ts';
import type { Row } from '../../database.ts';
import { picturePath } from '../../seeding/pictures.ts';
import type { Seeder } from '../../seeding/seeder.ts';

const { name, mobile } = SAMPLE_ACCOUNTS.user;

/** The sample user and the 98490 numbers use Kovira, and the latter are in the sample phone book. The others don't. */
const CLIENTS: Record<'doctor' | 'tailor', Row[]> = {
  doctor: [
    { name, mobile, email: 'ananya.rao@example.com', notes: 'Yearly check-up in March' },
    { name: 'Arjun Rao', mobile: '9849011217', picture: picturePath('man', 901) },
    { name: 'Kavya Iyer', mobile: '9849011301', notes: 'Prefers evening appointments' },
    {
      name: 'Gopal Krishna',
      mobile: '9100000101',
      email: 'gopal.krishna@example.com',
      notes: 'Comes with his son. Follow-up every three months.',
      picture: picturePath('man', 902),
    },
    { name: 'Mary Thomas', mobile: '9100000102', picture: picturePath('woman', 903) },
    { name: 'Yusuf Qureshi', mobile: '9100000103' },
  ],
  tailor: [
    { name, mobile, notes: 'Two silk blouses, due on Friday' },
    { name: 'Padma Reddy', mobile: '9100000104', picture: picturePath('woman', 904) },
  ],
};

export function seed({ insert, sampleAccount }: Seeder): void {
  for (const account of ['doctor', 'tailor'] as const) {
    const professionalId = sampleAccount(account).id;
    // Columns that an entry leaves out take the table's defaults: Yusuf Qureshi gets an empty
    // email, notes and picture.
    for (const client of CLIENTS[account]) insert('clients', { professionalId, ...client });
  }
}
