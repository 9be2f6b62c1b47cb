/** Gives a user one of everything that a request can name. Every private text carries the user's secret. */
import { type Db, insert, type Row } from '../../../../server/database.ts';
import type { Call } from '../../../../server/method.ts';
import { reservePath } from '../../../../server/uploads/files.ts';
import { Audience, Category } from '../../../../src/api/classifieds.ts';
import { MessageKind } from '../../../../src/api/clientMessages.ts';
import {
  ClientPictureUpload,
  LocationPictureUpload,
  type Upload,
  WallPictureUpload,
} from '../../../../src/api/uploads.ts';

export type Belongings = ReturnType<typeof furnish>;

/** Long after any test's clock. */
const NEVER_DUE = Date.UTC(2999, 0);

export function furnish(db: Db, userId: number) {
  const secret = `secret-of-${userId}.`;
  const createdAt = Date.now();
  const add = (table: string, row: Row) => insert(db, table, row);
  const numberFrom = (first: number) => String(first + userId);
  const person = (first: number, columns: Row = {}) =>
    add('users', { mobile: numberFrom(first), name: 'Neighbour', registered: 1, createdAt, ...columns });
  const reserve = (upload: Upload, table: string, column: string, id: number) =>
    reservePath({ db, userId } as Call, upload, { table, column, id }, '.png');

  const place = {
    address: secret,
    area: secret,
    city: 'Hyderabad',
    state: '',
    latitude: Number(`17.45${userId}1`),
    longitude: 78.5,
  };
  db.prepare('UPDATE users SET email = ? WHERE id = ?').run(`${secret}x@example.com`, userId);
  db.prepare('DELETE FROM homeAddresses WHERE userId = ?').run(userId);
  add('homeAddresses', { userId, ...place, pincode: '' });
  add('deviceTokens', { userId, token: `token-${userId}`, deviceId: secret, environment: 1 });
  add('noticePreferences', { userId, name: 'WSRP', wanted: 1 });
  add('visits', {
    userId,
    page: secret,
    subPage: '',
    userAgent: secret,
    environment: 2,
    appVersion: 39,
    createdAt,
  });

  const [friend, professional] = [person(6_100_000_000), person(6_200_000_000, { professionId: 7 })];
  const unregisteredMobile = numberFrom(6_300_000_000);
  for (const mobile of [numberFrom(6_100_000_000), unregisteredMobile]) {
    add('contacts', { userId, mobile, name: secret });
  }
  add('connections', { userId, professionalId: professional, followed: 1, recommended: 1, createdAt });
  add('connections', { userId: friend, professionalId: userId, followed: 1, recommended: 1, createdAt });
  add('profileViews', {
    professionalId: userId,
    viewerId: person(6_600_000_000, { name: secret }),
    createdAt,
  });
  add('reports', { userId, professionalId: professional, wrong: 'name', remarks: secret, createdAt });
  add('recommenderMessages', { professionalId: userId, text: secret, createdAt });
  add('vouchers', { userId, number: secret, rupees: 150, referralsUsed: 10, issuedAt: createdAt });
  for (let count = 0; count < 10; count += 1) {
    const referredId = person(6_400_000_000 + count * 1_000_000, { name: secret });
    add('referrals', { referredId, referrerId: userId, status: 'validated' });
  }

  const post = (audience: number, title: string, author = userId) =>
    add('posts', { userId: author, categoryId: Category.sellOnline, audience, title, createdAt });
  const [publicPost, privatePost] = [post(Audience.everyone, 'Bicycle'), post(Audience.friends, secret)];
  add('postReplies', { postId: privatePost, userId, text: secret, createdAt });
  const unwantedPost = post(Audience.everyone, 'Buy now!', friend);
  add('hiddenPosts', { userId, postId: unwantedPost });
  add('postReports', { userId, postId: unwantedPost, createdAt });
  const question = (asker: number, text: string) =>
    add('questions', {
      userId: asker,
      text,
      name: 'Asker',
      email: secret,
      mobile: secret,
      ...place,
      area: '',
      createdAt,
    });
  const ownQuestion = question(userId, 'Who repairs taps?');
  const receivedQuestion = question(friend, 'Can you come on Monday?');
  add('hiddenQuestions', { userId, questionId: question(friend, 'Can you come at midnight?') });
  const keywordId = db
    .prepare(
      'SELECT min(id) FROM keywords WHERE id NOT IN (SELECT keywordId FROM userKeywords WHERE userId = ?)',
    )
    .pluck()
    .get(userId) as number;
  add('userKeywords', { userId, keywordId });
  add('questionKeywords', { questionId: ownQuestion, keywordId, position: 0 });
  const message = (kind: number) =>
    add('clientMessages', { professionalId: userId, kind, text: secret, createdAt, sendAt: NEVER_DUE });
  const clientMobile = numberFrom(6_500_000_000);
  const client = add('clients', { professionalId: userId, name: secret, mobile: clientMobile });
  const location = add('locations', { userId, business: 'Branch', contactNumbers: '04027000000' });
  const locationPicture = add('locationPictures', { locationId: location, path: 'pictures/shop-1.svg' });
  const wallPost = add('wallPosts', { userId, text: 'Open on Sunday', createdAt });
  const reservedPaths = {
    location: reserve(LocationPictureUpload, 'locationPictures', 'path', locationPicture),
    client: reserve(ClientPictureUpload, 'clients', 'picture', client),
    wall: reserve(WallPictureUpload, 'wallPosts', 'picture', wallPost),
  };

  return {
    user: userId,
    mobile: db.prepare('SELECT mobile FROM users WHERE id = ?').pluck().get(userId) as string,
    /** What no other user may ever receive. */
    secrets: [
      secret,
      String(place.latitude),
      clientMobile,
      unregisteredMobile,
      ...Object.values(reservedPaths),
    ],
    token: `token-${userId}`,
    friend,
    professional,
    unregisteredMobile,
    publicPost,
    privatePost,
    postPicture: add('postPictures', { postId: publicPost, path: 'pictures/shop-1.svg' }),
    question: ownQuestion,
    receivedQuestion,
    response: add('questionResponses', { questionId: receivedQuestion, professionalId: userId }),
    writtenReview: add('reviews', { userId, professionalId: professional, rating: 4, createdAt }),
    receivedReview: add('reviews', { userId: friend, professionalId: userId, rating: 4, createdAt }),
    notice: add('notices', { userId, text: secret, createdAt }),
    textMessage: message(MessageKind.Text),
    audioMessage: message(MessageKind.Audio),
    client,
    clientMobile,
    location,
    locationPicture,
    wallPost,
    reservedPaths,
  };
}
