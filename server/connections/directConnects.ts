/** The professionals whom a user knows directly: their list, "Recommend", and listing a contact as one. */
import {
  type ContactWithoutProRow,
  GetCntsWOPros,
  GetDirectConnectsInfo,
  InsertSelfProdessionalsDataNew,
  UpdateSecurityType,
} from '../../src/api/directConnects.ts';
import { Listing } from '../../src/api/discovery.ts';
import type { ReceivedOf } from '../../src/api/method.ts';
import { insert } from '../database.ts';
import { KNOWN_DIRECTLY, type Profile, phoneOf, profiles } from '../discovery/professionals.ts';
import { type Call, type Handler, handle, json, refused } from '../method.ts';
import { announceRecommendation } from '../notifications/alwaysOn.ts';
import { placeNames } from '../places/methods.ts';

type NewConnect = ReceivedOf<typeof InsertSelfProdessionalsDataNew>;

/**
 * A known keyword together with the profession it belongs to. The first one sent decides the
 * profession of a newly listed contact.
 */
interface Keyword {
  id: number;
  professionId: number;
}

/** A registered user's profile is theirs alone, so only the other contacts can be listed. A contact's id is its number. */
const LISTABLE_CONTACTS = `
  SELECT CAST(mobile AS INTEGER) AS I, contacts.name AS N, mobile AS M
  FROM contacts LEFT JOIN users USING (mobile)
  WHERE userId = @userId AND registered IS NOT 1 AND mobile GLOB '[6-9]${'[0-9]'.repeat(9)}'`;

export const directConnects: Handler[] = [
  handle(GetDirectConnectsInfo, (_request, call) => {
    const byName = profiles(call, KNOWN_DIRECTLY).sort((a, b) => a.name.localeCompare(b.name));
    return { connects: byName.map((profile) => directConnectRow(profile, call)) };
  }),

  handle(UpdateSecurityType, ({ PrfsnlUserId, SecurityType }, call) => {
    // The time of the first recommendation is kept for good: recommending at 100, withdrawing at
    // 200 and recommending again at 300 leaves 100. While nothing was ever recommended it stays
    // null. Only an existing connection is changed, none is created.
    const { changes } = call.db
      .prepare(
        `UPDATE connections SET recommended = @recommended,
           recommendedAt = ifnull(recommendedAt, iif(@recommended, @now, NULL))
         WHERE userId = @userId AND professionalId = @professionalId`,
      )
      .run({
        recommended: SecurityType,
        now: call.now.getTime(),
        userId: call.userId,
        professionalId: PrfsnlUserId,
      });
    // SQLite counts matched rows even if their values stay the same, so repeating a choice isn't
    // refused. Zero means that the caller has no connection to this professional.
    if (changes === 0) return refused();
    // Withdrawing a recommendation announces nothing.
    if (SecurityType) announceRecommendation(PrfsnlUserId, call);
    return {};
  }),

  handle(GetCntsWOPros, (_request, { db, userId }) => {
    // The fragment ends inside its WHERE clause, so further conditions are appended with AND. A
    // contact without a user row has a null `users.id`, matches no connection and stays in the
    // list.
    const contacts = db.prepare<[{ userId: number }], ContactWithoutProRow>(
      `${LISTABLE_CONTACTS}
       AND NOT EXISTS (SELECT 1 FROM connections WHERE userId = @userId AND professionalId = users.id)
       ORDER BY N COLLATE NOCASE`,
    );
    return { contacts: contacts.all({ userId }) };
  }),

  /** Sent twice, or by two users who know the same number, it still makes one professional. */
  handle(InsertSelfProdessionalsDataNew, (request, call) => {
    const { db, userId, now } = call;
    // Applies the same conditions as the list of contacts, so a number that isn't in the caller's
    // phone book is refused. Numbers are stored as text, hence the conversion.
    const isListable = db
      .prepare(`${LISTABLE_CONTACTS} AND mobile = @mobile`)
      .get({ userId, mobile: String(request.Mobile) });
    const keywordById = db.prepare<[number], Keyword>('SELECT id, professionId FROM keywords WHERE id = ?');
    // Unknown ids drop out and the rest keep their order, so `keywords[0]` is the first known one.
    const keywords = request.Keywords.flatMap(({ SID }) => keywordById.get(SID) ?? []);
    // All checks come before the first write, so a refusal leaves nothing behind.
    if (!isListable || !keywords[0] || !request.ProfUserName.trim()) return refused();

    // This has to run first: the keywords, the place and the connection all need the id it
    // returns.
    const professional = listProfessional(request, keywords[0].professionId, call);
    addKeywords(professional, keywords, call);
    addFirstPlace(professional, request, call);
    // A connection that exists already is left alone, with its own flags and times.
    db.prepare(
      `INSERT INTO connections (userId, professionalId, followed, recommended, createdAt, recommendedAt)
       VALUES (@userId, @professional, 1, 1, @now, @now) ON CONFLICT DO NOTHING`,
    ).run({ userId, professional, now: now.getTime() });
    return { error: '0' };
  }),
];

/**
 * Without a title, the keywords stand in for it.
 */
function directConnectRow(profile: Profile, { pictureUrl }: Call) {
  return {
    PUI: profile.id,
    PUN: profile.name,
    PSP: profile.keywords,
    PF: profile.followed,
    L: json([{ LC: profile.city, A: profile.area }]),
    TTL: profile.title || profile.keywords,
    BN: profile.business,
    PCON: phoneOf(profile),
    PT: profile.professionId,
    ST: profile.recommendedByUser,
    UR: profile.rating,
    RC: profile.ratings,
    IU: pictureUrl(profile.picture),
    IC: profile.hasOriginal ? 2 : 0,
    T: profile.registered ? Listing.registered : Listing.listedOnly,
  };
}

/** Returns the professional's id. One whom somebody listed before keeps that name and profession. */
function listProfessional(
  { Mobile, ProfUserName }: NewConnect,
  professionId: number,
  { db, now }: Call,
): number {
  const mobile = String(Mobile);
  // Three cases: a new number gets a row, a user without a profession takes on this name and
  // profession, and one who has a profession is left unchanged. The profession's name is copied
  // from its own table.
  db.prepare(
    `INSERT INTO users (mobile, name, professionId, professionName, createdAt)
     SELECT ?, ?, id, name, ? FROM professions WHERE id = ?
     ON CONFLICT (mobile) DO UPDATE
       SET name = excluded.name, professionId = excluded.professionId, professionName = excluded.professionName
       WHERE professionId IS NULL`,
  ).run(mobile, ProfUserName.trim(), now.getTime(), professionId);
  // Read by number because the insert may have met an existing row, and then there is no new row
  // id to use.
  return db.prepare('SELECT id FROM users WHERE mobile = ?').pluck().get(mobile) as number;
}

function addKeywords(professional: number, keywords: Keyword[], { db }: Call): void {
  // The number of keywords so far is the next position: after three at 0, 1 and 2 the new one gets
  // 3. One that is ignored as a duplicate uses up no position.
  const append = db.prepare(
    `INSERT OR IGNORE INTO userKeywords (userId, keywordId, position)
     SELECT @professional, @id, count(*) FROM userKeywords WHERE userId = @professional`,
  );
  for (const { id } of keywords) append.run({ professional, id });
}

function addFirstPlace(professional: number, place: NewConnect, { db }: Call): void {
  const names = { ...placeNames(place), address: place.Address };
  const hasPlace = db.prepare('SELECT 1 FROM locations WHERE userId = ?').get(professional);
  // A place that is already there is never replaced, and coordinates without any name or address
  // don't make one.
  if (hasPlace || !Object.values(names).some(Boolean)) return;
  insert(db, 'locations', {
    userId: professional,
    main: 1,
    ...names,
    latitude: place.Latitude || null,
    longitude: place.Longitude || null,
    pickedPlace: 1,
  });
}
