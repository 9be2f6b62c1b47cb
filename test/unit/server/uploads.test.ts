// @vitest-environment node
import { beforeEach, expect, test } from 'vitest';
import { DeleteUserProfileImage } from '../../../src/api/account.ts';
import {
  DeleteUserLocationImages,
  GetLocationsImageDetails,
  InsertUserLocationImages,
} from '../../../src/api/places.ts';
import { formatOf, MEGABYTE } from '../../../src/api/uploads.ts';
import { testServer } from './testServer.ts';

/**
 * Follows pictures over HTTP from upload to removal. A location picture first gets a path, then
 * its file is uploaded to that path, while a profile picture is uploaded in one step. All tests
 * share one server and its database, but each starts with a new owner, stranger and location and
 * an empty files table, so file counts start from zero. The recording test calls the format check
 * directly.
 */
const server = testServer();
let owner: number;
let stranger: number;
let location: number;

const value = <T>(sql: string, ...given: unknown[]) =>
  server.db
    .prepare(sql)
    .pluck()
    .get(...given) as T;
const fileCount = () => value<number>('SELECT count(*) FROM files');
const fetchFile = (path: string) => fetch(`${server.url}/Kovira/${path}`);
/**
 * Latin-1 turns each character up to \xff into one byte. UTF-8 would write \x89 as two and spoil
 * the signature.
 */
const bytes = (text: string) => Buffer.from(text, 'latin1');
/**
 * The signature's eight bytes are part of `size`, which must therefore be at least 8. The name
 * says .jpg although the content is PNG, so the .png expected below must come from the content.
 */
const png = (size = 100) => new File([bytes('\x89PNG\r\n\x1a\n'), new Uint8Array(size - 8)], 'photo.jpg');

beforeEach(() => {
  [owner, stranger] = [server.addUser({ professionId: 7 }), server.addUser()];
  location = server.insert('locations', { userId: owner, main: 1 });
  server.db.prepare('DELETE FROM files').run();
});

/**
 * Returns the path to upload to, or undefined when refused. `LIAutoID` 0 asks for a new picture,
 * an existing id for a replacement. The location is the owner's, whoever calls.
 */
async function register(user: number, LIAutoID = 0, ImageExtension = '.jpg'): Promise<string | undefined> {
  const { status, folder, name } = await server.call(user, InsertUserLocationImages, {
    LocationId: location,
    LIAutoID,
    ImageExtension,
  });
  return status === '1' ? `${folder}${name}` : undefined;
}

const uploadTo = async (path: string | undefined, user = owner) =>
  (await server.upload(user, `Mode=2&LFileImagePath=${path}`, png()))[0];

async function listedPictures(): Promise<{ ID: number; IP: string }[]> {
  return (await server.call(stranger, GetLocationsImageDetails, { LocationID: location })).pictures;
}

test('a profile picture is served with its true type, also at full size, until it is replaced or deleted', async () => {
  const reply = await server.upload(owner, 'Mode=1', png(3 * MEGABYTE));
  expect(reply).toEqual(['1', expect.stringMatching(/^uploads\\\w+\.png$/), '']);
  const path = value<string>('SELECT picture FROM users WHERE id = ?', owner);
  expect(path).toBe(reply[1]?.replace('\\', '/'));
  for (const address of [path, path.replace('.png', '_original.png')]) {
    const response = await fetchFile(address);
    expect([response.headers.get('Content-Type'), (await response.blob()).size]).toEqual([
      'image/png',
      3 * MEGABYTE,
    ]);
  }
  expect((await fetchFile('pictures/man-1_original.svg')).status).toBe(200);

  await server.upload(owner, 'Mode=1', png());
  expect([(await fetchFile(path)).status, fileCount()]).toEqual([404, 1]);
  await server.call(owner, DeleteUserProfileImage, {});
  expect(fileCount()).toBe(0);
});

test('a bad upload is refused and stores nothing', async () => {
  // Name and type both claim PNG, so only a look at the content can refuse it.
  const script = new File(['<svg onload="alert(1)"/>'], 'photo.png', { type: 'image/png' });
  const recording = new File(['OggS....'], 'photo.jpg');
  for (const files of [
    [png(3 * MEGABYTE + 1)],
    [script],
    [recording],
    [new File([], 'a.jpg')],
    [],
    [png(), png()],
  ]) {
    expect(await server.upload(owner, 'Mode=1', ...files)).toEqual(['0', '', '']);
  }
  // `upload` already sends the owner's id and login. The second LID comes later in the query and
  // wins, which pairs the owner with the stranger's login.
  expect(await server.upload(owner, `Mode=1&LID=${server.login(stranger)}`, png())).toEqual([
    '0',
    'no session',
    '',
  ]);
  expect(fileCount()).toBe(0);
});

test('a location picture counts once its file has come, and keeps its place when it is replaced', async () => {
  const path = await register(owner, 0, '/../x.html');
  expect(path).toMatch(/^uploads\/\w+\.jpg$/);
  expect([await listedPictures(), (await fetchFile(path ?? '')).status]).toEqual([[], 404]);
  expect(await uploadTo(path)).toBe('1');
  const [first] = await listedPictures();

  const replacement = await register(owner, first?.ID);
  // Registering a replacement changes nothing yet, so the old picture stays until the new file has
  // come.
  expect(await listedPictures()).toEqual([first]);
  await uploadTo(replacement);
  expect(await listedPictures()).toMatchObject([
    { ID: first?.ID, IP: `${server.url}/Kovira/${replacement}`, IC: 2 },
  ]);
  expect(fileCount()).toBe(1);
});

test('a path is good for one upload by the user it was handed to, and pictures are their owner’s', async () => {
  const path = await register(owner);
  expect(await uploadTo(path, stranger)).toBe('0');
  expect(await uploadTo('../kovira.sqlite')).toBe('0');
  // The stranger's failed try didn't use up the path. The awaits run in order, so the first upload
  // spends it and the second is refused.
  expect([await uploadTo(path), await uploadTo(path)]).toEqual(['1', '0']);

  const id = (await listedPictures())[0]?.ID;
  // This test gives no other location a picture, so the row must already be in the database when
  // it starts.
  const foreign = value<number>('SELECT id FROM locationPictures WHERE locationId <> ?', location);
  const remove = async (user: number, LIAutoId = 0) =>
    (await server.call(user, DeleteUserLocationImages, { LIAutoId, LocationId: location })).status;
  for (const refusal of [register(stranger), register(stranger, id), register(owner, foreign)])
    expect(await refusal).toBeUndefined();
  expect([await remove(stranger, id), await remove(owner, foreign), await remove(owner, id)]).toEqual([
    '0',
    '0',
    '1',
  ]);
  expect(fileCount()).toBe(0);
});

test('a location holds 15 pictures, however many uploads failed', async () => {
  const abandoned = await register(owner);
  for (let count = 0; count < 15; count++) expect(await uploadTo(await register(owner))).toBe('1');
  // The limit holds at both steps: a sixteenth path is refused, and so is a file for the path that
  // was handed out while there was room.
  expect([await register(owner), await uploadTo(abandoned)]).toEqual([undefined, '0']);
});

test('files and reserved paths go with their location, and with the account', async () => {
  await server.upload(owner, 'Mode=1', png());
  await uploadTo(await register(owner));
  await register(owner);
  // A reserved path has its row before the file comes: profile picture, location picture and
  // reservation make 3.
  expect(fileCount()).toBe(3);
  // This is plain SQL without a server method, so the clean-up must be the database's own. It
  // takes two rows and leaves the profile picture.
  server.db.prepare('DELETE FROM locations WHERE id = ?').run(location);
  expect(fileCount()).toBe(1);
  server.db.prepare('DELETE FROM users WHERE id = ?').run(owner);
  expect(fileCount()).toBe(0);
});

test.each([
  ['\x1aE\xdf\xa3\x9fB', 'audio/webm'],
  ['\0\0\0\x1cftypM4A', 'audio/mp4'],
  ['\xff\xfb\x90\0', 'audio/mpeg'],
  ['\xff\xd8\xff\xe0', undefined],
])('a recording that starts with %j is %s', async (start, type) => {
  expect((await formatOf(new Blob([bytes(start)]), 'audio'))?.type).toBe(type);
});
