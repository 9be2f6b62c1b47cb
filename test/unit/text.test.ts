import { expect, test } from 'vitest';
import {
  accepted,
  CalculateSMSLength,
  checkMobileRegExpr,
  checkSpeclChrsRegExpr,
  dialAddress,
  EncryptString,
  GetMobileLink,
  IsEmailValid,
  keepCharacters,
} from '../../src/core/text.ts';

test.each([
  ['#Dr. Rao! {A&B}', 'name', 'Dr. Rao {A&B}'],
  ['St. Mary-Road, 5', 'place', 'St MaryRoad 5'],
  ['St. Mary-Road, 5_', 'landmark', 'St. Mary-Road, 5'],
  ['Vice-Head_2, "Lab"', 'title', 'Vice-Head_2 Lab'],
  ['"Bob"\n😀é', 'nameAndQuote', '"Bob"'],
  ['+91 98765-43210,1', 'digits', '9198765432101'],
  ['98765-43210, 1', 'digitsAndComma', '9876543210,1'],
  ['040-2345, 6', 'digitsAndHyphen', '040-23456'],
] as const)('%j keeps of the set "%s" only %j', (text, set, kept) => {
  expect(keepCharacters(text, accepted[set])).toBe(kept);
});

test.each([
  ['', true, true],
  ['Hello ~ {you}', true, true],
  ['two\nlines', false, true],
  ['two\r\nlines', false, false],
  ['café', false, false],
  ['a\ttab', false, false],
])('%j is printable: on one line %s, on several %s', (text, onOneLine, onSeveral) => {
  const isFreeText = keepCharacters(text, accepted.freeText) === text;
  expect([checkSpeclChrsRegExpr(text), isFreeText]).toEqual([onOneLine, onSeveral]);
});

test.each([
  ['6000000000', true],
  ['09876543210', true],
  ['5876543210', false],
  ['+919876543210', false],
  ['98765 43210', false],
  ['987654321', false],
  ['009876543210', false],
  ['9876543210\n', false],
])('%j as a mobile number: %s', (text, valid) => {
  expect(checkMobileRegExpr(text)).toBe(valid);
});

test.each([
  ['first.last@mail.example.in', true],
  ['"first last"@example.com', true],
  ['me@[999.1.1.300]', true],
  ['me@example.c', false],
  ['first..last@example.com', false],
  ['first.@example.com', false],
  ['me@example.com ', false],
  ['me@you@example.com', false],
  ['me@example', false],
  ['', false],
])('%j as an e-mail address: %s', (text, valid) => {
  expect(IsEmailValid(text)).toBe(valid);
});

test('a search keyword has its special characters escaped once', () => {
  expect(EncryptString("R&D + C# = 100% o'k\\")).toBe('R%26D %2B C%23 %3D 100% o%27k%5C');
});

test.each([
  ['9876543210', 'tel:+919876543210'],
  ['09876543210', 'tel:+919876543210'],
  ['040-23456789', 'tel:040-23456789'],
  ['+44 20 7946', 'tel:+44%2020%207946'],
  ['*100#', 'tel:*100%23'],
])('%s is dialled by %s', (number, address) => {
  expect(dialAddress(number)).toBe(address);
});

test("a number from somebody else can't bring markup into a link", () => {
  const box = document.createElement('div');
  const hostile = '"><img src=x onerror=alert(1)>';
  box.innerHTML = GetMobileLink(hostile).text;
  expect(box.children).toHaveLength(1);
  expect(box.querySelector('a')?.textContent).toBe(hostile);
});

test.each([
  ['  hello ', 5],
  ['^~{}[]\\|', 16],
  ['hi<br>there', 11],
  ['%5B', 2],
  ['10% off', 7],
  ['', 0],
])('%j takes %i positions in an SMS', (text, length) => {
  expect(CalculateSMSLength(text)).toBe(length);
});
