/*
 * Fills the tables of posts, pictures and replies from SAMPLE_POSTS. The people are first sorted
 * into the groups that an entry can name, using the same circle queries as the browsing methods,
 * with the sample account 'user' at the centre. Each entry then becomes a post, which is inserted
 * before its pictures and replies because they carry its id. The friendships must exist
 * beforehand, since the circles are read from the database.
 */
import { addressAt, LOCALITIES } from '../../../samples/town.ts';
import { Audience, Category, EventLength } from '../../../src/api/classifieds.ts';
import type { Row } from '../../database.ts';
import { dayOf } from '../../dates.ts';
import { picturePath } from '../../seeding/pictures.ts';
import { DAY, type SampleUser, type Seeder } from '../../seeding/seeder.ts';
import { CIRCLES } from './rows.ts';
import { SAMPLE_POSTS, type SamplePost } from './samples.ts';

/**
 * A thirtieth of a day is 48 minutes, so the fourth reply comes 3 hours 12 minutes after the post.
 */
const BETWEEN_REPLIES = DAY / 30;
const WITH_NUMBER: Category[] = [Category.sellOnline, Category.realEstateSales, Category.propertyRentals];

export function seed(seeder: Seeder): void {
  const { pick, insert } = seeder;
  const people = peopleOf(seeder);
  // The oldest first, since ids grow with time.
  for (const [age, sample] of [...SAMPLE_POSTS.entries()].reverse()) {
    const poster = pick.of(people[sample.by ?? 'anybody']);
    const createdAt = postingTime(seeder, age);
    const postId = insert('posts', { userId: poster.id, createdAt, ...columnsOf(seeder, sample, poster) });
    for (const [index, kind] of (sample.pictures ?? []).entries()) {
      insert('postPictures', { postId, path: picturePath(kind, postId * 10 + index) });
    }
    for (const [index, text] of (sample.replies ?? []).entries()) {
      // Even indexes go to other people, picked afresh each time; the filter keeps a question and
      // its answer from having the same author.
      const author = index % 2 ? poster : pick.of(people.anybody.filter(({ id }) => id !== poster.id));
      insert('postReplies', {
        postId,
        userId: author.id,
        text,
        createdAt: createdAt + (index + 1) * BETWEEN_REPLIES,
      });
    }
    if (sample.columns?.audience) addToPhoneBook(seeder, poster, seeder.sampleAccount('user'));
  }
}

/** Two posts a day until yesterday, one in the morning and one in the afternoon. */
function postingTime({ now, pick }: Seeder, age: number): number {
  // Age 5 gives 1 + 2 = 3 days back and, being odd, 9 o'clock. The minutes may exceed 59: setHours
  // carries 150 over to 11:30. The odd age of a pair is the older one, hence the morning.
  const day = new Date(now.getTime() - (1 + Math.floor(age / 2)) * DAY);
  return day.setHours(age % 2 ? 9 : 15, pick.below(180));
}

function peopleOf({ db, townspeople, sampleAccount }: Seeder) {
  const anybody = townspeople().filter(({ registered }) => registered);
  const circle = (ids: string) => {
    const members = db
      .prepare(ids)
      .pluck()
      .all({ userId: sampleAccount('user').id });
    return anybody.filter(({ id }) => members.includes(id));
  };
  return {
    anybody,
    friend: circle(CIRCLES[Audience.friends]),
    friendOfFriend: circle(CIRCLES[Audience.friendsOfFriends]),
    user: [sampleAccount('user')],
    doctor: [sampleAccount('doctor')],
    tailor: [sampleAccount('tailor')],
  };
}

function columnsOf({ pick, now }: Seeder, sample: SamplePost, poster: SampleUser): Row {
  const { category, title, text, days, columns } = sample;
  const { latitude, longitude } = pick.of(LOCALITIES);
  const { state, city, area } = addressAt(latitude, longitude);
  // Compares with undefined because 0 is a real count: it means today, not an empty date.
  const dayIn = (count?: number) => (count === undefined ? '' : dayOf(now.getTime() + count * DAY));
  const eventLength = columns?.fromTime ? EventLength.timed : EventLength.allDay;
  return {
    categoryId: category,
    audience: Audience.everyone,
    title,
    text: text.replaceAll('\n', '<br>'),
    ...{ latitude, longitude, state, city, area },
    views: 8 + pick.below(140),
    shares: pick.below(7),
    fromDate: dayIn(days?.[0]),
    toDate: dayIn(days?.[1]),
    eventLength: category === Category.events ? eventLength : 0,
    contact1: WITH_NUMBER.includes(category) ? poster.mobile : '',
    jobContact: category === Category.listAJob ? poster.mobile : '',
    ...columns,
  };
}

/** A post for friends reaches those in its poster's phone book. */
function addToPhoneBook({ db }: Seeder, owner: SampleUser, { mobile, name }: SampleUser): void {
  // One person may be picked for several such posts, so a contact that collides with an existing
  // one is skipped.
  db.prepare('INSERT OR IGNORE INTO contacts (userId, mobile, name) VALUES (?, ?, ?)').run(
    owner.id,
    mobile,
    name,
  );
}
