/** Lists and facts that the server doesn't give, and lists that it gives without rows. */
import { beforeEach, expect, test, vi } from 'vitest';
import '../../src/discovery/index.ts';
import '../../src/reviews/index.ts';
import '../../src/workspace/index.ts';
import { m_strmsgAjaxError } from '../../src/core/dialogs.ts';
import { html } from '../../src/core/markup.ts';
import { perform } from '../../src/core/operations.ts';
import { core, runOn } from '../../src/core/state.ts';
import { stored } from '../../src/core/store.ts';
import type { ReviewContext } from '../../src/discovery/cells.ts';
import { openOver, showpage } from '../../src/shell/screens.ts';
import { ServerContent } from '../../src/shell/serverContent.ts';
import { shell } from '../../src/shell/state.ts';
import { DefineDocumentClick } from '../../src/shell/taps.ts';
import { dataSet, fakeServer, httpError } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';
import { testPhone } from './phone.ts';

const server = fakeServer();
const toast = vi.fn();
DefineDocumentClick();

beforeEach(() => {
  showHostPage();
  runOn(testPhone({ toast }));
  core.m_nLoginTrkId = 5;
  core.m_strUserId = '1';
  stored.write('WxOnLineMode', '1');
  shell.m_strCurrPage = '';
  toast.mockClear();
});

const text = () => document.querySelector('[data-page]:not([hidden])')?.textContent;
const tapOn = (selector: string) => document.querySelector<HTMLElement>(`[data-page] ${selector}`)?.click();

function openCard(): unknown {
  const card = { Table: [{ UI: 7 }], Table1: [{ ULI: 3 }] };
  server.answer('GetFullProfessionalDetails', ['1', JSON.stringify(card)]);
  return perform('GetFullProfessionalDetails', 7);
}

const reviewsOf = () => openOver('MProviderReviews.htm', { PreferredID: 7, ProfType: 0 } as ReviewContext);
const review = ['', dataSet({ PVRID: 3, CustomerName: 'Asha' })];

const noRatings = ['1', '', dataSet()];

/** A refusal or an unset slot says nothing about these. About a list, it says that there are no rows. */
const FACTS = ['GetSearchByCategory', 'GetUserRatingsForProfessional', 'GetSummaryOfRewards'];

test.each([
  ['GetLocationsImageDetails', openCard, [dataSet({ ID: 1, IP: 'room.svg' })], 'Location Images'],
  ['GetUserLocationsInfo', openCard, ['[{"LID":4,"CN":"Lotus"}]'], 'Lotus'],
  ['GetSearchByCategory', () => showpage('MSBC.htm'), [dataSet({ N: 'Legal Services' })], 'Legal Services'],
  ['GetUserCntctsProCount', () => showpage('MToviConnects.htm'), [dataSet({ T: 7, C: 2 })], 'Doctors (2)'],
  ['GetUserRatingsForProfessional', reviewsOf, ['', dataSet({ ProviderName: 'Ravi' })], 'Ravi'],
  ['GetOtherUsrRvwsForPrfsnal', reviewsOf, review, 'Asha'],
  ['GetUserRatingsForProfessional', () => showpage('MReplyReviews.htm'), ['', dataSet({ Rating: 4 })], 'NA'],
  ['GetOtherUsrRvwsForPrfsnal', () => showpage('MReplyReviews.htm'), review, 'Asha'],
  ['GetSummaryOfRewards', () => showpage('MRewards.htm'), [dataSet({ B: 12 })], 'Balance Referrals : 12'],
])(
  'what %s gives can be tried again after a failure, and a fact after a reply without it too',
  async (method, open, rows, shown) => {
    server.answer('GetUserRatingsForProfessional', noRatings);
    for (const empty of [['0', 'No Data Found'], ['1']]) {
      server.answer(method, empty);
      await showpage('MLanding.htm');
      const asked = server.requests(method).length;
      open();
      await expect.poll(() => server.requests(method).length).toBeGreaterThan(asked);
      await new Promise((handled) => setTimeout(handled, 50));
      expect(text()?.includes('Try again'), `${empty}`).toBe(FACTS.includes(method));
    }

    server.answer(method, httpError);
    await showpage('MLanding.htm');
    open();
    await expect.poll(text).toContain('Try again');
    server.answer(method, ['1', ...rows]);
    tapOn('[data-tap=tryAgain], .error button');
    await expect.poll(text).toContain(shown);
    expect(text()).not.toContain('Try again');
  },
);

test.each([
  ['a professional whom nobody has rated can be reviewed', reviewsOf, noRatings, 'Write a review'],
  [
    'rewards without totals are no failure',
    () => showpage('MRewards.htm'),
    ['1', dataSet()],
    'Referral Program',
  ],
])('%s', async (_, open, answer, shown) => {
  server.answerAll(answer);
  open();
  await expect.poll(text).toContain(shown);
  await new Promise((handled) => setTimeout(handled, 50));
  expect(text()).not.toContain('Try again');
});

test.each([
  [0, '0'],
  ['', ''],
  [null, 'Try again'],
])('what loads as %j is shown as "%s"', async (loaded, shown) => {
  const element = document.createElement('div');
  const owner = { signal: new AbortController().signal };
  await new ServerContent<number | string>(element, owner, {
    load: async () => loaded,
    draw: (data) => html`${data}`,
    failText: '',
  }).open();
  expect(element.textContent).toBe(shown);
});

test.each([
  ['a name', () => perform('GetFullProfessionalDetails', 7)],
  ['the sign of a business card', () => perform('GetOthersShareFullProfessionalDetails', 7)],
  [
    'a contact who recommends professionals',
    async () => {
      server.answer('GetUserCntctsProCount', ['1', dataSet({ I: 2, T: 7, C: 2 })]);
      await showpage('MToviConnects.htm');
      await expect.poll(text).toContain('Doctors (2)');
      tapOn('.contact button');
    },
  ],
])('a tap on %s says so when nothing comes', async (_, tap) => {
  server.answerAll(httpError);
  await tap();
  await expect.poll(() => toast.mock.calls).toEqual([[m_strmsgAjaxError]]);
});
