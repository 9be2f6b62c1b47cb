/*
 * Fills the database with sample questions and responses. Each entry of a fixed list gets an
 * asker, a place and a time, and is stored through addQuestion, which also creates a
 * questionResponses row for each professional it reaches. The sample responses are then written
 * into those rows, so a question has to be routed before it can be answered. Keywords, users and
 * locations must exist by then, or the routing finds nobody.
 */
import type { SAMPLE_ACCOUNTS } from '../../../samples/accounts.ts';
import { LOCALITIES, STATE } from '../../../samples/town.ts';
import { DAY, type SampleUser, type Seeder } from '../../seeding/seeder.ts';
import { addQuestion } from './routing.ts';

interface SampleQuestion {
  /** Somebody from the town when left out. */
  readonly from?: keyof typeof SAMPLE_ACCOUNTS;
  /**
   * Keyword names, spelled exactly as in the keywords table; their order becomes the order in
   * which the question shows them.
   */
  readonly to: readonly string[];
  readonly text: string;
  readonly closed?: true;
  /** A sample professional who gives the first response. */
  readonly responder?: keyof typeof SAMPLE_ACCOUNTS;
  /**
   * Each text takes one routed professional. When fewer were reached than there are texts, the
   * update matches no row and the rest are dropped.
   */
  readonly responses?: readonly string[];
}

/** Oldest first. */
const QUESTIONS: readonly SampleQuestion[] = [
  {
    from: 'user',
    to: ['Plumber'],
    text: 'The kitchen tap drips all night. Can it be repaired, or do I need a new one?',
    closed: true,
    responses: ['It is usually only the washer. I can come tomorrow morning; it takes half an hour.'],
  },
  {
    to: ['Cardiologist', 'Physician'],
    text: 'My father is 68 and gets breathless on the stairs. Which tests should he have first?',
    responder: 'doctor',
    responses: [
      'Please have him seen this week. We would start with an ECG and an echo. Bring his current medicines.',
      'A blood count and a chest X-ray are worth doing as well. Go to a hospital at once if he has chest pain.',
    ],
  },
  { to: ['Cardiologist'], text: 'Does anybody do a treadmill test on Sundays?', closed: true },
  {
    from: 'doctor',
    to: ['Chartered Accountant', 'GST Consultant', 'Tax Consultant'],
    text: 'Does a small clinic with its own pharmacy have to register for GST?',
    responses: [
      'That depends on the turnover and on who buys the medicines. Call me with last year’s figures.',
    ],
  },
  {
    to: ['Blouse Tailor', 'Boutique'],
    text: 'I need three silk blouses stitched for a wedding in two weeks. What would it cost?',
    responder: 'tailor',
    responses: [
      'Rs. 650 each with lining, ready in five days.',
      'From Rs. 800. Maggam work takes a week longer.',
    ],
  },
  {
    from: 'tailor',
    to: ['Electrician'],
    text: 'The fuse trips whenever two sewing machines and the iron run together. Who can look at the wiring?',
  },
  {
    from: 'user',
    to: ['Dentist'],
    text: 'One of my back teeth hurts with anything cold. Will it need a root canal, and how many visits is that?',
    responses: [
      'Not necessarily: if the pain stops within seconds, a filling is often enough. An X-ray will tell.',
      'If it does need one, we finish most in two visits. We are open until 8 PM on weekdays.',
      'Please come for a check-up. The first consultation is Rs. 200.',
    ],
  },
  {
    to: ['Maths Tutor', 'Home Tuition'],
    text: 'Looking for maths tuition for class 9 (CBSE), three evenings a week.',
  },
  {
    to: ['Blouse Tailor'],
    text: 'Can an old blouse be let out by two inches? There is some cloth in the seams.',
  },
  {
    to: ['Cardiologist'],
    text: 'My blood pressure is about 150/95 in the mornings. Should I see a specialist?',
  },
];

export function seed(seeder: Seeder): void {
  const { db, pick, now, sampleAccount } = seeder;
  // Only registered users without a profession ask when an entry names nobody.
  const askers = seeder.townspeople().filter(({ registered, professionId }) => registered && !professionId);
  const keywordNamed = db.prepare<[string], number>('SELECT id FROM keywords WHERE name = ?');
  for (const [index, sample] of QUESTIONS.entries()) {
    const asker = sample.from ? sampleAccount(sample.from) : pick.of(askers);
    // Later entries are newer, which keeps the time in step with the ids that the lists sort by.
    // With 0.5 from pick.next(), the first of the ten questions is 9.75 days old and the last
    // 0.75. Rounding matters because the STRICT table takes no fractions in an INTEGER column.
    const createdAt = Math.round(now.getTime() - (QUESTIONS.length - index - pick.next() / 2) * DAY);
    // A name without a keyword is skipped instead of stopping the seeding.
    const keywordIds = sample.to.flatMap((name) => keywordNamed.pluck().get(name) ?? []);
    const question = { ...askedBy(asker, seeder), text: sample.text, open: sample.closed ? 0 : 1, createdAt };
    addResponses(seeder, addQuestion(db, question, keywordIds), sample, createdAt);
  }
}

/**
 * The keys are columns of questions. The routing also binds latitude and longitude from the same
 * object to measure the distance to professionals.
 */
function askedBy({ id, name, mobile }: SampleUser, { pick }: Seeder) {
  const { area, city, latitude, longitude } = pick.of(LOCALITIES);
  const place = { address: '', area, city, state: STATE, latitude, longitude };
  return {
    userId: id,
    name,
    email: `user${id}@example.com`,
    mobile: pick.happens(0.7) ? mobile : '',
    ...place,
  };
}

function addResponses(
  { db, sampleAccount }: Seeder,
  questionId: number,
  { responder, responses = [] }: SampleQuestion,
  askedAt: number,
): void {
  // Takes the preferred responder's row if it is still unanswered, otherwise the lowest id, which
  // the routing gave to the nearest professional. Setting respondedAt takes the row out of the
  // next run, so a second text goes to somebody else.
  const respond = db.prepare(
    `UPDATE questionResponses SET text = @text, respondedAt = @at WHERE id = (
       SELECT id FROM questionResponses WHERE questionId = @questionId AND respondedAt IS NULL
       ORDER BY professionalId = @first DESC, id LIMIT 1)`,
  );
  // With 0 the comparison favours nobody, as long as no user has that id, and the order of routing
  // decides.
  const first = responder ? sampleAccount(responder).id : 0;
  for (const [index, text] of responses.entries()) {
    // A sixteenth of a day is an hour and a half, so three responses come 1.5, 3 and 4.5 hours
    // after the question.
    respond.run({ questionId, first, text, at: askedAt + ((index + 1) * DAY) / 16 });
  }
}
