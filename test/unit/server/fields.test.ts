// @vitest-environment node

import { expect, test, vi } from 'vitest';
import { requestText } from '../../../src/api/envelope.ts';
import {
  coordinate,
  type Field,
  id,
  LoginTrkId,
  lines,
  nullable,
  oneOf,
  optional,
  orText,
  pack,
  packed,
  readFields,
  separated,
  text,
  UserId,
} from '../../../src/api/fields.ts';
import { method } from '../../../src/api/method.ts';
import type { callServer } from '../../../src/core/server.ts';

// The last column is what `read` gives back, where `undefined` marks a refused value. `text(2)`
// accepts two emoji although their JavaScript `length` is 4, so whole characters are counted.
// `lines(3)` counts a line break as one character: one break between two letters makes 3 and
// passes, two breaks make 4 and are refused.
test.each<[name: string, field: Field, sent: unknown, read: unknown]>([
  ['an emoji is one character', text(2), '😀😀', '😀😀'],
  ['a line break is one character, and stays as sent', lines(3), 'a<br>b', 'a<br>b'],
  ['too many lines', lines(3), 'a<br><br>b', undefined],
  ['an id as text', id, '12', 12],
  ['an empty id', id, '', undefined],
  ['a negative id', id, -1, undefined],
  ['an enumeration as text', orText(oneOf(1, 2)), '2', 2],
  ['an enumeration that isn’t sent as text', oneOf(1, 2), '2', undefined],
  ['an unknown coordinate', coordinate, '', 0],
  ['a coordinate off the globe', coordinate, '181', undefined],
  ['null where it is allowed', nullable(text(1)), null, null],
  ['ids with a trailing comma', separated(',', id, 2), '12,15,', [12, 15]],
  ['too many ids', separated(',', id, 2), '1,2,3', undefined],
  [
    'packed rows that contain separators',
    packed({ N: text(20), ID: id }, 2),
    pack([
      ['a$WXMRowSep$b', 1],
      ['c$WXMColSep', 2],
    ]),
    [
      { N: 'a b', ID: 1 },
      { N: 'c ', ID: 2 },
    ],
  ],
  ['a packed row with a missing column', packed({ ID: id, N: text(20) }, 2), '1', undefined],
])('%s', (_name, field, sent, read) => {
  expect(field.read(sent)).toEqual(read);
});

/**
 * The order of the fields matters, as requests are written in it. `UserId` stands under another
 * name to show that an identity field is recognised by its kind, not by its key.
 */
const Save = method('Save', {
  Price: optional(text(9)),
  LoginTrkId,
  nProfUserID: UserId,
  Action: oneOf(0, 2),
}).returns();

test('identity fields are filled under any name, and optional fields are left out', () => {
  const identity = { LoginTrkId: 7, UserId: 12 };
  expect(requestText(Save, { ...identity, Action: 0 })).toBe('{"LoginTrkId":7,"nProfUserID":12,"Action":0}');
  // Price is passed last but written first, because the text follows the declaration.
  expect(requestText(Save, { ...identity, Action: 0, Price: '5' })).toMatch(/^\{"Price":"5",/);
  // Identity fields that weren't sent read as 0, the undeclared Other is dropped, and a missing
  // Price doesn't fail the reading.
  expect(readFields(Save.fields, { Action: 2, Other: 1 })).toEqual({
    LoginTrkId: 0,
    nProfUserID: 0,
    Action: 2,
  });
  // A failed reading gives the name of the field at fault instead of an object; the number 5 isn't
  // text.
  expect(readFields(Save.fields, { Action: 2, Price: 5 })).toBe('Price');
});

test('a wrong request fails the type check', () => {
  const call = vi.fn() as typeof callServer;
  // @ts-expect-error a misspelt field
  call(Save, { Action: 0, Prize: '5' });
  // @ts-expect-error a missing field
  call(Save, { Price: '5' });
  // @ts-expect-error a value outside the enumeration
  call(Save, { Action: 1 });
});
