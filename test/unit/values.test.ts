import { expect, test } from 'vitest';
import { number, string, withLineFeeds } from '../../src/api/replies.ts';
import { html, show } from '../../src/core/markup.ts';
import { m_arrMsgs, m_arrSpclztnMsgs } from '../../src/core/messages/common.ts';
import { filled, withBreakMarks } from '../../src/core/text.ts';

test.each([[undefined], [null], [Number.NaN], [{}], [{ toString: 1 }], [[null]], [[{ text: '<img>' }]]])(
  'the field %j reads as empty',
  (value) => {
    expect([string.read(value), withLineFeeds(value), html`${value as string}`.text]).toEqual(['', '', '']);
    expect(number.read(value)).toBe(0);
  },
);

test('a boolean is a number, but no text', () => {
  expect(string.read(true)).toBe('');
  expect([number.read(true), number.read(false)]).toEqual([1, 0]);
});

test('numbers and texts stand in for each other', () => {
  expect([string.read(0), html`${0}`.text, number.read('4.5'), number.read('Infinity')]).toEqual([
    '0',
    '0',
    4.5,
    0,
  ]);
});

test('a multi-line text comes back from the server as it was typed, and as text', () => {
  const typed = ' <b>one</b> &amp; $&\n\n<img src=x onerror=alert(1)><br/>';
  const sent = withBreakMarks(typed);
  expect(sent).toBe(' <b>one</b> &amp; $&<br><br><img src=x onerror=alert(1)><br/>');
  const element = document.createElement('p');
  show(element, html`${withLineFeeds(sent)}`);
  expect([element.textContent, element.children.length]).toEqual([typed, 0]);
});

test('placeholders are filled by name, with values taken literally', () => {
  expect(filled(m_arrSpclztnMsgs.msgSpclztnsSlctdCnt, { nCount: 0 })).toBe('Added 0 specialization(s)');
  expect(filled('$A$ and $B$', { A: '$B$ $&', B: 2 })).toBe('$B$ $& and 2');
  // @ts-expect-error: a misspelt name must fail the build
  filled(m_arrMsgs.msgSelectImg, { Filesize: 3 });
});
