import { beforeEach, describe, expect, test, vi } from 'vitest';
import { Category, type ClassifiedPostRow, GetMyQuestionsOrAds } from '../../src/api/classifieds.ts';
import { type Frame, openFrame } from '../../src/classifieds/frame.ts';
import { LoadHtmlDivbasedOnCategory, QorAOpenNewRequest } from '../../src/classifieds/post/form.ts';
import { classifieds } from '../../src/classifieds/state.ts';
import { Markup, show } from '../../src/core/markup.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { stored } from '../../src/core/store.ts';
import { storeFacts } from '../../src/core/user.ts';
import frameMarkup from '../../src/screens/MQandR.htm?raw';
import { DefineDocumentClick } from '../../src/shell/taps.ts';
import { View } from '../../src/shell/view.ts';
import { dataSet, fakeServer, httpError, replyOf } from './fakeServer.ts';
import { field, showHostPage, typeInto } from './hostPage.ts';
import { testPhone } from './phone.ts';

const SAVE = 'ManagePostAQuestionMessage';
const server = fakeServer(['1', '', '77']);
const ways = { list: vi.fn(), yours: vi.fn(), chooser: vi.fn(), form: vi.fn(), edit: vi.fn(), back: vi.fn() };
let frame: Frame;

DefineDocumentClick();

const storePlace = (key: 'MapLctnInfo' | 'QAEMapLctnInfo', place: object = {}) =>
  stored.write(
    key,
    JSON.stringify({
      Lat: 17.4,
      Lng: 78.5,
      State: 'Telangana',
      City: ' Hyderabad',
      Area: 'Begumpet',
      ...place,
    }),
  );

beforeEach(() => {
  showHostPage();
  localStorage.clear();
  runOn(testPhone());
  Object.assign(core, { m_nEnv: Env.AndroidApp, m_nLoginTrkId: 5 });
  stored.write('REGMOB', '9000000001');
  storePlace('MapLctnInfo');
  classifieds.m_strArrCategories = Object.entries(Category).map(([CN, ID]) => ({ ID, CI: ID, CN, CIMG: '' }));
  server.answer('GetServerDateTime', ['05/03/2027 18:30:59']);
  for (const list of ['GetQARealEstateSalesDDL', 'GetQAPropertyRentalsDDL']) {
    server.answer(list, ['1', dataSet({ ID: 3, NAME: 'each' }, null, { ID: 4, NAME: 'in total' })]);
  }
  const root = document.getElementById('BodyContent') as HTMLElement;
  show(root, new Markup(frameMarkup));
  frame = openFrame(new View('MQandR.htm', root), ways);
});

const settled = () => new Promise((later) => setTimeout(later));
const idle = async () => {
  await settled();
  await vi.waitUntil(() => !document.querySelector('.show-preloader') && !field('btnSaveQorAd').disabled, {
    interval: 1,
    timeout: 15_000,
  });
};

function type(values: Record<string, string>): void {
  for (const [id, value] of Object.entries(values)) typeInto(id, value);
}

async function openNew(name: keyof typeof Category): Promise<void> {
  QorAOpenNewRequest(frame, Category[name]);
  await idle();
}

/** Taps "Post" and returns the messages that stand in the form then. */
async function post(): Promise<string[]> {
  field('btnSaveQorAd').click();
  await idle();
  return [...document.querySelectorAll('.error')].flatMap((line) => line.textContent || []);
}

const sent = () => server.requests(SAVE).at(-1);

const TITLE = { txtQorATitle: ' Ten letter ' };
const TEXT = { txtPostQorAd: 'Exactly twenty\nsigns' };
const SHORT_TEXT = { txtPostQorAd: ' Only nineteen signs ' };
const JOB = {
  txtQorACmpyName: 'Acme ',
  txtQorAJobTtl: 'Clerk',
  txtQorAQuaflctn: 'B.Com',
  txtQorAExprnce: '2 years',
  txtQorAContact: 'jobs@acme.co.in',
};

describe('checks', () => {
  type Step = [message: string, thenType: Record<string, string>];
  const INVALID = 'Please enter a valid contact number';
  const TOO_SHORT: Step = ['Please enter a minimum of 20 characters', TEXT];
  const property: Step[] = [
    [
      'Please enter the title of your ad',
      { ...TITLE, ...SHORT_TEXT, txtQorAContactNo: '', txtQorAContactNo1: '1' },
    ],
    ['Please enter your contact number', { txtQorAContactNo: '040-234567' }],
    [INVALID, { txtQorAContactNo: '040-2345678' }],
    [INVALID, { txtQorAContactNo1: '' }],
    TOO_SHORT,
  ];

  test.each<[keyof typeof Category, Step[]]>([
    [
      'promoteYourBusiness',
      [
        ['Please enter the title of the promotion', { txtQorATitle: ' Nine only ' }],
        ['Please enter a minimum of 10 characters', TITLE],
        ['Please write your question (minimum 20 characters)', SHORT_TEXT],
        TOO_SHORT,
      ],
    ],
    [
      'sellOnline',
      [
        ['Please enter the title of your ad', { ...TITLE, txtQorAContactNo: '900000000' }],
        ['Please type your message (minimum 20 characters)', TEXT],
        [INVALID, { txtQorAContactNo: '' }],
      ],
    ],
    ['realEstateSales', property],
    ['propertyRentals', property],
    [
      'askAQuestion',
      [
        ['Please write the title of your post', TITLE],
        ['Please type your message (minimum 20 characters)', TEXT],
      ],
    ],
    [
      'events',
      [
        ['Please enter a title for the event', { ...TITLE, ...SHORT_TEXT, dtQADate1: '', dtQADate2: '' }],
        ['Please select the dates of the event', { dtQADate2: '2027-03-06' }],
        ['Please select "From Date"', { dtQADate1: '2027-03-07', dtQADate2: '' }],
        ['Please select "To Date"', { dtQADate2: '2027-03-06' }],
        ['"To Date" cannot be before "From Date"', { dtQADate1: '2027-03-04' }],
        ['Please select a date on or after 05/03/2027', { dtQADate1: '2027-03-05', txtQorAdAddress: ' ' }],
        ['Please enter the address/landmark', { txtQorAdAddress: 'Town hall' }],
        TOO_SHORT,
      ],
    ],
    [
      'listAJob',
      [
        ['Please enter the title of your post', TITLE],
        ['Please enter the name of the company', { txtQorACmpyName: 'Acme' }],
        ['Please enter the title of the job', { txtQorAJobTtl: 'Clerk' }],
        ['Please state the required qualifications', { txtQorAQuaflctn: 'B.Com' }],
        ['Please enter the required experience', { txtQorAExprnce: 'None' }],
        ['Please enter your email address or contact number', { txtQorAContact: '90000000011' }],
        ['Please enter a valid email address or Contact number', { txtQorAContact: 'a@acme.in please' }],
        ['Please enter a valid email address or Contact number', { txtQorAContact: '9000000001' }],
      ],
    ],
    [
      'otherPosts',
      [
        ['Please enter the title of your post', { ...TITLE, txtPostQorAd: '  ' }],
        ['Please enter a minimum of 20 characters', { txtPostQorAd: '' }],
      ],
    ],
  ])('%s shows one problem at a time, and is sent after the last', async (category, steps) => {
    await openNew(category);
    for (const [message, values] of steps) {
      expect(await post()).toEqual([message]);
      type(values);
    }
    expect(server.requests(SAVE)).toEqual([]);
    expect(await post()).toEqual([]);
    expect(server.requests(SAVE)).toHaveLength(1);
  });

  test('a place without names is refused, before an optional text', async () => {
    storePlace('MapLctnInfo', { City: '', Area: '' });
    await openNew('otherPosts');
    type({ ...TITLE, ...SHORT_TEXT });
    expect(await post()).toEqual(['Please select the location']);
  });
});

test.each([
  ['txtQorAContactNo', '+91-98765-43210', '98765-43210'],
  ['txtQorAPrice', 'Rs 12,500/-', '12500/'],
  ['txtPostQorAd', 'x'.repeat(2001), 'x'.repeat(2000)],
])('%s keeps only what it accepts', async (id, typed, kept) => {
  await openNew('sellOnline');
  type({ [id]: typed });
  expect(field(id).value).toBe(kept);
});

test.each<[keyof typeof Category, Record<string, string>, object]>([
  [
    'sellOnline',
    { txtQorAPrice: '450' },
    { Price: '450', ContactNo: '9000000001', ContactNo2: '', ContactNo3: '' },
  ],
  [
    'realEstateSales',
    { txtQorAPrice: '1.2 crore $KVPlus$ tax + fees' },
    { Price: '1.2 crore + tax + fees', RESorProRntddlTxt: 'in total' },
  ],
  ['propertyRentals', {}, { RESorProRntddlTxt: 'each', QADate1: '2027-03-05' }],
  [
    'events',
    { txtQorAdAddress: ' Town hall' },
    {
      AllDayFlag: 1,
      QADate2: '2027-03-05',
      QATime1: '18:30',
      QATime2: '18:30',
      Address: 'Town hall',
      AddressText: 'Town hall',
    },
  ],
  [
    'listAJob',
    { ...JOB, txtQorASalTo: '30000', txtQorAContact: '+91 98765 43210' },
    { CompanyName: 'Acme', SalFrom: '', SalTo: '30000', Address: '', ContactNOorEmail: '9876543210' },
  ],
])('a new post in %s is sent with its defaults, at the user’s place', async (category, values, record) => {
  storePlace('QAEMapLctnInfo', { Lat: 1, Area: 'Left over from an earlier run' });
  await openNew(category);
  type({ ...TITLE, ...TEXT, ...values });
  await post();
  expect(sent()).toMatchObject({
    ...{ QId: 0, Action: 0, ShareVal: 3, QorACategory: category, nWithImage: 0, InsertFlag: 0 },
    ...{ QorATitle: 'Ten letter', QuestionText: 'Exactly twenty<br>signs' },
    ...{ Latitude: 17.4, Longitude: 78.5, State: 'Telangana', City: 'Hyderabad', Area: 'Begumpet' },
    ...record,
  });
});

test('the units of a rent that didn’t load can be loaded again', async () => {
  server.answer('GetQAPropertyRentalsDDL', httpError);
  await openNew('propertyRentals');
  server.answer('GetQAPropertyRentalsDDL', ['1', dataSet({ ID: 3, NAME: 'each' })]);
  document.querySelector<HTMLElement>('#ddlPRField button')?.click();
  await idle();
  expect(field('ddlPR').value).toBe('each');
});

test('an all-day event is sent without times', async () => {
  await openNew('events');
  type({ ...TITLE, txtQorAdAddress: 'Town hall' });
  field('divOnOff').click();
  await post();
  expect(sent()).toMatchObject({ AllDayFlag: 2, QATime1: '', QATime2: '' });
});

test.each([
  ['', '9849012345'],
  ['9000000009', '9000000009'],
])('a professional’s first business number never replaces what was typed (%j)', async (typed, shown) => {
  storeFacts({ UT: 1 });
  const answer = server.hold('GetUserDetails_21');
  await openNew('sellOnline');
  type({ txtQorAContactNo: typed });
  const Table3 = [{ ULI: 5, ULCON: '9849012345, 04023456789' }];
  await answer(['1', '', '', JSON.stringify({ Table: [{ UT: 1 }], Table3 }), '', '']);
  expect(field('txtQorAContactNo').value).toBe(shown);
});

describe('an edit', () => {
  const row = {
    ...{ ID: 41, QT: '<b>"Hostile" title', QA: 'First line of the text<br>$QATitleCol$ %u0041', SV: 2 },
    ...{ LAT: '17.1', LON: '78.1', AREA: 'Uppal', C: 'Hyderabad', STATE: 'Telangana', ADDR: 'Town hall' },
    ...{ PRICE: '900', DDLTXT: 'per  week', CNTNO: '9000000007', CNTNO2: null, CNTNO3: '9000000008' },
    ...{ DT1: '2020-01-02', DT2: '2020-01-03', TM1: '18:30:00', TM2: '21:00', AD: 1 },
    ...{ CPN: 'Acme', JT: 'Clerk', QAFCN: 'B.Com', EX: 'None', SALF: '1', SALT: '2', CNT: '9000000007' },
    I: '[{"ID":9,"IP":"http://host/no-extension"}]',
  };
  function edit(QC: keyof typeof Category): void {
    const [post] = replyOf(GetMyQuestionsOrAds, '1', dataSet({ ...row, QC })).posts;
    LoadHtmlDivbasedOnCategory(frame, post as ClassifiedPostRow);
  }

  test.each<[keyof typeof Category, object]>([
    [
      'propertyRentals',
      {
        Price: '900',
        RESorProRntddlTxt: 'per  week',
        QADate1: '2020-01-02',
        ContactNo: row.CNTNO,
        ContactNo2: '',
        ContactNo3: row.CNTNO3,
        nWithImage: 1,
      },
    ],
    [
      'events',
      {
        AllDayFlag: 1,
        QADate1: row.DT1,
        QADate2: row.DT2,
        QATime1: '18:30',
        QATime2: '21:00',
        Address: 'Town hall',
      },
    ],
    [
      'listAJob',
      {
        CompanyName: 'Acme',
        JobTitle: 'Clerk',
        Qualification: 'B.Com',
        Experience: 'None',
        SalFrom: '1',
        SalTo: '2',
        ContactNOorEmail: row.CNT,
      },
    ],
  ])('in %s that changes nothing sends the post as it was', async (category, record) => {
    edit(category);
    await idle();
    expect(frame.panes.mayLeave()).toBe(true);
    await post();
    expect(sent()).toMatchObject({
      ...{ QId: 41, Action: 2, QorATitle: row.QT, QuestionText: row.QA, ShareVal: 2 },
      ...{ Latitude: 17.1, Longitude: 78.1, Area: 'Uppal', City: 'Hyderabad', State: 'Telangana' },
      ...record,
    });
  });

  test.each([
    ['arrives late', ['1', dataSet({ ID: 4, NAME: 'in total' }, { ID: 5, NAME: 'per  week' })]],
    ['fails', httpError],
  ])('keeps the input and the saved unit when the unit list %s', async (_name, reply) => {
    const answer = server.hold('GetQARealEstateSalesDDL');
    edit('realEstateSales');
    type({ txtQorAPrice: '2 crore' });
    await answer(reply);
    await post();
    expect(sent()).toMatchObject({ Price: '2 crore', RESorProRntddlTxt: 'per  week' });
  });
});
