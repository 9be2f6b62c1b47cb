import { beforeEach, describe, expect, test, vi } from 'vitest';
import '../../src/connections/index.ts';
import '../../src/notifications/index.ts';
import { GetMyProfessionalContactDetails } from '../../src/connections/direct/directConnects.ts';
import { NvgteToProfileViewersScreen } from '../../src/connections/recommenders/viewers.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { stored } from '../../src/core/store.ts';
import { ManageRatingForSlctdUser } from '../../src/discovery/cells.ts';
import { ManagePreferredProviders } from '../../src/discovery/favourite.ts';
import { openOver, registerScreens, showpage } from '../../src/shell/screens.ts';
import { shell } from '../../src/shell/state.ts';
import { dataSet, fakeServer, httpError, networkError } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';
import { testPhone } from './phone.ts';

const server = fakeServer();

registerScreens({ 'MNewLanding.htm': async () => ({ markup: '', open: () => ({}) }) });

const PLACE = JSON.stringify({ Lat: 17.45, Lng: 78.5 });

let phone: ReturnType<typeof testPhone>;

beforeEach(async () => {
  showHostPage();
  localStorage.clear();
  stored.write('MapLctnInfo', PLACE);
  phone = testPhone();
  runOn(phone);
  core.m_nEnv = Env.Desktop;
  core.m_nLoginTrkId = 5;
  core.m_strUserId = '1';
  shell.m_strCurrPage = '';
  await showpage('MNewLanding.htm');
});

const all = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)];
const text = () => document.querySelector('[data-page]')?.textContent;

const FIELDS = 'PUI PUN PSP PCON PT ST T UI PN SP CON PB LD TTL BN L UR RC IU IC I N C IR FN FUID DN'.split(
  ' ',
);
const rowWith = (value: unknown) => ({
  ...Object.fromEntries(FIELDS.map((name) => [name, value])),
  H: 0,
  MN: '9',
});

test.each([
  ['GetDirectConnectsInfo', GetMyProfessionalContactDetails],
  ['GetFriendsDetails', () => showpage('MFriends.htm')],
  ['GetUserFriendsResults', () => openOver('MFriendsResults.htm', { friendId: 2 })],
  ['GetUserFriendsList', () => showpage('MUserFriends.htm')],
  ['GetTovisProfessionalsWithData', () => showpage('MProfessionalsConnect.htm')],
  ['GetFlwRegisteredMobNos', () => openOver('MAskFriends.htm', { asksFor: 'review' })],
])('bad fields in the rows of %s cost only their cells', async (method, open) => {
  server.answer(method, ['1', dataSet(null, ...[undefined, null, {}, [], 'x', 7].map(rowWith))]);
  open();
  await expect.poll(() => all('[data-page] li')).toHaveLength(6);
  expect(text()).not.toMatch(/undefined|null|NaN|object/);
});

test('a new favourite and a new rating stay in a list that is filtered, until it is loaded again', async () => {
  const rows = [2, 3].map((UI) => ({ UI, PN: `Dentist ${UI}`, PF: 0, UR: 4, RC: 1 }));
  server.answer('GetTovisProfessionalsWithData', ['1', dataSet(...rows)]);
  await showpage('MProfessionalsConnect.htm');
  await expect.poll(() => all('[data-page] li')).toHaveLength(2);
  await ManagePreferredProviders(2, 0, 0);
  ManageRatingForSlctdUser(3, 4.5, 1);

  const box = document.querySelector<HTMLInputElement>('#txtPrefCnct');
  if (box) box.value = 'dentist';
  box?.dispatchEvent(new Event('input', { bubbles: true }));
  await expect.poll(() => all('[data-page] li')).toHaveLength(2);
  expect(all('.favourite').map((button) => button.getAttribute('aria-pressed'))).toEqual(['true', 'false']);
  expect(all('.ratings b').map(({ textContent }) => textContent)).toEqual(['Avg.: 4.00', 'Avg.: 4.50']);

  await showpage('MNewLanding.htm');
  await showpage('MProfessionalsConnect.htm');
  await expect.poll(() => all('[data-page] li')).toHaveLength(2);
  expect(all('.favourite[aria-pressed=true]')).toEqual([]);
  expect(all('.ratings b').map(({ textContent }) => textContent)).toEqual(['Avg.: 4.00', 'Avg.: 4.00']);
});

test('a direct connect’s switch is on for 1 and 2, and disabled without a profession', async () => {
  const rows = [0, 1, '2', 3].map((ST, PT) => ({ PUI: 10 + PT, ST, PT }));
  server.answer('GetDirectConnectsInfo', ['1', dataSet(...rows)]);
  await GetMyProfessionalContactDetails();
  expect(all('[role=switch]').map((control) => control.getAttribute('aria-checked'))).toEqual([
    'false',
    'true',
    'true',
    'false',
  ]);
  expect(all('[role=switch]:disabled')).toHaveLength(1);
});

describe.each([
  [
    'GetDirectConnectsInfo',
    GetMyProfessionalContactDetails,
    'MProfessionalContacts.htm',
    'Kovira cannot find any professionals connected to you',
    'Failed to get the Direct Connects',
  ],
  [
    'GetMyProfSrchdViewersDetails',
    NvgteToProfileViewersScreen,
    'MProfessionalViewers.htm',
    "Your profile hasn't been viewed",
    'Failed to get the Viewers Information',
  ],
])('%s, which is loaded before its screen opens', (method, open, page, noRows, failed) => {
  test.each([[['0']], [['0', '0']], [['0', 'No Data Found']], [['1', '']]])(
    'without rows, as %j, opens with the text of an empty list',
    async (answer) => {
      server.answer(method, answer);
      await open();
      expect(shell.m_strCurrPage).toBe(page);
      expect(text()).toContain(noRows);
    },
  );

  test.each([[httpError], [networkError], [[]], [['1', '{"Table":[']]])(
    'fails with a message, and leaves the screen and the tile’s count as they were',
    async (answer) => {
      core.m_nEnv = Env.AndroidApp;
      stored.write('DirectProfCount', '4');
      server.answer(method, answer);
      await open();
      expect([shell.m_strCurrPage, stored.read('DirectProfCount')]).toEqual(['MNewLanding.htm', '4']);
      expect(vi.mocked(phone.toast).mock.calls).toEqual([[failed]]);
    },
  );
});

test('without a connection, a tap that fails adds no message to the offline dialog', async () => {
  core.m_nEnv = Env.AndroidApp;
  phone = testPhone({ connectionType: () => 'none' });
  runOn(phone);
  server.answerAll(networkError);
  await GetMyProfessionalContactDetails();
  expect(phone.toast).not.toHaveBeenCalled();
});

test.each([
  ['3', 0],
  ['4', 1],
])('with 3 friends in the stored record, a total of %s fetches the counts %i times', async (total, times) => {
  stored.write('REGMOB', '9000000001');
  stored.write('TotalUserInfo', JSON.stringify([{ M: '9000000001', FC: 3 }]));
  server.answer('GetFriendsDetails', ['0', '', total]);
  await showpage('MFriends.htm');
  await expect.poll(() => text()).toContain('None of your friends are on Kovira yet.');
  expect(server.requests('GetUsersAndFrndsCount')).toHaveLength(times);
});
