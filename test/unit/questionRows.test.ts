import { expect, test } from 'vitest';
import {
  GetRFSResponseDetailed,
  GetRFSResponseNew,
  type QuestionResponseRow,
  type ReceivedQuestionRow,
} from '../../src/api/questions.ts';
import { type Markup, show } from '../../src/core/markup.ts';
import { PrepareSelfDecHTML } from '../../src/discovery/aboutText.ts';
import { responseCard } from '../../src/notifications/questions/responses.ts';
import { publicRow, receivedRow, sentRow } from '../../src/notifications/questions/rows.ts';
import { dataSet, replyOf } from './fakeServer.ts';

function drawn(markup: Markup) {
  const list = document.createElement('ul');
  show(list, markup);
  const taps = [...list.querySelectorAll<HTMLElement>('[data-tap]')].map(({ dataset }) => dataset.tap);
  return { list, taps, text: list.textContent.replace(/\s+/g, ' ').trim() };
}

const question = (fields: object) =>
  replyOf(GetRFSResponseNew, '1', dataSet({ I: 1, RT: 'Why?', ...fields }))
    .questions[0] as ReceivedQuestionRow;
const response = (fields: object) =>
  replyOf(GetRFSResponseDetailed, '1', dataSet(fields)).responses[0] as QuestionResponseRow;

test.each<[object, shown: string, hidden: string]>([
  [{ N: 'Asha', AR: 'Alwal', CI: 'Pune' }, 'From: Asha, Alwal, Pune', 'Contact'],
  [{ N: 'Asha', CI: 'Pune' }, 'From: Asha', 'Pune'],
  [{ AR: 'Alwal', CI: 'Pune' }, 'Why?', 'Alwal'],
  [{ F: 1, MN: '9876543210', RIR: 0, RUDT: 'today' }, 'Contact: 9876543210', 'today'],
  [{ F: 0, MN: '9876543210', RIR: 1, RUDT: 'today' }, 'You responded On: today', '9876543210'],
])('a question for you with %j', (fields, shown, hidden) => {
  const { text } = drawn(receivedRow(question(fields)));
  expect(text).toContain(shown);
  expect(text).not.toContain(hidden);
});

test('a closed question can be deleted and its response read, but not responded to or closed again', () => {
  expect(drawn(receivedRow(question({ S: 0, RIR: 0 }))).taps).toEqual(['DeleteRequestInfo']);
  expect(drawn(receivedRow(question({ S: 0, RIR: 1 }))).taps).toContain('OpenResponseScreen');
  expect(drawn(sentRow(question({ S: 0, CN: 0 }))).taps).toEqual(['UpdateRequestStatus']);
});

test.each([undefined, null, {}, '<img src=x>'])('no row breaks when every field is %j', (value) => {
  const names = 'I N K RT CO S CN AR CI RUS F MN RIR RUDT PUI PN TTL BN L CON PB TRec SD UR R'.split(' ');
  const fields = Object.fromEntries(names.map((name) => [name, value]));
  const rows = [receivedRow, sentRow, publicRow].map((draw) => draw(question(fields)));
  for (const row of [...rows, responseCard(response(fields))]) {
    const { list, text } = drawn(row);
    expect(text).not.toMatch(/undefined|null|NaN|object/);
    expect(list.querySelector('img:not(.avatar)')).toBeNull();
  }
});

test('an about text is cut after 50 characters, never inside one', () => {
  const fifty = `${'a'.repeat(49)}😀`;
  expect(drawn(PrepareSelfDecHTML('Ravi', fifty)).text).toBe(fifty);
  expect(drawn(PrepareSelfDecHTML('Ravi', `${fifty}b`)).text).toBe(`${fifty}...more`);
});
