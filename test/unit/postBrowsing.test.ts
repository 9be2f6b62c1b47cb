import { beforeEach, describe, expect, test, vi } from 'vitest';
import { Category, GetMyQuestionsOrAds } from '../../src/api/classifieds.ts';
import { PrepareQRPostToShareContent } from '../../src/classifieds/browse/share.ts';
import '../../src/classifieds/index.ts';
import { OnPostClickInNtfScreen } from '../../src/classifieds/screen.ts';
import { type ClassifiedsEntry, classifieds } from '../../src/classifieds/state.ts';
import { Answer, m_strmsgAjaxError } from '../../src/core/dialogs.ts';
import { html, show } from '../../src/core/markup.ts';
import { m_arrQorAdMsgs as msgs } from '../../src/core/messages/classifieds.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { forgetUser } from '../../src/core/userState.ts';
import type { Phone } from '../../src/platform/phone.ts';
import { DefineBckbtnforHome } from '../../src/shell/back.ts';
import { openFrom } from '../../src/shell/navigation.ts';
import { showpage } from '../../src/shell/screens.ts';
import { shell } from '../../src/shell/state.ts';
import { DefineDocumentClick } from '../../src/shell/taps.ts';
import { dataSet, fakeServer, httpError, replyOf } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';
import { testPhone } from './phone.ts';

const LIST = 'GetAllPostQsAds';
const REPLIES = 'GetQorAdResponseDetailed';
const MASTER = Object.entries(Category).map(([CN, ID]) => ({ ID, CI: ID, CN, CIMG: '' }));
const FILTERS = ['1', dataSet({ ID: 7, CAN: 'jobs' }, { ID: 6, CAN: 'Events' }, { ID: 2, CAN: 'Sales' })];

const server = fakeServer(['1', '0']);
let toasts: string[];

DefineDocumentClick();

const post = (ID: number, fields: object = {}) => ({
  ID,
  UID: 9,
  QT: `Post ${ID}`,
  QC: 'sellOnline',
  QAC: 'Sales',
  ST: 1,
  RC: 0,
  ...fields,
});
const ownPost = (fields?: object) => post(8, { UID: 3, ...fields });
const page = (total: number, ...ids: number[]) => [
  '1',
  dataSet(...ids.map((id) => post(id))),
  '5',
  String(total),
];

beforeEach(() => {
  showHostPage();
  localStorage.clear();
  forgetUser();
  toasts = [];
  const device = { confirm: async () => Answer.Proceed } as unknown as Phone['device'];
  runOn(testPhone({ device, toast: (text) => void toasts.push(text) }));
  Object.assign(core, {
    m_nEnv: Env.AndroidApp,
    m_nLoginTrkId: 5,
    m_strUserId: '3',
    m_strServerDtTime: '05/03/2027 10:00:00',
  });
  shell.m_strCurrPage = '';
  server.answer('GetQACategoryMaster', ['1', dataSet(...MASTER)]);
  server.answer('GetQADDLCategoryMaster', FILTERS);
  server.answer(LIST, page(2, 2, 1));
  server.answer('GetMyQuestionsOrAds', ['1', dataSet(ownPost())]);
  server.answer(REPLIES, ['1', dataSet()]);
});

const isShown = (element: Element) => !element.closest('[hidden]');
const textOf = (element: Element) => element.textContent?.replace(/[ \u00a0]+/g, ' ').trim() ?? '';
const shown = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)].filter(isShown);
const texts = (selector: string) => shown(selector).map(textOf);
const title = () => texts('h1')[0];

async function settled(): Promise<void> {
  for (let turn = 0; turn < 5; turn++) await new Promise((later) => setTimeout(later));
  // A screen's first import can take seconds on a busy machine.
  await vi.dynamicImportSettled();
}

async function tap(...labels: string[]): Promise<void> {
  for (const label of labels) {
    const button = shown('button').find((candidate) => textOf(candidate) === label);
    if (label === 'back') DefineBckbtnforHome();
    else if (button) button.click();
    else throw new Error(`No button "${label}"`);
    await settled();
  }
}

async function choose(id: string, value: string): Promise<void> {
  const list = document.getElementById(id) as HTMLSelectElement;
  list.value = value;
  list.dispatchEvent(new Event('change'));
  await settled();
}

async function open(entry?: ClassifiedsEntry): Promise<void> {
  await (entry ? openFrom('MJobPortal.htm', 'MQandR.htm', entry) : showpage('MQandR.htm'));
  await settled();
}

describe('the facts of a post', () => {
  function card(fields: object): HTMLElement {
    classifieds.m_strArrCategories = MASTER;
    const holder = document.createElement('div');
    const { posts } = replyOf(GetMyQuestionsOrAds, '1', dataSet(post(1, fields)));
    show(holder, html`${posts.map(PrepareQRPostToShareContent)}`);
    return holder;
  }
  const facts = (fields: object) =>
    [...card(fields).querySelectorAll('dl > div')].map((row) => [...row.children].map(textOf).join(': '));

  test.each([
    ['2027-03-05', '18:30', '2027-03-05', '18:30', 1, 'On 05-03-2027 at 6:30 PM'],
    ['2027-03-05', '18:30', '2027-03-05', '21:00', 1, 'On 05-03-2027 from 6:30 PM to 9:00 PM'],
    ['2027-03-05', '00:15', '2027-03-05', '', 1, 'On 05-03-2027 at 12:15 AM'],
    ['2027-03-05', '', '2027-03-05', '', 2, 'On 05-03-2027'],
    ['2027-03-05', '', '2027-03-07', '', 2, 'From 05-03-2027 To 07-03-2027'],
    [
      '2027-03-05T00:00:00',
      '10:00',
      '2027-03-07',
      '12:00',
      1,
      'From 05-03-2027 10:00 AM\nTo 07-03-2027 12:00 PM',
    ],
    [null, '10:00', '2027-03-07', '12:00', 1, undefined],
  ])('an event from %s %s to %s %s', (DT1, TM1, DT2, TM2, AD, line) => {
    expect(facts({ QC: 'events', DT1, TM1, DT2, TM2, AD })).toEqual(line ? [`Event Time: ${line}`] : []);
  });

  test.each([
    [
      { QC: ' sellOnline ', C: 'Pune', PRICE: '450', DDLTXT: 'each', CNTNO2: '22', CNTNO3: 33 },
      ['Location: Pune', 'Price: ₹ 450', 'Contact No.: 22, 33'],
    ],
    [{ QC: 'realEstateSales', AREA: 'Aundh', C: 'Pune', DDLTXT: 'each' }, ['Property Location: Aundh, Pune']],
    [
      { QC: 'propertyRentals', DT1: '2027-03-05', PRICE: '45', DDLTXT: 'a day' },
      ['Availability: From 05-03-2027', 'Price: ₹ 45 a day'],
    ],
    [
      { QC: 'listAJob', CPN: 'Acme', JT: null, SALF: '10', SALT: '20' },
      ['Company Name: Acme', 'Salary Range: 10 - 20'],
    ],
    [{ QC: 'listAJob', SALT: '20', EX: {} }, ['Salary Range: 20']],
    [{ QC: 'events', ADDR: 'Town hall', C: 'Pune' }, ['Event Location: Town hall\nPune']],
    [{ QC: 'askAQuestion', C: 'Pune', PRICE: '450' }, []],
  ])('%j', (fields, expected) => {
    expect(facts(fields)).toEqual(expected);
  });

  test('the shared text is cut after 200 characters, except in the calendar layout', () => {
    const text = (fields: object) => card(fields).querySelector('p.multiline')?.textContent;
    expect(text({ QA: 'a'.repeat(200) })).toBe('a'.repeat(200));
    expect(text({ QA: `${'a'.repeat(198)}<br>😀b` })).toBe(`${'a'.repeat(198)}\n😀...`);
    expect(text({ QC: 'Festivals', TTL1: 'Today', QA: 'a'.repeat(201) })).toHaveLength(201);
  });
});

describe('All Classifieds', () => {
  test('only the newest request draws, and none after the list was left', async () => {
    const answer = server.hold(LIST);
    await open();
    await choose('ddlConnType', '1');
    await answer(page(1, 1));
    await answer(page(1, 2));
    expect(texts('.post-title')).toEqual(['Post 2']);
    await choose('ddlConnType', '2');
    await tap('Your Posts');
    await answer(page(1, 3));
    expect([title(), texts('.post-title')]).toEqual(['Your Posts', ['Post 8']]);
  });

  test('paging survives a hidden row, a failed page, a repeated row and a page that is gone', async () => {
    server.answer(LIST, page(6, 6, 5));
    await open();
    await tap('Delete');
    server.answer(LIST, httpError);
    await tap('MORE');
    expect(toasts).toEqual(['Post Deleted', m_strmsgAjaxError]);
    server.answer(LIST, page(6, 5, 4));
    await tap('MORE');
    server.answer(LIST, ['0']);
    await tap('MORE');
    expect(server.requests(LIST).map(({ QAID, RC }) => [QAID, RC])).toEqual([
      [0, 0],
      [1, 1],
      [1, 1],
      [3, 3],
    ]);
    expect([texts('.post-title'), texts('#divQRMoreLink'), texts('.empty')]).toEqual([
      ['Post 5', 'Post 4'],
      [],
      [],
    ]);
  });

  test.each([
    [
      LIST,
      'All Classifieds',
      page(0),
      'There are no posts for the selected filters. Please change your selection.',
    ],
    [
      LIST,
      'All Classifieds',
      ['0'],
      'There are no posts for the selected filters. Please change your selection.',
    ],
    ['GetMyQuestionsOrAds', 'Your Posts', page(0), "You haven't posted anything yet."],
    ['GetMyQuestionsOrAds', 'Your Posts', ['0'], "You haven't posted anything yet."],
  ])(
    'a failed %s is not "no posts", and the tab "%s" tries again: %j',
    async (method, tab, answer, empty) => {
      server.answer(method, httpError);
      await open();
      await tap(tab);
      expect(texts('.empty')).toEqual([m_strmsgAjaxError]);
      server.answer(method, answer);
      await tap(tab);
      expect(texts('.empty')).toEqual([empty]);
      const sent = server.requests(method).length;
      await tap(tab);
      expect(server.requests(method)).toHaveLength(sent);
    },
  );

  test('a post whose deletion got no reply stays, but its tab loads the list again', async () => {
    server.answer('DeleteQorAdIDFromList', httpError);
    await open();
    await tap('Delete');
    expect([toasts, texts('.post-title')]).toEqual([[msgs.msgFailDelQstn], ['Post 2', 'Post 1']]);
    server.answer(LIST, page(1, 1));
    await tap('All Classifieds');
    expect(texts('.post-title')).toEqual(['Post 1']);
  });

  test('a portal’s category filters the list, also when the filter’s options come late', async () => {
    const answer = server.hold('GetQADDLCategoryMaster');
    server.answer(LIST, page(9, 2, 1));
    await open({ on: 'list', category: Category.listAJob });
    await tap('MORE');
    await answer(FILTERS);
    await expect.poll(() => title()).toBe('jobs');
    expect(texts('#ddlCategory option')).toEqual(['All Categories', 'Events', 'Sales', 'jobs']);
    await choose('ddlCategory', '6');
    document.getElementById('rbnPast')?.click();
    await choose('ddlCategory', '2');
    await choose('ddlCategory', '6');
    const sent = server.requests(LIST).map(({ CategoryType, Event, QAID }) => [CategoryType, Event, QAID]);
    expect(sent).toEqual([
      [7, 0, 0],
      [7, 0, 2],
      [6, 1, 0],
      [6, 2, 0],
      [2, 0, 0],
      [6, 1, 0],
    ]);
  });

  test('malformed fields cost their cells only', async () => {
    const friends = encodeURIComponent(JSON.stringify([{ PB: 'Zara' }, null, { PB: 'Amit' }]));
    const broken = { QT: null, N: {}, C: [], COD: null, RC: 'x', VC: -1, I: '{', SFF: 2, FF: '[', QA: null };
    server.answer(LIST, ['1', dataSet(post(1, broken), null, post(2, { SFF: 3, FF: friends }))]);
    server.answer(REPLIES, ['1', dataSet({ N: null, QA: {} }, 7)]);
    await open();
    expect(texts('.known-to')).toEqual(['(Known to Zara & 1 more...)']);
    shown('.post-title')[0]?.click();
    await settled();
    expect(title()).toBe('Sales');
    expect(document.body.textContent).not.toMatch(/undefined|null|NaN|object|-1/);
  });
});

test('Your Posts doesn’t wait for pictures that the phone’s last user still sends', async () => {
  classifieds.picturesSent = new Promise(() => {});
  forgetUser();
  await open();
  await tap('Your Posts');
  expect(texts('.post-title')).toEqual(['Post 8']);
});

test.each(['Create Post', 'Try again'])(
  'categories that didn’t load come after a tap on "%s"',
  async (label) => {
    server.answer('GetQACategoryMaster', httpError);
    await open();
    await tap('Create Post');
    expect([texts('.empty'), texts('.tile')]).toEqual([[m_strmsgAjaxError], []]);
    server.answer('GetQACategoryMaster', ['1', dataSet(...MASTER)]);
    await tap(label);
    expect([texts('.empty'), texts('.tile')]).toEqual([[], Object.keys(Category)]);
  },
);

describe('a post', () => {
  test.each([
    ['Post 1', REPLIES],
    ['Share on WhatsApp', 'GetShareQAMsg'],
  ])('a tap on "%s" tells that %s failed', async (label, method) => {
    server.answer(method, httpError);
    await open();
    await tap(label);
    expect([title(), toasts]).toEqual(['All Classifieds', [m_strmsgAjaxError]]);
  });

  test('stays closed when its replies are refused, or arrive after the list was left', async () => {
    const answer = server.hold(REPLIES);
    await open();
    await tap('Post 1');
    await answer(['0']);
    expect([title(), toasts]).toEqual(['All Classifieds', [msgs.msgFailGetDetailedInfo]]);
    await tap('Post 1', 'Your Posts');
    await answer(['1', dataSet()]);
    expect(title()).toBe('Your Posts');
  });

  test('keeps a refused reply, and shows a saved one even if the reload fails', async () => {
    await open();
    await tap('Post 1');
    const box = document.getElementById('txtRespondRequest') as HTMLInputElement;
    box.value = '  ';
    await tap('Reply');
    box.value = ' 1 + 1 $KVPlus$ 1 ';
    server.answer('ManagePostAQuestionMessage', ['0']);
    await tap('Reply');
    expect([toasts, box.value]).toEqual([[msgs.msgEntrRspnse, msgs.msgFailSaveRspnse], ' 1 + 1 $KVPlus$ 1 ']);
    server.answer('ManagePostAQuestionMessage', ['1']);
    server.answer(REPLIES, httpError);
    await tap('Reply');
    expect([title(), box.value, texts('.reply p')]).toEqual(['Sales', '', ['1 + 1 + 1']]);
    expect(server.requests('ManagePostAQuestionMessage')[1]).toMatchObject({
      QId: 1,
      Action: 4,
      QuestionText: '1 + 1 + 1',
    });
    expect(server.requests(REPLIES).map(({ QandRUserID }) => QandRUserID)).toEqual([9, undefined]);
    await tap('back');
    expect(texts('#div_1 .post-counters > *')[1]).toBe('1 Replies');
  });

  test.each([
    ['Report', 'UpdateQorAdFlagFromList', msgs.msgFailFlag],
    ['Delete', 'DeleteQorAdIDFromList', msgs.msgFailDelQstn],
  ])('stays open when "%s" is refused', async (entry, method, toast) => {
    server.answer(method, ['1', '3']);
    await open();
    await tap('Post 1', entry);
    expect([title(), toasts]).toEqual(['Sales', [toast]]);
  });

  test.each([
    ['2027-03-04', false],
    ['2027-03-05', true],
  ])('an own event that starts on %s can be edited: %s', async (DT1, isEditable) => {
    server.answer('GetMyQuestionsOrAds', ['1', dataSet(ownPost({ QC: 'events', DT1 }))]);
    await open();
    await tap('Your Posts', 'Post 8');
    expect(texts('button').includes('Edit Post')).toBe(isEditable);
  });

  test('from a notice waits for the categories, and hiding it leads to a fresh list', async () => {
    const answer = server.hold('GetQACategoryMaster');
    server.answer('GetFullPostDetailsOnNtfcn', ['1', dataSet(post(4, { PRICE: '450' }))]);
    await OnPostClickInNtfScreen('4');
    await settled();
    for (const _ of server.requests('GetQACategoryMaster')) await answer(['1', dataSet(...MASTER)]);
    await settled();
    expect(texts('[data-fact="price"]')).toEqual(['₹ 450']);
    await tap('Delete');
    expect([texts('.post-title'), texts('#divQRMoreLink')]).toEqual([['Post 2', 'Post 1'], []]);
  });

  test.each([httpError, ['0']])('from a notice can be tried again after a failure', async (failure) => {
    server.answer('GetFullPostDetailsOnNtfcn', failure);
    await OnPostClickInNtfScreen(4);
    await settled();
    expect(texts('.empty')).toEqual([msgs.msgFailGetDetailedInfo]);
    server.answer('GetFullPostDetailsOnNtfcn', ['1', dataSet(post(4))]);
    await tap('Try again');
    expect([title(), texts('#divQRDetailPostInfo h2')]).toEqual(['Sales', ['Post 4']]);
  });

  test('from a push message opens once, at the next visit', async () => {
    server.answer('GetFullPostDetailsOnNtfcn', ['1', dataSet(post(4))]);
    shell.m_strNtfPostId = '4';
    await open();
    expect(title()).toBe('Sales');
    await open({ on: 'list' });
    expect(title()).toBe('All Classifieds');
  });
});

const jobs = { on: 'list', category: Category.listAJob } as const;

test.each<[ClassifiedsEntry | undefined, string[], string[]]>([
  [undefined, ['Your Posts', 'Post 8', 'Edit Post'], ['Sales', 'Your Posts', 'All Classifieds', 'Kovira']],
  [undefined, ['Create Post', 'askAQuestion'], ['Choose a Category', 'All Classifieds', 'Kovira']],
  [jobs, [], ['Job Portal']],
  [jobs, ['Your Posts'], ['All Classifieds', 'Job Portal']],
  [jobs, ['Create Post', 'askAQuestion'], ['Job Portal']],
  [jobs, ['Post 1'], ['jobs', 'Kovira']],
])('opened on %j, after %j, back leads through %j', async (entry, taps, titles) => {
  await open(entry);
  await tap(...taps);
  for (const expected of titles) {
    await tap('back');
    await expect.poll(() => title()).toBe(expected);
  }
});

test('a portal’s form whose category is unknown gives way to the chooser', async () => {
  await open({ on: 'form', category: Category.listAJob });
  expect(title()).toBe('Choose a Category');
});
