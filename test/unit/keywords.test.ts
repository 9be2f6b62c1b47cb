import { beforeEach, expect, test } from 'vitest';
import type { KeywordItem } from '../../src/api/discovery.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { bindKeywordBox } from '../../src/device/keywords/box.ts';
import { View } from '../../src/shell/view.ts';
import { dataSet, fakeServer } from './fakeServer.ts';
import { testPhone } from './phone.ts';

const server = fakeServer();

const plumber = { label: 'Plumber', PID: 4, SID: 41 };
const otherPlumber = { label: 'Plumber', PID: 9, SID: 97 };
const scripted = { label: '<img src=x onerror=alert(1)>', PID: 1, SID: 12 };

/** Pending requests, by the typed text. */
const waiting = new Map<string, (rows: KeywordItem[]) => void>();

beforeEach(() => {
  core.m_nEnv = Env.Desktop;
  core.m_nLoginTrkId = 5;
  runOn(testPhone());
  waiting.clear();
  server.answerAll(
    ({ request }) =>
      new Promise((answer) =>
        waiting.set(String(request.Profession), (rows) => answer(['1', dataSet(...rows)])),
      ),
  );
});

function openBox(freeText = true) {
  document.body.innerHTML = '<main><input id="box"><p id="error"></p><div id="chips"></div></main>';
  const view = new View('MUTOP.htm', document.querySelector('main') as HTMLElement);
  const row = { input: 'box', chips: 'chips', error: 'error', freeText, message: 'Nothing to add' };
  const { picks } = bindKeywordBox(view, row);
  const input = view.find<HTMLInputElement>('#box');
  const press = (key: string) => input.dispatchEvent(new KeyboardEvent('keydown', { key, cancelable: true }));
  const type = (text: string) => {
    input.focus();
    input.value = text;
    input.dispatchEvent(new Event('input'));
  };
  return {
    picks,
    type,
    press,
    leave: () => input.blur(),
    enter(text: string) {
      type(text);
      press('Enter');
    },
    async answer(text: string, ...rows: KeywordItem[]) {
      await expect.poll(() => [...waiting.keys()]).toContain(text);
      waiting.get(text)?.(rows);
      await new Promise((later) => setTimeout(later));
    },
    suggested: () => [...view.root.querySelectorAll('li')].map((option) => option.textContent),
    chips: () => [...view.root.querySelectorAll('.chip')].map((chip) => chip.textContent?.trim()),
    error: () => view.find('#error').textContent,
  };
}

test('a request goes out from the third character on, blanks included, and only the newest text gets suggestions', async () => {
  const box = openBox();
  box.type('pl');
  box.type('   ');
  box.type('  pa');
  box.type('plu');
  box.type('plum');
  await box.answer('plum', plumber);
  await box.answer('plu', plumber, scripted);
  expect([...waiting.keys()]).toEqual(['pa', 'plu', 'plum']);
  expect(box.suggested()).toEqual(['Plumber']);
});

test('the chosen suggestion is picked, even when another has the same label', async () => {
  const box = openBox();
  box.type('plu');
  await box.answer('plu', plumber, otherPlumber);
  box.press('ArrowDown');
  box.press('ArrowDown');
  box.press('Enter');
  expect(box.picks.keywords).toEqual([otherPlumber]);
  expect(box.suggested()).toEqual([]);
});

test('typed text takes the ids of a matching suggestion, or none; duplicates are ignored', async () => {
  const box = openBox();
  box.type('PLUMBER');
  await box.answer('PLUMBER', plumber);
  box.press('Enter');
  box.enter(' plumber ');
  box.enter('Kite$WXMRowSep$maker');
  expect(box.picks.keywords).toHaveLength(2);
  expect(box.picks.text).toBe(
    '4$WXMColSep$41$WXMColSep$Plumber$WXMRowSep$0$WXMColSep$0$WXMColSep$Kite maker',
  );
});

test('a keyword typed on an iPhone is searched and picked with straight quotes', async () => {
  const box = openBox();
  box.type('Men’s');
  await box.answer("Men's", plumber);
  box.press('Enter');
  expect(box.chips()).toEqual(["Men's"]);
});

test('a saved keyword is shown as a text chip, and its button removes it', async () => {
  const box = openBox();
  box.picks.keywords = [scripted, plumber];
  expect(box.chips()).toEqual([scripted.label, 'Plumber']);
  document.querySelector<HTMLElement>('.chip button')?.click();
  expect(box.picks.keywords).toEqual([plumber]);
});

test('Enter in the empty box shows the message, even after a keyword was picked', () => {
  const box = openBox();
  box.enter('Kite maker');
  expect(box.press('Enter')).toBe(false);
  expect(box.error()).toBe('Nothing to add');
});

test('a reply that arrives after the user left the box opens no list', async () => {
  const box = openBox();
  box.type('plu');
  box.leave();
  await box.answer('plu', plumber);
  expect(box.suggested()).toEqual([]);
});

test('a label that is missing or a number costs only its own suggestion', async () => {
  const box = openBox();
  box.type('108');
  await box.answer('108', ...([{ SID: 1 }, { label: 108, SID: 2 }] as never[]), plumber);
  expect(box.suggested()).toEqual(['108', 'Plumber']);
  box.press('Enter');
  expect(box.picks.keywords).toEqual([{ label: '108', PID: 0, SID: 2 }]);
});

test.each([
  [true, '  ', 'Nothing to add', 0],
  [true, 'Kite maker', '', 1],
  [false, 'Kite maker', 'Nothing to add', 0],
])('free text %s, "%s" entered: "%s"', (freeText, text, message, picked) => {
  const box = openBox(freeText);
  box.enter(text);
  expect(box.error()).toBe(message);
  expect(box.picks.keywords).toHaveLength(picked);
});
