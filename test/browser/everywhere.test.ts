/** Rules for every screen, tested on the search. */
import { expect, search, test } from './app.ts';

const HOSTILE = `<img src=x onerror=alert(1)> "a" $Token$ %41 \\ O'Neil`;

test('hostile text reaches the server and comes back unchanged', async ({ openApp, server }) => {
  const id = server.db.prepare("SELECT id FROM users WHERE mobile = '9000000002'").pluck().get();
  server.db.prepare('UPDATE users SET name = ?, about = ? WHERE id = ?').run(HOSTILE, HOSTILE, id);
  const screen = await openApp('desktop', 'user');
  await search(screen, HOSTILE);
  await screen.getByRole('button', { name: HOSTILE, exact: true }).click();
  await screen.getByRole('button', { name: 'Click to Report' }).click();
  await screen.getByLabel('Remarks').fill(HOSTILE);
  await screen.getByRole('button', { name: 'Report', exact: true }).click();
  const remarks = server.db.prepare('SELECT remarks FROM reports').pluck();
  await expect.poll(() => remarks.all()).toEqual([HOSTILE]);
  await expect(screen.locator('[onerror], img[src="x"]')).toHaveCount(0);
});

test('hostile text in any field of a row is not parsed as markup', async ({ openApp, server, alerts }) => {
  const slots = ['UI', 'PN', 'SP', 'TTL', 'CON', 'TRec', 'LD', 'BN', 'PF', 'SD', 'IC', 'UR', 'RC', 'IU'];
  const location = { LC: HOSTILE, A: HOSTILE, CN: HOSTILE, TTL: HOSTILE, LCNJ: [{ LCNJ: HOSTILE }] };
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
  const asked = () => server.log.find(({ method }) => method === 'GetFullProfessionalDetails')?.request;
  // An id that is no number is sent as none.
  await expect.poll(asked).toMatchObject({ PrfsnlUserId: 0 });
  await expect.poll(() => alerts).toEqual(['No data found']);
});

test('the focus moves to a new screen and returns on back', async ({ openApp, page }) => {
  const screen = await openApp('desktop', 'user');
  await search(screen, 'Dr. Ravi Shankar');
  const row = screen.getByRole('button', { name: 'Dr. Ravi Shankar', exact: true });
  await row.press('Enter');
  await expect(screen.getByRole('heading', { name: 'Profile Information' })).toBeFocused();
  await page.keyboard.press('Shift+Tab');
  await expect(screen.getByRole('button', { name: 'Back', exact: true })).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(row).toBeFocused();
});

test('the offline message stays until the server answers again', async ({ openApp, context, server }) => {
  const screen = await openApp('desktop');
  const message = screen.getByText('You are currently offline. Please connect to the Internet.');
  await expect(screen.getByRole('button', { name: 'Get Started' })).toBeVisible();
  await context.setOffline(true);
  await expect(message).toBeVisible();
  let questions = 0;
  server.replies.set('Index.aspx', () => {
    questions += 1;
    return { status: 503 };
  });
  await context.setOffline(false);
  await expect.poll(() => questions).toBeGreaterThan(1);
  await expect(message).toBeVisible();
  server.replies.clear();
  await expect(message).toBeHidden();
});
