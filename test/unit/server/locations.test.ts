// @vitest-environment node
import { expect, test } from 'vitest';
import { MOST_LOCATIONS } from '../../../server/places/locations.ts';
import {
  LocationAction,
  ManageUserLocationsNew,
  type UserLocationSaveRequest,
} from '../../../src/api/locations.ts';
import { GetUserLocationsDetailsNew, Profession } from '../../../src/api/places.ts';
import { DONE, REFUSED, testServer } from './testServer.ts';

const server = testServer();
const { add, update, remove } = LocationAction;

/**
 * Sends a complete request that adds a location. `changes` is spread last, so a test names just
 * the fields that differ, including the action itself.
 */
const manage = (user: number, changes: Partial<UserLocationSaveRequest> = {}) =>
  server.call(user, ManageUserLocationsNew, {
    nAction: add,
    nLAutoID: 0,
    strLAddress: '1 Kiln Road',
    strLCity: 'Secunderabad',
    strLArea: 'Tarnaka',
    strLCompanyName: 'Clay Works',
    strLLandMark: '',
    nStrLatitude: 17.4284,
    nStrLongitude: 78.5386,
    strState: 'Telangana',
    strContactNumbers: '9811100001',
    nCoordinates: 1,
    nUptFlag: 0,
    Title: '',
    PinCode: '500017',
    ...changes,
  });

const locationsOf = async (user: number) =>
  (await server.call(user, GetUserLocationsDetailsNew, { LctnUserID: user })).locations;

test('an update moves a location only when it says so', async () => {
  const me = server.addUser({ professionId: Profession.other });
  const { location: nLAutoID } = await manage(me);
  // Title, latitude and pincode all differ from the saved ones, but nUptFlag stays 0, so of these
  // three the title alone is taken over.
  const moved = { nAction: update, nLAutoID, Title: 'Owner', nStrLatitude: 17.5, PinCode: '500001' };
  await manage(me, moved);
  expect(await locationsOf(me)).toMatchObject([{ TTL: 'Owner', LAT: '17.4284', PIN: '500017', CLF: 1 }]);
  // With nUptFlag 1 the same request moves the location as well, from 17.4284 to 17.5.
  await manage(me, { ...moved, nUptFlag: 1 });
  expect(await locationsOf(me)).toMatchObject([{ LAT: '17.5', PIN: '500001' }]);
  // Deleting works without a contact number, although adding a location without one is refused.
  expect(await manage(me, { nAction: remove, nLAutoID, strContactNumbers: '' })).toEqual({
    status: '1',
    location: nLAutoID,
  });
  expect(await locationsOf(me)).toEqual([]);
});

test('another user’s location and the own main address can’t be changed or deleted by their id', async () => {
  const doctor = server.sampleAccount('doctor');
  const before = await locationsOf(doctor);
  // The main address comes first in the list, so the sample doctor needs at least two locations
  // for this test.
  const [main, further] = before;
  // The tailor tries the doctor's second location, and the doctor tries their own main one.
  // Comparing the whole list afterwards shows that a refusal changed nothing.
  for (const nAction of [update, remove]) {
    expect(await manage(server.sampleAccount('tailor'), { nAction, nLAutoID: further?.LID })).toEqual(
      REFUSED,
    );
    expect(await manage(doctor, { nAction, nLAutoID: main?.LID })).toEqual(REFUSED);
  }
  expect(await locationsOf(doctor)).toEqual(before);
});

test('a location needs a contact number and room in the list, but no profession yet', async () => {
  const me = server.addUser();
  // A separator and a blank hold no number, so this counts as having none.
  expect(await manage(me, { strContactNumbers: ' ,' })).toEqual(REFUSED);
  // Fills the list up to one below the limit directly in the database. The first call below then
  // takes the last place and the second finds the list full; array elements are awaited in order,
  // so the two can't swap.
  for (let count = 1; count < MOST_LOCATIONS; count += 1) server.insert('locations', { userId: me });
  expect([await manage(me), await manage(me)]).toEqual([DONE, REFUSED]);
});
