/** A user's professional profile: profession, keywords and main business address. */
import type { ManageUTPUserDetails } from '../../src/api/account.ts';
import type { KeywordItem } from '../../src/api/discovery.ts';
import type { ReceivedOf } from '../../src/api/method.ts';
import type { Db } from '../database.ts';
import type { Call } from '../method.ts';
import { placeNames, resetLocations, saveMainLocation } from '../places/methods.ts';

export type Listing = Omit<
  ReceivedOf<typeof ManageUTPUserDetails>,
  | 'LoginTrkId'
  | 'UserId'
  | 'LogMobileNo'
  | 'UserName'
  | 'Mobile'
  | 'Email'
  | 'SelfDesc'
  | 'StateCityArea'
  | 'UpdateFlag'
  | 'LAutoID'
>;

/** Makes the caller a professional, or changes the listing. False for one without a profession or a keyword. */
export function saveListing(listing: Listing, call: Call): boolean {
  const { db, userId } = call;
  const profession = db.prepare('SELECT 1 FROM professions WHERE id = ?').get(listing.ProfessionType);
  const keywords = listing.SpcltztnInfo.filter(({ label }) => label.trim());
  if (!profession || keywords.length === 0) return false;

  db.prepare('UPDATE users SET professionId = ?, professionName = ? WHERE id = ?').run(
    listing.ProfessionType,
    listing.ProfCategoryName.trim(),
    userId,
  );
  saveKeywords(keywords, listing.ProfessionType, call);
  const wasPicked = db
    .prepare('SELECT 1 FROM locations WHERE userId = ? AND main = 1 AND pickedPlace = 1')
    .get(userId);
  saveMainLocation(db, {
    userId,
    business: listing.BusnsName,
    title: listing.Title,
    address: listing.Address,
    landmark: listing.LandMark,
    ...placeNames(listing),
    pincode: listing.Pincode,
    contactNumbers: listing.ContactNo,
    latitude: listing.ELatitude || null,
    longitude: listing.ELongitude || null,
    pickedPlace: listing.CurrLctnFlag > 0 || wasPicked ? 1 : 0,
  });
  return true;
}

/**
 * Makes a professional a plain user again; changes nothing for a plain user. Reviews, connections, clients and
 * responses are kept for a later listing, so the queries that show them check the profession.
 */
export function deleteListing(call: Call): void {
  const { db, userId } = call;
  const { changes } = db
    .prepare(
      `UPDATE users SET professionId = NULL, professionName = '', about = ''
       WHERE id = ? AND professionId IS NOT NULL`,
    )
    .run(userId);
  if (changes === 0) return;
  db.prepare('DELETE FROM userKeywords WHERE userId = ?').run(userId);
  resetLocations(call);
}

/** A typed keyword can name its author and is suggested to everybody, so it goes when nobody uses it. */
export function deleteUnusedKeywords(db: Db): void {
  db.prepare(
    `DELETE FROM keywords WHERE subCategoryId IS NULL
       AND NOT EXISTS (SELECT 1 FROM userKeywords WHERE keywordId = keywords.id)
       AND NOT EXISTS (SELECT 1 FROM questionKeywords WHERE keywordId = keywords.id)`,
  ).run();
}

/** Replaces the user's keywords. One that the user typed gets an id, unless the same word has one. */
function saveKeywords(keywords: KeywordItem[], profession: number, { db, userId }: Call): void {
  const byId = db.prepare<[number], { id: number }>('SELECT id FROM keywords WHERE id = ?');
  const byName = db.prepare<[string, number], { id: number }>(
    'SELECT id FROM keywords WHERE name = ? ORDER BY professionId = ? DESC',
  );
  const add = db.prepare<[number, string], { id: number }>(
    'INSERT INTO keywords (professionId, name) VALUES (?, ?) RETURNING id',
  );
  const choose = db.prepare(
    'INSERT OR IGNORE INTO userKeywords (userId, keywordId, position) VALUES (?, ?, ?)',
  );
  db.prepare('DELETE FROM userKeywords WHERE userId = ?').run(userId);
  for (const [position, { SID, label }] of keywords.entries()) {
    const name = label.trim();
    const keyword = byId.get(SID) ?? byName.get(name, profession) ?? add.get(profession, name);
    if (keyword) choose.run(userId, keyword.id, position);
  }
}
