/*
 * Checks the help panel in a real browser: where it sits in the layout, how it takes and gives
 * back focus, what closes it, and that its text follows the pane or overlay in front. Each test
 * opens its own screen with openApp and reaches the panel through the shared HELP name and panel
 * locator. Within a test, the steps build on each other, because each starts on the pane that the
 * step before it left open.
 */
import {
  type AppScreen,
  button,
  checkAccessibility,
  expect,
  openUnlisted,
  pressBack,
  search,
  tap,
  test,
} from './app.ts';

const HELP = 'Help for this screen';
const panel = (screen: AppScreen) => screen.getByRole('complementary', { name: 'Help' });

test('the help opens above the content, and closes by its icon, its button and a change of pane', async ({
  openApp,
  page,
}) => {
  const screen = await openApp('desktop', 'user');
  const firstEntry = button(screen, 'Find Professionals');
  // Measured again at each call, because the help pushes the content down; a missing box counts as
  // 0, which keeps the sum below numeric.
  const topOfContent = async () => (await firstEntry.boundingBox())?.y ?? 0;
  const topWithoutHelp = await topOfContent();
  await expect(panel(screen)).toBeHidden();
  await tap(screen, HELP);
  await expect(panel(screen)).toBeFocused();
  await expect(button(screen, HELP)).toHaveAttribute('aria-expanded', 'true');
  // With an entry at 100 and a panel 240 high, the entry has to be at 340. The comparison
  // tolerates tiny rounding differences.
  expect(await topOfContent()).toBeCloseTo(
    topWithoutHelp + ((await panel(screen).boundingBox())?.height ?? 0),
  );
  await checkAccessibility(screen, 'Job Portal:');
  await tap(screen, 'Close help');
  await expect(button(screen, HELP)).toBeFocused();
  expect(await topOfContent()).toBe(topWithoutHelp);

  await tap(screen, 'All Classifieds');
  await expect(screen.locator('.posts > li').nth(5)).toBeVisible();
  await tap(screen, HELP);
  await checkAccessibility(screen, 'Your Posts:');
  await tap(screen, HELP);
  await expect(panel(screen)).toBeHidden();
  // Scrolled down first, so that opening the help has to bring the top of the pane back into view.
  await page.evaluate(() => window.scrollTo(0, 800));
  await tap(screen, HELP);
  await expect(screen.getByText('All Classifieds:')).toBeInViewport();
  await tap(screen, 'Create Post');
  await expect(panel(screen)).toBeHidden();
  await expect(button(screen, HELP)).toHaveAttribute('aria-expanded', 'false');
});

test('an overlay has its own help, although the panel under it has the same id', async ({ openApp }) => {
  const screen = await openApp('android', 'user');
  await openUnlisted(screen, 'MFandF.htm');
  await expect(screen.locator('#divFriends .name').first()).toBeVisible();
  await tap(screen, HELP);
  await expect(panel(screen)).toContainText('Followers:');
  await screen.locator('#divFriends .name').first().click();
  await expect(panel(screen)).toBeHidden();
  await tap(screen, HELP);
  await expect(panel(screen)).toContainText('Favorite:');
  // No tap on the help button follows: the lower panel's help has to be open still once the
  // overlay is gone.
  await pressBack(screen);
  await expect(panel(screen)).toContainText('Followers:');
});

test("a profile card's help describes the buttons that it has", async ({ openApp }) => {
  const screen = await openApp('desktop', 'doctor');
  await search(screen, 'dentist');
  await screen.locator('#divSearchResults .name').last().click();
  await expect(button(screen, 'Click to Report')).toBeVisible();
  await tap(screen, HELP);
  await expect(panel(screen)).toContainText('Click to Report:');
  await pressBack(screen);
  await pressBack(screen);
  await tap(screen, 'Professional Corner', 'User view of your Profile');
  await expect(button(screen, 'Confirm')).toBeVisible();
  await tap(screen, HELP);
  await expect(panel(screen)).toContainText('Confirm:');
});
