import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { listDate } from '../../src/core/dates.ts';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2024, 0, 1, 0, 5) });
});
afterEach(() => {
  vi.useRealTimers();
});

test.each([
  ['05/03/2024 14:30:00', '05 Mar'],
  ['05/03/2016 14:30:00', '05 Mar 16'],
  ['31/12/2023 23:59:59', '31 Dec 23'],
  ['29/02/2024', '29 Feb'],
  ['31/02/2024 10:00:00', ''],
  ['10/13/2024 10:00:00', ''],
  ['15/08', ''],
  ['soon', ''],
  ['', ''],
  [undefined, ''],
])('the row dated %j shows %j on New Year 2024', (serverDateTime, shown) => {
  expect(listDate(serverDateTime)).toBe(shown);
});
