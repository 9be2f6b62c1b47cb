// @vitest-environment node
import { expect, test } from 'vitest';
import { GetUserDetails_21 } from '../../../src/api/account.ts';
import {
  GetLocationsImageDetails,
  GetUserLocationsDetailsNew,
  GetUserLocationsInfo,
  ManageUserAddress,
} from '../../../src/api/places.ts';
import { DONE, REFUSED, testServer } from './testServer.ts';

const server = testServer();

const recordOf = async (user: number) => (await server.call(user, GetUserDetails_21, { IsNewApk: 1 })).record;

test('a plain user’s home is shown to nobody else', async () => {
  const me = server.addUser({ mobile: '9811100004', name: '' });
  const other = server.addUser({ mobile: '9811100005', name: '' });
  // Neither user has a profession, which makes this address a private home.
  const place = {
    Area: 'A',
    City: 'C',
    State: 'S',
    Pincode: '500009',
    Address: 'Home',
    Latitude: 17.4,
    Longitude: 78.5,
  };
  expect(await server.call(other, ManageUserAddress, place)).toEqual(DONE);

  // The owner does find the home in their own record. This shows that it was saved, so the
  // refusals below aren't due to a missing address, and it yields the id for the pictures.
  const [home] = (await recordOf(other)).Table3;
  expect(home).toMatchObject({ ULA: 'Home', ULAR: 'A' });
  const theirs = { LctnUserID: other };
  expect(await server.call(me, GetUserLocationsDetailsNew, theirs)).toEqual(REFUSED);
  expect(await server.call(me, GetUserLocationsInfo, { ...theirs, TableType: 1 })).toEqual(REFUSED);
  // Adds a picture directly to the table. Without one, the empty list below would prove nothing.
  server.db.prepare("INSERT INTO locationPictures (locationId, path) VALUES (?, 'x.svg')").run(home?.ULI);
  // Knowing the location's id doesn't help a stranger; unlike the two calls above, this one
  // answers with an empty list instead of a refusal.
  const { pictures } = await server.call(me, GetLocationsImageDetails, { LocationID: home?.ULI ?? 0 });
  expect(pictures).toEqual([]);
});
