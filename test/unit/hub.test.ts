import { beforeEach, expect, test } from 'vitest';
import '../../src/classifieds/index.ts';
import { m_strmsgAjaxError } from '../../src/core/dialogs.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { stored } from '../../src/core/store.ts';
import { forgetUser } from '../../src/core/userState.ts';
import { GetNotificationsCount, NvgteToNtfcnsScreen } from '../../src/notifications/bell.ts';
import type { Page } from '../../src/shell/pages.ts';
import { bodyRoute, registerScreens, showpage } from '../../src/shell/screens.ts';
import { shell } from '../../src/shell/state.ts';
import { DefineDocumentClick } from '../../src/shell/taps.ts';
import { fakeServer, httpError } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';
import { testPhone } from './phone.ts';

const server = fakeServer(['1', '0']);
let phone: ReturnType<typeof testPhone>;

DefineDocumentClick();
registerScreens({ 'MQandR.htm': async () => ({ markup: '', open: () => ({}) }) });

beforeEach(() => {
  showHostPage();
  localStorage.clear();
  forgetUser();
  phone = testPhone();
  runOn(phone);
  core.m_nEnv = Env.AndroidApp;
  core.m_nLoginTrkId = 5;
  shell.m_strCurrPage = '';
});

const text = (id: string) => document.getElementById(id)?.textContent;

test.each([
  [['1', '5'], '5', '5'],
  [['1', '0'], '0', ''],
  [['1', ''], '0', ''],
  [['1', '-1'], '0', ''],
  [['0', ''], '2', '2'],
  [['0', '9'], '2', '2'],
])('after the reply %j the bell shows the new count, or keeps the old one', async (answer, kept, shown) => {
  stored.write('WxNtfctnCount', '2');
  server.answerAll(answer);
  await showpage('MBookmarkLanding.htm');
  expect(text('spnNotifcnCount')).toBe('2');
  // Awaited, so that a count that must stay is checked after the reply was handled.
  await GetNotificationsCount();
  expect([stored.read('WxNtfctnCount'), text('spnNotifcnCount')]).toEqual([kept, shown]);
});

test('the unread count is fetched once per run, and only on the home screen', async () => {
  const asked = () => server.requests('GetNotificationsCount').length;
  await showpage('MClassifiedReach.htm');
  await GetNotificationsCount();
  expect(asked()).toBe(0);
  await showpage('MBookmarkLanding.htm');
  await showpage('MClassifiedReach.htm');
  await showpage('MBookmarkLanding.htm');
  expect(asked()).toBe(1);
});

test('the unread count is reset only after the inbox has opened', async () => {
  const bell = async () => {
    await NvgteToNtfcnsScreen();
    return [shell.m_strCurrPage, stored.read('WxNtfctnCount')];
  };
  stored.write('WxNtfctnCount', '2');
  server.answerAll(['0']);
  await showpage('MBookmarkLanding.htm');
  registerScreens({ 'MNotifications.htm': () => Promise.reject(new Error('offline')) });
  expect(await bell()).toEqual(['MBookmarkLanding.htm', '2']);
  registerScreens({ 'MNotifications.htm': async () => ({ markup: '', open: () => ({}) }) });
  expect(await bell()).toEqual(['MNotifications.htm', '0']);
});

test.each([
  [null, false],
  ['0', false],
  ['3', true],
])('with %s professionals known through friends, the counts show: %s', async (known, shown) => {
  if (known) stored.write('TovisConnectCount', known);
  await showpage('MBookmarkLanding.htm');
  const strips = [...document.querySelectorAll<HTMLElement>('.clsdivCRShowHide')];
  expect(strips.map((strip) => strip.hidden)).toEqual([!shown, !shown]);
  expect(text('spnTtlKoviraUsers')).toBe('');
});

const rows = ['1', '{"Table":[{"ID":7}]}'];
const form = (category: number) => ({ on: 'form', category });
const list = (category: number) => ({ on: 'list', category });

test.each([
  ['MJobPortal.htm', 'List a Job', rows, form(7)],
  ['MJobPortal.htm', 'Search Jobs', rows, list(7)],
  ['MPropertyRelated.htm', 'For Sale', rows, form(3)],
  ['MPropertyRelated.htm', 'For Rent', rows, form(4)],
  ['MPropertyRelated.htm', 'To Buy', rows, list(3)],
  ['MPropertyRelated.htm', 'To Rent', rows, list(4)],
  ['MJobPortal.htm', 'List a Job', ['0', ''], undefined],
  ['MJobPortal.htm', 'List a Job', ['1', ''], undefined],
  ['MJobPortal.htm', 'List a Job', httpError, undefined],
])('%s, "%s": with the answer %j the classifieds open on %j', async (portal, label, answer, opening) => {
  server.answerAll(answer);
  await showpage(portal as Page);
  const tiles = [...document.querySelectorAll<HTMLElement>('.tile')];
  tiles.find((tile) => tile.textContent?.trim() === label)?.click();
  if (opening) {
    await expect.poll(() => shell.m_strCurrPage).toBe('MQandR.htm');
    expect([bodyRoute()?.args, bodyRoute()?.from?.page]).toEqual([opening, portal]);
  } else {
    await expect.poll(() => server.requests('GetQACategoryMaster')).not.toEqual([]);
    await expect.poll(() => phone.toast).toHaveBeenCalledExactlyOnceWith(m_strmsgAjaxError);
    await new Promise((later) => setTimeout(later, 20));
    expect(shell.m_strCurrPage).toBe(portal);
  }
});
