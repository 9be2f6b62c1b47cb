/** What posters do with their own posts. */
import { Audience, Category, type ManagePostAQuestionMessage } from '../../../src/api/classifieds.ts';
import type { ReceivedOf } from '../../../src/api/method.ts';
import { withLineFeeds } from '../../../src/api/replies.ts';
import { startOf } from '../../../src/core/text.ts';
import { insert, type Row, update } from '../../database.ts';
import type { Call } from '../../method.ts';
import { announcePost } from './notices.ts';

/**
 * One message shape serves creating, changing, deleting and replying alike, so each function reads
 * only the fields it needs.
 */
export type PostRequest = ReceivedOf<typeof ManagePostAQuestionMessage>;

/**
 * Bounds the title that `completed` takes from the text of a short post.
 */
const TITLE_LENGTH = 60;

/** Readers get a post's position. In these categories it is usually the poster's home, and they see no map of it. */
const WITHOUT_MAP: readonly number[] = [Category.askAQuestion, Category.otherPosts];

/**
 * Two decimals of a degree are about 1.1 km of latitude: 12.9716 becomes 12.97. A missing
 * coordinate counts as 0, which `columnsOf` then stores as null.
 */
function toAboutAKilometre(degrees = 0): number {
  return Math.round(degrees * 100) / 100;
}

/**
 * A request without a category comes from the short composer and is filled in first. Both kinds
 * then pass the same checks in `columnsOf`, and a refused one returns before anything is stored.
 */
export function createPost(request: PostRequest, call: Call): number | undefined {
  const columns = columnsOf(request.QorACategory === undefined ? completed(request, call) : request, call);
  if (!columns) return undefined;
  const { db, userId, now } = call;
  const id = insert(db, 'posts', { ...columns, userId, createdAt: now.getTime() });
  // Comes after the insert because the announcement needs the new post's id.
  announcePost({ ...columns, id, posterId: userId }, call);
  return id;
}

/**
 * Writes every column that `columnsOf` gives, so an optional field left out of the request is
 * reset to its empty value, not kept. The creation time and the disabled replies aren't among them
 * and stay. Nothing is completed here: a change without a category is refused.
 */
export function updatePost(request: PostRequest, call: Call): number | undefined {
  const columns = columnsOf(request, call);
  return columns && changeOwnPost(request.QId, columns, call);
}

/**
 * The ownership check has to come first, since the DELETE itself matches by id alone. Pictures,
 * replies, hidings and reports refer to the post with ON DELETE CASCADE.
 */
export function deletePost({ QId }: PostRequest, call: Call): number | undefined {
  if (!ownsPost(QId, call)) return undefined;
  call.db.prepare('DELETE FROM posts WHERE id = ?').run(QId);
  return QId;
}

export function disableReplies({ QId }: PostRequest, call: Call): number | undefined {
  return changeOwnPost(QId, { repliesDisabled: 1 }, call);
}

/**
 * The caller's id is part of the condition, so ownership needs no query of its own before the
 * change.
 */
function changeOwnPost(id: number, changes: Row, { db, userId }: Call): number | undefined {
  return update(db, 'posts', changes, { id, userId }) ? id : undefined;
}

/**
 * A post that doesn't exist and one of another user give the same answer, false.
 */
export function ownsPost(postId: number, { db, userId }: Call): boolean {
  return db.prepare('SELECT 1 FROM posts WHERE id = ? AND userId = ?').get(postId, userId) !== undefined;
}

/** Undefined for a post without a title, an audience or a known category. */
function columnsOf(request: PostRequest, { db }: Call) {
  const category = db
    .prepare<[string], { id: number }>('SELECT id FROM classifiedCategories WHERE name = ?')
    .get(request.QorACategory ?? '');
  const title = request.QorATitle?.trim();
  // The title is trimmed before this test, so one of spaces alone counts as missing.
  if (!category || !title || request.ShareVal === 0) return undefined;
  // `Number` keeps a coordinate as it is and turns a missing one into NaN, which `|| null` below
  // stores as null, like 0.
  const shared = WITHOUT_MAP.includes(category.id) ? toAboutAKilometre : Number;
  return {
    categoryId: category.id,
    audience: request.ShareVal,
    title,
    text: request.QuestionText,
    latitude: shared(request.Latitude) || null,
    longitude: shared(request.Longitude) || null,
    state: request.State ?? '',
    city: request.City ?? '',
    area: request.Area ?? '',
    address: request.Address ?? '',
    price: request.Price ?? '',
    unit: request.RESorProRntddlTxt ?? '',
    contact1: request.ContactNo ?? '',
    contact2: request.ContactNo2 ?? '',
    contact3: request.ContactNo3 ?? '',
    eventLength: request.AllDayFlag ?? 0,
    fromDate: request.QADate1 ?? '',
    toDate: request.QADate2 ?? '',
    fromTime: request.QATime1 ?? '',
    toTime: request.QATime2 ?? '',
    company: request.CompanyName ?? '',
    jobTitle: request.JobTitle ?? '',
    qualification: request.Qualification ?? '',
    experience: request.Experience ?? '',
    salaryFrom: request.SalFrom ?? '',
    salaryTo: request.SalTo ?? '',
    jobContact: request.ContactNOorEmail ?? '',
  };
}

/**
 * The short composer sends a text and a share value of its own: 1 the extended network, 2 the contacts. Its post is
 * filed under the other posts, in the user's home area, with the text's beginning as its title.
 */
function completed(request: PostRequest, { db, userId }: Call): PostRequest {
  // `columnsOf` finds a category by its name, so the fixed id is turned into the name here and
  // back into the id there.
  const category = db.prepare<[number], string>('SELECT name FROM classifiedCategories WHERE id = ?').pluck();
  const home = db.prepare<[number], Partial<PostRequest>>(
    `SELECT latitude AS Latitude, longitude AS Longitude, state AS State, city AS City, area AS Area
     FROM homeAddresses WHERE userId = ?`,
  );
  // Trimming before the split skips blank lines at the start: "\n\nHello\nall" gives "Hello".
  const [firstLine = ''] = withLineFeeds(request.QuestionText).trim().split('\n');
  // The order matters: the home area replaces any place in the request, and the fields below
  // replace both. Without a home address the spread adds nothing.
  return {
    ...request,
    ...home.get(userId),
    QorACategory: category.get(Category.otherPosts),
    QorATitle: startOf(firstLine, TITLE_LENGTH),
    ShareVal: request.ShareVal === 1 ? Audience.friendsOfFriends : Audience.friends,
  };
}
