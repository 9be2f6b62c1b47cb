import { beforeEach, describe, expect, test } from 'vitest';
import { core, Env, phone, runOn } from '../../src/core/state.ts';
import { checkNotPast, keepEndAfterStart, startAtServerTime } from '../../src/device/dates/fields.ts';
import { Schedule } from '../../src/device/dates/schedule.ts';
import { fnGetDateFormated, GetDateinStandardFormat } from '../../src/device/dates/texts.ts';
import { fakeServer, httpError } from './fakeServer.ts';
import { testPhone } from './phone.ts';

const server = fakeServer();
const { signal } = new AbortController();
const field = (type: string, value = '') => Object.assign(document.createElement('input'), { type, value });

beforeEach(() => {
  runOn(testPhone());
  Object.assign(core, { m_nEnv: Env.AndroidApp, m_strServerDtTime: '' });
});

describe('a schedule', () => {
  async function scheduleAt(time?: string) {
    server.answer('GetServerDateTime', time ? [`20/12/2025 ${time}:30`] : httpError);
    const date = field('date');
    const slot = document.createElement('select');
    const schedule = new Schedule(date, slot);
    await schedule.start(signal);
    return { schedule, date, slot };
  }

  test.each([
    ['07:00', '9:10 AM', undefined],
    ['10:10', '10:40 AM', undefined],
    ['11:45', '12:10 PM', undefined],
    ['12:45', '1:10 PM', undefined],
    ['20:39', '8:40 PM', undefined],
    ['20:40', '9:10 AM', 'past'],
  ])('at %s starts at %s', async (time, slot, problem) => {
    const { schedule } = await scheduleAt(time);
    expect([schedule.dateTime, schedule.problem()]).toEqual([`20/12/2025 ${slot}`, problem]);
  });

  test.each([
    ['2025-12-20', '2:40 PM', 'past'],
    ['2025-12-20', '12:40 PM', 'past'],
    ['2025-12-20', '3:10 PM', undefined],
    ['2026-01-02', '9:10 AM', undefined],
    ['2025-12-19', '8:40 PM', 'past'],
    ['', '3:10 PM', 'missing'],
  ])('at 14:40, %j %s has the problem %s', async (day, time, problem) => {
    const { schedule, date, slot } = await scheduleAt('14:40');
    date.value = day;
    slot.value = time;
    expect(schedule.problem()).toBe(problem);
  });

  test('stays empty when the time does not arrive, and checks against the last known time', async () => {
    core.m_strServerDtTime = '20/12/2025 14:40:00';
    const { schedule, date, slot } = await scheduleAt();
    expect([date.value, date.min, slot.options.length]).toEqual(['', '', 24]);
    date.value = '2025-12-20';
    expect(schedule.problem()).toBe('past');
  });
});

test("a new form starts at the server's time, and keeps what was entered meanwhile", async () => {
  server.answer('GetServerDateTime', ['05/09/2018 14:35:07']);
  const fields = [field('date'), field('date', '2018-09-07'), field('time')];
  await startAtServerTime(fields, signal);
  expect(fields.map(({ value, min }) => [value, min])).toEqual([
    ['2018-09-05', '2018-09-05'],
    ['2018-09-07', '2018-09-05'],
    ['14:35', ''],
  ]);
});

test.each([
  ['2018-09-05', '09:00', '10:00'],
  ['2018-09-05', '10:00', '10:00'],
  ['2018-09-05', '', ''],
  ['2018-09-06', '09:00', '09:00'],
])('an event from 5 September 10:00 to %s %j ends at %j', (day, entered, kept) => {
  const [toDate, toTime] = [field('date', day), field('time', entered)];
  keepEndAfterStart({
    fromDate: field('date', '2018-09-05'),
    fromTime: field('time', '10:00:00'),
    toDate,
    toTime,
  });
  toDate.dispatchEvent(new Event('change'));
  expect(toTime.value).toBe(kept);
  expect(phone.toast).toHaveBeenCalledTimes(entered === kept ? 0 : 1);
});

test.each([
  ['15/08/2016 14:30:00', '15 Aug 2016 02:30 PM'],
  ['05/03/2016 12:05:00', '05 Mar 2016 12:05 PM'],
  ['05/03/2016 00:05:00', '05 Mar 2016 00:05 AM'],
  ['05/03/2016 soon', '05 Mar 2016'],
  ['31/02/2016 09:10:00', '09:10 AM'],
  ['', ''],
])('the send time %j reads %j', (sent, shown) => {
  expect(GetDateinStandardFormat(sent, 'date and time')).toBe(shown);
});

test.each([
  ['2018-09-05', '2018-09-04', false],
  ['2018-09-05', '2018-09-05', true],
  ['2018-09-05', '', true],
  ['', '2018-09-04', true],
])('with the server at %j, a typed %j passes: %s', (today, typed, passes) => {
  core.m_strServerDtTime = today && `${today.split('-').reverse().join('/')} 10:00:00`;
  const date = field('date', typed);
  expect(checkNotPast(date)).toBe(passes);
  if (!passes) expect(phone.toast).toHaveBeenCalledWith('Please select a date on or after 05/09/2018');
  date.defaultValue = typed;
  expect(checkNotPast(date)).toBe(true);
});

test("an event's date is shown day first, or not at all", () => {
  expect(['2018-09-05T00:00:00', 'soon', ''].map(fnGetDateFormated)).toEqual(['05-09-2018', '', '']);
});
