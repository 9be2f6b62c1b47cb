/*
 * Inserts the POSTS into `wallPosts`, in the order of the list, through the seeder that the caller
 * passes in. Each author is given by mobile number and looked up at the moment of the insert, so
 * the users have to be seeded before this runs.
 */
import { SAMPLE_ACCOUNTS } from '../../../samples/accounts.ts';
import { picturePath } from '../../seeding/pictures.ts';
import { DAY, type Seeder } from '../../seeding/seeder.ts';

const { doctor, tailor } = SAMPLE_ACCOUNTS;

/** Oldest first. The other two authors are the paediatrician and the electrician of the sample phone book. */
const POSTS = [
  {
    mobile: doctor.mobile,
    text: 'Three habits that your heart will thank you for:<br>1. Walk for half an hour every day.<br>2. Go easy on salt and fried snacks.<br>3. Have your blood pressure checked once a year.',
  },
  {
    mobile: '9849011287',
    text: 'Before the rains come, press the test button of your earth leakage breaker. If it doesn’t trip, have it replaced.',
  },
  {
    mobile: tailor.mobile,
    text: 'The wedding season is near. Please bring your fabric two weeks ahead, so that there is time for a second fitting.',
    picture: picturePath('shop', 905),
  },
  {
    mobile: '9849011259',
    text: 'Flu vaccines for children have arrived.<br>No appointment is needed on Saturdays from 10 AM to 1 PM.',
  },
  {
    mobile: doctor.mobile,
    text: 'Our new waiting room is ready. Thank you for your patience during the renovation!',
    picture: picturePath('room', 906),
  },
];

export function seed({ insert, now, userWithMobile }: Seeder): void {
  for (const [index, { mobile, text, picture = '' }] of POSTS.entries()) {
    // Posts lie three days apart and end before now: of five, index 0 gets 5 × 3 = 15 days ago and
    // index 4 gets 3 days ago. Adding a post moves the earlier ones further back.
    const createdAt = now.getTime() - (POSTS.length - index) * 3 * DAY;
    insert('wallPosts', { userId: userWithMobile(mobile).id, text, picture, createdAt });
  }
}
