import { expect, test } from 'vitest';
import { tConvert } from '../../src/device/dates/texts.ts';
import { ValidateMultipleContactNos } from '../../src/device/numbers.ts';
import { cmn_ArrsortResults, PrepareDistanceValue } from '../../src/shell/format.ts';

test.each([
  ['9876543210', true, true],
  ['04023456789', true, true],
  ['9876543210, 04023456789', true, true],
  ['9876543210,', true, true],
  [',,9876543210', true, true],
  ['98765', true, false],
  ['0402345678', true, false],
  ['9876543210,98765', true, false],
  ['9876543210,,98765', true, false],
  [',98765', true, false],
  [' , ', true, false],
  ['', true, false],
  ['98765432101', false, false],
  ['040234567890', false, false],
  ['+919876543210', true, false],
  ['98765+4321', true, false],
  ['00919876543', true, false],
  [',98765432101', false, false],
])('the contact numbers %j pass while typing: %s, when saving: %s', (text, typing, saving) => {
  expect(ValidateMultipleContactNos(text, 'typing')).toBe(typing);
  expect(ValidateMultipleContactNos(text, 'saving')).toBe(saving);
});

test.each([
  [1432, '1.4 km'],
  [999, '1.0 km'],
  [49, '0.0 km'],
  [150, '0.1 km'],
  [250, '0.3 km'],
  [1250, '1.3 km'],
  ['1432.9', '1.4 km'],
  ['near', '0.0 km'],
  ['', '0.0 km'],
  [-5, '0.0 km'],
  [undefined, '0.0 km'],
])('%j metres read %s', (metres, shown) => {
  expect(PrepareDistanceValue(metres)).toBe(shown);
});

test.each([
  ['14:05', '2:05 PM'],
  ['09:30:15', '9:30:15 AM'],
  ['00:00', '12:00 AM'],
  ['12:30', '12:30 PM'],
  ['23:59', '11:59 PM'],
  ['9:30', '9:30'],
  ['24:00', '24:00'],
  ['14:5', '14:5'],
  ['', ''],
])('the time %j reads %j', (time, shown) => {
  expect(tConvert(time)).toBe(shown);
});

test('records sort by character codes, and numbers by value', () => {
  const records = [
    { name: 'apple', size: 9 },
    { name: 'Zoo', size: 100 },
    { name: '9', size: 20 },
    { name: '10', size: 3 },
  ];
  expect(cmn_ArrsortResults(records, 'name').map(({ name }) => name)).toEqual(['10', '9', 'Zoo', 'apple']);
  expect(cmn_ArrsortResults(records, 'size').map(({ size }) => size)).toEqual([3, 9, 20, 100]);
});
