import { beforeEach, expect, test, vi } from 'vitest';
import { LoginTrkId } from '../../src/api/fields.ts';
import { method } from '../../src/api/method.ts';
import { m_strmsgAjaxError, OpenModalPopUp, openDialogs } from '../../src/core/dialogs.ts';
import { html, show, tapFor } from '../../src/core/markup.ts';
import { callServer, save } from '../../src/core/server.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { stored } from '../../src/core/store.ts';
import { DefineBckbtnforHome } from '../../src/shell/back.ts';
import { Panes } from '../../src/shell/panes.ts';
import * as screens from '../../src/shell/screens.ts';
import { shell } from '../../src/shell/state.ts';
import { DefineDocumentClick } from '../../src/shell/taps.ts';
import type { Behaviour, Screen, View } from '../../src/shell/view.ts';
import { fakeServer } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';
import { testPhone } from './phone.ts';

const server = fakeServer();
const SaveNote = method('SaveNote', { LoginTrkId }).returns();
const Load = method('Load', { LoginTrkId }).returns();

// The tests make up their own pages.
const { closeOver, ReloadCurrPage, registerScreens } = screens;
const showpage = screens.showpage as (page: string) => Promise<void>;
const openOver = screens.openOver as (page: string, args?: unknown) => Promise<unknown>;

/** Opens an overlay, and waits until it is visible instead of until it has closed. */
async function cover(name: string, args?: unknown) {
  const beneath = screens.top();
  const result = openOver(name, args);
  await vi.waitUntil(() => screens.top() !== beneath, 15_000);
  return { result, view: screens.top()?.view as View<unknown> };
}

const visible = () =>
  [...document.querySelectorAll('[data-page]:not([hidden]) h1')].map((h1) => h1.textContent);

const phone = testPhone();
const opened: string[] = [];
const arrive = new Map<string, () => void>();

/** A screen that arrives when `arrive` is called for it, or at once. */
function page(name: string, behaviour: (view: View) => Behaviour = () => ({}), slow = false) {
  const screen: Screen = {
    markup: `<h1>${name}</h1><button data-tap="Go" data-args='["a",2]'>Go</button>`,
    open(view) {
      opened.push(name);
      return behaviour(view);
    },
  };
  registerScreens({
    [name]: () =>
      slow ? new Promise((give) => arrive.set(name, () => give(screen))) : Promise.resolve(screen),
  });
}

showHostPage();
DefineDocumentClick();

const element = (id: string) => document.getElementById(id) as HTMLElement;
/** The number of visits reported for the page. */
const visits = (name: string) =>
  server.calls.filter(({ request }) => Object.values(request).includes(name)).length;

beforeEach(async () => {
  runOn(phone);
  core.m_nEnv = Env.AndroidApp;
  page('Start');
  await showpage('Start');
  opened.length = 0;
  server.calls.length = 0;
  vi.mocked(phone.toast).mockClear();
  vi.spyOn(console, 'error').mockImplementation(() => {});
});

test('the newest request wins, and a repeated one counts once', async () => {
  page('Slow', undefined, true);
  page('Fast');
  const slow = showpage('Slow');
  showpage('Slow');
  await showpage('Fast');
  arrive.get('Slow')?.();
  await slow;
  expect(opened).toEqual(['Fast']);
  await expect.poll(() => [visits('Slow'), visits('Fast')]).toEqual([1, 1]);
  expect(element('BodyContent').textContent).toContain('Fast');
});

test('a reload reopens the screen, but does not cancel a pending navigation', async () => {
  await ReloadCurrPage();
  page('Next', undefined, true);
  const next = showpage('Next');
  await ReloadCurrPage();
  arrive.get('Next')?.();
  await next;
  expect(opened).toEqual(['Start', 'Next']);
});

test('asking for the visible screen opens nothing, and cancels a screen that is still loading', async () => {
  page('Slow', undefined, true);
  const slow = showpage('Slow');
  await showpage('Start');
  arrive.get('Slow')?.();
  await slow;
  expect([opened, shell.m_strCurrPage]).toEqual([[], 'Start']);
});

test('an unknown page or tap fails loudly', async () => {
  await expect(showpage('Nowhere')).rejects.toThrow('There is no screen Nowhere');
  element('BodyContent').querySelector('button')?.click();
  expect(phone.toast).toHaveBeenCalledWith('Exception in Go() : There is no operation Go');
});

test('a screen that doesn’t load is reported to the user, not as a visit', async () => {
  stored.write('WxOnLineMode', '1');
  registerScreens({ Missing: () => Promise.reject(new Error('offline')) });
  await showpage('Missing');
  page('Later');
  await showpage('Later');
  await vi.waitUntil(() => visits('Later'), 15_000);
  expect([visits('Missing'), vi.mocked(phone.toast).mock.calls]).toEqual([0, [[m_strmsgAjaxError]]]);
});

test.each([showpage, openOver])(
  'a screen that throws while it opens leaves the old one working',
  async (open) => {
    page('Broken', () => {
      throw new Error('broken');
    });
    const before = screens.top()?.view;
    await open('Broken');
    expect([visible(), shell.m_strCurrPage, before?.signal.aborted]).toEqual([['Start'], 'Start', false]);
    expect(phone.toast).toHaveBeenCalledWith('Exception in Broken() : broken');
  },
);

test('closing an overlay restores the screen underneath', async () => {
  page('Card');
  const beneath = screens.top()?.view.find('h1');
  window.scrollTo(0, 300);
  const card = await cover('Card');
  expect([shell.m_strCurrPage, visible(), window.scrollY]).toEqual(['Card', ['Card'], 0]);
  await DefineBckbtnforHome();
  expect([shell.m_strCurrPage, visible(), window.scrollY]).toEqual(['Start', ['Start'], 300]);
  expect(element('BodyContent').querySelector('h1')).toBe(beneath);
  expect(card.view.signal.aborted).toBe(true);
});

test('one screen can be in the stack twice, and each gives its opener its own result', async () => {
  page('Card');
  page('Reviews');
  const [first, reviews, second] = [await cover('Card'), await cover('Reviews'), await cover('Card')];
  second.view.close('second');
  await DefineBckbtnforHome();
  expect(visible()).toEqual(['Card']);
  first.view.close('first');
  expect(await Promise.all([first.result, reviews.result, second.result])).toEqual([
    'first',
    undefined,
    'second',
  ]);
  expect(visible()).toEqual(['Start']);
});

test('a new screen closes all overlays', async () => {
  page('Card');
  page('Next');
  await cover('Card');
  await showpage('Next');
  expect([visible(), element('BodyContent').children.length]).toEqual([['Next'], 1]);
  await closeOver();
  expect(shell.m_strCurrPage).toBe('Next');
});

test('no shared dialog hides a screen that opens, except one that the user can’t close', async () => {
  page('Next');
  page('Card');
  const viewer = element('divImagesPopup') as HTMLDialogElement;
  const offline = element('divSwitchOffline') as HTMLDialogElement;
  offline.showModal();
  for (const open of [() => showpage('Next'), () => cover('Card')]) {
    viewer.showModal();
    await open();
    expect([viewer.open, offline.open]).toEqual([false, true]);
  }
  offline.close();
});

test('a screen with unsaved input can refuse back and other screens, but not the end of the session', async () => {
  page('Form', () => ({ mayLeave: async () => false }));
  core.m_nLoginTrkId = 5;
  await cover('Form');
  await DefineBckbtnforHome();
  await showpage('Start');
  expect(visible()).toEqual(['Form']);
  core.m_nLoginTrkId = 0;
  await showpage('Start');
  expect(visible()).toEqual(['Start']);
});

test('nothing leaves a screen while it saves, but the end of the session frees it at once', async () => {
  page('Form');
  page('Late', undefined, true);
  core.m_nLoginTrkId = 5;
  await cover('Form');
  const answer = server.hold(SaveNote.name);
  const waysOut = [DefineBckbtnforHome, () => showpage('Start')];

  const late = showpage('Late');
  await vi.waitUntil(() => arrive.has('Late'), 15_000);
  const refused = save(SaveNote, {});
  arrive.get('Late')?.();
  await late;
  OpenModalPopUp('locationModal');
  for (const leave of waysOut) await leave();
  expect([visible(), openDialogs()]).toEqual([['Form'], [element('locationModal')]]);
  await answer(['0']);
  await refused;
  await DefineBckbtnforHome();
  expect([visible(), openDialogs()]).toEqual([['Form'], []]);

  const toggled = save(SaveNote, {}, { mayLeave: true });
  await DefineBckbtnforHome();
  // What the user left keeps nobody waiting.
  expect([visible(), document.querySelector('.show-preloader')]).toEqual([['Start'], null]);
  await answer(['1']);
  await toggled;

  await cover('Form');
  save(SaveNote, {});
  expect(document.querySelector('.show-preloader')).not.toBeNull();
  server.answer('Load', ['0', 'no session']);
  await expect(callServer(Load, {})).rejects.toThrow('session has ended');
  await vi.waitUntil(() => shell.m_strCurrPage === 'MLaunch.htm', 15_000);
  expect(document.querySelector('.show-preloader')).toBeNull();
  await showpage('Start');
  expect(visible()).toEqual(['Start']);
});

test('leaving a pane aborts its requests, and a fragment in a pane has taps of its own', () => {
  const view = screens.top()?.view as View;
  show(view.root, html`<b data-tab="list"></b><div data-pane="list"></div><div data-pane="form"></div>`);
  const panes = new Panes(view, ['list', 'form']);
  const listSignal = panes.signal;
  const Go = vi.fn();
  window.scrollTo(0, 200);
  panes.load('form', '<button data-tap="Go"></button>', () => ({ taps: { Go } }));
  view.find('button').click();
  expect([listSignal.aborted, view.find('[data-pane=list]').hidden, window.scrollY]).toEqual([true, true, 0]);
  expect(Go).toHaveBeenCalledOnce();
  panes.returnTo('list');
  expect([view.find('b').ariaSelected, window.scrollY]).toEqual(['true', 200]);
});

test('back closes a pane over another, which shows again as it was left', async () => {
  const view = screens.top()?.view as View;
  show(
    view.root,
    html`<h1></h1><div data-pane="list"><button></button></div><div><div data-pane="form"></div></div>`,
  );
  const panes = new Panes(view, ['list', 'form'], { list: 'All', form: 'New' });
  const form = { mayLeave: () => false };
  view.find('button').focus();
  window.scrollTo(0, 200);
  panes.cover('form', '<input>', (pane) => {
    pane.find('input').focus();
    return form;
  });
  const { signal } = panes;
  const state = () => [
    view.find('h1').textContent,
    signal.aborted,
    view.findAll('input').length,
    window.scrollY,
  ];
  expect([await panes.back(), state()]).toEqual([true, ['New', false, 1, 0]]);
  form.mayLeave = () => true;
  expect([await panes.back(), state()]).toEqual([true, ['All', true, 0, 200]]);
  expect(document.activeElement).toBe(view.find('button'));
  expect(await panes.back()).toBe(false);
});

test('a tap calls the screen’s own operation with its data, and reports what it throws', async () => {
  const Go = vi.fn(() => {
    throw new Error('broken');
  });
  page('Tapped', () => ({ taps: { Go } }));
  await showpage('Tapped');
  const button = element('BodyContent').querySelector('button') as HTMLButtonElement;
  button.click();
  expect(Go).toHaveBeenCalledExactlyOnceWith('a', 2);
  await expect.poll(() => phone.toast).toHaveBeenCalledWith('Exception in Go() : broken');
});

test('a double tap calls the operation once', async () => {
  const finish: (() => void)[] = [];
  const Go = vi.fn(() => new Promise<void>((done) => finish.push(done)));
  page('DoubleTap', () => ({ taps: { Go } }));
  await showpage('DoubleTap');
  const button = element('BodyContent').querySelector('button') as HTMLButtonElement;
  button.click();
  button.click();
  expect(Go).toHaveBeenCalledOnce();
  finish[0]?.();
  await vi.waitFor(() => {
    button.click();
    expect(Go).toHaveBeenCalledTimes(2);
  }, 15_000);
});

test('user text is escaped everywhere in a row', () => {
  const hostile = `<img src=x onerror="alert(1)"> $Name$ %41 \\ 'quoted' "$&"`;
  const tap = tapFor<{ Open(text: string): void }>();
  const row = document.createElement('ul');
  show(row, html`<li title="${hostile}"><button ${tap('Open', hostile)}>${hostile}</button></li>`);
  const item = row.querySelector('li') as HTMLElement;
  const button = row.querySelector('button') as HTMLElement;
  expect(row.querySelector('img')).toBeNull();
  expect([item.title, button.textContent, JSON.parse(button.dataset.args ?? '')]).toEqual([
    hostile,
    hostile,
    [hostile],
  ]);
});
