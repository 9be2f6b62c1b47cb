/*
 * Checks how the app deals with what the phone provides: access to the contacts, the settings,
 * restarts and pictures that fail to load. The tests answer the permission dialogs in the order in
 * which they appear and then look at the calls logged by the server or at the numbers on the hub.
 * Much of this runs in the background, so results are polled, and answers are delayed or held
 * where the order of events matters.
 */
import { answerDialog, expect, holdCalls, pressBack, requests, search, tap, test } from './app.ts';

test('the phone book goes to the server once it is allowed', async ({ openApp, server }) => {
  const screen = await openApp('android', 'user');
  await screen.getByRole('button', { name: 'Find Professionals' }).click();
  await answerDialog(screen, 'access your contacts', 'Allow');
  await answerDialog(screen, 'send you notifications', 'Allow');
  // The calls are sent in the background, so the log is polled. Their order is left open and other
  // calls may stand between them.
  await expect
    .poll(() => server.log.map(({ method }) => method))
    .toEqual(expect.arrayContaining(['SyncContactsNew', 'ManageZorDevIdNew']));
});

test('the hub shows the count that follows the phone book, also after leaving the search at once', async ({
  openApp,
  server,
}) => {
  // Without a phone book the server knows no friends.
  const isSynced = () => requests(server, 'SyncContactsNew').length > 0;
  // A function is evaluated for each request, so the answer turns from 0 to 12 as soon as the
  // phone book has arrived. A hub that asked too early, and not again, would stay at 0.
  server.replies.set('GetUserTovisCount', () => ({ answer: ['1', isSynced() ? '12' : '0'] }));
  server.replies.set('GetUsersAndFrndsCount', { status: 500 });
  const screen = await openApp('android', 'user');
  await tap(screen, 'Find Professionals');
  await answerDialog(screen, 'access your contacts', 'Allow');
  await answerDialog(screen, 'send you notifications', 'Allow');
  // Leaves the search right after the dialogs, while the phone book may still be on its way. The
  // new count has to reach the hub all the same.
  await pressBack(screen);
  await expect(screen.getByRole('button', { name: /12.*Connected to you through Friends/ })).toBeVisible();
  await expect.poll(() => requests(server, 'GetUserTovisDirctCount')).toHaveLength(1);
});

test('Android refreshes the record and the count at each start once the phone book is allowed', async ({
  openApp,
  server,
  page,
}) => {
  const screen = await openApp('android', 'user');
  await tap(screen, 'Find Professionals');
  await answerDialog(screen, 'access your contacts', 'Allow');
  // The stored flag is awaited before the restart, since localStorage is what carries over to the
  // next start.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('WXLSyncCntcts'))).toBe('1');
  // Empties the same array instead of replacing it, so that the calls found below can only come
  // from after this point.
  server.log.length = 0;
  // Only the app restarts; the simulated phone keeps its permissions.
  await screen.locator('html').evaluate(() => void setTimeout(() => location.reload()));
  await expect
    .poll(() => server.log.map(({ method }) => method))
    .toEqual(expect.arrayContaining(['GetUserDetails_21', 'GetUserTovisCount']));
});

test('the daily refresh waits for a late server date, covers nothing, and fills both strips of the hub', async ({
  openApp,
  server,
  page,
}) => {
  server.replies.set('GetGlobalValues', { delay: 1500 });
  const release = await holdCalls(page, 'GetUserDetails_21');
  // Starts listening before the app opens, because a request sent during the opening would
  // otherwise be missed. The promise is awaited further down.
  const refreshing = page.waitForRequest('**/GetUserDetails_21');
  const screen = await openApp('android', 'user');
  await refreshing;
  // The refresh is certainly under way here, as its request was seen and its answer is held back.
  // No waiting overlay may cover the screen meanwhile.
  await expect(screen.locator('.show-preloader')).toHaveCount(0);
  release();
  await expect(screen.getByRole('button', { name: /^\d+.*Connected to you through Friends/ })).toBeVisible();
  await expect(screen.getByRole('button', { name: /^\d+.*Potential Reach/ })).toBeVisible();
});

test('a refusal is explained, with a button to the phone’s settings', async ({ openApp, page }) => {
  const screen = await openApp('ios', 'user');
  await screen.getByRole('button', { name: 'Find Professionals' }).click();
  await answerDialog(screen, 'access your contacts', 'Don’t allow');
  // The `s` flag lets the dot match line breaks, since the heading and the instructions may stand
  // on separate lines.
  await answerDialog(screen, /Read Contacts Permission.*Tap Settings and turn Contacts on/s, 'Settings');
  await expect(page.getByText('Opened settings')).toBeVisible();
});

test('a tap enlarges a person’s picture', async ({ openApp }) => {
  const screen = await openApp('desktop', 'user');
  await screen.getByRole('button', { name: 'Find Professionals' }).click();
  await screen.locator('#txtKeywords').fill('dentist');
  await screen.locator('#txtKeywords').press('Enter');
  await screen.getByRole('button', { name: 'Picture of' }).first().click();
  const picture = screen.getByRole('img', { name: 'Picture', exact: true });
  // An image element can be visible without a picture in it. Its natural width stays 0 until the
  // file has loaded, and also if loading fails.
  await expect
    .poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth))
    .toBeGreaterThan(0);
  await screen.getByRole('button', { name: 'Close' }).click();
  await expect(picture).toBeHidden();
});

test('a person’s picture that does not load becomes the silhouette, and any other disappears', async ({
  openApp,
  page,
}) => {
  // Blocks the sample pictures but not the silhouette, which must load for the width check below
  // to pass.
  await page.route(/\/Kovira\/.*\.svg/, (route) => route.abort());
  const screen = await openApp('desktop', 'user');
  await search(screen, 'Dr. Ravi Shankar');
  const face = screen.getByRole('button', { name: 'Picture of' }).locator('img');
  await expect(face).toHaveAttribute('src', /placeholder/);
  await expect.poll(() => face.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0);
  await face.click();
  const enlarged = screen.getByRole('dialog', { name: 'Pictures' }).getByRole('img');
  await expect(enlarged).toHaveAttribute('src', /placeholder/);
  // The first back closes the enlarged picture; the next two leave the profile and the search
  // results.
  await pressBack(screen);

  await pressBack(screen);
  await pressBack(screen);
  await tap(screen, 'All Classifieds', 'Bright 2 BHK with balcony, 5 minutes from the metro');
  await expect(screen.getByText('Second floor, east facing')).toBeVisible();
  const pictures = screen.locator('.slideshow img');
  // The slideshow keeps its three image elements after the failure and hides them, so they are
  // counted in the DOM and then checked for visibility.
  await expect(pictures).toHaveCount(3);
  await expect(pictures.first()).toBeHidden();
});
