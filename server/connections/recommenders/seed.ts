import { DAY, type Seeder } from '../../seeding/seeder.ts';

const MESSAGES: [daysAgo: number, text: string][] = [
  [74, 'Free blood pressure and ECG check this Sunday, 9 AM to 1 PM. Please bring your earlier reports.'],
  [31, 'The clinic is now open on Saturday evenings too, 5 PM to 8 PM.'],
  [9, 'Thank you for recommending me to your friends.<br>Wishing you and your family good health!'],
];

/** The sample doctor's past messages and this week's viewers. The tailor has neither. */
export function seed({ now, pick, insert, daysAgo, townspeople, sampleAccount }: Seeder): void {
  const professionalId = sampleAccount('doctor').id;
  for (const [days, text] of MESSAGES) {
    insert('recommenderMessages', { professionalId, text, createdAt: now.getTime() - days * DAY });
  }
  const users = townspeople().filter(({ registered }) => registered);
  const viewers = [sampleAccount('newcomer'), ...Array.from({ length: 5 }, () => pick.of(users))];
  for (const { id } of viewers)
    insert('profileViews', { professionalId, viewerId: id, createdAt: daysAgo(5) });
}
