// @vitest-environment node
import { beforeEach, expect, test } from 'vitest';
import { keywordText } from '../../../src/api/account.ts';
import type { RequestOf } from '../../../src/api/method.ts';
import {
  DeleteRFSIDFromList,
  GetAllRequestForService,
  GetRequestForServiceNew,
  GetRFSProfTypes,
  GetRFSResponseDetailed,
  GetRFSResponseNew,
  InsertRequestForServiceNew,
  ManageRFSResponseNew,
  PLUS_MARK,
  type ResponseType,
  UpdateRequestForService,
} from '../../../src/api/questions.ts';
import { REFUSED, testServer } from './testServer.ts';

type Question = RequestOf<typeof InsertRequestForServiceNew>;

const server = testServer();
const MOBILE = '9876543210';
/**
 * The reply to a successful save, shared by asking a question and hiding one.
 */
const SAVED = { status: '1', error: '0' };
let asker: number;
let professional: number;
let keyword: number;

beforeEach(() => {
  asker = server.addUser();
  // The asker's id makes the name unique to this test, so the asker must be added first. The
  // keyword must in turn exist before addProfessional links a user to it.
  keyword = server.insert('keywords', { professionId: 7, name: `Specialty ${asker}` });
  professional = addProfessional();
});

/** A professional with the test's keyword, this far north of where the questions are asked. */
function addProfessional(kilometres = 1, registered = 1): number {
  const userId = server.addUser({ name: 'Dr. Who', professionId: 7, registered });
  server.insert('userKeywords', { userId, keywordId: keyword });
  // The longitude equals that of the questions, so distance depends on latitude alone: 51 km gives
  // 10 + 51 / 111.195, about 10.459.
  server.insert('locations', { userId, latitude: 10 + kilometres / 111.195, longitude: 70 });
  return userId;
}

/**
 * Sends a valid question with the given changes laid over it. The keyword carries a false label
 * with a true id, so a test can see that the stored name is shown and not what the client sent.
 */
function ask(change: Partial<Question> = {}, from = asker) {
  const place = {
    Latitude: '10',
    Longitude: 70,
    State: 'S',
    City: 'C',
    Area: 'A',
    Address: '12 Secret Street',
  };
  return server.call(from, InsertRequestForServiceNew, {
    ...{ ProType: 0, Keywords: '', RequestText: 'Why?', Name: 'Asha', EmailId: 'asha@example.com' },
    ...{ IsShowMobileNo: 1, MobileNo: MOBILE, ...place },
    RFSKeyWords: keywordText([{ PID: 7, SID: keyword, label: 'Forged label' }]),
    ...change,
  });
}

const fromYou = async (user = asker) => (await server.call(user, GetRequestForServiceNew, {})).questions;
const forYou = async (user = professional) => (await server.call(user, GetRFSResponseNew, {})).questions;
const all = async (user: number, RFSProfID = keyword) =>
  (await server.call(user, GetAllRequestForService, { RFSProfID })).questions;
const responses = async (RFSID: number) =>
  (await server.call(asker, GetRFSResponseDetailed, { RFSID })).responses;

/**
 * Returns the id of the first question in the asker's list, which is the new one since each test
 * has a fresh asker. It gives 0 if asking failed.
 */
async function asked(): Promise<number> {
  await ask();
  return (await fromYou())[0]?.I ?? 0;
}

/** Always claims to be the test's professional. */
async function respond(user: number, RFSID: number, ResponseText: string, Type: ResponseType = 1) {
  // The ids come from the professional's own list, whoever sends the request. A stranger thus
  // presents genuine ids, and the server has to go by the session's user.
  const request = {
    Type,
    ResponseText,
    AutoID: (await forYou())[0]?.RI ?? 0,
    ProUserID: professional,
    RFSID,
  };
  return (await server.call(user, ManageRFSResponseNew, request)).status;
}

test('a question reaches the matching professionals within reach, but not its own asker', async () => {
  const [far, asking, unrelated] = [
    addProfessional(51),
    addProfessional(),
    server.addUser({ professionId: 7 }),
  ];
  // The text is three characters plus 497 marks, 500 in all once each mark has become a single
  // plus sign. It must arrive whole and with its tag unescaped.
  expect(await ask({ RequestText: `<b>${PLUS_MARK.repeat(497)}` }, asking)).toEqual(SAVED);
  expect(await forYou()).toMatchObject([
    {
      RT: `<b>${'+'.repeat(497)}`,
      K: `Specialty ${asker}`,
      N: 'Asha',
      S: 1,
      RIR: 0,
      RUDT: '',
      RPUI: professional,
    },
  ]);
  // Far is 51 km away, asking wrote the question, and unrelated has the profession but not the
  // keyword. Each fails a different condition.
  expect([await forYou(far), await forYou(asking), await forYou(unrelated)]).toEqual([[], [], []]);
  expect([(await fromYou(asking)).length, (await fromYou()).length]).toEqual([1, 0]);
});

test.each<Partial<Question>>([
  { RequestText: ' ' },
  { Name: '' },
  { EmailId: 'asha' },
  { MobileNo: '5876543210' },
  { RFSKeyWords: keywordText([{ PID: 0, SID: 0, label: 'Typed' }]) },
])('refuses a question with %j', async (change) => {
  // The empty list shows that the refused question wasn't stored either.
  expect([await ask(change), await fromYou()]).toEqual([REFUSED, []]);
});

test('the number goes only to the asked professionals, and only if shared; the address goes to nobody', async () => {
  // Asked first without sharing the number, then with it. The later question comes first in the
  // list, so F is 1 and then 0.
  await ask({ IsShowMobileNo: 0 });
  await ask();
  expect(await forYou()).toMatchObject([
    { F: 1, MN: MOBILE },
    { F: 0, MN: '' },
  ]);
  // The general list leaves the number out even for a professional who was asked and sees it in
  // the list of their own.
  expect(JSON.stringify(await all(professional))).not.toContain(MOBILE);
  expect(JSON.stringify([await all(professional), await forYou()])).not.toMatch(/Secret|example\.com/);
});

test('only an asked professional responds, once, and dropping the question takes the response back', async () => {
  // The stranger has the same profession but lacks the keyword, so was never asked.
  const [id, stranger] = [await asked(), server.addUser({ professionId: 7 })];
  expect([await respond(stranger, id, 'Forged'), await respond(stranger, id, '', 2)]).toEqual(['0', '0']);
  // A blank response is refused and doesn't use up the one response allowed, as the next step
  // shows.
  expect(await respond(professional, id, ' ')).toBe('0');
  expect([await respond(professional, id, 'Because'), await respond(professional, id, 'Again')]).toEqual([
    '1',
    '0',
  ]);
  expect(await responses(id)).toMatchObject([{ PUI: professional, PN: 'Dr. Who', R: 'Because' }]);
  expect(await forYou()).toMatchObject([{ RIR: 1, RRT: 'Because', CN: 1 }]);

  // Type 2 drops the question for the professional. It leaves their list, and the asker's count
  // goes back from 1 to 0 with the response.
  expect(await respond(professional, id, '', 2)).toBe('1');
  expect([await forYou(), await responses(id), (await fromYou())[0]?.CN]).toEqual([[], [], 0]);
});

test('only the asker closes and deletes a question, and a closed one takes no response', async () => {
  const ID = await asked();
  const change = async (user: number, Type: 0 | -1) =>
    (await server.call(user, UpdateRequestForService, { Type, ID })).status;
  // The professional tries first, so the asker's success also shows that those attempts had left
  // the question open.
  expect([await change(professional, 0), await change(professional, -1), await change(asker, 0)]).toEqual([
    '0',
    '0',
    '1',
  ]);
  // A closed question stays in the professional's list with S at 0. Only deleting it, below,
  // removes it there.
  expect([(await forYou())[0]?.S, await respond(professional, ID, 'Late')]).toEqual([0, '0']);

  expect(await change(asker, -1)).toBe('1');
  expect([await forYou(), await all(asker)]).toEqual([[], []]);
  expect(await server.call(asker, GetRFSResponseDetailed, { RFSID: ID })).toEqual(REFUSED);
});

test('a hidden question is gone for that user only; the filter offers specialties that have questions', async () => {
  // Searches by a piece from inside the name and in capitals, so a match has to ignore case and
  // position.
  const offered = async () =>
    (await server.call(asker, GetRFSProfTypes, { strName: `IALTY ${asker}` })).keywords;
  expect(await offered()).toEqual([]);
  const RFSID = await asked();
  expect(await offered()).toMatchObject([{ SID: keyword }]);

  expect(await server.call(professional, DeleteRFSIDFromList, { RFSID })).toEqual(SAVED);
  expect([await all(professional), (await all(asker)).length]).toEqual([[], 1]);
  // A filter of 0 covers all specialties, and the hidden question must not return through it.
  expect((await all(professional, 0)).map(({ I }) => I)).not.toContain(RFSID);
  // This test asked one question, so more than one shows that 0 really lifts the filter.
  expect((await all(asker, 0)).length).toBeGreaterThan(1);
});
