import { beforeEach, expect, test } from 'vitest';
import '../../src/connections/index.ts';
import { m_strmsgAjaxError } from '../../src/core/dialogs.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { forgetUser } from '../../src/core/userState.ts';
import { showpage } from '../../src/shell/screens.ts';
import { shell } from '../../src/shell/state.ts';
import { DefineDocumentClick } from '../../src/shell/taps.ts';
import { type Answer, dataSet, fakeServer, httpError } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';
import { testPhone } from './phone.ts';

const server = fakeServer(['1', '']);
DefineDocumentClick();

beforeEach(() => {
  showHostPage();
  forgetUser();
  shell.m_strCurrPage = '';
  runOn(testPhone());
  core.m_nEnv = Env.AndroidApp;
  core.m_nLoginTrkId = 5;
});

const visibleText = () => document.querySelector('.content:not([hidden])')?.textContent;

test.each([
  [0, httpError, 'You do not have any recommenders', 0],
  [2, ['1', dataSet()], 'You have not messaged your recommenders so far', 1],
  [2, httpError, m_strmsgAjaxError, 1],
])(
  'with %i recommenders and the reply %j the screen says "%s"',
  async (recommenders, answer, text, calls) => {
    server.answer('GetPastRecommendersMessge', answer);
    await showpage('MMsgUrFollowers.htm', { recommenders });
    await expect.poll(() => visibleText()).toContain(text);
    expect(server.requests('GetPastRecommendersMessge')).toHaveLength(calls);
  },
);

/** What "Message Your Recommenders" opens when the server answers the Professional Corner so. */
async function opened(answer: Answer) {
  server.answer('GetRecommendersCount', answer);
  await showpage('MProLanding.htm');
  document.querySelector<HTMLElement>('[data-tap=MsgUrRecmdrsScreen]')?.click();
  await expect.poll(() => shell.m_strCurrPage).not.toBe('MProLanding.htm');
  return [shell.m_strCurrPage, document.getElementById('spnFlwrsCount')?.textContent];
}
const count = (IC: number) => ['1', dataSet({ IC })];

test.each([
  ['a refusal', ['0', 'No Data Found']],
  ['a reply without rows', ['1', dataSet()]],
  ['an HTTP error', httpError],
])('after %s the last count decides what "Message Your Recommenders" opens', async (_, none) => {
  expect(await opened(none)).toEqual(['MRecmdUsers.htm', undefined]);
  expect(await opened(count(3))).toEqual(['MMsgUrFollowers.htm', '3']);
  expect(await opened(none)).toEqual(['MMsgUrFollowers.htm', '3']);
  expect(server.requests('GetRecommendersCount')).toHaveLength(3);
  // Somebody else signs in.
  forgetUser();
  expect(await opened(none)).toEqual(['MRecmdUsers.htm', undefined]);
});

test('a late count of recommenders doesn’t replace a newer one', async () => {
  const answerLate = server.hold('GetRecommendersCount');
  await showpage('MProLanding.htm');
  await showpage('MRecmdUsers.htm');
  await opened(count(3));
  await answerLate(count(9));
  expect(await opened(httpError)).toEqual(['MMsgUrFollowers.htm', '3']);
});
