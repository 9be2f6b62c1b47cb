import { beforeEach, expect, test, vi } from 'vitest';
import { type FullProfileRow, GetFullProfessionalDetails } from '../../src/api/discovery.ts';
import '../../src/discovery/index.ts';
import { show } from '../../src/core/markup.ts';
import { perform } from '../../src/core/operations.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { stored } from '../../src/core/store.ts';
import { profileCard } from '../../src/discovery/card/sections.ts';
import { registerScreens } from '../../src/shell/screens.ts';
import { shell } from '../../src/shell/state.ts';
import { fakeServer, replyOf } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';
import { testPhone } from './phone.ts';

fakeServer();

beforeEach(() => {
  showHostPage();
  localStorage.clear();
  runOn(testPhone());
  core.m_nEnv = Env.Desktop;
  core.m_strUserId = '1';
});

const friends = (...names: string[]) => JSON.stringify(names.map((PB) => ({ PB, PBMN: '9849011217' })));

function cardWith(row: object, location: object = {}): Element {
  const profile = { UI: 7, PN: 'Asha', CON: '9000000009', TT: 1, PT: 7, UR: 0, RC: 0, PF: 0, ...row };
  const place = { ULI: 3, ULAR: 'Begumpet', ULLA: '17.45221332', ULLO: '78.50247697', ...location };
  const text = JSON.stringify({ Table: [profile], Table1: [place] });
  const { Table, Table1 } = replyOf(GetFullProfessionalDetails, '1', text).card;
  const card = document.createElement('div');
  show(card, profileCard(Table[0] as FullProfileRow, Table1[0], false));
  return card;
}

const text = (card: Element) => card.textContent?.replace(/\s+/g, ' ') ?? '';

test.each([
  ['coordinates cut, not rounded', {}, {}, 'Map Link : 17.452, 78.502'],
  ['more friends than recommendations', { PB: friends('A', 'B'), TRec: 1 }, {}, 'Recommended by : 2'],
  ['more recommendations than friends', { PB: friends('A', 'B'), TRec: 12 }, {}, 'Recommended by : 12'],
  ['a recommendation by a friend without a name', { PB: friends('') }, {}, 'Recommended by : 1'],
  ['a rating', { UR: 4, RC: 1 }, {}, 'Avg: 4.00 1 Rating(s)'],
  ['an average below one', { UR: 0.5, RC: 3 }, {}, 'RATE'],
  ['numbers with gaps', {}, { ULCON: ' 9000000001,, 04027 ' }, 'Contact No(s) : 9000000001, 04027'],
  ['a name alone', { UI: 7, PN: 'Asha', L: null, SP: null, SD: null, IU: null }, {}, 'Asha'],
])('the card shows %s', (_, row, location, shown) => {
  expect(text(cardWith(row, location))).toContain(shown);
});

test.each([
  ['a point without an area', {}, { ULAR: ' ' }, 'Map Link'],
  ['half a point', {}, { ULLO: '' }, 'Map Link'],
  ['unreadable friends', { PB: '[{"PB":', TRec: 4 }, {}, 'Recommended by'],
  ['recommendations by strangers only', { PB: '', TRec: 4 }, {}, 'Recommended by'],
  ['ratings without an average', { UR: 0, RC: 3 }, {}, 'Rating(s)'],
  ['oneself as a favourite', { UI: 1 }, {}, 'Favorite'],
])('the card does not show %s', (_, row, location, hidden) => {
  const card = cardWith(row, location);
  expect(text(card)).toContain('Asha');
  expect(text(card)).not.toContain(hidden);
});

test.each([
  ['9000000009', 'tel:+919000000009'],
  ['', undefined],
  ['  ', undefined],
  ['Undefined', undefined],
])('Call dials the number %j, or says whom to ask', (CON, target) => {
  const card = cardWith({ CON, PB: friends('A'), L: JSON.stringify([{ LCNJ: [{ LCNJ: '040271' }] }]) });
  const call = card.querySelector('.call');
  expect(call?.getAttribute('href') ?? undefined).toBe(target);
  expect(call?.hasAttribute('disabled')).toBe(!target);
  expect(text(card).includes('Please contact your friend')).toBe(!target);
});

const day = (date: string) => String(new Date(date).getTime());

test.each([
  ['', 'MProfUserDetails.htm'],
  ['unreadable', 'MProfUserDetails.htm'],
  [day('2026-03-01T09:00'), 'MProfUserDetails.htm'],
  [day('2026-03-01T09:01'), 'MNewLanding.htm'],
  [day('2026-03-02T09:00'), 'MNewLanding.htm'],
])('a professional who last saw their card at %j is taken to %s', async (last, page) => {
  vi.useFakeTimers({ now: new Date('2026-03-16T09:00:00.700'), toFake: ['Date'] });
  const screen = { markup: '', open: () => ({}) };
  registerScreens({ 'MProfUserDetails.htm': async () => screen, 'MNewLanding.htm': async () => screen });
  shell.m_strCurrPage = '';
  core.m_nLoginTrkId = 5;
  stored.write('ProfDtlsPageDate', last);
  await perform('ValidateProfUserDetailsPage');
  expect(shell.m_strCurrPage).toBe(page);
  const shownNow = page === 'MProfUserDetails.htm';
  expect(stored.read('ProfDtlsPageDate')).toBe(shownNow ? day('2026-03-16T09:00') : last);
  vi.useRealTimers();
});
