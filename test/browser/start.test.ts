import { expect, requests, type System, tap, test } from './app.ts';

for (const system of ['desktop', 'android', 'ios'] satisfies System[]) {
  test(`the first start opens the intro and reports one visit: ${system}`, async ({ openApp, server }) => {
    const screen = await openApp(system);
    await expect(screen.getByText('Find professionals trusted by your friends')).toBeVisible();
    await expect(screen.getByRole('button', { name: 'Get Started' })).toBeVisible();
    await expect
      .poll(() => requests(server, 'ManageScreenNavigationInfo'))
      .toEqual([
        {
          LoginTrkId: 0,
          UserId: 0,
          PageName: 'MLaunch.htm',
          SubPageName: '',
          LogMobileNo: '',
          UserAgent: system === 'ios' ? '' : 'Chrome',
          DeviceType: { desktop: 3, android: 2, ios: 4 }[system],
          AppVersion: 39,
        },
      ]);
  });
}

test('the first screen is retried until its code loads', async ({ openApp, page, alerts }) => {
  let refused = 0;
  await page.route('**/assets/professions-*.js', (route) => route.abort());
  await page.route('**/assets/homeHub-*.js', (route) => {
    refused += 1;
    return refused > 3 ? route.continue() : route.abort();
  });
  const screen = await openApp('desktop', 'user');
  await expect(screen.getByRole('button', { name: 'Find Professionals' })).toBeVisible();
  expect(refused).toBeGreaterThan(3);
  expect(alerts).toEqual([]);
});

test('the app starts by itself once the server can be reached', async ({ openApp, server, alerts }) => {
  server.replies.set('Index.aspx', { status: 503, times: 2 });
  server.replies.set('ValidateAppVersionNew', { status: 503, times: 1 });
  const screen = await openApp('desktop');
  await expect(screen.getByRole('button', { name: 'Get Started' })).toBeVisible();
  expect(alerts).toEqual([]);
});

test('an unhandled rejection is reported', async ({ openApp, errors }) => {
  const screen = await openApp('android');
  await screen
    .getByRole('button', { name: 'Get Started' })
    .evaluate(() => void Promise.reject(new Error('lost')));
  await expect.poll(() => errors).toEqual(['Exception in background() : lost']);
  errors.length = 0;
});

test('Escape closes neither the version popup nor the offline dialog in a web view without `closedby`', async ({
  openApp,
  server,
  page,
  context,
}) => {
  // The browser must not see the attribute, while the app still does.
  await page.addInitScript(() => {
    const { showModal } = HTMLDialogElement.prototype;
    HTMLDialogElement.prototype.showModal = function () {
      const closedby = this.getAttribute('closedby');
      this.removeAttribute('closedby');
      this.getAttribute = (name) =>
        name === 'closedby' ? closedby : Element.prototype.getAttribute.call(this, name);
      showModal.call(this);
    };
  });
  async function staysOpen(id: string): Promise<void> {
    await expect(page.locator(id)).toBeVisible();
    for (let press = 0; press < 3; press++) await page.keyboard.press('Escape');
    await expect(page.locator(id)).toBeVisible();
  }
  server.replies.set('ValidateAppVersionNew', { answer: ['1', '0', '40', '1'] });
  const screen = await openApp('desktop');
  await staysOpen('#divVersionUpdate');
  await screen.getByRole('button', { name: 'Update Later' }).click();
  await expect(screen.getByRole('button', { name: 'Get Started' })).toBeVisible();
  await context.setOffline(true);
  await staysOpen('#divSwitchOffline');
  await context.setOffline(false);
  await expect(page.locator('dialog[open]')).toHaveCount(0);
});

test('the browser’s own back acts as the back key', async ({ openApp, page, alerts }) => {
  const screen = await openApp('desktop', 'user');
  await tap(screen, 'Find Professionals');
  await tap(screen, 'More Categories');
  await expect(screen.getByRole('heading', { name: 'Categories' })).toBeVisible();
  await page.goBack();
  await expect(screen.getByText('Search By Category')).toBeVisible();
  await page.goBack();
  await expect(screen.getByRole('button', { name: 'Notifications' })).toBeVisible();

  // Twice more leaves the page, as it leaves the app on a phone.
  await page.goBack();
  await expect.poll(() => alerts).toHaveLength(1);
  await page.evaluate(() => history.back());
  await expect(page).toHaveURL('about:blank');
});
