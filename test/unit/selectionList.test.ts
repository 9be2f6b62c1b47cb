import { beforeEach, describe, expect, test, vi } from 'vitest';
import { m_arrMsgs } from '../../src/core/messages/common.ts';
import { register } from '../../src/core/operations.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { filterRows, sortedByName } from '../../src/device/lists/filter.ts';
import { phoneContactsFor } from '../../src/device/lists/phoneContacts.ts';
import { type Person, SelectionList } from '../../src/device/lists/selectionList.ts';
import type { Phone, PhoneContact } from '../../src/platform/phone.ts';
import { fakeServer } from './fakeServer.ts';
import { typeInto } from './hostPage.ts';
import { testPhone } from './phone.ts';

fakeServer();
register({ GetUserTovisCount: vi.fn(), GetPplUsersAndFrndsCountInfo: vi.fn() });
const people = ['Anand', 'Bhavya', 'Charan', 'Deepika'].map((DN, at) => ({ DN, MN: `984901140${at}` }));
let list: SelectionList<Person>;

beforeEach(() => {
  const root = document.createElement('div');
  document.body.replaceChildren(root);
  const filter = { id: 'filter', label: 'Search' };
  list = new SelectionList(root, { filter, empty: 'Empty', noMatch: 'No match', noneSelected: 'Tick one' });
});

const find = (selector: string) => document.querySelector(selector) as HTMLInputElement;
const text = (selector: string) => find(selector).textContent;
const rows = () => [...document.querySelectorAll('li')].filter((row) => !row.closest('[hidden]'));
const nameIn = (row: Element) => row.querySelector('b')?.textContent;
const boxOf = (name: string) =>
  rows()
    .find((row) => nameIn(row) === name)
    ?.querySelector('input');
const selectAll = () => find('.summary input');
const selected = (order: 'list order' | 'tick order') => list.selected(order).map(({ DN }) => DN);

test('Select All acts on the visible rows; hidden ticks stay, counted and in order', () => {
  list.showRows(people);
  boxOf('Deepika')?.click();
  boxOf('Charan')?.click();
  typeInto('filter', ' AN ');
  expect(rows().map(nameIn)).toEqual(['Anand', 'Charan']);
  selectAll().click();
  expect(text('.summary b')).toBe('3');
  expect(selected('tick order')).toEqual(['Deepika', 'Charan', 'Anand']);
  expect(selected('list order')).toEqual(['Anand', 'Charan', 'Deepika']);

  selectAll().click();
  typeInto('filter', '');
  expect(rows().map((row) => row.querySelector('input')?.checked)).toEqual([false, false, false, true]);
  expect(selected('tick order')).toEqual(['Deepika']);
});

test('Select All is ticked exactly while every visible row is', () => {
  list.showRows(people, ({ DN }) => DN !== 'Bhavya');
  expect([selectAll().checked, text('.summary b')]).toEqual([false, '3']);
  typeInto('filter', 'an');
  expect(selectAll().checked).toBe(true);
  typeInto('filter', '');
  expect(selectAll().checked).toBe(false);
  boxOf('Bhavya')?.click();
  expect(selectAll().checked).toBe(true);
  boxOf('Anand')?.click();
  expect(selectAll().checked).toBe(false);
});

test('a text replaces the rows when there are none or none match; typing keeps a message', () => {
  list.showMessage('Waiting');
  typeInto('filter', 'dee');
  expect(text('.empty')).toBe('Waiting');
  list.showRows(people);
  expect([text('.empty'), rows().map(nameIn)]).toEqual(['', ['Deepika']]);
  typeInto('filter', '98490');
  expect([text('.empty'), find('.body').hidden]).toEqual(['No match', true]);
  list.showRows([]);
  expect(text('.empty')).toBe('Empty');
});

test('an empty selection is reported until the next tick or key; new rows drop the selection', () => {
  list.showRows(people);
  for (const act of [() => typeInto('filter', 'a'), () => boxOf('Anand')?.click()]) {
    expect([list.requireSelection(), text('.error')]).toEqual([false, 'Tick one']);
    act();
    expect(text('.error')).toBe('');
  }
  expect(list.requireSelection()).toBe(true);
  list.showRows(people);
  expect(list.requireSelection()).toBe(false);
});

test('a tick deep in a long, filtered list selects its own row', () => {
  list.showRows(Array.from({ length: 130 }, (_, at) => ({ DN: `Client ${at}`, MN: '9849011400' })));
  typeInto('filter', '29');
  expect(rows().map(nameIn)).toEqual(['Client 29', 'Client 129']);
  boxOf('Client 129')?.click();
  expect(selected('list order')).toEqual(['Client 129']);
});

test('names are text, and a missing field costs only its cell', () => {
  list.showRows([
    { DN: '<img src=x>', MN: '' },
    { DN: '', MN: '9849011400' },
    { DN: '7', MN: '' },
  ]);
  expect(rows().map((row) => row.textContent)).toEqual(['<img src=x>', '9849011400', '7']);
  expect(find('li a').getAttribute('href')).toBe('tel:+919849011400');
});

test('names sort by character code ignoring case, and a filter can read several fields', () => {
  const sorted = sortedByName([{ DN: 'Émile' }, { DN: 'bob' }, { DN: 'Zoya' }, { DN: 'Alice' }]);
  expect(sorted.map(({ DN }) => DN)).toEqual(['Alice', 'bob', 'Zoya', 'Émile']);
  const pros = [
    ['Meena', 'Dentist'],
    ['Denny', ''],
    ['Ravi', 'Plumber'],
  ];
  expect(filterRows(pros, 'den', (pro) => pro)).toEqual(pros.slice(0, 2));
  // An iPhone types, and may have stored, the curly ones.
  const quoted = [["D'Souza"], ['D’Souza']];
  for (const typed of ["d's", 'd’s']) expect(filterRows(quoted, typed, (names) => names)).toEqual(quoted);
});

describe('the contacts step', () => {
  const meera = { name: 'Meera', numbers: ['9849011203'] };
  const load = (signal = new AbortController().signal) =>
    phoneContactsFor(list, signal, { refused: 'Refused' });

  function phoneWith(contacts: () => Promise<PhoneContact[]>, answer = 'granted', confirm = vi.fn()): void {
    const permissions = { status: async () => 'not requested', request: async () => answer };
    runOn(testPhone({ device: { contacts, permissions, confirm } as unknown as Phone['device'] }));
  }

  beforeEach(() => {
    localStorage.clear();
    Object.assign(core, { m_nEnv: Env.AndroidApp, m_nLoginTrkId: 5 });
  });

  test('tells a failed read from an empty phone book, and reads again after both', async () => {
    phoneWith(() => Promise.reject(new Error('No phone book')));
    expect([await load(), text('.empty')]).toEqual([undefined, expect.stringContaining('could not be read')]);
    phoneWith(async () => [{ name: 'Office', numbers: ['040 2770 1234'] }]);
    expect([await load(), text('.empty')]).toEqual([undefined, 'No Contacts found on your Phone.']);
    phoneWith(async () => [meera]);
    expect(await load()).toMatchObject([{ DN: 'Meera', MN: '9849011203' }]);
    expect(await load(AbortSignal.abort())).toBeUndefined();
  });

  test("a phone's browser isn't sent to the settings", async () => {
    core.m_nEnv = Env.PhoneBrowser;
    runOn(testPhone());
    expect([await load(), text('.empty')]).toEqual([undefined, expect.stringContaining('mobile app')]);
  });

  test('a refusal shows behind the explanation, and at once after "Not Now"', async () => {
    const seen: unknown[] = [];
    const notNow = vi.fn(async (message: string) => {
      seen.push(message, text('.empty'));
      return 2;
    });
    phoneWith(async () => [meera], 'denied once', notNow);
    await load();
    expect([await load(), text('.empty')]).toEqual([undefined, 'Refused']);
    expect(seen).toEqual([m_arrMsgs.msgHomeCtnsMsg, 'Refused']);
  });
});
