// @vitest-environment node
/** The reply to a save is lost, and the user tries again: the same request comes twice, with the same login. */
import { beforeAll, expect, test } from 'vitest';
import { GetProCornerHistory, SaveTextNotificatonData } from '../../../src/api/clientMessages.ts';
import { DeleteProfClientInfo, ManageProfClientInfo } from '../../../src/api/clients.ts';
import { SyncContactsNew } from '../../../src/api/device.ts';
import {
  Follow,
  GetFullProfessionalDetails,
  ManageUserPreferredProviders,
} from '../../../src/api/discovery.ts';
import { ManageUserLocationsNew } from '../../../src/api/locations.ts';
import type { Method } from '../../../src/api/method.ts';
import { GetNotificationDetails, ManageUserNotifications } from '../../../src/api/notifications.ts';
import { GetUserLocationsDetailsNew } from '../../../src/api/places.ts';
import { DeleteKoviraAccount, EP_GetMobileOtp16 } from '../../../src/api/profile.ts';
import { GetRequestForServiceNew, InsertRequestForServiceNew } from '../../../src/api/questions.ts';
import { GetPastRecommendersMessge, ManageSendRecommendersMessage } from '../../../src/api/recommenders.ts';
import { ManageScreenNavigationInfo, ManageZorDevIdNew } from '../../../src/api/shell.ts';
import { PostPictureUpload } from '../../../src/api/uploads.ts';
import { DeleteUserBlogInfo, GetUserBlogInfoNew, ManageUserBlogInfo } from '../../../src/api/wall.ts';
import { type Belongings, furnish } from './rights/belongings.ts';
import { emptiest, METHOD_ROWS, UPLOAD_ROWS } from './rights/requests.ts';
import { testServer } from './testServer.ts';

const server = testServer({ keepLog: false });
let own: Belongings;
let other: Belongings;
let login: number;

beforeAll(() => {
  const furnished = (mobile: string) => furnish(server.db, server.addUser({ mobile, professionId: 7 }));
  own = furnished('9100000901');
  other = furnished('9100000902');
  login = server.login(own.user);
});

const send = (method: Method, request: object, contacts?: unknown) =>
  server.textsOf(own.user, method, { ...emptiest(method), ...request, LoginTrkId: login }, contacts);
const rowsWritten = () => server.db.prepare('SELECT total_changes()').pluck().get() as number;

/** What the app sends by itself, and what the user may read before trying again. */
async function goOn(): Promise<void> {
  await send(ManageScreenNavigationInfo, { PageName: 'MClientInfo.htm' });
  await send(ManageZorDevIdNew, { NewZorDevID: 'renewed' });
  await send(SyncContactsNew, {}, []);
  await send(GetNotificationDetails, {});
  await send(ManageUserNotifications, { strNotificationIds: `${own.notice},` });
  await send(GetFullProfessionalDetails, { PrfsnlUserId: other.user });
}

/** Three are sent in the background. The last one ends the login, so its second attempt is told that. */
const OTHERS: readonly Method[] = [
  SyncContactsNew,
  ManageZorDevIdNew,
  ManageUserNotifications,
  DeleteKoviraAccount,
];
const FILES = {
  picture: new File([Buffer.from('\x89PNG\r\n\x1a\n', 'latin1')], 'photo.png'),
  audio: new File(['OggS'], 'voice.ogg'),
};
const SAVES: { name: string; attempt: () => Promise<readonly (string | undefined)[]> }[] = [
  ...METHOD_ROWS.filter(
    ({ method }) => method.login && !method.name.startsWith('Get') && !OTHERS.includes(method),
  ).map(({ method, request, adds }) => ({
    name: method.name,
    attempt: () => send(method, request(adds ? other : own, own)),
  })),
  ...UPLOAD_ROWS.filter(({ upload }) => upload !== PostPictureUpload).map(({ upload, request }) => ({
    name: `Mode=${upload.mode}`,
    attempt: () => {
      const fields = { Mode: upload.mode, ...request(own, own), LID: login };
      const query = new URLSearchParams(Object.entries(fields).map(([name, value]) => [name, `${value}`]));
      return server.upload(own.user, String(query), FILES[upload.media]);
    },
  })),
];

test.each(SAVES)('$name, sent again, changes nothing and gets the first answer (%#)', async ({ attempt }) => {
  server.db.exec('BEGIN');
  try {
    const first = await attempt();
    expect(first[0]).toBe('1');
    await goOn();
    const written = rowsWritten();
    expect(await attempt()).toEqual(first);
    // The one row is a login that the test's server creates for each request.
    expect(rowsWritten()).toBe(written + 1);
  } finally {
    server.db.exec('ROLLBACK');
  }
});

test('the same is done again after another save, or after ten minutes', async () => {
  const client = { ClientName: 'Gopal', Mobile: '9100000999' };
  const ids = () =>
    server.db.prepare('SELECT id FROM clients WHERE professionalId = ? ORDER BY id').pluck().all(own.user);
  const before = ids().length;
  await send(ManageProfClientInfo, client);
  const nAutoID = ids().at(-1);
  await send(DeleteProfClientInfo, { nAutoID });
  expect(await send(DeleteUserBlogInfo, { nAutoID })).toEqual(['0']);
  await send(ManageProfClientInfo, client);
  expect(ids()).toHaveLength(before + 1);
  server.passTime(600_000);
  await send(ManageProfClientInfo, client);
  expect(ids()).toHaveLength(before + 2);

  const follows = server.db
    .prepare('SELECT followed FROM connections WHERE userId = ? AND professionalId = ?')
    .pluck();
  for (const nPreferredFlag of [Follow.follow, Follow.unfollow, Follow.follow]) {
    await send(ManageUserPreferredProviders, { PreferedUserId: other.user, nPreferredFlag });
    expect(follows.get(own.user, other.user) ?? 0).toBe(nPreferredFlag === Follow.follow ? 1 : 0);
  }
});

test.each([
  { table: 'recommenderMessages', method: ManageSendRecommendersMessage, list: GetPastRecommendersMessge },
  { table: 'wallPosts', method: ManageUserBlogInfo, list: GetUserBlogInfoNew },
  { table: 'questions', method: InsertRequestForServiceNew, list: GetRequestForServiceNew },
  { table: 'locations', method: ManageUserLocationsNew, list: GetUserLocationsDetailsNew },
  { table: 'clientMessages', method: SaveTextNotificatonData, list: GetProCornerHistory },
])('$method.name adds the same again once the user has seen the first', async ({ table, method, list }) => {
  const add = () => send(method, METHOD_ROWS.find((row) => row.method === method)?.request(own, own) ?? {});
  const count = server.db.prepare(`SELECT count(*) FROM ${table}`).pluck();
  await add();
  const before = Number(count.get());
  await send(list, {});
  await add();
  await add();
  expect(count.get()).toBe(before + 1);
});

test('a refused save is tried anew, and a code is sent again', async () => {
  const { db } = server;
  const remove = () => send(DeleteProfClientInfo, { nAutoID: 1_000_000 });
  expect(await remove()).toEqual(['0']);
  db.prepare('INSERT INTO clients (id, professionalId, name, mobile) VALUES (1000000, ?, ?, ?)').run(
    own.user,
    'Gopal',
    '9100000999',
  );
  expect(await remove()).toEqual(['1', '0']);

  const codes = server.texts.length;
  for (let count = 0; count < 2; count += 1) await send(EP_GetMobileOtp16, { ChngdMobileNo: '9100000998' });
  expect(server.texts).toHaveLength(codes + 2);
});
