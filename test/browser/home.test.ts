/*
 * Exercises the home screen and the routes that lead from it and back: the menu, the portals, the
 * profile entries and the friend counts. Each test drives a fresh screen and compares what is
 * painted with the server's log, which is read by polling because calls may arrive after the
 * paint. The phone tests press the simulated back key, so the order of presses matters: an earlier
 * press can change what the next one does.
 */
import {
  answerPrompts,
  button,
  checkAccessibility,
  expect,
  pressBack,
  requests,
  rowsReply,
  tap,
  test,
  title,
} from './app.ts';

test('home shows the unread count and opens the FAQs', async ({ openApp, server }) => {
  const screen = await openApp('android', 'user');
  await expect(button(screen, 'Notifications 3')).toBeVisible();
  // A visit is reported after its screen is painted.
  const visits = () => requests(server, 'ManageScreenNavigationInfo').map(({ PageName }) => PageName);
  // Waits for the report on home before moving on, so that the order of the list at the end of the
  // test is settled.
  await expect.poll(visits).toHaveLength(1);

  await screen.getByLabel('More').click();
  await button(screen, 'FAQs').press('Escape');
  await expect(button(screen, 'FAQs')).toBeHidden();
  await expect(screen.getByLabel('More')).toBeFocused();
  await screen.getByLabel('More').click();
  await button(screen, 'FAQs').click();
  await expect(screen.getByText('How do I find a professional?')).toBeVisible();
  await expect.poll(visits).toHaveLength(2);
  await button(screen, 'Back').click();
  await expect(title(screen)).toHaveText('Kovira');
  await expect
    .poll(visits)
    .toEqual(['MBookmarkLanding.htm', `${server.url}/Kovira/MFAQs.htm`, 'MBookmarkLanding.htm']);
});

test('back on home closes an open menu, then needs a second press to minimise', async ({ openApp, page }) => {
  const screen = await openApp('android', 'user');
  await answerPrompts(page, 'allow');
  const back = () => page.getByRole('button', { name: 'Back key' }).click();
  const minimised = page.getByText('Minimised');
  // Leaves home and returns to it with one press of the back key, so each call ends on home, as
  // the next press needs.
  async function visit(portal: string): Promise<void> {
    await button(screen, portal).click();
    await expect(title(screen)).toHaveText(portal);
    await back();
    await expect(title(screen)).toHaveText('Kovira');
  }
  const warning = page.getByText('Click one more time to close the Application');

  await expect(title(screen)).toHaveText('Kovira');
  await screen.getByLabel('More').click();
  await expect(button(screen, 'FAQs')).toBeVisible();
  await back();
  await expect(button(screen, 'FAQs')).toBeHidden();
  // The press was used up by closing the menu, so it doesn't count as the first of the two.
  await expect(warning).toHaveCount(0);
  await back();
  await expect(warning).toBeVisible();
  await visit('Job Portal');
  // The warning was already shown before the visit to a portal, yet this press must not minimise:
  // going to another portal starts the count again.
  await back();
  await expect(minimised).toHaveCount(0);
  await button(screen, 'Find Professionals').click();
  await expect(screen.getByRole('heading', { name: 'Search By Category' })).toBeVisible();
  await visit('Property Portal');
  await back();
  await expect(minimised).toHaveCount(0);
  await visit('Property Portal');
  // The same portal was visited just before, and this time the count goes on: the last press on
  // home was the first of the two, and this one is the second.
  await back();
  await expect(minimised).toHaveCount(1);
});

test('the Professional Corner has all entries for professionals', async ({ openApp, page }) => {
  const screen = await openApp('android', 'tailor');
  await answerPrompts(page, 'allow');
  await button(screen, 'Job Portal').click();
  await button(screen, 'Professional Corner').click();
  // An array is compared by number, order and full text, so an added, missing or moved entry fails
  // the test as well.
  await expect(screen.locator('.rows .row')).toHaveText([
    'Edit your Profile',
    'User view of your Profile',
    'Share your Kovira Profile',
    "Who's viewed your Profile",
    'Recommendations & Reviews',
    'Message Your Recommenders',
    'Friends On Kovira',
    'Set your Home Location',
    'Notification Preferences',
    'Delete your Account',
  ]);
  const back = () => page.getByRole('button', { name: 'Back key' }).click();
  await button(screen, 'Set your Home Location').click();
  await expect(button(screen, 'Change')).toBeVisible();
  await back();
  await expect(button(screen, 'Edit your Profile')).toBeVisible();
  await back();
  await expect(title(screen)).toHaveText('Kovira');
});

test('Profile has all entries for users', async ({ openApp }) => {
  const screen = await openApp('desktop', 'user');
  await button(screen, 'Job Portal').click();
  await button(screen, 'Profile').click();
  await expect(title(screen)).toHaveText('Profile');
  await expect(screen.locator('.rows .row')).toHaveText([
    'Edit your Profile',
    'Friends On Kovira',
    'Set your Home Location',
    'Notification Preferences',
    'Delete your Account',
  ]);
  await checkAccessibility(screen, 'Edit your Profile');
  await pressBack(screen);
  await expect(title(screen)).toHaveText('Kovira');
});

test('back from a portal leads home', async ({ openApp }) => {
  const screen = await openApp('desktop', 'user');
  // Both rounds use the same screen, so the second portal is opened from the home that the first
  // round came back to.
  for (const portal of ['Job Portal', 'Property Portal']) {
    await tap(screen, portal);
    await expect(title(screen)).toHaveText(portal);
    await pressBack(screen);
    await expect(title(screen)).toHaveText('Kovira');
  }
});

test('the counts that a dashboard fetches show on home and in Classifieds’ Reach', async ({
  openApp,
  server,
}) => {
  // The four numbers differ so that each can be traced to its place: 12 and 345 appear in the
  // buttons on home, and 345, 6 and 78 in the list behind the second button.
  server.replies.set('GetUsersAndFrndsCount', rowsReply({ TOVIC: 12, PTU: 345, FC: 6, FAFC: 78 }));
  const screen = await openApp('desktop', 'user');
  await expect(title(screen)).toHaveText('Kovira');
  // Nothing has fetched the counts yet, so home must not show an entry for them.
  await expect(screen.getByText('Potential Reach of your Ad')).toBeHidden();
  await button(screen, 'Job Portal').click();
  await button(screen, 'Profile').click();
  // A call is logged before it is answered, so the reply is awaited too; going home earlier could
  // show it without the counts.
  const counted = () => server.log.some(({ method, reply }) => method === 'GetUsersAndFrndsCount' && reply);
  await expect.poll(counted).toBe(true);
  await button(screen, 'Kovira').click();
  await expect(button(screen, '12 Connected to you through Friends')).toBeVisible();
  await button(screen, '345 Potential Reach of your Ad').click();
  await expect(screen.locator('dd')).toHaveText(['345', '6', '78']);
  await checkAccessibility(screen, 'Friends of Friends');
  await pressBack(screen);
  await expect(title(screen)).toHaveText('Kovira');
});
