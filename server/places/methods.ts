/*
 * Answers requests about professions, home addresses and business locations, and maintains each
 * user's main location. A home is kept in homeAddresses, and for a user without a profession it is
 * copied into the main row of locations. Both saving a home and resetting the locations end in
 * saveMainLocation, which inserts or updates that row. For reading, the handlers first decide
 * whose locations the caller may see, and locationsOf then adds contact numbers and pictures to
 * each.
 */
import type { Identity } from '../../src/api/fields.ts';
import type { ReceivedOf } from '../../src/api/method.ts';
import {
  GetAllProfessions_21,
  GetLocationsImageDetails,
  GetUserAddress,
  GetUserLocationsDetailsNew,
  GetUserLocationsInfo,
  GetUserProfessionType,
  type HomeAddressRow,
  type LocationImageRow,
  ManageUserAddress,
  type ProfessionRow,
  type UserLocationRow,
} from '../../src/api/places.ts';
import { isProfessional } from '../account/users.ts';
import type { Db } from '../database.ts';
import { type Call, type Handler, handle, refused } from '../method.ts';
import { PICTURE_LIMIT } from './pictures.ts';

export const methods: Handler[] = [
  handle(GetUserProfessionType, (_request, { db, userId }) => {
    const user = db.prepare<[number], { professionId: number | null }>(
      'SELECT professionId FROM users WHERE id = ?',
    );
    // Gives 0 for a user without a profession.
    return { profession: user.get(userId)?.professionId ?? 0 };
  }),

  handle(GetAllProfessions_21, (_request, { db }) => ({ professions: professions(db) })),

  handle(GetUserAddress, (_request, { db, userId }) => {
    // Appending an empty string turns a coordinate into text, and an unknown one into an empty
    // text: 17.5 becomes '17.5' and null becomes ''.
    const address = db.prepare<[number], HomeAddressRow>(
      `SELECT area AS A, city AS C, state AS S, address AS AD, pincode AS P,
         ifnull(latitude, '') || '' AS LA, ifnull(longitude, '') || '' AS LD
       FROM homeAddresses WHERE userId = ?`,
    );
    return { addresses: address.all(userId) };
  }),

  handle(ManageUserAddress, (place, call) => (saveHomeAddress(place, call) ? {} : refused())),

  handle(GetUserLocationsDetailsNew, ({ LctnUserID }, call) =>
    LctnUserID === call.userId ? locationsOf(call.userId, call) : refused(),
  ),

  /** A plain user's location is their home, which is private. */
  handle(GetUserLocationsInfo, ({ LctnUserID }, call) =>
    isProfessional(call.db, LctnUserID) ? locationsOf(LctnUserID, call) : refused(),
  ),

  handle(GetLocationsImageDetails, ({ LocationID }, call) => ({
    pictures: picturesOf(LocationID, call),
    pictureLimit: PICTURE_LIMIT,
  })),
];

export function professions(db: Db): ProfessionRow[] {
  // The comparison id = 9 is 0 for the other professions and 1 for that one, so it comes last
  // whatever its name; the rest are sorted by name.
  return db
    .prepare<[], ProfessionRow>(
      'SELECT id AS PID, name AS PN, keywordsMandatory AS IM FROM professions ORDER BY id = 9, name',
    )
    .all();
}

/** A place's names as they are stored. The maps service leaves blanks around some, which a search wouldn't match. */
export function placeNames({ Area, City, State }: Record<'Area' | 'City' | 'State', string>) {
  return { area: Area.trim(), city: City.trim(), state: State.trim() };
}

type HomePlace = Omit<ReceivedOf<typeof ManageUserAddress>, keyof Identity>;

/**
 * Saves where the user lives; false when the request names no place at all. For somebody without a business it
 * is also the main location, by which others find them.
 */
export function saveHomeAddress(place: HomePlace, { db, userId }: Call): boolean {
  const home = {
    userId,
    address: place.Address,
    ...placeNames(place),
    pincode: place.Pincode,
    latitude: place.Latitude || null,
    longitude: place.Longitude || null,
  };
  // A street address, state or pincode alone isn't enough. An area of one space with no city and a
  // latitude of 0 is refused too, since trimming and the null above leave nothing, and no row is
  // written.
  if (!home.latitude && !home.area && !home.city) return false;
  db.prepare(
    `REPLACE INTO homeAddresses (userId, address, area, city, state, pincode, latitude, longitude)
     VALUES (@userId, @address, @area, @city, @state, @pincode, @latitude, @longitude)`,
  ).run(home);

  // A professional's main location is the business address, which a new home must not overwrite.
  if (!isProfessional(db, userId)) saveMainLocation(db, { ...home, ...NO_BUSINESS });
  return true;
}

/** Deletes the user's business locations with their pictures. The home is the main location again. */
export function resetLocations({ db, userId }: Call): void {
  db.prepare('DELETE FROM locations WHERE userId = ?').run(userId);
  // Each column of homeAddresses is passed on as a column of locations, so one added to the first
  // table has to exist in the second. A user who has saved no home is left without a location.
  const home = db.prepare<[number], MainLocation>('SELECT * FROM homeAddresses WHERE userId = ?').get(userId);
  if (home) saveMainLocation(db, { ...home, ...NO_BUSINESS });
}

/**
 * Completes a home to a full main location. The empty texts also clear what an earlier business
 * left in the row.
 */
const NO_BUSINESS = { business: '', title: '', landmark: '', contactNumbers: '', pickedPlace: 1 };

/**
 * The property names are the column names of locations, since saveMainLocation builds its SQL from
 * them.
 */
export interface MainLocation {
  userId: number;
  business: string;
  title: string;
  address: string;
  landmark: string;
  area: string;
  city: string;
  state: string;
  pincode: string;
  contactNumbers: string;
  latitude: number | null;
  longitude: number | null;
  pickedPlace: number;
}

/** Each user has one main location; saving it again keeps its id. */
export function saveMainLocation(db: Db, location: MainLocation): void {
  const columns = Object.keys(location);
  const changes = columns.map((column) => `${column} = excluded.${column}`);
  // The conflict clause relies on a unique index on userId for rows with main = 1; SQLite rejects
  // the statement without it. Updating in place keeps the id that pictures refer to.
  db.prepare(
    `INSERT INTO locations (main, ${columns.join(', ')}) VALUES (1, @${columns.join(', @')})
     ON CONFLICT (userId) WHERE main = 1 DO UPDATE SET ${changes.join(', ')}`,
  ).run(location);
}

/** The columns of a `FullProfileLocationRow`. */
export const CARD_LOCATION_COLUMNS = `id AS ULI, title AS ULT, business AS ULCN, address AS ULA, landmark AS ULL,
  area AS ULAR, city AS ULC, state AS ULS, ifnull(latitude, '') || '' AS ULLA, ifnull(longitude, '') || '' AS ULLO,
  contactNumbers AS ULCON`;

/**
 * The two omitted fields aren't columns; locationsOf fills them in for each row.
 */
type LocationColumns = Omit<UserLocationRow, 'LCNJ' | 'LI'>;

/**
 * Doesn't check who is asking: the caller has to do that first.
 */
function locationsOf(owner: number, call: Call) {
  // The main location comes first, then the others by id.
  const rows = call.db
    .prepare<[number], LocationColumns>(
      `SELECT id AS LID, business AS CN, title AS TTL, address AS LA, landmark AS LM, area AS A, city AS LC,
         state AS LS, pincode AS PIN, contactNumbers AS LCN, pickedPlace AS CLF,
         ifnull(latitude, '') || '' AS LAT, ifnull(longitude, '') || '' AS LON
       FROM locations WHERE userId = ? ORDER BY main DESC, id`,
    )
    .all(owner);
  const locations = rows.map((row) => ({
    ...row,
    LCNJ: contactNumbers(row.LCN).map((number) => ({ LCNJ: number })),
    LI: picturesOf(row.LID, call),
  }));
  return { locations, pictureLimit: PICTURE_LIMIT };
}

export function contactNumbers(text: string): string[] {
  // Blank parts vanish because flatMap flattens the empty array: '12, ,34' gives '12' and '34'.
  return text.split(',').flatMap((number) => number.trim() || []);
}

/** The pictures of a professional's location, or of one of the user's own. */
function picturesOf(location: number, { db, userId, pictureUrl }: Call): LocationImageRow[] {
  // The location of another user without a profession gives an empty list, not a refusal. Rows
  // with an empty path are left out, and the stored path is turned into a URL at the end.
  return db
    .prepare<[number, number], LocationImageRow>(
      `SELECT pictures.id AS ID, pictures.path AS IP, iif(pictures.hasOriginal, 2, 0) AS IC
       FROM locationPictures AS pictures
       JOIN locations ON locations.id = pictures.locationId
       JOIN users ON users.id = locations.userId
       WHERE locations.id = ? AND pictures.path <> '' AND (users.professionId IS NOT NULL OR users.id = ?)
       ORDER BY pictures.id`,
    )
    .all(location, userId)
    .map((row) => ({ ...row, IP: pictureUrl(row.IP) }));
}
