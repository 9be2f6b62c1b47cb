import { beforeEach, expect, test } from 'vitest';
import '../../src/connections/index.ts';
import { m_strmsgAjaxError } from '../../src/core/dialogs.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { showpage } from '../../src/shell/screens.ts';
import { dataSet, fakeServer, httpError } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';
import { testPhone } from './phone.ts';

const server = fakeServer(['1', '']);

beforeEach(() => {
  showHostPage();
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
