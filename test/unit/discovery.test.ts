import { beforeEach, expect, test, vi } from 'vitest';
import {
  type FullProfileRow,
  GetFullProfessionalDetails,
  GetGlobalSearchResults,
  type ProfessionalRow,
} from '../../src/api/discovery.ts';
import { show } from '../../src/core/markup.ts';
import { core, runOn } from '../../src/core/state.ts';
import { stored } from '../../src/core/store.ts';
import { profileCard } from '../../src/discovery/card/sections.ts';
import { type Sbc, type SbcEvent, SbcPage, sbcStep } from '../../src/discovery/categories/levels.ts';
import { ManageRatingForSlctdUser } from '../../src/discovery/cells.ts';
import { othersRows, resultRows } from '../../src/discovery/results.ts';
import { followCounts, NL_ValidateAndGetCountInfo } from '../../src/discovery/searchHome/counts.ts';
import { View } from '../../src/shell/view.ts';
import { dataSet, fakeServer, replyOf } from './fakeServer.ts';
import { testPhone } from './phone.ts';

const server = fakeServer();

const fresh: Sbc = { page: SbcPage.nothing, mark: false, first: false, tile: 0 };
const fromTile: Sbc = { ...fresh, first: true, tile: 5 };

/** "0", "1" and "2" open a level that loads; "2-" one whose request fails. */
function walk(start: Sbc, steps: string): string[] {
  let state = start;
  const seen: string[] = [];
  for (const step of steps.split(' ')) {
    const level = Number(step[0]) as 0 | 1 | 2;
    const events: SbcEvent[] = Number.isNaN(level)
      ? [{ type: step as 'rows' | 'none' | 'back' }]
      : [{ type: 'ask', level }];
    if (step.endsWith('-')) events.push({ type: 'fail', level });
    else if (level === 2) events.push({ type: 'keywords' });
    for (const event of events) {
      const { go, ...next } = sbcStep(state, event);
      state = next;
      if (go) seen.push(go);
    }
  }
  return seen;
}

test.each([
  ['down to results and up again', fresh, '0 1 2 rows', 'keywords subCategories categories home'],
  ['from a tile down and up', fromTile, '1 2 rows', 'keywords subCategories askCategories home'],
  ['from a tile and straight back', fromTile, '1', 'home'],
  ['a text searched among the categories', fresh, '0 rows', 'categories home'],
  ['a text searched twice among the categories', fresh, '0 rows rows', 'categories home'],
  ['a text that finds nobody among the categories', fresh, '0 none', 'categories home'],
  ['a text searched on the first level of a tile', fromTile, '1 rows', 'subCategories askCategories home'],
  ['a keyword that finds nobody', fresh, '0 1 2 none', 'keywords subCategories categories home'],
  ['keywords that fail to come', fresh, '0 1 2-', 'categories home'],
  ['categories that fail to come', fresh, '0-', 'home'],
  ['a text searched after back from the keywords', fresh, '0 1 2 back rows', 'subCategories subCategories'],
  [
    'the next category after having been all the way up',
    fresh,
    '0 1 2 back back 1',
    'subCategories categories home',
  ],
])('back leads through the levels: %s', (_, start, steps, ways) => {
  const expected = ways.split(' ');
  const backs = ' back'.repeat(expected.length - steps.split('back').length + 1);
  expect(walk(start, steps + backs)).toEqual(expected);
});

beforeEach(() => {
  core.m_strUserId = '1';
});

/** The row that the app reads of these fields, which may be damaged. */
const row = (fields: object) =>
  replyOf(GetGlobalSearchResults, '1', dataSet({ UI: 7, PN: 'Asha', TAT: 3, ...fields }))
    .professionals[0] as ProfessionalRow;

function drawn(markup: ReturnType<typeof resultRows>): HTMLElement {
  const list = document.createElement('div');
  show(list, markup);
  return list;
}

const texts = (list: Element, selector: string) =>
  [...list.querySelectorAll(selector)].map(({ textContent }) => textContent);

test.each([
  [
    'every group in its order',
    [
      [8, 3],
      [9, 1],
      [2, 2],
      [1, 3],
    ],
    'Yourself: 1, Pros known to you: 2, Pros recommended by friends: 9, Other Pros listed on Kovira: 8',
  ],
  [
    'one group',
    [
      [8, 1],
      [9, 1],
    ],
    '8 9',
  ],
  [
    'one group and the own row',
    [
      [8, 1],
      [1, 1],
    ],
    'Yourself: 1, Pros recommended by friends: 8',
  ],
  [
    'relations sent as text',
    [
      [8, '1'],
      [9, '2'],
    ],
    'Pros known to you: 9, Pros recommended by friends: 8',
  ],
  ['the own row alone', [[1, 2]], 'Yourself: 1'],
  [
    'relations that are missing or unknown',
    [
      [8, 0],
      [9, 5],
    ],
    '8',
  ],
])('results are grouped: %s', (_, rows, expected) => {
  const list = drawn(resultRows(rows.map(([UI, TAT]) => row({ UI, PN: UI, TAT }))));
  const groups = [...list.querySelectorAll('ul')].map((group) => {
    const header = group.previousElementSibling;
    const names = texts(group, '.name').join(' ');
    return header?.tagName === 'H2' ? `${header.textContent}: ${names}` : names;
  });
  expect(groups.join(', ')).toBe(expected);
  expect(list.querySelector('[data-user="1"] .favourite')).toBeNull();
});

test('a list without groups leaves the own row out and keeps every other', () => {
  const list = drawn(othersRows([row({ UI: 1 }), row({ UI: 8, PN: 'Ravi', TAT: 5 }), row({})]));
  expect(texts(list, '.name')).toEqual(['Ravi', 'Asha']);
});

const json = (value: unknown) => JSON.stringify(value);
const friends = json([{ PB: 'Ravi', PBMN: '9849011217' }, { PB: 'Meera' }, { PB: 'Arjun' }]);
const place = { LC: ' Hyderabad', A: 'Begumpet ', CN: 'Smile', TTL: 'Dentist', LCNJ: [{ LCNJ: ' 040 27 ' }] };

test.each([
  ['a rating', { RC: 3, UR: 4.5 }, '.ratings', 'Avg.: 4.50 3 Rating(s)'],
  ['an average below one', { RC: 2, UR: 0.5 }, '.ratings', '2 Rating(s)'],
  ['no rating, whatever the average', { RC: 0, UR: 4.2 }, '.ratings', 'RATE'],
  ['a distance', { LD: 1500 }, '.distance', '1.5 km'],
  ['no distance without an area', { LD: 1500, L: json([{ ...place, A: '' }]) }, '.distance', ''],
  ['the place', { L: json([place]) }, 'p + p', 'Begumpet, Hyderabad'],
  ['a city alone', { L: json([{ ...place, A: ' ' }]) }, 'p + p', 'Hyderabad'],
  ['the title of the location', { L: json([place]) }, 'p', 'Dentist, Smile'],
  ['the title of the professional first', { TTL: 'Dr.', L: json([place]) }, 'p', 'Dr., Smile'],
  ['an unreadable location', { L: '[{' }, '.name', 'Asha'],
  ['recommenders', { PB: friends, TRec: 7 }, '.recommenders', 'Recommended by : 7 Including Ravi'],
  ['more friends than recommendations', { PB: friends, TRec: 1 }, '.recommenders b', '3'],
  ['a name that is markup', { PN: '<b>"A\' & $Name$' }, '.name', '<b>"A\' & $Name$'],
])('a row shows %s', (_, fields, selector, expected) => {
  expect(texts(drawn(resultRows([row(fields)])), selector)[0]).toBe(expected);
});

test('a new rating updates the professional’s rows and card', () => {
  const reply = replyOf(GetFullProfessionalDetails, '1', dataSet({ UI: 7 }));
  const card = profileCard(reply.card.Table[0] as FullProfileRow, undefined, false);
  const rows = resultRows([row({ RC: 1, UR: 3 }), row({ UI: 8, RC: 1, UR: 3 }), row({ UI: 9 })]);
  document.body.replaceChildren(drawn(card), drawn(rows));
  ManageRatingForSlctdUser(7, 4.5, 2);
  ManageRatingForSlctdUser(9, 5, 1);
  expect(texts(document.body, '.ratings')).toEqual([
    'Avg: 4.50 2 Rating(s)',
    'Avg: 4.50 2 Rating(s)',
    'Avg.: 3.00 1 Rating(s)',
    'Avg: 5.00 1 Rating(s)',
  ]);
});

test.each([null, 5, true, {}, [null]])('a field that holds %j costs only its own cell', (bad) => {
  const nested = { L: json([null, { A: bad, CN: bad, LCNJ: bad }]), PB: json([null, { PB: bad }]) };
  const fields = ['PN', 'SP', 'TTL', 'L', 'CON', 'PB', 'TRec', 'LD', 'PF', 'UR', 'RC'];
  const rows = [row(nested), ...fields.map((field) => row({ PB: friends, RC: 2, [field]: bad }))];
  const list = drawn(resultRows(rows));
  expect(list.querySelectorAll('li')).toHaveLength(rows.length);
  expect(list.textContent).not.toMatch(/undefined|null|NaN|object|true/);
});

test.each([
  ['dials the number', { CON: '09849011217', PB: friends }, 'tel:+919849011217'],
  ["dials the location's number", { L: json([place]) }, 'tel:040%2027'],
  [
    'shows the friends where there is no number',
    { CON: 'Undefined', PB: friends },
    'GetPreferredByDetailsForCall',
  ],
  ['is off without either', { CON: '' }, 'disabled'],
])('Call %s', (_, fields, expected) => {
  const call = drawn(resultRows([row(fields)])).querySelector('.call');
  const does = call?.getAttribute('href') ?? call?.getAttribute('data-tap');
  expect(does ?? (call?.hasAttribute('disabled') && 'disabled')).toBe(expected);
});

const [yesterday, today] = ['25/12/2025 23:59:00', '26/12/2025 00:01:00'];

test.each([
  ['a count that never came', '', today, '', '9'],
  ['and when the server’s day is unknown', '', '', '', '9'],
  ['a count of an earlier day', yesterday, today, '4', '9'],
  ['not one of the same day', today, today, '4', '4'],
  ['not one that can’t be compared', yesterday, '', '4', '4'],
])('the home fetches %s', async (_, fetched, now, atOnce, later) => {
  vi.useFakeTimers();
  server.answerAll(['1', '9']);
  runOn(testPhone());
  Object.assign(core, { m_nLoginTrkId: 5, m_strServerDtTime: now });
  stored.write('DirectProfCount', '4');
  stored.write('NLForProfDate', fetched);
  const root = document.createElement('div');
  root.innerHTML = '<b id="lblToviDirctProsCount"></b><b id="lblToviConnectCount"></b>';
  const view = new View('MNewLanding.htm', root);

  followCounts(view);
  expect(texts(root, '#lblToviDirctProsCount')).toEqual([atOnce]);
  const counted = NL_ValidateAndGetCountInfo(view);
  await vi.runAllTimersAsync();
  await counted;
  expect(texts(root, '#lblToviDirctProsCount')).toEqual([later]);
  vi.useRealTimers();
});
