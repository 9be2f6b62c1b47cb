/** Browser tests: each has a server of its own, and opens the app as one of the sample accounts. */
import { test as base, type FrameLocator, type Page } from '@playwright/test';
import { createLogin } from '../../server/logins.ts';
import { SAMPLE_ACCOUNTS } from '../../server/samples.ts';
import { type Server, startServer } from '../../server/server.ts';
import { GetUserDetails_21 } from '../../src/api/account.ts';
import { requestBody, requestText } from '../../src/api/envelope.ts';

export { expect } from '@playwright/test';

export type Account = keyof typeof SAMPLE_ACCOUNTS;
export type System = 'desktop' | 'android' | 'ios';

/** What the app shows: the page itself, or the frame on the simulated phone. */
export type AppScreen = Pick<
  Page & FrameLocator,
  'locator' | 'getByRole' | 'getByText' | 'getByLabel' | 'getByPlaceholder' | 'getByTestId'
>;

interface Fixtures {
  server: Server;
  /** Opens the app, signed in as the account if one is named. On a phone, `page` holds the phone's controls. */
  openApp(system: System, account?: Account): Promise<AppScreen>;
  /** The texts of the alert boxes that desktop mode shows in place of toasts. */
  alerts: string[];
}

export const test = base.extend<Fixtures>({
  // biome-ignore lint/correctness/noEmptyPattern: Playwright reads the fixtures that it names
  server: async ({}, use) => {
    const server = await startServer({ appFolder: process.env.APP_FOLDER ?? 'dist/app', keepLog: true });
    await use(server);
    await server.close();
  },
  alerts: async ({ page }, use) => {
    const alerts: string[] = [];
    page.on('dialog', (dialog) => {
      alerts.push(dialog.message());
      return dialog.accept();
    });
    await use(alerts);
  },
  openApp: async ({ page, server, alerts: _ }, use) => {
    await use(async (system, account) => {
      if (account) await signIn(page, server, account);
      if (system === 'desktop') {
        await page.goto(server.url);
        return page as AppScreen;
      }
      await page.setViewportSize({ width: 1280, height: 1000 });
      await page.goto(`${server.url}/simulator/?phone=${system}`);
      return page.frameLocator('iframe') as AppScreen;
    });
  },
});

/** Leaves in the browser what a sign-in leaves there. */
async function signIn(page: Page, server: Server, account: Account): Promise<void> {
  const { mobile } = SAMPLE_ACCOUNTS[account];
  const user = server.db.prepare('SELECT id FROM users WHERE mobile = ?').get(mobile) as { id: number };
  const login = createLogin(server.db, user.id, server.clock.now());
  const request = { LoginTrkId: login, UserId: user.id, IsNewApk: 1, LogMobileNo: mobile };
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
    WXUID: String(user.id),
    REGMOB: mobile,
    UName: record.N,
    nIsProfession: String(record.UT),
    TotalUserInfo: JSON.stringify([record]),
    MapLctnInfo: JSON.stringify(place),
  };
  await page.addInitScript((stored) => {
    if (localStorage.getItem('WxLoginTrkId') !== null) return;
    for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value);
  }, keys);
}
