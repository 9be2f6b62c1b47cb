import { beforeEach, expect, test, vi } from 'vitest';
import { core, Env, runOn } from '../../src/core/state.ts';
import { storeFacts } from '../../src/core/user.ts';
import { forgetUser } from '../../src/core/userState.ts';
import { DefineBckbtnforHome } from '../../src/shell/back.ts';
import { showFooter } from '../../src/shell/footer.ts';
import { followFooter, goBack, leaveHub, openFromHere } from '../../src/shell/navigation.ts';
import type { Page } from '../../src/shell/pages.ts';
import { bodyRoute, openOver, type PlainPage, registerScreens, showpage } from '../../src/shell/screens.ts';
import { shell } from '../../src/shell/state.ts';
import type { View } from '../../src/shell/view.ts';
import { fakeServer } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';
import { testPhone } from './phone.ts';

fakeServer();

showHostPage();
const markup = '<nav class="tabs"></nav>';
const hub = { markup, open: () => ({ back: leaveHub }) };
const opened = { markup, open: () => ({ back: goBack }) };

registerScreens({
  'MBookmarkLanding.htm': async () => opened,
  'MNewLanding.htm': async () => opened,
  'MJobPortal.htm': async () => hub,
  'MPropertyRelated.htm': async () => hub,
  'MNotifications.htm': async () => opened,
  'MSystemNtfcns.htm': async () => opened,
  'MProLanding.htm': () => Promise.reject(new Error('offline')),
  'HomeLocation.htm': async () => ({ markup, open: () => ({}) }),
  'MSBC.htm': async () => opened,
});

beforeEach(async () => {
  runOn(testPhone());
  core.m_nEnv = Env.AndroidApp;
  shell.footerLedTo = {};
  await showpage('MBookmarkLanding.htm');
});

const BACK = 'back';
const job = 'MJobPortal.htm';
const property = 'MPropertyRelated.htm';
const classifieds = 'MQandR.htm';

test.each([
  ['a hub that was opened from home', [job, BACK], 'MBookmarkLanding.htm'],
  ['a hub leads to where its footer led last', [job, `>${property}`, `>${job}`, BACK], property],
  ['and from there home', [job, `>${property}`, `>${job}`, BACK, BACK], 'MBookmarkLanding.htm'],
  ['a hub that another’s footer opened leads home', [job, `>${property}`, BACK], 'MBookmarkLanding.htm'],
  ['what the footer couldn’t open is no way back', [job, '>MProLanding.htm', BACK], 'MBookmarkLanding.htm'],
  ['the classifieds lead to the hub', [job, `>${classifieds}`, BACK], job],
  ['which then leads home', [job, `>${classifieds}`, BACK, BACK], 'MBookmarkLanding.htm'],
  ['a screen opened from a hub', [job, '+MNotifications.htm', BACK], job],
  ['one within the other', [job, '+MNotifications.htm', '+MSystemNtfcns.htm', BACK, BACK], job],
  ['there and back again', [job, '+MNotifications.htm', `+${job}`, BACK], 'MBookmarkLanding.htm'],
])('%s', async (_way, steps, end) => {
  registerScreens({ [classifieds]: async () => hub });
  for (const step of steps) {
    if (step === BACK) await DefineBckbtnforHome();
    else if (step.startsWith('>')) await followFooter(step.slice(1) as PlainPage);
    else if (step.startsWith('+')) await openFromHere(step.slice(1) as Page);
    else await showpage(step as Page);
  }
  expect(shell.m_strCurrPage).toBe(end);
});

test('back returns to the body’s screen with its arguments, also when an overlay led away', async () => {
  await showpage('MSBC.htm', { tile: 3 });
  openOver('HomeLocation.htm');
  await vi.waitUntil(() => shell.m_strCurrPage === 'HomeLocation.htm', 15_000);
  await openFromHere('MSystemNtfcns.htm');
  await DefineBckbtnforHome();
  expect([shell.m_strCurrPage, bodyRoute()?.args]).toEqual(['MSBC.htm', { tile: 3 }]);
});

test('the back history is cleared when the user changes', async () => {
  await showpage(job);
  await followFooter(property);
  await followFooter(job);
  forgetUser();
  await DefineBckbtnforHome();
  expect(shell.m_strCurrPage).toBe('MBookmarkLanding.htm');
});

test.each([
  [0, 'Profile'],
  [1, 'Professional Corner'],
])('the footer marks the current tab and ends with the user’s dashboard: %s', async (profession, last) => {
  storeFacts({ UT: profession });
  registerScreens({
    [job]: async () => ({
      markup,
      open(view: View) {
        showFooter(view);
        return {};
      },
    }),
  });
  await showpage(job);
  const places = [...document.querySelectorAll('.tabs button')];
  expect(places.map((place) => place.textContent)).toEqual([
    'Find Professionals',
    'Job Portal',
    'Property Portal',
    'All Classifieds',
    last,
  ]);
  expect(places.map((place) => place.getAttribute('aria-current'))).toEqual([null, 'page', null, null, null]);
});
