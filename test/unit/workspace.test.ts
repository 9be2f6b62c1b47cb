import { expect, test } from 'vitest';
import { mailAddress } from '../../src/core/text.ts';
import { ConvertDDMMMYYYYFormat } from '../../src/device/dates/texts.ts';
import { withoutClients } from '../../src/workspace/clients/fromContacts.ts';
import { judgeChoice } from '../../src/workspace/rewards/redemption.ts';

test.each([
  [0, 80, 'none'],
  [30, 25, 'too high'],
  [10, 19, 'fine'],
  [10, 20, 'could be higher'],
  [20, 20, 'fine'],
  [20, 49, 'fine'],
  [20, 50, 'could be higher'],
  [30, 50, 'could be higher'],
  [50, 200, 'fine'],
])('redeeming %i of %i referrals: %s', (cost, balance, verdict) => {
  expect(judgeChoice(cost, balance)).toBe(verdict);
});

test.each([
  ['05/03/2020', '05-Mar-2020'],
  ['7/11/2021 10:30:00', '7-Nov-2021 10:30:00'],
  ['05/13/2020', '05/13/2020'],
  ['', ''],
])('the voucher date %s reads "%s"', (date, shown) => {
  expect(ConvertDDMMMYYYYFormat(date as string)).toBe(shown);
});

test('a client hides only the first contact with exactly that number, and the phone book stays whole', () => {
  const contacts = Object.freeze([
    { DN: 'Mum', MN: '9100000001' },
    { DN: 'Dad', MN: '9100000001' },
    { DN: 'Gym', MN: '9100000002' },
  ]);
  const offered = withoutClients(contacts, [{ MN: '9100000001' }, { MN: '+919100000002' }]);
  expect(offered.map(({ DN }) => DN)).toEqual(['Dad', 'Gym']);
});

test('an e-mail address can’t add fields to its link', () => {
  expect(mailAddress('a+b@example.com')).toBe('mailto:a+b@example.com');
  expect(mailAddress('"?bcc=x@evil.example&body=%0A"@example.com')).not.toMatch(/[?&]|%0A/);
});
