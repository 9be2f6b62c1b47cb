/*
 * Drives the app on simulated phones through the category page, the global search with its search
 * area, and the references list. A test opens its start screen through `open`, acts on controls by
 * their visible names, then checks the screen and the calls the test server recorded. Counts and
 * "last call" checks on `requests` therefore depend on the steps that ran before them. A reply put
 * into `server.replies` stands in for the server's own answer to that method, so it has to be set
 * before the step that triggers the call.
 */
import {
  type AppScreen,
  answerPrompts,
  button,
  checkAccessibility,
  expect,
  openUnlisted,
  pageOf,
  pressBack,
  requests,
  rowsReply,
  type System,
  tap,
  test,
  title,
} from './app.ts';

const box = (screen: AppScreen) => screen.getByRole('search').getByRole('combobox');
const names = (screen: AppScreen) => screen.locator('#divSearchResults .name');

/**
 * Filling replaces the earlier text, so searches can follow each other without clearing the box.
 * It returns after the tap, not after the results, so callers wait with a retrying check.
 */
async function searchFor(screen: AppScreen, text: string): Promise<void> {
  await box(screen).fill(text);
  await tap(screen, 'Search');
}

/** Opens the screen in the simulator, whose phone allows every permission. */
async function open(screen: AppScreen, name: string): Promise<AppScreen> {
  // Comes before the opening, so that a permission prompt raised while the screen loads already
  // has its answer.
  await answerPrompts(pageOf(screen), 'allow');
  await openUnlisted(screen, name);
  return screen;
}

for (const system of ['android', 'ios'] satisfies System[]) {
  test(`${system}: a tile leads to the search within its profession, and back to the search home`, async ({
    openApp,
    server,
  }) => {
    // Gives another user a name with the same words. Its absence from the results below shows that
    // the search stays within the profession.
    server.db.prepare("UPDATE users SET name = 'Ravi Shankar Iyer' WHERE mobile = '9000000003'").run();
    const screen = await open(await openApp(system, 'user'), 'MLanding.htm');
    await checkAccessibility(screen, 'Vehicular Services');
    await tap(screen, 'Doctors');
    await expect(title(screen)).toHaveText('Doctors');
    // Types again on each attempt, because suggestions may not be ready for the first one. The
    // short inner timeout makes a miss fail quickly, so that `toPass` can retry.
    await expect(async () => {
      await box(screen).fill('ravi sh');
      await expect(screen.getByRole('option')).toHaveText(['Dr. Ravi Shankar'], { timeout: 500 });
    }).toPass();
    await screen.getByRole('option').click();
    await expect(names(screen)).toHaveText(['Dr. Ravi Shankar']);
    await searchFor(screen, 'Ravi Shankar');
    // Picking the suggestion ran the first search and `searchFor` the second. Polling is needed
    // because the tap doesn't wait for the call.
    await expect.poll(() => requests(server, 'GetGlobalSearchResults')).toHaveLength(2);
    await checkAccessibility(screen, 'Favorite');
    await expect(names(screen)).not.toContainText(['Ravi Shankar Iyer']);

    await tap(screen, 'Dr. Ravi Shankar');
    await expect(title(screen)).toHaveText('Profile Information');
    await pressBack(screen);
    await expect(box(screen)).toHaveValue('Ravi Shankar');
    await pressBack(screen);
    await tap(screen, 'Doctors');
    await expect(title(screen)).toHaveText('Doctors');
    await pressBack(screen);
    await expect(title(screen)).toHaveText('Search by Category');
    await pressBack(screen);
    await expect(button(screen, 'More Categories')).toBeVisible();
    // Doctors was opened twice by now, so one call means the second visit reused what the first
    // had loaded.
    expect(requests(server, 'GetSpecNameAndProfName')).toHaveLength(1);
  });
}

test('every other control of the category page opens its screen', async ({ openApp, page }) => {
  const screen = await open(await openApp('android', 'user'), 'MLanding.htm');
  const more = () => screen.locator('summary').click();
  // Each row holds the control's name, the page it opens, the page Back must lead to and, for
  // entries inside the collapsed menu, the step that reveals them. Back doesn't always return to
  // the category page: "My Pros" ends on MNewLanding.htm.
  const entries = [
    ['Questions', 'MRequestForService.htm', 'MLanding.htm'],
    ['Notifications', 'MNotifications.htm', 'MLanding.htm'],
    ['Edit your Profile', 'MEditProfile.htm', 'MLanding.htm'],
    ['My Pros', 'MProfessionalContacts.htm', 'MNewLanding.htm'],
    ['Invite Friends', 'MInvites.htm', 'MNewLanding.htm', more],
    ['Blogs', 'MBlogInfo.htm', 'MNewLanding.htm', more],
    ['Support', 'MSupport.htm', 'MNewLanding.htm', more],
    ['Home', 'MNewLanding.htm', 'MBookmarkLanding.htm'],
  ] as const;
  for (const [name, opens, backTo, reveal] of entries) {
    await reveal?.();
    await tap(screen, name);
    await expect(screen.locator(`[data-page="${opens}"]`), name).toBeVisible();
    await pressBack(screen);
    await expect(screen.locator(`[data-page="${backTo}"]`), name).toBeVisible();
    // Back may have ended on another page, so the next row needs the category page opened again.
    // The steps after the loop rely on this too.
    await openUnlisted(screen, 'MLanding.htm');
  }
  await more();
  await tap(screen, 'Like Us? Rate Now');
  // The entry is looked up in `page`, not `screen`, because it appears outside the app's own
  // screen.
  await expect(page.locator('#handed li')).toHaveCount(1);
});

test('the global search takes a picked place, and tells an empty box, no results and a failure', async ({
  openApp,
  server,
  alerts,
}) => {
  const screen = await open(await openApp('android', 'user'), 'MGlobalSearch.htm');
  // Spaces alone must count as an empty box. Comparing the whole array also proves that one
  // message appeared, not several.
  await searchFor(screen, '  ');
  await expect
    .poll(() => alerts)
    .toEqual(["Please enter a keyword or the name of the profession contact's that you are searching for"]);
  await tap(screen, 'Pick Location');
  await screen.getByRole('img', { name: 'Map' }).click({ position: { x: 40, y: 300 } });
  await screen.locator('#btnSlctPckLctn').click();
  await searchFor(screen, 'dentist');
  await checkAccessibility(screen, 'Favorite');
  // Takes the first recorded call, which is the dentist search as long as the blank one sent
  // nothing. The click 40 pixels from the map's left edge should give a more westerly longitude. A
  // missing value becomes NaN, which fails the comparison as well.
  const [sent] = requests(server, 'GetGlobalSearchResults') as { Longitude: string }[];
  expect(Number(sent?.Longitude)).toBeLessThan(78.5);

  await searchFor(screen, 'zzzz');
  await expect(screen.getByText('0 Results found')).toBeVisible();
  await expect(names(screen)).toHaveCount(0);
  server.replies.set('GetGlobalSearchResults', { status: 500 });
  await searchFor(screen, 'dentist');
  await expect(screen.getByRole('alert')).toContainText('Oops!');
  await pressBack(screen);
  await expect(title(screen)).toHaveText('Search by Category');
});

test('a chosen search area holds in every search, shows there, and can be left without its lists', async ({
  openApp,
  server,
}) => {
  const screen = await open(await openApp('android', 'user'), 'MGlobalSearch.htm');
  const line = screen.getByRole('button', { name: /^Search Area/ });
  const field = (name: string) => screen.getByLabel(name, { exact: true });
  // Types the first four letters, "Hyde" for Hyderabad, and picks the full name from the
  // suggestions. Both steps repeat together until the option is there.
  const pick = async (name: string, text: string) => {
    await expect(async () => {
      await field(name).fill(text.slice(0, 4));
      await screen.getByRole('option', { name: text }).click({ timeout: 500 });
    }).toPass();
  };
  // Reads the area sent with the latest search. Before any search the fallback object yields three
  // undefined values, so a poll keeps trying instead of throwing.
  const sentArea = () => {
    const { State, City, Area } = requests(server, 'GetGlobalSearchResults').at(-1) ?? {};
    return [State, City, Area];
  };

  await line.click();
  await pick('City', 'Hyderabad');
  await pick('Area', 'Begumpet');
  // Begumpet was picked under Hyderabad, so changing the city must empty the area.
  await pick('City', 'Secunderabad');
  await expect(field('Area')).toHaveValue('');
  await pick('Area', 'Tarnaka');
  await checkAccessibility(screen, 'Search Area');
  await field('Area').press('Enter');
  await expect(line).toContainText('Telangana · Secunderabad · Tarnaka');
  await line.click();
  // Leaving with Back drops the typed Alwal: the next search still sends Tarnaka.
  await field('Area').fill('Alwal');
  await pressBack(screen);
  await searchFor(screen, 'dentist');
  await expect.poll(sentArea).toEqual(['Telangana', 'Secunderabad', 'Tarnaka']);
  await line.click();
  // An empty city is allowed. It is sent as an empty string and shown as "All Cities". No search
  // is started here by hand, so the poll passes only if OK repeats the search.
  await field('City').fill('');
  await field('Area').fill('Tarnaka');
  await tap(screen, 'OK');
  await expect.poll(sentArea).toEqual(['Telangana', '', 'Tarnaka']);

  await pressBack(screen);
  await pressBack(screen);
  await searchFor(screen, 'nobody at all');
  await expect(screen.getByText('No professionals found')).toBeVisible();
  // With all three lists failing there are no suggestions to pick, so the fields are filled
  // directly from here on.
  for (const method of ['GetAllStatesMaster', 'GetCityNames', 'GetAreasInfo'])
    server.replies.set(method, { status: 500 });
  await expect(line).toContainText('Telangana · All Cities · Tarnaka');
  await line.click();
  for (const name of ['State', 'City', 'Area']) await field(name).fill('');
  await tap(screen, 'OK');
  await expect(screen.getByText('Please select a State')).toBeVisible();
  await field('State').fill('Telangana');
  await tap(screen, 'OK');
  // A state alone is enough to confirm. It is still sent with the search, but the area button then
  // disappears.
  await expect.poll(sentArea).toEqual(['Telangana', '', '']);
  await expect(line).toBeHidden();
});

test('references open one group and one contact at a time, and stay open under a card', async ({
  openApp,
  server,
}) => {
  // The rows with T 7 add up to 3 + 2 = 5, the number in the Doctors heading. Bala also has a row
  // with T 2, which gives the "(1)" group further down. The null row must do no harm, and Chitra's
  // row must not show at all.
  server.replies.set(
    'GetUserCntctsProCount',
    rowsReply(
      { I: 1, N: '<b>Asha</b>', C: 3, T: 7, CN: '9876543210' },
      null,
      { I: 2, N: 'Bala', C: 2, T: 7 },
      { I: 2, N: 'Bala', C: 1, T: 2 },
      { I: 3, N: 'Chitra', C: 9, T: 3 },
    ),
  );
  // The first answer is an empty list, so tapping Asha sends a call but leaves her entry closed.
  server.replies.set('GetUserCntsPrfrdPros', rowsReply());
  const screen = await open(await openApp('android', 'user'), 'MToviConnects.htm');
  await tap(screen, 'Doctors (5)');
  await expect(screen.getByRole('link', { name: '9876543210' })).toHaveAttribute('href', 'tel:+919876543210');
  const lists = () => requests(server, 'GetUserCntsPrfrdPros');
  const asha = button(screen, '<b>Asha</b> (3)');
  await asha.click();
  await expect.poll(lists).toMatchObject([{ UCUserId: 1, ProfessionType: 7 }]);
  await expect(asha).toHaveAttribute('aria-expanded', 'false');

  // The text has 51 characters, one over the limit, so the button shows 50 of them and three dots.
  server.replies.set('GetUserCntsPrfrdPros', rowsReply({ PUI: 2, PUN: 'Devi', PT: 7, SD: 'x'.repeat(51) }));
  const devi = button(screen, `Devi ${'x'.repeat(50)}...`);
  await asha.click();
  await expect(asha).toHaveAttribute('aria-expanded', 'true');
  await tap(screen, 'Bala (2)');
  await expect(asha).toHaveAttribute('aria-expanded', 'false');
  await asha.click();
  // Bala's list holds the same Devi, so a single match proves that his entry closed when Asha's
  // opened.
  await expect(devi).toHaveCount(1);
  // Asha's empty answer, her filled one and Bala's make three. Opening Asha again adds none, so a
  // filled list is kept while an empty one is asked for again.
  expect(lists()).toHaveLength(3);
  await checkAccessibility(screen, 'Devi');

  await devi.click();
  await expect(title(screen)).toHaveText('Profile Information');
  expect(requests(server, 'GetFullProfessionalDetails')).toMatchObject([{ Mode: 1, TableType: 2 }]);
  await pressBack(screen);
  await expect(devi).toBeVisible();
  await tap(screen, 'Advocates & Lawyers (1)');
  await expect(asha).toBeHidden();
  await expect(button(screen, 'Bala (1)')).toBeVisible();
  await expect(screen.getByText('Chitra')).toHaveCount(0);
  await pressBack(screen);
  await expect(button(screen, 'More Categories')).toBeVisible();
});

test('the sample user’s references lead to a card', async ({ openApp }) => {
  const screen = await open(await openApp('ios', 'user'), 'MToviConnects.htm');
  // Uses the sample data instead of prepared replies. The pattern wants a count that starts with 1
  // to 9, so an empty group fails here.
  await screen.getByRole('button', { name: /^Doctors \([1-9]/ }).click();
  await screen
    .locator('#group_7_Content .contact button')
    .first()
    .click({ position: { x: 30, y: 20 } });
  await screen.locator('.professional').first().click();
  await expect(title(screen)).toHaveText('Profile Information');
});
