/** Browser tests: each has a server of its own, and opens the app as one of the sample accounts. */
import { test as base, expect, type Page } from '@playwright/test';
import { SAMPLE_ACCOUNTS } from '../../samples/accounts.ts';
import { createLogin } from '../../server/logins.ts';
import { GetUserDetails_21 } from '../../src/api/account.ts';
import { requestBody, requestText } from '../../src/api/envelope.ts';

import { startTestServer, type TestServer } from '../server.ts';
import { type AppScreen, idOf } from './actions.ts';
import { recordBackPresses } from './screenCoverage.ts';

export { expect } from '@playwright/test';
export * from './actions.ts';
export { checkAccessibility } from './checkAccessibility.ts';
export { choosePicture } from './choosePicture.ts';

/** A sample account, or any other registered user. */
export type Account = keyof typeof SAMPLE_ACCOUNTS | { mobile: string };
export type System = 'desktop' | 'android' | 'ios';

interface Fixtures {
  server: TestServer;
  /** Opens the app, signed in as the account if one is named. On a phone, `page` holds the phone's controls. */
  openApp(system: System, account?: Account): Promise<AppScreen>;
  /** Opens the app on another phone, with a storage of its own, for a second user of the same server. */
  openSecondApp(system: System, account?: Account): Promise<AppScreen>;
  /** The texts of all toasts so far, on any system; desktop mode shows them as alert boxes. */
  alerts: string[];
  /** Page errors, "Exception in" toasts, rejected requests. Any that is left fails the test; one that expects some takes them out. */
  errors: string[];
}

export const test = base.extend<Fixtures>({
  server: async ({ errors }, use) => {
    const server = await startTestServer({ appFolder: process.env.APP_FOLDER ?? 'dist/app' });
    await use(server);
    await server.close();
    for (const { method, invalidField } of server.log) {
      if (invalidField) errors.push(`The server rejected ${invalidField} of ${method}`);
    }
  },
  errors: [
    // biome-ignore lint/correctness/noEmptyPattern: Playwright reads the fixtures that it names
    async ({}, use) => {
      const errors: string[] = [];
      await use(errors);
      expect(errors, 'unexpected errors in the app').toEqual([]);
    },
    { auto: true },
  ],
  alerts: [
    async ({ page, errors }, use) => {
      const alerts: string[] = [];
      await watch(page, alerts, errors);
      await use(alerts);
    },
    { auto: true },
  ],
  openApp: ({ page, server }, use) => use((system, account) => open(page, server, system, account)),
  openSecondApp: async ({ browser, server, alerts, errors }, use) => {
    const context = await browser.newContext();
    await use(async (system, account) => {
      const page = await context.newPage();
      await watch(page, alerts, errors);
      return open(page, server, system, account);
    });
    await context.close();
  },
});

async function open(page: Page, server: TestServer, system: System, account?: Account): Promise<AppScreen> {
  if (account) await storeLogin(page, server, account);
  if (system === 'desktop') {
    await page.goto(server.url);
    return page;
  }
  await page.setViewportSize({ width: 1280, height: 1000 });
  await page.goto(`${server.url}/simulator/?phone=${system}`);
  return page.frameLocator('iframe');
}

async function watch(page: Page, alerts: string[], errors: string[]): Promise<void> {
  const recordToast = (text: string) => {
    alerts.push(text);
    if (text.startsWith('Exception in')) errors.push(text);
  };
  page.on('pageerror', (error) => errors.push(error.stack ?? error.message));
  page.on('dialog', (dialog) => {
    recordToast(dialog.message());
    // The page may close first.
    dialog.accept().catch(() => {});
  });
  await recordBackPresses(page);
  await page.exposeFunction('recordToast', recordToast);
  await page.addInitScript(() => {
    const seen = new WeakSet<Element>();
    new MutationObserver(() => {
      for (const toast of document.querySelectorAll('#toasts > p, .toasts > p')) {
        if (!seen.has(toast)) Reflect.get(window, 'recordToast')(toast.textContent);
        seen.add(toast);
      }
    }).observe(document, { childList: true, subtree: true });
  });
}

/** Writes to the browser's storage what a sign-in would. */
export async function storeLogin(page: Page, server: TestServer, account: Account): Promise<void> {
  const { mobile } = typeof account === 'string' ? SAMPLE_ACCOUNTS[account] : account;
  const userId = idOf(server, mobile);
  const login = createLogin(server.db, userId, server.clock.now());
  const request = { LoginTrkId: login, UserId: userId, IsNewApk: 1, LogMobileNo: mobile };
  const response = await fetch(`${server.url}/Kovira/Index.aspx/${GetUserDetails_21.name}`, {
    method: 'POST',
    body: requestBody(requestText(GetUserDetails_21, request)),
  });
  const { d } = (await response.json()) as { d: string[] };
  const [record] = JSON.parse(d[3] ?? '').Table;
  const place = {
    Lat: 17.45221332,
    Lng: 78.50247697,
    IsMap: 0,
    State: 'Telangana',
    City: 'Secunderabad',
    Area: 'Malkajgiri',
  };
  const keys = {
    WxLoginTrkId: String(login),
    WXUID: String(userId),
    REGMOB: mobile,
    UName: record.N,
    nIsProfession: String(record.UT),
    TotalUserInfo: JSON.stringify([record]),
    MapLctnInfo: JSON.stringify(place),
  };
  await page.addInitScript((stored) => {
    if (location.protocol === 'about:' || localStorage.getItem('WxLoginTrkId') !== null) return;
    for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value);
  }, keys);
}
