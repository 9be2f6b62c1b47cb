/** Queries for professionals. Every list, card and count uses them, so that they agree. */

import type { RecommenderEntry } from '../../src/api/discovery.ts';
import type { Json } from '../../src/api/method.ts';
import type { Db } from '../database.ts';
import type { Call } from '../method.ts';
import { contactNumbers } from '../places/methods.ts';

/** A query for the ids of professionals. It may use `@userId` (the caller) and its own values. */
export interface Selection {
  readonly ids: string;
  readonly values?: Readonly<Record<string, string | number>>;
}

/** Followed, recommended or added by the user. */
export const KNOWN_DIRECTLY: Selection = {
  ids: `SELECT users.id FROM connections JOIN users ON users.id = professionalId
    WHERE userId = @userId AND professionId IS NOT NULL`,
};

/** Recommended by a friend. */
export const KNOWN_THROUGH_FRIENDS: Selection = {
  ids: `SELECT DISTINCT users.id FROM visibleFriends
    JOIN connections ON connections.userId = friendId AND recommended = 1
    JOIN users ON users.id = professionalId
    WHERE visibleFriends.userId = @userId AND users.id <> @userId AND professionId IS NOT NULL`,
};

export function byId(id: number): Selection {
  return { ids: 'SELECT id FROM users WHERE id = @id AND professionId IS NOT NULL', values: { id } };
}

export function byProfession(professionId: number): Selection {
  return { ids: 'SELECT id FROM users WHERE professionId = @professionId', values: { professionId } };
}

/** Narrows a selection to one profession. */
export function ofProfession(professionId: number, { ids, values }: Selection): Selection {
  return {
    ids: `SELECT id FROM users WHERE id IN (${ids}) AND professionId = @professionId`,
    values: { ...values, professionId },
  };
}

export function byKeyword(keywordId: number): Selection {
  return {
    ids: `SELECT users.id FROM userKeywords JOIN users ON users.id = userId
      WHERE keywordId = @keywordId AND professionId IS NOT NULL`,
    values: { keywordId },
  };
}

/** The search box's limit. */
const LONGEST_TEXT = 50;

/** Each word must occur in the name, the profession, a keyword or the name of a business. */
export function byText(text: string): Selection {
  const words = text.slice(0, LONGEST_TEXT).split(/\s+/).filter(Boolean);
  const each = words.map((_, index) => `AND id IN (${withWord(`@word${index}`)})`);
  return {
    ids: `SELECT id FROM users WHERE professionId IS NOT NULL AND @words > 0 ${each.join(' ')}`,
    values: {
      words: words.length,
      ...Object.fromEntries(words.map((word, index) => [`word${index}`, containing(word)])),
    },
  };
}

function withWord(pattern: string): string {
  const like = `LIKE ${pattern} ESCAPE '\\'`;
  return `
    SELECT id FROM users WHERE professionId IS NOT NULL AND (name ${like} OR professionName ${like}
      OR professionId IN (SELECT id FROM professions WHERE name ${like}))
    UNION ALL SELECT userId FROM userKeywords
      WHERE keywordId IN (SELECT id FROM keywords WHERE name ${like})
    UNION ALL SELECT userId FROM locations WHERE business ${like}`;
}

/** The `LIKE … ESCAPE '\'` pattern for texts that contain this one. */
export function containing(text: string): string {
  return `%${text.replace(/[\\%_]/g, '\\$&')}%`;
}

/** Narrows a selection to those with a business in a city, in an area or both; empty for anywhere. */
export function within(city: string, area: string, { ids, values }: Selection): Selection {
  if (!city && !area) return { ids, values };
  return {
    ids: `SELECT DISTINCT userId FROM locations
      WHERE @city COLLATE NOCASE IN ('', city) AND @area COLLATE NOCASE IN ('', area) AND userId IN (${ids})`,
    values: { ...values, city, area },
  };
}

export function count({ db, userId }: Call, { ids, values }: Selection): number {
  return db
    .prepare(`SELECT count(*) FROM (${ids})`)
    .pluck()
    .get({ ...values, userId }) as number;
}

export function isProfessional(db: Db, id: number): boolean {
  return db.prepare('SELECT 1 FROM users WHERE id = ? AND professionId IS NOT NULL').get(id) !== undefined;
}

/** A professional's public details; the place is the main business location. */
export interface Profile {
  readonly id: number;
  readonly name: string;
  readonly about: string;
  readonly picture: string;
  readonly hasOriginal: number;
  /** Empty unless it is in the user's phone book. */
  readonly mobile: string;
  readonly registered: number;
  readonly professionId: number;
  readonly keywords: string;
  readonly title: string;
  readonly business: string;
  readonly area: string;
  readonly city: string;
  readonly contactNumbers: string;
  /** Null when either place is unknown. */
  readonly metres: number | null;
  readonly rating: number;
  readonly ratings: number;
  readonly recommendations: number;
  /** The user's friends among those who recommend them; empty for none. */
  readonly friends: Json<RecommenderEntry[]>;
  /** Whether the user knows them directly. */
  readonly known: number;
  readonly followed: number;
  readonly recommendedByUser: number;
}

/** The number to call. The registered one is private, so it is given only to a user who has it already. */
export function phoneOf(profile: Profile): string {
  const published = profile.registered ? contactNumbers(profile.contactNumbers)[0] : undefined;
  return published ?? profile.mobile;
}

/** A search for a single letter would otherwise send the whole town. */
const LONGEST_LIST = 1000;

const profilesOf = (ids: string) => `
  WITH recommended AS MATERIALIZED (
    SELECT professionalId,
      json_group_array(json_object('PB', friend.name, 'PBMN', friend.mobile) ORDER BY friend.name) AS friends
    FROM visibleFriends
    JOIN users AS friend ON friend.id = friendId
    JOIN connections ON connections.userId = friendId AND recommended = 1
    WHERE visibleFriends.userId = @userId
    GROUP BY professionalId
  ),
  listed AS MATERIALIZED (
    SELECT users.id, place.id AS placeId, friends, own.userId IS NOT NULL AS known, followed,
      ifnull(own.recommended, 0) AS recommendedByUser,
      distance(@latitude, @longitude, latitude, longitude) AS metres
    FROM users
    LEFT JOIN recommended ON recommended.professionalId = users.id
    LEFT JOIN connections AS own ON own.userId = @userId AND own.professionalId = users.id
    LEFT JOIN locations AS place ON place.id =
      (SELECT id FROM locations WHERE userId = users.id ORDER BY main DESC, id LIMIT 1)
    WHERE users.id IN (${ids})
  ),
  ranked AS MATERIALIZED (
    SELECT *, row_number() OVER (ORDER BY friends IS NULL, known DESC, metres NULLS LAST, id) AS rank
    FROM listed
  )
  SELECT users.id, users.name, about, picture, hasOriginal, registered, professionId, metres, known,
    recommendedByUser,
    iif(EXISTS
      (SELECT 1 FROM contacts WHERE contacts.userId = @userId AND contacts.mobile = users.mobile),
      mobile, '') AS mobile,
    ifnull(title, '') AS title, ifnull(business, '') AS business, ifnull(area, '') AS area,
    ifnull(city, '') AS city, ifnull(contactNumbers, '') AS contactNumbers,
    ifnull(friends, '') AS friends, ifnull(followed, 0) AS followed,
    ifnull((SELECT group_concat(keywords.name, ', ' ORDER BY position, keywords.name)
      FROM userKeywords JOIN keywords ON keywords.id = keywordId WHERE userId = users.id), '') AS keywords,
    ifnull((SELECT avg(rating) FROM reviews WHERE professionalId = users.id), 0) AS rating,
    (SELECT count(*) FROM reviews WHERE professionalId = users.id) AS ratings,
    (SELECT count(*) FROM connections WHERE professionalId = users.id AND recommended = 1) AS recommendations
  FROM ranked
  JOIN users ON users.id = ranked.id
  LEFT JOIN locations ON locations.id = placeId
  WHERE rank <= ${LONGEST_LIST}
  ORDER BY rank`;

export interface Position {
  readonly latitude: number;
  readonly longitude: number;
}

/** In this order: recommended by friends, known to the user, nearest. */
export function profiles({ db, userId }: Call, { ids, values }: Selection, from?: Position): Profile[] {
  const { latitude = null, longitude = null } = from ?? {};
  return db.prepare(profilesOf(ids)).all({ ...values, userId, latitude, longitude }) as Profile[];
}
