/*
 * Lists the people around a professional: recent viewers, recommenders and followers. Each list
 * starts from a small query that gives just ids and times; `newest` wraps it, cuts it to length
 * and adds names, pictures and places. A row function then shapes each person into the fields of
 * its answer. The caller is the professional in all three, so nobody can ask for another's
 * audience.
 */
import { Listing } from '../../../src/api/discovery.ts';
import { GetFandFDetails } from '../../../src/api/friends.ts';
import { GetMyProfSrchdViewersDetails, GetRecmdUsersDetails } from '../../../src/api/recommenders.ts';
import { dateTime } from '../../dates.ts';
import { shownLocationOf } from '../../discovery/searchIndex.ts';
import { type Call, type Handler, handle, json } from '../../method.ts';
import { contactNumbers } from '../../places/methods.ts';
import { DAY } from '../../seeding/seeder.ts';

/**
 * In milliseconds, as it is subtracted from the current time.
 */
const VIEWS_ARE_LISTED_FOR = 7 * DAY;
const LONGEST_LIST = 1000;

/**
 * Grouping lists a viewer once, with the latest view: three visits in the period make one row.
 */
const VIEWERS = `SELECT viewerId AS id, max(createdAt) AS time FROM profileViews
  WHERE professionalId = @userId AND createdAt > @since GROUP BY viewerId`;
const RECOMMENDERS = `SELECT userId AS id, createdAt AS time FROM connections
  WHERE professionalId = @userId AND recommended = 1`;
/**
 * Following and recommending are flags of the same connection, so one person can be in both lists,
 * with the same time.
 */
const FOLLOWERS = `SELECT userId AS id, createdAt AS time FROM connections
  WHERE professionalId = @userId AND followed = 1`;

export const people: Handler[] = [
  handle(GetMyProfSrchdViewersDetails, (_request, call) => {
    const viewers = newest(VIEWERS, call, { since: call.now.getTime() - VIEWS_ARE_LISTED_FOR });
    return { viewers: viewers.map((viewer) => viewerRow(viewer, call)) };
  }),

  handle(GetRecmdUsersDetails, (_request, call) => ({
    recommenders: newest(RECOMMENDERS, call).map((recommender) => recommenderRow(recommender, call)),
  })),

  handle(GetFandFDetails, (_request, call) => ({
    followers: newest(FOLLOWERS, call).map((follower) => followerRow(follower, call)),
  })),
];

/**
 * A row as `newest` selects it. Flags are numbers because SQLite has no booleans.
 */
interface Person {
  id: number;
  time: number;
  name: string;
  mobile: string;
  picture: string;
  hasOriginal: number;
  /** 0 for a plain user. */
  professionId: number;
  title: string;
  business: string;
  /** Those of a professional's main business. */
  numbers: string;
  area: string;
  city: string;
  /** Whether the caller has their number in the phone book. */
  isContact: number;
}

/** The people whose `id` and `time` a query gives, newest first. A professional's place is the main business. */
function newest(query: string, { db, userId }: Call, values = {}): Person[] {
  // The inner query is sorted and cut first, so the joins handle 1000 people at most. A join
  // needn't keep that order, so the outer query sorts again; the id settles equal times. Plain
  // users have no `work` row and get their home's area and city, as does a professional without a
  // business place.
  return db
    .prepare<[object], Person>(
      `SELECT users.id, time, name, mobile, picture, hasOriginal, ifnull(professionId, 0) AS professionId,
         ifnull(title, '') AS title, ifnull(business, '') AS business, ifnull(contactNumbers, '') AS numbers,
         coalesce(work.area, home.area, '') AS area, coalesce(work.city, home.city, '') AS city,
         EXISTS (SELECT 1 FROM contacts WHERE userId = @userId AND contacts.mobile = users.mobile) AS isContact
       FROM (${query} ORDER BY time DESC, id LIMIT ${LONGEST_LIST}) AS listed
       JOIN users ON users.id = listed.id
       LEFT JOIN locations AS work ON professionId IS NOT NULL AND work.id = ${shownLocationOf('users.id')}
       LEFT JOIN homeAddresses AS home ON home.userId = users.id
       ORDER BY time DESC, users.id`,
    )
    .all({ ...values, userId });
}

function viewerRow(person: Person, call: Call) {
  const { id, name, time, title, business, professionId } = person;
  return {
    PUI: id,
    PUN: name,
    D: dateTime(time),
    TTL: title,
    BN: business,
    PT: professionId,
    T: Listing.registered,
    ...pictureAndPlace(person, call),
  };
}

/** A recommendation doesn't give away a private number: unless it is known already, a public one or a mask stands in. */
function recommenderRow(person: Person, call: Call) {
  const { id, name, mobile, numbers, professionId, isContact } = person;
  // The mask is as long as the number, so ten digits become ten asterisks. It is the last resort,
  // after the person's own number for a contact and the first public number for others.
  const masked = '*'.repeat(mobile.length);
  return {
    ID: id,
    N: name,
    P: professionId ? 1 : 0,
    M: isContact ? mobile : (contactNumbers(numbers)[0] ?? masked),
    ...pictureAndPlace(person, call),
  };
}

/**
 * Holds the same picture and place as the other rows, but the picture's address goes out under
 * `IR`.
 */
function followerRow(person: Person, call: Call) {
  const { IU, IC, L } = pictureAndPlace(person, call);
  return { I: person.id, N: person.name, P: person.professionId ? 1 : 0, IR: IU, IC, L };
}

function pictureAndPlace({ picture, hasOriginal, area, city }: Person, { pictureUrl }: Call) {
  // Without an area and a city the list is empty, so no blank place is sent.
  const L = json(area || city ? [{ LC: city, A: area }] : []);
  return { IU: pictureUrl(picture), IC: hasOriginal ? 2 : 0, L };
}
