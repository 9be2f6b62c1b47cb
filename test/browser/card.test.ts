/*
 * Tests the professional's card: what it shows, how it is left, and how favourites,
 * recommendations and reports made on it agree with the server. `findDoctor` searches and waits
 * for the row, and `openCard` goes on from there to the open card. Tests alter the sample database
 * or set prepared replies before the step that reads them, then compare the screen with the
 * recorded calls and stored rows. On Android the permission prompts are given their answer before
 * the first search, and Back is a key of the phone outside the app's screen.
 */
import {
  type AppScreen,
  answerPrompts,
  button,
  checkAccessibility,
  expect,
  holdCalls,
  idOf,
  requests,
  search,
  signIn,
  tap,
  test,
  title,
} from './app.ts';

const DOCTOR = 'Dr. Ravi Shankar';

/**
 * Waits for the row's button, so that callers can click it at once or check the row's favourite.
 * Another name is passed when a test has renamed the doctor.
 */
async function findDoctor(screen: AppScreen, name = DOCTOR): Promise<void> {
  await search(screen, name);
  await expect(button(screen, name)).toBeVisible();
}

async function openCard(screen: AppScreen, name = DOCTOR): Promise<void> {
  await findDoctor(screen, name);
  await button(screen, name).click();
  // Waiting for the title keeps later checks from matching the result row that was just clicked.
  await expect(title(screen)).toHaveText('Profile Information');
}

test('the card shows photos and the map, and back returns to its row', async ({ openApp, server, page }) => {
  const doctor = idOf(server, '9000000002');
  // `pluck` makes `get` return the id itself instead of a row object, so it can be bound directly
  // in the statements below.
  const main = server.db
    .prepare('SELECT id FROM locations WHERE userId = ? AND main = 1')
    .pluck()
    .get(doctor);
  // Clears the location's own pictures first, so that there are exactly nine whatever the sample
  // data holds.
  server.db.prepare('DELETE FROM locationPictures WHERE locationId = ?').run(main);
  const add = server.db.prepare('INSERT INTO locationPictures (locationId, path) VALUES (?, ?)');
  for (let number = 1; number <= 9; number += 1) add.run(main, `pictures/room-${number}.svg`);

  const screen = await openApp('android', 'user');
  await answerPrompts(page, 'allow');
  const back = () => page.getByRole('button', { name: 'Back key' }).click();
  await openCard(screen);
  const photos = screen.locator('#divPhotosHdr').getByRole('button');
  // The card offers six of the nine pictures. Index 5 is the sixth, and the viewer still counts
  // them all: "Picture 6 of 9".
  await expect(photos).toHaveCount(6);
  await photos.nth(5).click();
  await expect(screen.getByRole('img', { name: 'Picture 6 of 9' })).toBeVisible();
  await back();

  await expect(screen.getByRole('heading', { name: 'Additional Location(s)' })).toBeVisible();
  await expect(screen.getByText('Lotus Hospital')).toBeVisible();
  await expect(screen.getByText('Shankar Diagnostics')).toBeVisible();
  await expect(screen.getByRole('link', { name: 'Call' })).toHaveAttribute('href', 'tel:+919000000002');

  await screen.getByText('Map Link').getByRole('button').click();
  await expect(button(screen, 'Cancel')).toBeVisible();
  // From the card the map is for viewing, so it can be closed but offers no place to select.
  await expect(button(screen, 'Select')).toBeHidden();
  await back();
  await expect(title(screen)).toHaveText('Profile Information');
  // Counted just before going back. The same number afterwards shows that the result list was
  // restored without a new search.
  const searches = requests(server, 'GetGlobalSearchResults').length;
  await back();
  await expect(button(screen, DOCTOR)).toBeVisible();
  expect(requests(server, 'GetGlobalSearchResults')).toHaveLength(searches);
});

for (const system of ['desktop', 'android'] as const) {
  test(`row and card agree on a favourite: ${system}`, async ({ openApp, server, page }) => {
    const screen = await openApp(system, 'user');
    if (system !== 'desktop') await answerPrompts(page, 'allow');
    // The phone asks with a dialog of its own, outside the app's frame.
    const question = system === 'desktop' ? screen : page;
    const favourite = button(screen, 'Favorite');
    const isMarked = (marked: boolean) =>
      expect(favourite).toHaveAttribute('aria-pressed', marked ? 'true' : 'false');
    await findDoctor(screen);

    // Refuses the first attempt only. The star must stay unmarked then, and the second click gets
    // the server's real answer.
    server.replies.set('ManageUserPreferredProviders', { answer: ['0', ''], times: 1 });
    await favourite.click();
    // The star is unmarked before the click as well, so without waiting for the call the next
    // check could pass too early.
    await expect.poll(() => requests(server, 'ManageUserPreferredProviders')).toHaveLength(1);
    await isMarked(false);
    await favourite.click();
    await isMarked(true);

    await button(screen, DOCTOR).click();
    await expect(title(screen)).toHaveText('Profile Information');
    await isMarked(true);
    // Marking needs no question, but removing does. Cancel must leave the mark in place, and the
    // list of calls below shows that it sends nothing.
    await favourite.click();
    await expect(question.getByText('Remove from Favorites?')).toBeVisible();
    await question.getByRole('button', { name: 'Cancel', exact: true }).click();
    await isMarked(true);
    await favourite.click();
    await question.getByRole('button', { name: 'Confirm', exact: true }).click();
    await isMarked(false);
    await button(screen, 'Back').click();
    await expect(button(screen, DOCTOR)).toBeVisible();
    // The row was marked when the card opened, so it has to take over the removal made on the
    // card.
    await isMarked(false);

    // The refused mark, the accepted mark and the confirmed removal, in this order. The flag is 1
    // for marking and 2 for removing. The calls from the row carry UserType 0, the one from the
    // card 7.
    expect(requests(server, 'ManageUserPreferredProviders')).toMatchObject([
      { nPreferredFlag: 1, TableType: 1, UserType: 0 },
      { nPreferredFlag: 1, TableType: 1, UserType: 0 },
      { nPreferredFlag: 2, TableType: 1, UserType: 7 },
    ]);
  });
}

test('names that look like markup or templates are shown as text, on the card and among the recommenders', async ({
  openApp,
  server,
}) => {
  // Combines a tag, a `$…$` placeholder and an entity. Inserted as markup, the tag would vanish
  // from the text and `&amp;` would turn into `&`, so the exact matches below would fail.
  const name = '<img src=x onerror=alert(1)> $CntctNos$ "&amp;"';
  const doctor = idOf(server, '9000000002');
  const friend = idOf(server, '9849011217');
  // The recommender gets the same name, so that the popup's list is tested along with the card.
  server.db
    .prepare('UPDATE users SET name = ?, about = ? WHERE id IN (?, ?)')
    .run(name, name, doctor, friend);
  server.db.prepare('UPDATE locations SET business = ?, title = ? WHERE userId = ?').run(name, name, doctor);
  // Removes the sample connections, which leaves the friend as the one recommender and makes the
  // counts "1" and "0" predictable.
  server.db.prepare('DELETE FROM connections WHERE professionalId = ?').run(doctor);
  server.db
    .prepare('INSERT INTO connections (userId, professionalId, recommended, createdAt) VALUES (?, ?, 1, 0)')
    .run(friend, doctor);

  const screen = await openApp('desktop', 'user');
  await openCard(screen, name);
  const card = screen.locator('#divFullDetails');
  await expect(card.getByRole('heading', { name, exact: true })).toBeVisible();
  await expect(card.getByText(`${name}, ${name}`, { exact: true })).toBeVisible();
  await card.getByRole('button', { name: 'Recommended by : 1' }).click();

  const popup = screen.locator('#KoviraContactsModal');
  await expect(popup).toContainText('TOTAL RECOMMENDATIONS : 1');
  await expect(popup.getByRole('cell', { name, exact: true })).toBeVisible();
  await expect(popup.getByRole('link')).toHaveAttribute('href', 'tel:+919849011217');
  await popup.getByText('Others : 0').click();
  await expect(popup).toBeHidden();
});

test('with text at 200 %, "Recommended by" breaks between its words', async ({ openApp }) => {
  const screen = await openApp('desktop', 'user');
  await search(screen, 'dentist');
  // Not every result need have recommenders, so the rows are narrowed to those that show them
  // before the first is opened.
  const recommended = screen.locator('.people > li', { has: screen.locator('.recommenders') });
  await recommended.first().locator('.name').click();
  await screen.locator('html').evaluate((html) => html.style.setProperty('font-size', '200%'));
  const label = screen.locator('#divFullDetails .recommenders > span');
  // Measures the first word alone. A range yields one rectangle for each line its text occupies,
  // so 1 means that "Recommended" stays whole, while a break after it is allowed. The label's
  // first child has to be the text node.
  const lines = await label.evaluate(({ firstChild: text }) => {
    const word = document.createRange();
    word.setStart(text as Node, 0);
    word.setEnd(text as Node, 'Recommended'.length);
    return word.getClientRects().length;
  });
  expect(lines).toBe(1);
});

test('a damaged listing or profession costs the card neither its locations nor its favourite', async ({
  openApp,
  page,
}) => {
  // Lets the server answer and then spoils the reply, so everything but the three changed fields
  // stays real. It must be in place before the card is opened.
  await page.route('**/GetFullProfessionalDetails', async (route) => {
    const { d } = await (await route.fetch()).json();
    // The second element of `d` is JSON inside a JSON string, so it is parsed here and turned into
    // a string again for the reply.
    const profile = JSON.parse(d[1]);
    Object.assign(profile.Table[0], { TT: {}, PT: [], PF: 0 });
    await route.fulfill({ json: { d: [d[0], JSON.stringify(profile)] } });
  });
  const screen = await openApp('desktop', 'user');
  await openCard(screen);
  await expect(screen.getByText('Shankar Diagnostics')).toBeVisible();
  await button(screen, 'Favorite').click();
  await expect(button(screen, 'Favorite')).toHaveAttribute('aria-pressed', 'true');
});

test('a report counts as sent only after the server accepted it', async ({ openApp, server, alerts }) => {
  const screen = await openApp('desktop', 'user');
  await openCard(screen);
  await button(screen, 'Click to Report').click();
  // Nothing is ticked yet, so the form must answer with its own message. Ticking a box clears that
  // message again.
  await button(screen, 'Report').click();
  await expect(screen.getByRole('alert')).toHaveText('Please tick the incorrect information');

  await screen.getByLabel('Area').check();
  await expect(screen.locator('#lblNoChkMessage')).toBeEmpty();
  await screen.getByLabel('Remarks').fill(" It's in Tarnaka ");
  // A refusal, an empty answer and an HTTP error must all count as failures. Each time the remarks
  // stay as typed, with their outer spaces, so the user can send them again.
  for (const failure of [{ answer: ['0', ''] }, { answer: [] }, { status: 500 }]) {
    // Empties the array in place, because new messages are added to this same array. Otherwise the
    // message from the previous round would satisfy the poll.
    alerts.length = 0;
    server.replies.set('ManageReportIncorrectData', failure);
    await button(screen, 'Report').click();
    await expect.poll(() => alerts).toEqual(['Failed to report the error']);
    await expect(screen.getByLabel('Remarks')).toHaveValue(" It's in Tarnaka ");
  }
  // The last failure has no `times` limit and would go on answering, so it is removed before the
  // attempt that should succeed.
  server.replies.clear();
  await button(screen, 'Report').click();
  await expect.poll(() => alerts.at(-1)).toContain('Thank you for reporting the error.');
  // A single row shows that the failed attempts stored nothing. The remarks lose their outer
  // spaces on the way, unlike in the form.
  expect(server.db.prepare('SELECT wrong, remarks FROM reports').all()).toEqual([
    { wrong: expect.stringMatching(/area/i), remarks: "It's in Tarnaka" },
  ]);
  await button(screen, 'Click to Report').click();
  await expect(screen.getByLabel('Remarks')).toBeEmpty();
  await expect(screen.getByLabel('Area')).not.toBeChecked();
});

test('professionals see their own card as others do, and it leaves no state behind', async ({
  openApp,
  server,
}) => {
  const screen = await openApp('desktop', 'doctor');
  await button(screen, 'Find Professionals').click();
  await button(screen, 'Professional Corner').click();
  await button(screen, 'User view of your Profile').click();
  await expect(title(screen)).toHaveText('How your profile appears to users');
  await expect(screen.getByText('Lotus Hospital')).toBeVisible();
  await expect(screen.getByText('9000000002').first()).toBeVisible();
  // The own card shows the number as plain text. Calling, the map, rating, favourites and
  // reporting are all unavailable, and Edit takes their place.
  await expect(screen.getByRole('link')).toHaveCount(0);
  await expect(screen.getByText('Map Link').getByRole('button')).toHaveCount(0);
  await expect(screen.locator('.ratings')).toBeDisabled();
  await expect(button(screen, 'Favorite')).toHaveCount(0);
  await expect(button(screen, 'Click to Report')).toBeHidden();
  await expect(button(screen, 'Edit')).toBeVisible();

  await button(screen, 'Back').click();
  await expect(title(screen)).toHaveText('Professional Corner');
  // Visits the own card a second time and leaves it by Confirm. The search after it must offer
  // working favourites again, which it couldn't if the card's restrictions lingered.
  await button(screen, 'User view of your Profile').click();
  await button(screen, 'Confirm').click();
  await screen.getByPlaceholder('Search by Profession or Name').fill('dentist');
  await screen.getByPlaceholder('Search by Profession or Name').press('Enter');
  const favourite = screen.locator('[aria-pressed="false"]').first();
  // The locator above is evaluated anew at each use. Once clicked, the star no longer matches
  // "false" and `first` would mean another row, so the row's id is noted beforehand.
  const id = await screen
    .locator('li', { has: screen.locator('[aria-pressed="false"]') })
    .first()
    .getAttribute('data-user');
  await favourite.click();
  await expect(screen.locator(`li[data-user="${id}"] .favourite`)).toHaveAttribute('aria-pressed', 'true');
  // Two visits to the own card, two calls. The search and the favourite fetched no further
  // details.
  expect(requests(server, 'GetFullProfessionalDetails').map(({ Mode }) => Mode)).toEqual([10, 10]);
});

test('a professional sees their own card first after signing in', async ({ openApp, server, page }) => {
  const screen = await openApp('android');
  await answerPrompts(page, 'allow');
  await button(screen, 'Get Started').click();
  await screen.getByLabel('I agree to the').check();
  await screen.getByLabel('Mobile Number').fill('9000000002');
  await button(screen, 'Get OTP').click();
  await expect.poll(() => server.texts).toHaveLength(1);
  // Takes the six digits out of the text message the server recorded, which is why the poll above
  // comes first. Without a match the field is left empty and signing in stops there.
  await screen.getByLabel('Enter OTP').fill(/\d{6}/.exec(server.texts[0]?.text ?? '')?.[0] ?? '');
  await button(screen, 'Verify').click();
  await button(screen, 'Next').click();
  await button(screen, 'Allow').click();

  await expect(title(screen)).toHaveText('How your profile appears to users');
  // This card comes straight after signing in, so it offers no Back button of its own. The phone's
  // key still leads on to the home screen.
  await expect(button(screen, 'Back')).toBeHidden();
  await page.getByRole('button', { name: 'Back key' }).click();
  await expect(title(screen)).toHaveText('Kovira');
  // The card shown after signing in is asked for with Mode 9, the one opened from Professional
  // Corner with Mode 10.
  expect(requests(server, 'GetFullProfessionalDetails')).toMatchObject([{ Mode: 9 }]);
});

for (const [way, leadsTo] of [
  ['Try again', 'How your profile appears to users'],
  ['Go to Home', 'Kovira'],
] as const) {
  test(`a professional whose own card doesn’t load after signing in gets on by "${way}"`, async ({
    openApp,
    server,
  }) => {
    // Has to be set before signing in, which asks for the card by itself. Since it fails once,
    // "Try again" gets the real answer, and "Go to Home" passes the card by.
    server.replies.set('GetFullProfessionalDetails', { status: 500, times: 1 });
    const screen = await openApp('desktop');
    await signIn(screen, server, '9000000002');
    await checkAccessibility(screen, 'Try again');
    await tap(screen, way);
    await expect(title(screen)).toHaveText(leadsTo);
  });
}

test('a card that arrives after back doesn’t open, and the next one does', async ({ openApp, page }) => {
  const screen = await openApp('android', 'user');
  await answerPrompts(page, 'allow');
  await findDoctor(screen);
  // Holds the card's call until `release` runs, so Back is certain to be pressed while the card is
  // still loading.
  const release = await holdCalls(screen, 'GetFullProfessionalDetails');
  await button(screen, DOCTOR).click();
  await expect(screen.locator('.show-preloader')).toHaveCount(1);
  await page.getByRole('button', { name: 'Back key' }).click();
  // Back during loading leads to the home screen, not to the result list, and must also take away
  // the loading sign.
  await expect(button(screen, 'More Categories')).toBeVisible();
  await expect(screen.locator('.show-preloader')).toHaveCount(0);

  // The late answer arrives now and must be ignored. The box kept its text, so Enter repeats the
  // search, and opening the card again shows that the abandoned attempt blocks nothing.
  release();
  await screen.getByPlaceholder('Search by Profession or Name').press('Enter');
  await button(screen, DOCTOR).click();
  await expect(title(screen)).toHaveText('Profile Information');
  await button(screen, 'Back').click();
  await expect(button(screen, DOCTOR)).toBeVisible();
});

test('an expired login closes the card', async ({ openApp, server, page }) => {
  const screen = await openApp('desktop', 'user');
  await openCard(screen);
  // The message "No Session" makes the difference: a refusal with an empty message just leaves the
  // star unmarked, while this one ends the login.
  server.replies.set('ManageUserPreferredProviders', { answer: ['0', 'No Session'] });
  await button(screen, 'Favorite').click();
  await expect(button(screen, 'Get Started')).toBeVisible();
  await expect(screen.getByText(DOCTOR)).toHaveCount(0);
  // The stored login id is set to "0", not removed, so a missing entry (null) would fail here.
  expect(await page.evaluate(() => localStorage.getItem('WxLoginTrkId'))).toBe('0');
});
