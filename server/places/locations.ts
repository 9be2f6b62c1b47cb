/**
 * Further business locations. The main address is saved with the profile, and so is the profession: somebody who is
 * about to become a professional can add locations first.
 */
import { LocationAction, ManageUserLocationsNew } from '../../src/api/locations.ts';
import type { ReceivedOf } from '../../src/api/method.ts';
import { insert, update } from '../database.ts';
import { type Call, type Handler, handle, refused } from '../method.ts';
import { contactNumbers, placeNames } from './methods.ts';

export const MOST_LOCATIONS = 50;

type Request = ReceivedOf<typeof ManageUserLocationsNew>;

/** Each returns the location's id, or undefined when it refuses. */
const actions = {
  [LocationAction.add]: add,
  [LocationAction.update]: change,
  [LocationAction.remove]: remove,
};

export const locationMethods: Handler[] = [
  handle(ManageUserLocationsNew, (request, call) => {
    // Adding and updating need at least one contact number, and a text of only commas and spaces
    // has none. Removing needs just the id.
    const isComplete =
      request.nAction === LocationAction.remove || contactNumbers(request.strContactNumbers).length > 0;
    const location = isComplete && actions[request.nAction](request, call);
    // An incomplete request gives false and a refused action undefined; both end as a refusal.
    return location ? { location } : refused();
  }),
];

function add(request: Request, { db, userId }: Call): number | undefined {
  // Counts the main location as well, so a user who has one can add 49 more.
  const count = db.prepare<[number], number>('SELECT count(*) FROM locations WHERE userId = ?').pluck();
  if ((count.get(userId) ?? 0) >= MOST_LOCATIONS) return undefined;
  return insert(db, 'locations', { userId, ...details(request), ...place(request) });
}

function change(request: Request, { db, userId }: Call): number | undefined {
  // Without the flag the stored area, coordinates and pincode stay as they are, and only the
  // descriptive fields change.
  const changes = { ...details(request), ...(request.nUptFlag ? place(request) : {}) };
  const id = request.nLAutoID;
  // Matching the owner and main = 0 keeps other users' locations and the main address out of
  // reach; the request is then refused.
  return update(db, 'locations', changes, { id, userId, main: 0 }) ? id : undefined;
}

function remove({ nLAutoID }: Request, { db, userId }: Call): number | undefined {
  // RETURNING yields a row only if one was deleted, so an unknown id, another user's location or
  // the main one gives undefined.
  return db
    .prepare<[number, number], { id: number }>(
      'DELETE FROM locations WHERE id = ? AND userId = ? AND main = 0 RETURNING id',
    )
    .get(nLAutoID, userId)?.id;
}

function details(request: Request) {
  return {
    business: request.strLCompanyName,
    title: request.Title.trim(),
    address: request.strLAddress,
    landmark: request.strLLandMark,
    contactNumbers: request.strContactNumbers,
  };
}

/**
 * A coordinate that is empty or 0 is stored as null, which means unknown.
 */
function place(request: Request) {
  return {
    ...placeNames({ Area: request.strLArea, City: request.strLCity, State: request.strState }),
    pincode: request.PinCode,
    latitude: request.nStrLatitude || null,
    longitude: request.nStrLongitude || null,
    pickedPlace: request.nCoordinates,
  };
}
