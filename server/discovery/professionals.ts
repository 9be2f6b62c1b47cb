/** Queries for professionals. Every list, card and count uses them, so that they agree. */

import type { RecommenderEntry } from '../../src/api/discovery.ts';
import type { Json } from '../../src/api/replies.ts';
import { startOf } from '../../src/core/text.ts';
import type { Call } from '../method.ts';
import { METRES_AWAY } from '../places/distance.ts';
import { contactNumbers } from '../places/methods.ts';
import { shownLocationOf } from './searchIndex.ts';

/** A query for the ids of professionals, each once. It may use `@userId` (the caller) and its own values. */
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
  const words = [...new Set(startOf(text, LONGEST_TEXT).split(/\s+/).filter(Boolean))];
  const each = words.map((_, index) => `instr(words, lower(@word${index}))`);
  return {
    ids: `SELECT userId FROM searchIndex WHERE ${each.join(' AND ') || 'false'}`,
    values: Object.fromEntries(words.map((word, index) => [`word${index}`, word])),
  };
}

/** Narrows a selection to those with a business in a city, in an area or both; empty for anywhere. */
export function within(city: string, area: string, { ids, values }: Selection): Selection {
  if (!city && !area) return { ids, values };
  return {
    ids: `WITH anywhere (id) AS (${ids}) SELECT id FROM anywhere WHERE EXISTS (
      SELECT 1 FROM locations WHERE userId = anywhere.id
        AND (@city = '' OR city = @city COLLATE NOCASE) AND (@area = '' OR area = @area COLLATE NOCASE))`,
    values: { ...values, city, area },
  };
}

export function count({ db, userId }: Call, { ids, values }: Selection): number {
  return db
    .prepare(`SELECT count(*) FROM (${ids})`)
    .pluck()
    .get({ ...values, userId }) as number;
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
  /** How many the selection has in all, including those beyond the longest list. */
  readonly total: number;
}

/** The number to call. The registered one is private, so it is given only to a user who has it already. */
export function phoneOf(profile: Profile): string {
  const published = profile.registered ? contactNumbers(profile.contactNumbers)[0] : undefined;
  return published ?? profile.mobile;
}

/** A search for a single letter would otherwise send the whole town. */
const LONGEST_LIST = 1000;
const RANK = 'throughFriends DESC, known DESC, metres NULLS LAST';

/** Ranks by the search index alone, and reads the details only of those who make the list. */
const profilesOf = (ids: string) => `
  WITH found (id) AS MATERIALIZED (${ids}),
  recommended AS MATERIALIZED (
    SELECT professionalId,
      json_group_array(json_object('PB', friend.name, 'PBMN', friend.mobile) ORDER BY friend.name) AS friends
    FROM visibleFriends
    JOIN users AS friend ON friend.id = friendId
    JOIN connections ON connections.userId = friendId AND recommended = 1
    WHERE visibleFriends.userId = @userId
    GROUP BY professionalId
  ),
  listed AS MATERIALIZED (
    SELECT id, id IN (SELECT professionalId FROM recommended) AS throughFriends,
      id IN (SELECT professionalId FROM connections WHERE userId = @userId) AS known, ${METRES_AWAY} AS metres
    FROM found CROSS JOIN searchIndex ON userId = id
    ORDER BY ${RANK}, id LIMIT ${LONGEST_LIST}
  )
  SELECT users.id, users.name, about, picture, hasOriginal, registered, professionId, metres, known,
    ifnull(own.recommended, 0) AS recommendedByUser, (SELECT count(*) FROM found) AS total,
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
  FROM listed
  CROSS JOIN users ON users.id = listed.id
  LEFT JOIN recommended ON recommended.professionalId = users.id
  LEFT JOIN connections AS own ON own.userId = @userId AND own.professionalId = users.id
  LEFT JOIN locations ON locations.id = ${shownLocationOf('users.id')}
  ORDER BY ${RANK}, users.id`;

export interface Position {
  readonly latitude: number;
  readonly longitude: number;
}

/** In this order: recommended by friends, known to the user, nearest. */
export function profiles({ db, userId }: Call, { ids, values }: Selection, from?: Position): Profile[] {
  const { latitude = null, longitude = null } = from ?? {};
  return db.prepare(profilesOf(ids)).all({ ...values, userId, latitude, longitude }) as Profile[];
}
