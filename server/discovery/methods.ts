/*
 * Answers searches, the profile card, follows, reports and counts. A search request first becomes
 * a Selection, which is SQL with its values; within narrows it by place, profiles runs and ranks
 * it, and professionalRow shapes each result for the app. The card takes the same path for a
 * single id and shares commonFields with the lists, so a change there reaches both. Following and
 * unfollowing change connections, which later searches read for their ranking.
 */
import {
  CategoryLevel,
  Follow,
  type FullProfileLocationRow,
  GetFullProfessionalDetails,
  GetGlobalSearchResults,
  GetKeywordsForGlblSrch,
  GetKeywordsToDisplayGlblSrch,
  GetLnchProfessionalsConnectedCount,
  GetProfessionalsConnectedCount,
  GetProfessionsMaster,
  GetSearchByCategory,
  GetSearchResults,
  GetSpecNameAndProfName,
  GetTovisProfessionalsWithData,
  GetUserTovisCount,
  GetUserTovisDirctCount,
  type KeywordItem,
  Listing,
  ManageReportIncorrectData,
  ManageUserPreferredProviders,
  type PROFESSIONAL,
  Relation,
  type SuggestionRow,
} from '../../src/api/discovery.ts';
import { showPlus } from '../../src/api/envelope.ts';
import type { ReceivedOf } from '../../src/api/method.ts';
import type { GivenRow } from '../../src/api/replies.ts';
import { isProfessional, userCount } from '../account/users.ts';
import type { Db } from '../database.ts';
import { type Call, type Handler, handle, json, refused } from '../method.ts';
import { CARD_LOCATION_COLUMNS, contactNumbers, professions } from '../places/methods.ts';
import { PICTURE_LIMIT } from '../places/pictures.ts';
import { CONTAINS_TEXT, keywordItems } from '../professions/keywords.ts';
import {
  byId,
  byKeyword,
  byProfession,
  byText,
  count,
  KNOWN_DIRECTLY,
  KNOWN_THROUGH_FRIENDS,
  ofProfession,
  type Profile,
  phoneOf,
  profiles,
  type Selection,
  within,
} from './professionals.ts';
import { shownLocationOf } from './searchIndex.ts';

type Search = ReceivedOf<typeof GetGlobalSearchResults>;

export const methods: Handler[] = [
  handle(GetGlobalSearchResults, (request, call) =>
    searchReply(within(request.City, request.Area, searched(request)), request, call),
  ),

  handle(GetSearchResults, (request, call) =>
    searchReply(within(request.City, request.Area, byTextAndProfession(request)), request, call),
  ),

  handle(GetSpecNameAndProfName, ({ ProfessionId }, { db }) => ({
    suggestions: suggestions(db, ProfessionId),
  })),

  handle(GetTovisProfessionalsWithData, (request, call) => searchReply(KNOWN_THROUGH_FRIENDS, request, call)),

  handle(GetKeywordsForGlblSrch, ({ strName }, { db }) => ({ keywords: keywords(db, strName.trim()) })),

  /** Without the keywords that professionals typed themselves. */
  handle(GetKeywordsToDisplayGlblSrch, (_request, { db }) => ({
    keywords: keywordItems(db, 'WHERE subCategoryId IS NOT NULL ORDER BY name', {}),
  })),

  handle(GetProfessionsMaster, (_request, { db }) => ({ professions: professions(db) })),

  handle(GetSearchByCategory, ({ Type, CN, SCN }, { db }) => {
    const level = db.prepare<[{ category: string; subCategory: string }], { N: string }>(LEVELS[Type]);
    // Each level gets both names, even the first, which uses neither: better-sqlite3 ignores named
    // values that the SQL doesn't mention.
    return { categories: level.all({ category: showPlus(CN), subCategory: showPlus(SCN) }) };
  }),

  handle(GetFullProfessionalDetails, ({ PrfsnlUserId }, call) => {
    // byId selects professionals only, so an unknown id and a plain user's id both end in a
    // refusal.
    const [profile] = profiles(call, byId(PrfsnlUserId));
    if (!profile) return refused();
    // Comes after the check because profileViews refers to users: an id that doesn't exist would
    // fail its foreign key.
    call.afterwards(() => recordView(profile.id, call));
    const row = {
      ...commonFields(profile, call),
      PT: profile.professionId,
      TT: profile.registered ? Listing.registered : Listing.listedOnly,
    };
    const card = { Table: [row], Table1: mainLocation(profile.id, call.db) };
    return { card, maxPhotos: PICTURE_LIMIT };
  }),

  handle(ManageUserPreferredProviders, ({ PreferedUserId, nPreferredFlag }, call) => {
    // Keeps users from following themselves and plain users from being followed; the table itself
    // would accept both.
    if (PreferedUserId === call.userId || !isProfessional(call.db, PreferedUserId)) return refused();
    // Any flag other than follow unfollows.
    if (nPreferredFlag === Follow.follow) follow(PreferedUserId, call);
    else unfollow(PreferedUserId, call);
    return {};
  }),

  handle(ManageReportIncorrectData, (report, { db, userId, now }) => {
    // Flags for RIDName and RIDCity give "name, city", in the order of REPORTED.
    const wrong = REPORTED.filter(([field]) => report[field] === 1).map(([, name]) => name);
    const remarks = report.RIDRemarks.trim();
    // Remarks of spaces alone count as none, so such a report needs at least one flag.
    if (!isProfessional(db, report.RIDProfUserID) || (wrong.length === 0 && !remarks)) return refused();
    db.prepare(
      'INSERT INTO reports (userId, professionalId, wrong, remarks, createdAt) VALUES (?, ?, ?, ?, ?)',
    ).run(userId, report.RIDProfUserID, wrong.join(', '), remarks, now.getTime());
    return {};
  }),

  handle(GetUserTovisCount, (_request, call) => ({ count: count(call, KNOWN_THROUGH_FRIENDS) })),

  handle(GetUserTovisDirctCount, (_request, call) => ({ count: count(call, KNOWN_DIRECTLY) })),

  handle(GetProfessionalsConnectedCount, (_request, { db }) => ({ count: lakhs(db) })),

  handle(GetLnchProfessionalsConnectedCount, (_request, { db }) => ({ count: lakhs(db) })),
];

function searchReply(
  found: Selection,
  { Latitude, Longitude }: Pick<Search, 'Latitude' | 'Longitude'>,
  call: Call,
) {
  const from = { latitude: Latitude, longitude: Longitude };
  const listed = profiles(call, found, from);
  // Each row carries the size of the whole selection, so the first is enough. It can exceed the
  // number of rows sent, and an empty list has no row to read it from.
  return {
    professionals: listed.map((profile) => professionalRow(profile, call)),
    total: listed[0]?.total ?? 0,
  };
}

/** A picked keyword takes precedence over the text. */
function searched(request: Search): Selection {
  // The text and the profession are then ignored, but the place still applies, since the caller
  // wraps this selection in within.
  return request.GlobalProTypeID > 0 ? byKeyword(request.GlobalProTypeID) : byTextAndProfession(request);
}

function byTextAndProfession({
  UserType,
  Specialization,
}: Pick<Search, 'UserType' | 'Specialization'>): Selection {
  const text = readSearchText(Specialization).trim();
  // With neither a profession nor text, the result is empty: byText selects nobody when it has no
  // words.
  if (UserType <= 0) return byText(text);
  // Blank text must not reach byText here, or choosing a profession alone would find nobody.
  return text ? ofProfession(UserType, byText(text)) : byProfession(UserType);
}

/** Undoes the app's `EncryptString`, which escapes these six characters and no others. */
function readSearchText(text: string): string {
  // "%26" becomes "&", while a lone percent sign, as in "50%", stays. Decoding the whole text
  // would throw on it.
  return text.replace(/%(?:26|2B|23|3D|27|5C)/g, decodeURIComponent);
}

export function professionalRow(profile: Profile, call: Call): GivenRow<typeof PROFESSIONAL> {
  // LD is 0 for an unknown distance as well as for no distance.
  return {
    ...commonFields(profile, call),
    TTL: profile.title,
    LD: profile.metres ?? 0,
    TAT: relation(profile),
  };
}

function relation({ known, friends }: Profile): Relation {
  // Being known wins over a friend's recommendation when both hold. friends is JSON text, empty
  // when no friend recommends them, so its truth value is enough.
  if (known) return Relation.knownToUser;
  return friends ? Relation.recommendedByFriends : Relation.other;
}

/** What a list's row and the profile card have in common. */
function commonFields(profile: Profile, { pictureUrl }: Call) {
  const { city, area, business, title } = profile;
  const numbers = contactNumbers(profile.contactNumbers).map((number) => ({ LCNJ: number }));
  // L is encoded here, but PB comes from the query as JSON text already and must not be encoded
  // again.
  return {
    UI: profile.id,
    PN: profile.name,
    SP: profile.keywords,
    L: json([{ LC: city, A: area, CN: business, TTL: title, LCNJ: numbers }]),
    CON: phoneOf(profile),
    PB: profile.friends,
    TRec: profile.recommendations,
    BN: business,
    PF: profile.followed,
    SD: profile.about,
    IC: profile.hasOriginal ? 2 : 0,
    UR: profile.rating,
    RC: profile.ratings,
    IU: pictureUrl(profile.picture),
  };
}

function mainLocation(owner: number, db: Db): FullProfileLocationRow[] {
  // The result is a list of at most one row, since id is matched with a single value; it is empty
  // when no location matches.
  return db
    .prepare<[number], FullProfileLocationRow>(
      `SELECT ${CARD_LOCATION_COLUMNS} FROM locations WHERE id = ${shownLocationOf('?')}`,
    )
    .all(owner);
}

/** Keywords that start with the text come first. */
function keywords(db: Db, text: string): KeywordItem[] {
  // The second use compares the position of the match: for "den", "dentist" has 1 and sorts before
  // "student" with 4.
  return keywordItems(db, `WHERE ${CONTAINS_TEXT} ORDER BY ${CONTAINS_TEXT} > 1, name`, { text });
}

const MOST_SUGGESTIONS = 1000;

/** A profession's keywords, then the names of its professionals. */
function suggestions(db: Db, professionId: number): SuggestionRow[] {
  // The limit counts for each table, so the reply can hold twice as many. It is applied before the
  // sort, and namesakes are merged into one label.
  const namesIn = (table: 'keywords' | 'users') =>
    db
      .prepare<[number], SuggestionRow>(
        `SELECT label FROM (SELECT DISTINCT name AS label FROM ${table}
           WHERE professionId = ? AND name <> '' LIMIT ${MOST_SUGGESTIONS})
         ORDER BY label COLLATE NOCASE`,
      )
      .all(professionId);
  return [...namesIn('keywords'), ...namesIn('users')];
}

/**
 * The lower levels are looked up by exact name, not by id. The joins leave out keywords without a
 * subcategory.
 */
const LEVELS: Record<CategoryLevel, string> = {
  [CategoryLevel.categories]: 'SELECT name AS N FROM categories ORDER BY id',
  [CategoryLevel.subCategories]: `
    SELECT subCategories.name AS N FROM subCategories JOIN categories ON categories.id = categoryId
    WHERE categories.name = @category ORDER BY subCategories.id`,
  [CategoryLevel.keywords]: `
    SELECT professionId AS CI, keywords.id AS I, keywords.name AS N FROM keywords
    JOIN subCategories ON subCategories.id = subCategoryId JOIN categories ON categories.id = categoryId
    WHERE categories.name = @category AND subCategories.name = @subCategory ORDER BY keywords.name`,
};

/** The professional finds the view under "Who's viewed your Profile". */
function recordView(professional: number, { db, userId, now }: Call): void {
  // Opening one's own card leaves no trace among the views.
  if (professional === userId) return;
  db.prepare('INSERT INTO profileViews (professionalId, viewerId, createdAt) VALUES (?, ?, ?)').run(
    professional,
    userId,
    now.getTime(),
  );
}

function follow(professional: number, { db, userId, now }: Call): void {
  // A row that a recommendation made before keeps its recommended flag and createdAt; only
  // followed changes.
  db.prepare(
    `INSERT INTO connections (userId, professionalId, followed, createdAt) VALUES (?, ?, 1, ?)
     ON CONFLICT DO UPDATE SET followed = 1`,
  ).run(userId, professional, now.getTime());
}

/** A professional whom the user still recommends stays a connection. */
function unfollow(professional: number, { db, userId }: Call): void {
  // Removes the row outright unless it is recommended. A row with both flags at 0 would still
  // count as known, because KNOWN_DIRECTLY and the ranking look only for a row.
  db.prepare('DELETE FROM connections WHERE userId = ? AND professionalId = ? AND recommended = 0').run(
    userId,
    professional,
  );
  // Only a recommended row is left to be changed by now.
  db.prepare('UPDATE connections SET followed = 0 WHERE userId = ? AND professionalId = ?').run(
    userId,
    professional,
  );
}

const REPORTED: readonly (readonly [keyof ReceivedOf<typeof ManageReportIncorrectData>, string])[] = [
  ['RIDName', 'name'],
  ['RIDProfession', 'profession'],
  ['RIDAddress', 'address'],
  ['RIDArea', 'area'],
  ['RIDCity', 'city'],
  ['RIDPhoneNo', 'contact number'],
];

/** Whole lakhs of professionals. Empty below one lakh, so that the app keeps its default. */
function lakhs(db: Db): string {
  // 250,000 professionals give "2"; 99,999 give 0, which becomes the empty text.
  return String(Math.floor(userCount(db, 'professionals') / 100_000) || '');
}
