import { answerDialog, expect, test } from './app.ts';

test('the phone book goes to the server once it is allowed', async ({ openApp, server }) => {
  const screen = await openApp('android', 'user');
  await screen.getByRole('button', { name: 'Find Professionals' }).click();
  await answerDialog(screen, 'access your contacts', 'Allow');
  await answerDialog(screen, 'send you notifications', 'Allow');
  await expect
    .poll(() => server.log.map(({ method }) => method))
    .toEqual(expect.arrayContaining(['SyncContactsNew', 'ManageZorDevIdNew']));
});

test('a refusal is explained, with a button to the phone’s settings', async ({ openApp, page }) => {
  const screen = await openApp('ios', 'user');
  await screen.getByRole('button', { name: 'Find Professionals' }).click();
  await answerDialog(screen, 'access your contacts', 'Don’t allow');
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
  await expect
    .poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth))
    .toBeGreaterThan(0);
  await screen.getByRole('button', { name: 'Close' }).click();
  await expect(picture).toBeHidden();
});
