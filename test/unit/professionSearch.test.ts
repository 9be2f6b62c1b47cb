/** The search within a profession in desktop mode, which the simulator's list can't open. */
import { beforeEach, expect, test, vi } from 'vitest';
import '../../src/discovery/index.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { discovery } from '../../src/discovery/state.ts';
import { desktopPhone } from '../../src/platform/desktop.ts';
import { showpage } from '../../src/shell/screens.ts';
import { dataSet, fakeServer } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';

const server = fakeServer(['1', dataSet()]);
const alert = vi.fn();

beforeEach(() => {
  showHostPage();
  localStorage.clear();
  runOn(desktopPhone);
  alert.mockClear();
  vi.stubGlobal('alert', alert);
  core.m_nEnv = Env.Desktop;
  core.m_nLoginTrkId = 5;
  discovery.namesByProfession = {};
});

const openDoctors = () => showpage('MSearch.htm', { professionId: 7 });
const shownNames = () => [...document.querySelectorAll('.people .name')].map((name) => name.textContent);

function search(text: string): void {
  (document.getElementById('txtSrchName') as HTMLInputElement).value = text;
  document.querySelector('.search-box form')?.dispatchEvent(new Event('submit'));
}

test('sends the coded text with the profession and the fixed position, and nothing for an empty box', async () => {
  await openDoctors();
  search('  ');
  search(' Rao & Rao ');
  await expect.poll(() => alert).toHaveBeenCalledTimes(2);
  expect(alert.mock.calls.flat()).toEqual([
    'Please enter a keyword or the name of the doctor that you are searching for',
    'No Results found',
  ]);
  expect(server.requests('GetSearchResults').map(Object.entries)).toEqual([
    Object.entries({
      LoginTrkId: 5,
      UserID: 0,
      Specialization: 'Rao %26 Rao',
      City: '',
      Area: '',
      ProvName: 'Rao %26 Rao',
      UserType: 7,
      Latitude: '17.45221332',
      Longitude: '78.50247697',
      State: 'Telangana',
      LatLongFlag: 1,
    }),
  ]);
});

test('a second search replaces one that is still running, without a message', async () => {
  await openDoctors();
  const answerFirst = server.hold('GetSearchResults');
  search('first');
  await vi.waitUntil(() => server.requests('GetSearchResults').length > 0, 15_000);
  server.answer('GetSearchResults', ['1', dataSet({ UI: 2, PN: 'Second' })]);
  search('second');
  await expect.poll(() => shownNames()).toEqual(['Second']);
  await answerFirst(['1', dataSet({ UI: 1, PN: 'First' })]);
  expect(shownNames()).toEqual(['Second']);
  expect(document.getElementById('lblSrchMandDiv')?.textContent).toBe('');
  expect(alert).not.toHaveBeenCalled();
});

test('the suggestions are requested again until a reply has rows', async () => {
  const answer = server.hold('GetSpecNameAndProfName');
  for (const reply of [['0'], ['1', dataSet()], ['1', dataSet({ label: 'Dentist' })]]) {
    await openDoctors();
    await answer(reply);
  }
  await openDoctors();
  await showpage('MLanding.htm');
  expect(server.requests('GetSpecNameAndProfName')).toHaveLength(3);
  expect(alert.mock.calls).toEqual([['No specializations exist for the selected profession']]);
});
