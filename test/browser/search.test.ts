import type { Locator } from '@playwright/test';
import type { GlobalSearchRequest } from '../../src/api/discovery.ts';
import {
  type AppScreen,
  answerDialog,
  answerPrompts,
  button,
  checkAccessibility,
  expect,
  holdCalls,
  openUnlisted,
  pageOf,
  pressBack,
  requests,
  rowsReply,
  tap,
  test,
  title,
} from './app.ts';

const box = (screen: AppScreen) => screen.getByPlaceholder('Search by Profession or Name');
const names = (screen: AppScreen) => screen.locator('#divSearchResults .name');

async function openSearch(screen: AppScreen): Promise<void> {
  await button(screen, 'Find Professionals').click();
  await expect(screen.getByRole('heading', { name: 'Search By Category' })).toBeVisible();
}

async function searchFor(screen: AppScreen, text: string): Promise<void> {
  await box(screen).fill(text);
  await box(screen).press('Enter');
}

const rows = (...people: object[]) => [
  '1',
  JSON.stringify({ Table: people.map((person, at) => ({ UI: 900 + at, TAT: 3, ...person })) }),
  String(people.length),
];

/** Where the element stays once the rows around it have their real heights. */
async function topOf(element: Locator): Promise<number> {
  let top = Number.NaN;
  const isSettled = async () => {
    const before = top;
    top = Math.round((await element.boundingBox())?.y ?? Number.NaN);
    return top === before;
  };
  await expect.poll(isSettled).toBe(true);
  return top;
}

test('back returns from the card to the same row, then to the unchanged search home, then home', async ({
  openApp,
  server,
  page,
}) => {
  const people = Array.from({ length: 300 }, (_, at) => ({
    PN: `Person ${at}`,
    TTL: 'A title of many words '.repeat(at % 4),
    RC: at % 2,
  }));
  server.replies.set('GetGlobalSearchResults', { answer: rows(...people) });
  const screen = await openApp('desktop', 'user');
  await page.setViewportSize({ width: 390, height: 500 });
  await openSearch(screen);
  const friends = button(screen, 'Search by Friends');
  await friends.scrollIntoViewIfNeeded();
  await searchFor(screen, 'dentist');
  await expect(names(screen)).toHaveCount(300);

  const row = button(screen, 'Person 211');
  await row.scrollIntoViewIfNeeded();
  const top = await topOf(row);
  server.replies.set('GetFullProfessionalDetails', rowsReply({ UI: 1, PN: 'P' }));
  await row.click();
  await expect(screen.getByRole('heading', { name: 'Profile Information' })).toBeVisible();
  await button(screen, 'Back').click();
  await expect(row).toBeInViewport();
  await expect.poll(() => topOf(row)).toBe(top);
  expect(requests(server, 'GetGlobalSearchResults')).toHaveLength(1);

  await button(screen, 'Back').click();
  await expect(friends).toBeInViewport();
  await expect(names(screen)).toHaveCount(0);
  await button(screen, 'Back').click();
  await expect(screen.getByRole('heading', { name: 'Kovira' })).toBeVisible();
});

test('on a slow connection only the last search is shown, none after back, and the suggestions match the text', async ({
  openApp,
  server,
  alerts,
}) => {
  server.replies.set('GetKeywordsForGlblSrch', (request) => ({
    delay: (request as { strName: string }).strName === 'den' ? 1200 : 100,
  }));
  server.replies.set('GetGlobalSearchResults', (request) => {
    const text = (request as GlobalSearchRequest).Specialization;
    return { answer: rows({ PN: `Found for ${text}` }), delay: text === 'first' ? 1500 : 300 };
  });
  const screen = await openApp('desktop', 'user');
  await openSearch(screen);
  await box(screen).pressSequentially('dentist', { delay: 40 });
  const options = screen.getByRole('option');
  await expect(options).toHaveText(['Dentist']);

  await searchFor(screen, 'first');
  await searchFor(screen, "A&B='s");
  await expect(names(screen)).toHaveText(['Found for A%26B%3D%27s']);
  await expect(screen.locator('.show-preloader')).toHaveCount(0);
  await expect(options).toHaveCount(0);
  await new Promise((passed) => setTimeout(passed, 1500));
  await expect(names(screen)).toHaveText(['Found for A%26B%3D%27s']);
  await expect(screen.locator('#lblSrchMandDiv')).toBeEmpty();

  await searchFor(screen, 'first');
  await pressBack(screen);
  await new Promise((passed) => setTimeout(passed, 2000));
  await expect(names(screen)).toHaveCount(0);
  expect(alerts).toEqual([]);
});

test('whoever corrects a search while it runs loses no letter', async ({ openApp }) => {
  const screen = await openApp('desktop', 'user');
  await openSearch(screen);
  const release = await holdCalls(screen, 'GetGlobalSearchResults');
  await searchFor(screen, 'dentist');
  await box(screen).pressSequentially(' Al');
  release();
  await expect(names(screen).first()).toBeVisible();
  await pageOf(screen).keyboard.type('wal');
  await expect(box(screen)).toHaveValue('dentist Alwal');
});

test('on a small phone with its keyboard open, the tabs don’t cover the last suggestion', async ({
  openApp,
  page,
  server,
}) => {
  const screen = await openApp('desktop', 'user');
  await page.setViewportSize({ width: 360, height: 346 });
  await openSearch(screen);
  await box(screen).pressSequentially('inst');
  await screen.getByRole('option', { name: 'Zumba Instructor' }).click();
  await expect.poll(() => requests(server, 'GetGlobalSearchResults')).toHaveLength(1);
});

test('back aborts a pending search', async ({ openApp, server, page }) => {
  server.replies.set('GetGlobalSearchResults', { delay: 20_000 });
  const screen = await openApp('android', 'user');
  await answerPrompts(page, 'allow');
  await openSearch(screen);
  await searchFor(screen, 'dentist');
  await expect(screen.locator('.show-preloader')).toHaveCount(1);
  await page.getByRole('button', { name: 'Back key' }).click();
  await expect(screen.getByRole('heading', { name: 'Kovira' })).toBeVisible();
  await expect(screen.locator('.show-preloader')).toHaveCount(0);
});

test('a search distinguishes no results from a failure', async ({ openApp, server }) => {
  const screen = await openApp('desktop', 'user');
  await openSearch(screen);
  await box(screen).fill('   ');
  await button(screen, 'Search').click();
  await expect(screen.getByText('Please enter a search term')).toBeVisible();
  expect(requests(server, 'GetGlobalSearchResults')).toEqual([]);

  for (const refused of [false, true]) {
    server.replies.set('GetGlobalSearchResults', { status: 500, times: 1 });
    await searchFor(screen, 'dentist');
    await expect(screen.getByRole('alert')).toContainText('Oops! Some unknown error has occurred.');
    await expect(screen.getByText('No professionals found')).toHaveCount(0);

    if (refused) server.replies.set('GetGlobalSearchResults', { answer: ['0', 'No Data Found'] });
    await searchFor(screen, 'nobody is called so');
    await expect(screen.getByText('No professionals found for the selected search term.')).toBeVisible();
    await expect(screen.locator('#lblSrchMandDiv')).toBeEmpty();
    await button(screen, 'Back').click();
  }
  expect(requests(server, 'GetKeywordsForGlblSrch')).not.toContainEqual(
    expect.objectContaining({ strName: '   ' }),
  );
});

test('a keyword is searched by its ids, however it is typed', async ({ openApp, server }) => {
  const screen = await openApp('desktop', 'user');
  await openSearch(screen);
  await box(screen).fill('dentist');
  await expect(screen.getByRole('option', { name: 'Dentist' })).toBeVisible();
  await box(screen).press('Enter');
  await expect(names(screen).first()).toBeVisible();
  const keyword = server.db.prepare("SELECT id, professionId FROM keywords WHERE name = 'Dentist'").get() as {
    id: number;
    professionId: number;
  };
  expect(requests(server, 'GetGlobalSearchResults')).toMatchObject([
    {
      Specialization: 'dentist',
      UserType: keyword.professionId,
      GlobalProTypeID: keyword.id,
      Latitude: '17.45221332',
      Longitude: '78.50247697',
      State: 'Telangana',
    },
  ]);
});

test('a name is found with the apostrophe that an iPhone types', async ({ openApp, server }) => {
  server.db.prepare("UPDATE users SET name = 'Joseph D''Souza' WHERE name = 'Dr. Ravi Shankar'").run();
  const screen = await openApp('ios', 'user');
  await openSearch(screen);
  await searchFor(screen, 'D’Souza');
  await expect(names(screen)).toHaveText([/Joseph D'Souza/]);
});

test('the counts are fetched once a day, and a missing one is not shown as 0', async ({
  openApp,
  server,
  page,
}) => {
  server.replies.set('GetUserTovisCount', { silent: true, times: 1 });
  // Its reply would fill the same tile.
  server.replies.set('GetUsersAndFrndsCount', { status: 500 });
  const screen = await openApp('desktop', 'user');
  await openSearch(screen);
  const direct = screen.locator('#lblToviDirctProsCount');
  const friends = screen.locator('#lblToviConnectCount');
  await expect(direct).toHaveText(/^[1-9]\d*$/);
  await expect(friends).toBeEmpty();
  await screen.getByRole('button', { name: 'Through Friends' }).click();
  await expect(names(screen).first()).toBeVisible();
  const found = await names(screen).count();
  await button(screen, 'Back').click();
  await expect(friends).toHaveText(String(found));

  const tomorrow = Date.now() + 24 * 60 * 60 * 1000;
  server.clock.now = () => new Date(tomorrow);
  await page.reload();
  await openSearch(screen);
  await expect(friends).toHaveText(String(found));
  await expect.poll(() => requests(server, 'GetUserTovisDirctCount')).toHaveLength(2);
  expect(requests(server, 'GetUserTovisCount')).toHaveLength(2);
});

test('"Through Friends" without rows keeps its count, and asks again', async ({ openApp, server }) => {
  const screen = await openApp('desktop', 'user');
  await openSearch(screen);
  const count = screen.locator('#lblToviConnectCount');
  await expect(count).toHaveText(/^[1-9]\d*$/);
  const known = (await count.textContent()) as string;
  for (const answer of [rows(), ['0', 'No Data Found']]) {
    server.replies.set('GetTovisProfessionalsWithData', { answer });
    await screen.getByRole('button', { name: 'Through Friends' }).click();
    await expect(screen.getByText('No professionals found for the selected search term.')).toBeVisible();
    await button(screen, 'Back').click();
    await expect(count).toHaveText(known);
  }
  expect(requests(server, 'GetTovisProfessionalsWithData')).toHaveLength(2);
});

test('a tile leads through the categories, and back shows each level again', async ({ openApp, server }) => {
  const salon = 'Salons, Spas & Beauty';
  const hostile = `Hair + Nails <i>"'&`;
  const id = server.db.prepare('SELECT id FROM categories WHERE name = ?').pluck().get(salon);
  const { lastInsertRowid } = server.db
    .prepare('INSERT INTO subCategories (categoryId, name) VALUES (?, ?)')
    .run(id, hostile);
  server.db
    .prepare('INSERT INTO keywords (professionId, subCategoryId, name) VALUES (5, ?, ?)')
    .run(lastInsertRowid, hostile);
  server.replies.set('GetGlobalSearchResults', { answer: rows({ PN: hostile }) });

  const screen = await openApp('desktop', 'user');
  await openSearch(screen);
  await button(screen, 'Salons & Spas').click();
  await expect(title(screen)).toHaveText(salon);
  await button(screen, hostile).click();
  await expect(title(screen)).toHaveText(hostile);
  expect(requests(server, 'GetSearchByCategory').at(-1)).toMatchObject({
    Type: 2,
    CN: salon,
    SCN: hostile.replace('+', '$KVPlus$'),
  });
  await button(screen, hostile).click();
  await expect(names(screen)).toHaveText([hostile]);
  await expect(box(screen)).toHaveValue(hostile);

  const asked = requests(server, 'GetSearchByCategory').length;
  for (const level of [hostile, salon]) {
    await button(screen, 'Back').click();
    await expect(title(screen)).toHaveText(level);
  }
  expect(requests(server, 'GetSearchByCategory')).toHaveLength(asked);
  await button(screen, 'Back').click();
  await expect(title(screen)).toHaveText('Categories');
  server.replies.set('GetSearchByCategory', { status: 500 });
  await button(screen, salon).click();
  await expect(screen.getByRole('alert')).toContainText('Oops! Some unknown error has occurred.');
  await button(screen, 'Back').click();
  await expect(button(screen, 'More Categories')).toBeVisible();
});

test('results from the list of all categories lead back to it, and later ones lead home', async ({
  openApp,
  server,
  page,
}) => {
  server.db.prepare("INSERT INTO professions (name) VALUES ('Without keywords')").run();
  const screen = await openApp('android', 'user');
  await answerPrompts(page, 'allow');
  await openUnlisted(screen, 'MNewLanding.htm (all categories)');
  await checkAccessibility(screen, 'Or choose from list below');
  await expect(screen.getByPlaceholder('Enter search term')).toBeVisible();
  await expect(screen.getByText('Without keywords')).toHaveCount(0);

  await tap(screen.locator('section').filter({ hasText: /^DOCTOR/ }), 'Dentist');
  await expect(names(screen).first()).toBeVisible();
  expect(requests(server, 'GetGlobalSearchResults')).toMatchObject([
    server.db
      .prepare("SELECT id AS GlobalProTypeID, professionId AS UserType FROM keywords WHERE name = 'Dentist'")
      .get(),
  ]);
  await pressBack(screen);
  await expect(title(screen)).toHaveText('Search Categories');
  await pressBack(screen);
  await searchFor(screen, 'dentist');
  await expect(names(screen).first()).toBeVisible();
  await pressBack(screen);
  await expect(button(screen, 'More Categories')).toBeVisible();
});

for (const system of ['android', 'ios'] as const) {
  test(`without a place the search home asks for the position: ${system}`, async ({
    openApp,
    page,
    alerts,
  }) => {
    const screen = await openApp(system, 'user');
    await expect(title(screen)).toBeVisible();
    await page.evaluate(() => localStorage.removeItem('MapLctnInfo'));
    await answerPrompts(page, 'refuse');
    await openSearch(screen);
    await answerDialog(screen, 'Read Contacts Permission', 'Not Now');
    const refusal = "Please enable location sharing (GPS) to use Kovira's location based search";
    await expect.poll(() => alerts).toEqual([refusal]);

    await pressBack(screen);
    await answerPrompts(page, 'allow');
    await openSearch(screen);
    await expect(button(screen, 'All Areas All Cities')).toBeVisible();
    await pressBack(screen);
    await page.locator('select[name="contacts"]').selectOption('granted');
    await openSearch(screen);
    await expect(button(screen, 'West Marredpally Secunderabad')).toBeVisible();
    expect(alerts).toEqual([refusal]);
  });
}

test('changing the place repeats a search among the categories', async ({ openApp, server, page }) => {
  const screen = await openApp('android', 'user');
  await answerPrompts(page, 'allow');
  await openSearch(screen);
  await tap(screen, 'More Categories');
  await expect(button(screen, 'Vehicle Services')).toBeVisible();
  await searchFor(screen, 'dentist');
  await expect(names(screen).first()).toBeVisible();
  await page.getByLabel('Latitude').fill('17.4');
  await button(screen, 'Malkajgiri Secunderabad').click();
  await button(screen, 'Current Location').click();
  await expect.poll(() => requests(server, 'GetGlobalSearchResults')).toHaveLength(2);
  const [before, after] = requests(server, 'GetGlobalSearchResults');
  expect(after).toMatchObject({ Specialization: 'dentist', UserType: before?.UserType });
  expect(after?.Latitude).not.toBe(before?.Latitude);
});

test('a failed category load leaves no stale message and no empty levels', async ({ openApp, server }) => {
  const screen = await openApp('desktop', 'user');
  const message = screen.locator('#lblSrchMandDiv');
  await openSearch(screen);
  server.replies.set('GetSearchByCategory', { status: 500, times: 1 });
  await button(screen, 'More Categories').click();
  await expect(message).toContainText('Oops!');
  await searchFor(screen, 'dentist');
  await expect(names(screen).first()).toBeVisible();
  await button(screen, 'Back').click();
  await button(screen, 'More Categories').click();

  // The search home has a tile for Legal Services too, but none for this category.
  await expect(button(screen, 'Vehicle Services')).toBeVisible();
  server.replies.set('GetSearchByCategory', { status: 500, times: 2 });
  await button(screen, 'Legal Services').click();
  await tap(screen, 'Try again');
  await expect(message).toContainText('Oops!');
  await button(screen, 'Home Services').click();
  await expect(screen.getByRole('heading', { level: 1 })).toHaveText('Home Services');
  await expect(message).toBeEmpty();
});

test('the place line opens the card, and neither a long name nor a wide font overflows', async ({
  openApp,
  server,
  page,
}) => {
  const person = { PN: 'Asha', RC: 2, UR: 4, L: '[{"A":"Begumpet"}]', PB: `[{"PB":"${'W'.repeat(50)}"}]` };
  server.replies.set('GetGlobalSearchResults', { answer: rows(person) });
  server.replies.set('GetFullProfessionalDetails', { answer: rows(person) });
  const overflow = (element: Element) => element.scrollWidth - element.clientWidth;
  await page.setViewportSize({ width: 390, height: 844 });
  const screen = await openApp('desktop', 'user');
  await openSearch(screen);
  await screen.locator('.tabs').evaluate((tabs: HTMLElement) => {
    tabs.style.letterSpacing = '0.5px';
  });
  expect.soft(await screen.locator('.tabs [aria-current]').evaluate(overflow)).toBe(0);

  await searchFor(screen, 'asha');
  const place = screen.getByText('Begumpet', { exact: true });
  await expect(place).toHaveCSS('pointer-events', 'auto');
  const { x = 0, y = 0, height = 0 } = (await place.boundingBox()) ?? {};
  await page.mouse.click(x + 30, y + height - 3);
  await expect(screen.getByRole('heading', { name: 'Profile Information' })).toBeVisible();
  expect(await screen.locator('html').evaluate(overflow)).toBe(0);
});

test('a list that appears under the finger ignores the second half of a double tap', async ({
  openApp,
  page,
}) => {
  const tapBringsSettling = async (entry: string, next: string) => {
    // Judged in the moment in which the list appears, however busy the machine is.
    const takesTaps = page.evaluate(
      (selector) =>
        new Promise((answer) => {
          new MutationObserver(() => {
            const control = document.querySelector(selector);
            if (control?.checkVisibility()) answer(getComputedStyle(control).pointerEvents !== 'none');
          }).observe(document.body, { subtree: true, childList: true, attributes: true });
        }),
      next,
    );
    await tap(screen, entry);
    expect(await takesTaps, entry).toBe(false);
  };
  let screen = await openApp('desktop', 'user');
  await tap(screen, 'All Classifieds');
  await tapBringsSettling('MORE', '.posts + .posts .post-title');

  screen = await openApp('desktop', 'user');
  await tap(screen, 'Find Professionals', 'More Categories');
  await tapBringsSettling('Doctors & Health Services', '#divSubCategorySBC .row');
  await tapBringsSettling('Dental Care', '#divListKeywordsSBC .row');
  await tapBringsSettling('Dentist', '#divSearchResults .favourite');
});

test('the counts of the search home don’t wait for the contacts dialog, and its logo leads back', async ({
  openApp,
  page,
}) => {
  const screen = await openApp('android', 'user');
  await answerPrompts(page, 'refuse');
  await openSearch(screen);
  await expect(screen.locator('#lblToviDirctProsCount')).toHaveText(/\d/);
  await answerDialog(screen, 'access to your contacts', 'Not Now');
  await button(screen, 'Kovira').click();
  await expect(title(screen)).toHaveText('Kovira');
});
