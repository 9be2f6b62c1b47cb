/** Rules for every screen, tested on the search. */
import { devices, type Locator } from '@playwright/test';
import { button, expect, pressBack, pressEnter, requests, search, tap, test } from './app.ts';

/**
 * Each piece breaks a different kind of careless handling: the tag and the double quotes markup,
 * `%41` a second URL decoding, which would make it "A", and the apostrophe SQL or script strings.
 * `\\` stands for a single backslash, and `$Token$` is plain text because no brace follows the
 * dollar sign.
 */
const HOSTILE = `<img src=x onerror=alert(1)> "a" $Token$ %41 \\ O'Neil`;

test('hostile text reaches the server and comes back unchanged', async ({ openApp, server }) => {
  // `pluck` makes the statement return the bare value of the first column instead of a row object.
  const id = server.db.prepare("SELECT id FROM users WHERE mobile = '9000000002'").pluck().get();
  server.db.prepare('UPDATE users SET name = ?, about = ? WHERE id = ?').run(HOSTILE, HOSTILE, id);
  const screen = await openApp('desktop', 'user');
  await search(screen, HOSTILE);
  await screen.getByRole('button', { name: HOSTILE, exact: true }).click();
  await screen.getByRole('button', { name: 'Click to Report' }).click();
  await screen.getByLabel('Remarks').fill(HOSTILE);
  await screen.getByRole('button', { name: 'Report', exact: true }).click();
  const remarks = server.db.prepare('SELECT remarks FROM reports').pluck();
  // The statement runs again at each poll. Equality with a list of one also shows that a single
  // report was stored, unchanged.
  await expect.poll(() => remarks.all()).toEqual([HOSTILE]);
  // Had the text been parsed anywhere on the screen, it would have left an element with one of
  // these attributes.
  await expect(screen.locator('[onerror], img[src="x"]')).toHaveCount(0);
});

test('hostile text in any field of a row is not parsed as markup', async ({ openApp, server, alerts }) => {
  // Puts the same text into each of these columns, so that a single one written as markup is
  // enough to fail the test.
  const slots = ['UI', 'PN', 'SP', 'TTL', 'CON', 'TRec', 'LD', 'BN', 'PF', 'SD', 'IC', 'UR', 'RC', 'IU'];
  const location = { LC: HOSTILE, A: HOSTILE, CN: HOSTILE, TTL: HOSTILE, LCNJ: [{ LCNJ: HOSTILE }] };
  // `L` and `PB` hold JSON as text inside the row, so the hostile text passes through a second
  // round of parsing there.
  const row = {
    ...Object.fromEntries(slots.map((slot) => [slot, HOSTILE])),
    L: JSON.stringify([location]),
    PB: JSON.stringify([{ PB: HOSTILE, MN: HOSTILE }]),
    TAT: 3,
  };
  server.replies.set('GetGlobalSearchResults', { answer: ['1', JSON.stringify({ Table: [row] }), HOSTILE] });
  const screen = await openApp('desktop', 'user');
  await search(screen, 'dentist');
  const shown = screen.locator('#divSearchResults li');
  await expect(shown.getByText(HOSTILE, { exact: true }).first()).toBeVisible();
  await expect(shown.getByText(`${HOSTILE}, ${HOSTILE}`, { exact: true })).toHaveCount(2);
  await expect(screen.locator('[onerror], img[src="x"]')).toHaveCount(0);

  await shown.getByRole('button', { name: HOSTILE, exact: true }).click();
  // Gives undefined until the call is in the log, which is why it is polled.
  const asked = () => server.log.find(({ method }) => method === 'GetFullProfessionalDetails')?.request;
  // An id that is no number is sent as none.
  await expect.poll(asked).toMatchObject({ PrfsnlUserId: 0 });
  await expect.poll(() => alerts).toEqual(['No data found']);
});

test('the focus moves to a new screen and returns on back', async ({ openApp, page }) => {
  const screen = await openApp('desktop', 'user');
  await search(screen, 'Dr. Ravi Shankar');
  const row = screen.getByRole('button', { name: 'Dr. Ravi Shankar', exact: true });
  // Opened by key, so the row itself has the focus when the screen changes and is the place to
  // return to.
  await pressEnter(row);
  await expect(screen.getByRole('heading', { name: 'Profile Information' })).toBeFocused();
  // The focus starts on the heading, and one step backwards must reach the Back button, without
  // other controls in between.
  await page.keyboard.press('Shift+Tab');
  const back = screen.getByRole('button', { name: 'Back', exact: true });
  await expect(back).toBeFocused();
  await pressEnter(back);
  await expect(row).toBeFocused();
});

test('the focus ring shows after a key, but not after a tap', async ({ openApp, page }) => {
  const screen = await openApp('desktop', 'user');
  const other = button(screen, 'Job Portal');
  // Asks the browser to treat this focus as visible. Whether a ring appears then depends on the
  // app, which has to remember if the last input was a tap or a key.
  const focusVisibly = () =>
    other.evaluate((element) => element.focus({ focusVisible: true } as FocusOptions));
  await screen.getByLabel('More').click();
  await focusVisibly();
  await expect(other).toHaveCSS('outline-style', 'none');
  // Shift moves no focus, so the ring appears on the element that already had it.
  await page.keyboard.press('Shift');
  await expect(other).toHaveCSS('outline-style', 'solid');
});

test('a key that is held down answers no dialog that it opened, but goes on writing', async ({
  openApp,
  page,
  server,
}) => {
  const screen = await openApp('desktop', 'user');
  await tap(screen, 'Find Professionals');
  const box = screen.getByPlaceholder('Search by Profession or Name');
  await box.focus();
  // Pressing a key again without releasing it counts as a repeat in Playwright. Repeats must still
  // write: one a, two spaces and two b's give "a  bb".
  for (const key of ['a', 'Space', 'Space', 'b', 'b']) await page.keyboard.down(key);
  await expect(box).toHaveValue('a  bb');

  await tap(screen, 'Profile');
  const opener = button(screen, 'Delete your Account');
  const dialog = screen.getByRole('alertdialog');
  // Right after a change of screen the controls ignore input for a moment, so the test waits until
  // the opener accepts it.
  await expect(opener).toHaveCSS('pointer-events', 'auto');
  await opener.focus();
  await page.keyboard.down('Enter');
  await expect(button(screen, 'Cancel')).toBeFocused();
  await expect(dialog).toHaveCSS('pointer-events', 'auto');
  // A repeat of the Enter that opened the dialog, now with the focus on Cancel. The dialog is
  // already active, so only the repeat itself can be the reason to ignore it.
  await page.keyboard.down('Enter');
  await page.keyboard.up('Enter');
  await expect(dialog).toBeVisible();
  // A fresh press of the same key has to work. The request check below shows that the account was
  // left alone throughout.
  await button(screen, 'Cancel').press('Enter');
  await expect(dialog).toBeHidden();
  expect(requests(server, 'DeleteKoviraAccount')).toEqual([]);
});

test('the offline message stays until the server answers again', async ({ openApp, context, server }) => {
  // Still on its way when the connection is lost.
  server.replies.set('Index.aspx', { delay: 2000, times: 1 });
  const screen = await openApp('desktop');
  const message = screen.getByText('You are currently offline. Please connect to the Internet.');
  await expect(screen.getByRole('button', { name: 'Get Started' })).toBeVisible();
  await context.setOffline(true);
  await expect(message).toBeVisible();
  let questions = 0;
  // The connection is back, but the server answers with a failure, which must not count as being
  // online. More than one question shows that the app keeps asking by itself.
  server.replies.set('Index.aspx', () => {
    questions += 1;
    return { status: 503 };
  });
  await context.setOffline(false);
  await expect.poll(() => questions).toBeGreaterThan(1);
  await expect(message).toBeVisible();
  // Without the replaced answer the server replies normally again, and the next question takes the
  // message away.
  server.replies.clear();
  await expect(message).toBeHidden();
});

test.describe('in a phone’s browser', () => {
  // A phone's user agent and a narrow viewport, while `openApp` still gets 'desktop': the app runs
  // as a page in a mobile browser and not on a simulated phone.
  test.use({ userAgent: devices['Pixel 7'].userAgent, viewport: { width: 360, height: 740 } });

  test('a dialog, and what it uncovers, ignores the second half of a double tap or press', async ({
    openApp,
    page,
    server,
  }) => {
    // The playback rate of animations is set through the DevTools protocol, which ties this test
    // to Chromium.
    const clock = await page.context().newCDPSession(page);
    await clock.send('Animation.enable');
    /** Stretches the moment in which taps are ignored, so that a busy machine stays within it. */
    const stretch = (factor: number) => clock.send('Animation.setPlaybackRate', { playbackRate: 1 / factor });
    const screen = await openApp('desktop', 'user');
    const dialog = screen.locator('dialog[open]');
    /** Taps a control, and stays in the moment after that tap. */
    const tapAndHold = async (opener: Locator) => {
      // The opener must be usable before time is stretched, or its own waiting moment would last a
      // hundred times longer too.
      await expect(opener).toHaveCSS('pointer-events', 'auto');
      await stretch(100);
      await opener.click();
      await expect(dialog).toBeVisible();
    };
    // `wrong` lies in the dialog, `right` closes it, and `beneath` is a control on the screen that
    // closing uncovers. The first part covers the moment after opening, the second the moment
    // after closing.
    const checkDoubleTaps = async (opener: string, wrong: string, right: string, beneath: string) => {
      // `force` skips Playwright's wait until the control accepts clicks, so the click lands
      // within the stretched moment.
      const hurry = (name: string) => button(screen, name).click({ force: true });
      await tapAndHold(button(screen, opener));
      await hurry(wrong);
      await hurry(opener);
      await expect(dialog).toBeVisible();
      await expect(dialog.getByRole('button').first()).toBeFocused();
      // Keys have to be ignored like taps, Escape included, although the first button already has
      // the focus.
      for (const key of ['Enter', 'Space', 'Escape']) await page.keyboard.press(key);
      await expect(dialog).toBeVisible();
      // Normal speed lets the dialog become active. Time is stretched again before it closes, so
      // that the tap on `beneath` falls into the next such moment.
      await stretch(1);
      await expect(dialog).toHaveCSS('pointer-events', 'auto');
      await stretch(100);
      await button(screen, right).press('Enter');
      await expect(dialog).toBeHidden();
      await hurry(beneath);
      // The opener is still there, so the tap on `beneath` has not led to another screen.
      await expect(button(screen, opener)).toBeVisible();
      await stretch(1);
    };

    await tap(screen, 'Find Professionals');
    await checkDoubleTaps('Malkajgiri Secunderabad', 'Pick Location', 'Close', 'Profile');
    await tap(screen, 'Malkajgiri Secunderabad');
    await expect(dialog).toHaveCSS('pointer-events', 'auto');
    // Half the width of 360 and near the top, a point that the sheet leaves free.
    await page.mouse.click(180, 100);
    await expect(dialog, 'a tap beside the sheet closes it').toBeHidden();
    await tap(screen, 'Profile');
    await checkDoubleTaps('Delete your Account', 'Delete', 'Cancel', 'Edit your Profile');
    expect(requests(server, 'DeleteKoviraAccount')).toEqual([]);

    await pressBack(screen);
    await search(screen, 'dentist');
    await tapAndHold(screen.getByRole('button', { name: 'Recommended by' }).first());
    // This dialog closes on a tap anywhere in it, so the second half of a double tap would shut it
    // as soon as it opened.
    await dialog.click({ force: true });
    await expect(dialog, 'any later tap closes it').toBeVisible();
    await stretch(1);
    await dialog.click();
    await expect(dialog).toBeHidden();
  });
});
