import { beforeEach, expect, test, vi } from 'vitest';
import { html, show, tap } from '../../src/core/markup.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { DefineBckbtnforHome } from '../../src/shell/back.ts';
import {
  type Behaviour,
  closeOver,
  openOver,
  ReloadCurrPage,
  registerScreens,
  type Screen,
  showpage,
  type View,
} from '../../src/shell/screens.ts';
import { shell } from '../../src/shell/state.ts';
import { DefineDocumentClick } from '../../src/shell/taps.ts';
import { fakeServer } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';
import { testPhone } from './phone.ts';

const server = fakeServer();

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
/** How often the server was told of a visit to the page. */
const visits = (name: string) =>
  server.calls.filter(({ request }) => Object.values(request).includes(name)).length;

beforeEach(async () => {
  runOn(phone);
  core.m_nEnv = Env.AndroidApp;
  page('Start');
  await showpage('Start');
  opened.length = 0;
  server.calls.length = 0;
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
  await vi.waitFor(() => expect([visits('Slow'), visits('Fast')]).toEqual([1, 1]));
  expect(element('BodyContent').textContent).toContain('Fast');
});

test('a reload shows the screen anew, but keeps nobody from the next one', async () => {
  await ReloadCurrPage();
  page('Next', undefined, true);
  const next = showpage('Next');
  await ReloadCurrPage();
  arrive.get('Next')?.();
  await next;
  expect(opened).toEqual(['Start', 'Next']);
});

test('usage figures follow the screens, and a failing service holds none up', async () => {
  const event = vi.fn();
  const analytics = {
    setUser: vi.fn(),
    stopTrace: vi.fn(),
    startTrace: vi.fn(),
    event,
    screen() {
      throw new Error('no service');
    },
  };
  runOn(testPhone({ device: { analytics } as never }));
  page('Counted');
  await showpage('Counted');
  expect(shell.m_strCurrPage).toBe('Counted');
  expect(event.mock.calls).toEqual([
    ['select_content', { content_type: 'page_view', item_id: 'Counted' }],
    ['page_view', { page: 'Counted' }],
  ]);
});

test('the screen on show, and one that isn’t there, open nothing', async () => {
  await showpage('Start');
  await showpage('Nowhere');
  expect([opened, shell.m_strCurrPage]).toEqual([[], 'Start']);
});

test('a closed overlay gives back what lies underneath', async () => {
  page('Card');
  const beneath = element('BodyContent').firstElementChild;
  window.scrollTo(0, 300);
  const card = await openOver('FullDetailsContent', 'Card');
  expect([shell.m_strCurrPage, element('BodyContent').hidden, window.scrollY]).toEqual(['Card', true, 0]);
  await DefineBckbtnforHome();
  expect([shell.m_strCurrPage, element('BodyContent').hidden, window.scrollY]).toEqual(['Start', false, 300]);
  expect(element('BodyContent').firstElementChild).toBe(beneath);
  expect(card?.signal.aborted).toBe(true);
});

test('a new screen closes what lies over the old one', async () => {
  page('Card');
  page('Next');
  await openOver('FullDetailsContent', 'Card');
  await showpage('Next');
  expect([element('BodyContent').hidden, element('FullDetailsContent').hidden]).toEqual([false, true]);
  closeOver();
  expect(shell.m_strCurrPage).toBe('Next');
});

test('a tap runs the screen’s own operation with its data, and tells what that throws', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const Go = vi.fn(() => {
    throw new Error('broken');
  });
  page('Tapped', () => ({ taps: { Go } }));
  await showpage('Tapped');
  const button = element('BodyContent').querySelector('button') as HTMLButtonElement;
  button.click();
  expect(Go).toHaveBeenCalledExactlyOnceWith('a', 2, button);
  await vi.waitFor(() => expect(phone.toast).toHaveBeenCalledWith('Exception in Go() : broken'));
});

test('a double tap sets off one thing', async () => {
  const finish: (() => void)[] = [];
  const Go = vi.fn(() => new Promise<void>((done) => finish.push(done)));
  page('Hurried', () => ({ taps: { Go } }));
  await showpage('Hurried');
  const button = element('BodyContent').querySelector('button') as HTMLButtonElement;
  button.click();
  button.click();
  expect(Go).toHaveBeenCalledOnce();
  finish[0]?.();
  await vi.waitFor(() => {
    button.click();
    expect(Go).toHaveBeenCalledTimes(2);
  });
});

test('people’s text stays text, in every place of a row', () => {
  const hostile = `<img src=x onerror="alert(1)"> $Name$ %41 \\ 'quoted' "$&"`;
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
