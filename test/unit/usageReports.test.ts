import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { watchLogin } from '../../src/core/session.ts';
import { core } from '../../src/core/state.ts';
import { type AnalyticsService, reportTo } from '../../src/platform/usageReports.ts';

const user = { id: '5', name: 'Ananya', mobile: '9000000001' };
const nobody = { id: '', name: '', mobile: '' };

/** A service that lists the calls it takes. */
function listing() {
  const calls: unknown[][] = [];
  const list =
    (method: string) =>
    (...values: unknown[]) =>
      calls.push([method, ...values]);
  const service = new Proxy({} as AnalyticsService, { get: (_, method) => list(String(method)) });
  return { calls, analytics: reportTo(service) };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('the reports of a start end with the login', () => {
  const { calls, analytics } = listing();
  core.m_nLoginTrkId = 7;
  analytics.start(user, watchLogin());
  vi.advanceTimersByTime(250);
  const sent = calls.splice(0);
  expect(sent.at(-1)).toEqual(['logEvent', 'app_kv_mobileno', { mobileno: user.mobile }]);
  core.m_nLoginTrkId = 8;
  vi.runAllTimers();
  expect(calls).toEqual([]);
});

test('a sign-out takes the user out of later reports, once', () => {
  const { calls, analytics } = listing();
  analytics.start(user, () => false);
  analytics.screen('Home', user);
  vi.runAllTimers();
  calls.length = 0;
  analytics.screen('Intro', nobody);
  expect(calls.slice(0, 5)).toEqual([
    ['setUser', null],
    ['setProperty', 'MobileNo', null],
    ['setProperty', 'Name', null],
    ['setProperty', 'UserID', null],
    ['stopTrace', 'Home'],
  ]);
  expect(JSON.stringify(calls)).not.toMatch(/Ananya|9000000001/);
  calls.length = 0;
  analytics.screen('Registration', nobody);
  expect(calls[0]).toEqual(['stopTrace', 'Intro']);
});
