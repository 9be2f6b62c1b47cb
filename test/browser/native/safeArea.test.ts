/*
 * Checks that no visible control ends up beneath the top or bottom inset of an iPhone's screen.
 * The test overrides the browser's safe area, logs in, starts the scripted native side and walks
 * through several views. In each, check first waits for a named button and then polls
 * coveredControls until its list is empty.
 */
import { devices, type Page } from '@playwright/test';
import { button, expect, search, storeLogin, tap, test, title } from '../app.ts';
import { NativeSide } from './nativeSide.ts';

const INSETS = { top: 59, bottom: 34 };

/** The controls that lie under the notch at the top of the page, or under the home bar at its end. */
function coveredControls(page: Page): Promise<string[]> {
  return page.evaluate(({ top, bottom }) => {
    // While a modal dialog is open, only its own controls can be used, so those behind it don't
    // count.
    const root = document.querySelector('dialog:modal') ?? document.body;
    const controls = [...root.querySelectorAll('button, a, input, summary')].filter((control) =>
      control.checkVisibility(),
    );
    scrollTo(0, 0);
    const covered = controls.filter((control) => control.getBoundingClientRect().top < top);
    scrollTo(0, document.body.scrollHeight);
    // The extra pixel allows for fractions: in a window 800 high, a control may reach down to 800
    // - 34 + 1 = 767.
    covered.push(
      ...controls.filter((control) => control.getBoundingClientRect().bottom > innerHeight - bottom + 1),
    );
    return covered.map((control) => control.outerHTML.slice(0, 120));
  }, INSETS);
}

test.use({ userAgent: devices['iPhone 15'].userAgent });

test('controls keep clear of the notch and the home bar', async ({ page, context, server, errors }) => {
  const devTools = await context.newCDPSession(page);
  await devTools.send('Emulation.setSafeAreaInsetsOverride', { insets: INSETS });
  async function check(name: string): Promise<void> {
    await expect(button(page, name).first()).toBeVisible();
    await expect.poll(() => coveredControls(page), name).toEqual([]);
  }
  await storeLogin(page, server, 'user');
  await new NativeSide(page, 'ios', errors).launch(server.url);
  await check('Find Professionals');
  await tap(page, 'All Classifieds');
  await check('MORE');
  await button(page, 'Back').first().click();

  await search(page, 'dentist');
  await page.getByRole('button', { name: 'Picture of' }).first().click();
  await check('Close');
  await tap(page, 'Close');
  await check('Malkajgiri Secunderabad');
  await tap(page, 'Malkajgiri Secunderabad');
  await check('Pick Location');
  await tap(page, 'Pick Location');
  await expect(title(page)).toHaveText('Location');
  await check('Select');
});
