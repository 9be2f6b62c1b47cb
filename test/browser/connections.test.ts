/*
 * Drives the screens that link a user with friends, contacts and professionals, in a browser and
 * against a test server. A test usually prepares rows in the database before it opens the app,
 * acts through the page, and then compares what is shown with counts it read earlier, so the
 * checks don't depend on how many sample rows exist. The `server` object is the shared state
 * between test and app: `server.db` holds the rows, `server.replies` replaces answers by method
 * name, and `requests` tells how often the app asked. That last count is how the tests tell a list
 * that was kept from one that was fetched again. Controls of the simulated phone are reached
 * through `page`, the app itself through `screen`.
 */
import { SAMPLE_ACCOUNTS } from '../../samples/accounts.ts';
import { insert, type Row } from '../../server/database.ts';
import type { Server } from '../../server/server.ts';
import {
  type AppScreen,
  answerDialog,
  answerPrompts,
  button,
  checkAccessibility,
  expect,
  holdCalls,
  idOf,
  listItem,
  openUnlisted,
  pageOf,
  pressBack,
  requests,
  tab,
  tap,
  test,
  title,
} from './app.ts';

/**
 * Parsed as HTML, this name would turn into an image element and its text would be gone, so
 * finding it again as plain text shows that the screen escapes names. The apostrophe also tries
 * the quoting and, further down, the filter.
 */
const HOSTILE = `<img src=x onerror=alert(1)> O'Neil`;
const USER = SAMPLE_ACCOUNTS.user.mobile;
const DOCTOR = SAMPLE_ACCOUNTS.doctor.mobile;
/**
 * The tests below rely on the owner of this number being a friend of `USER`: they rename that row
 * and look for the new name among the friends.
 */
const ARJUN = '9849011217';

/**
 * Hidden entries are left out, so a count taken from this follows what the user sees and not what
 * is in the DOM.
 */
const names = (screen: AppScreen) => screen.locator('.people .name').filter({ visible: true });
/**
 * Writes straight to the database, which a screen that has already loaded does not notice. The
 * tests therefore call it before `openApp`. A number that matches no row changes nothing and
 * raises no error.
 */
const rename = (server: Server, mobile: string, name: string) =>
  server.db.prepare('UPDATE users SET name = ? WHERE mobile = ?').run(name, mobile);

/**
 * Shared by the tests in this module and never reset, so that two calls of `addConnect` can't
 * produce the same number, even in different tests.
 */
let professionalsAdded = 0;

/** Adds a professional without ratings, whom the user with this number follows and recommends. */
function addConnect(server: Server, of: string, columns: Row): number {
  // The counter is raised after use: the first professional gets 9555000000, the second
  // 9555000001.
  const mobile = String(9555000000 + professionalsAdded++);
  // The caller's columns come last and so win over these defaults; the first test passes
  // `registered: 0` that way. There is no default for the name.
  const id = insert(server.db, 'users', { mobile, registered: 1, professionId: 7, createdAt: 0, ...columns });
  // Both flags are set, so the connection survives the loss of one of them. The first test has to
  // take away the recommendation and the favourite before the professional leaves the list.
  insert(server.db, 'connections', {
    userId: idOf(server, of),
    professionalId: id,
    followed: 1,
    recommended: 1,
    createdAt: 0,
  });
  return id;
}

/**
 * Waits for the title, because callers count the names right afterwards and a count, unlike an
 * assertion, does not retry.
 */
async function openDirectConnects(screen: AppScreen): Promise<void> {
  await tap(screen, 'Find Professionals');
  await screen.getByRole('button', { name: '1st Degree' }).click();
  await expect(title(screen)).toHaveText('Direct Connects');
}

async function recommendedBy(screen: AppScreen, friend: string): Promise<number> {
  // Text such as "Recommending 12" gives 12. If the words are missing, the result is NaN and not
  // 0.
  return Number(/Recommending (\d+)/.exec((await listItem(screen, friend).textContent()) ?? '')?.[1]);
}

/**
 * Needs a professional without ratings, shown in the current list: the third radio button gives 3,
 * so one rating makes "1 total" and an average of 3.00. The total is awaited before going back, so
 * that the save is done by then. The last check shows that the list underneath took over the new
 * rating.
 */
async function rate(screen: AppScreen, name: string): Promise<void> {
  await tap(listItem(screen, name), 'RATE');
  await tap(screen, 'Write a review');
  await screen.getByRole('radio').nth(2).check();
  await tap(screen, 'Save');
  await expect(screen.getByText('1 total')).toBeVisible();
  await pressBack(screen);
  await expect(listItem(screen, name)).toContainText('Avg: 3.00 1 Rating(s)');
}

test('Direct Connects keeps a new rating and a changed switch through the filter', async ({
  openApp,
  server,
  alerts,
}) => {
  addConnect(server, USER, { name: HOSTILE });
  addConnect(server, USER, { name: 'Only Listed', registered: 0 });
  const screen = await openApp('desktop', 'user');
  await openDirectConnects(screen);
  // Includes both professionals added above, and serves as the base for the counts after the
  // removal.
  const total = await names(screen).count();
  await checkAccessibility(screen, `Professionals you are directly connected with: ${total}`);

  await rate(screen, HOSTILE);
  const recommend = listItem(screen, HOSTILE).getByRole('switch');
  // Only the first change of the switch is answered with '0', which the app takes as a failure.
  // The switch has to return to its checked state, and the second click then reaches the server's
  // own handling.
  server.replies.set('UpdateSecurityType', { answer: ['0'], times: 1 });
  await recommend.click();
  await expect.poll(() => alerts).toContain('Failed to share Direct Connects');
  await expect(recommend).toBeChecked();
  await recommend.click();
  await expect(recommend).not.toBeChecked();

  const filter = screen.getByLabel('Filter by Name or Profession');
  await filter.fill('zzz');
  await expect(screen.getByText('Kovira cannot find any professionals connected to you')).toBeVisible();
  // The filter ignores case and also looks at the profession, and the next text shows that a
  // leading space doesn't count either.
  await filter.fill('DENTIST');
  await expect(names(screen)).toHaveCount(1);
  await filter.fill(" o'NEIL");
  await expect(names(screen)).toHaveText([HOSTILE]);
  // The row was filtered out and came back, so the switch and the rating must come from the
  // updated data and not from what the list held when it was first loaded.
  await expect(recommend).not.toBeChecked();
  await expect(listItem(screen, HOSTILE)).toContainText('1 Rating(s)');
  await tap(screen, 'Clear');
  await tap(listItem(screen, 'Only Listed'), 'RATE');
  await expect.poll(() => alerts.at(-1)).toContain('This professional is not registered with Kovira');
  // Rating, switching and filtering have all worked on the list from the first fetch. The second
  // fetch comes only after the favourite is removed.
  expect(requests(server, 'GetDirectConnectsInfo')).toHaveLength(1);

  // Neither recommended nor a favourite, the professional is no connect any more.
  await tap(screen, HOSTILE, 'Favorite');
  await answerDialog(screen, 'Remove from Favorites?', 'Confirm');
  // The list is fetched again while the profile is still open, so it is already one shorter when
  // back uncovers it.
  await expect.poll(() => requests(server, 'GetDirectConnectsInfo')).toHaveLength(2);
  await expect(title(screen)).toHaveText('Profile Information');
  await pressBack(screen);
  await expect(names(screen)).toHaveCount(total - 1);
  await pressBack(screen);
  await expect(screen.locator('#lblToviDirctProsCount')).toHaveText(String(total - 1));
});

test('"Recommend" off reaches the recommenders, a friend’s count and that friend’s tile', async ({
  openApp,
  openSecondApp,
  server,
}) => {
  const { user, tailor } = SAMPLE_ACCOUNTS;
  // Having the user's number among the doctor's contacts is what makes the user a friend in the
  // doctor's app.
  insert(server.db, 'contacts', { userId: idOf(server, DOCTOR), mobile: USER, name: user.name });
  // `followed` is left out, so the recommendation alone holds this connection, and switching it
  // off ends it.
  insert(server.db, 'connections', {
    userId: idOf(server, USER),
    professionalId: idOf(server, tailor.mobile),
    recommended: 1,
    createdAt: 0,
  });
  const friend = await openSecondApp('desktop', 'doctor');
  const tile = friend.locator('#lblToviConnectCount');
  await tap(friend, 'Find Professionals');
  // `innerText` reads once without waiting, and an empty tile would turn into 0, so a digit has to
  // be there first.
  await expect(tile).toHaveText(/\d/);
  const throughFriends = Number(await tile.innerText());
  await tap(friend, 'Search by Friends');
  const recommended = await recommendedBy(friend, user.name);

  const screen = await openApp('desktop', 'user');
  await openDirectConnects(screen);
  await listItem(screen, tailor.name).getByRole('switch').click();
  await expect(listItem(screen, tailor.name).getByRole('switch')).not.toBeChecked();
  // The friend's app loaded its numbers before the switch was changed. After the reload both the
  // tile and the friend's own count must be lower by exactly one.
  await pageOf(friend).reload();
  await tap(friend, 'Find Professionals');
  await expect(tile).toHaveText(String(throughFriends - 1));
  await tap(friend, 'Search by Friends');
  expect(await recommendedBy(friend, user.name)).toBe(recommended - 1);

  // localStorage outlives a closed page, so it is emptied first; otherwise what the doctor's app
  // stored could carry over into the app opened for the tailor.
  await pageOf(friend).evaluate(() => localStorage.clear());
  await pageOf(friend).close();
  const professional = await openSecondApp('desktop', 'tailor');
  await tap(professional, 'Find Professionals', 'Professional Corner', 'Recommendations & Reviews');
  await expect(professional.getByText('You do not have any recommendations')).toBeVisible();
});

test('a contact is listed as a professional, with a place from the map', async ({
  openApp,
  server,
  page,
  alerts,
}) => {
  const screen = await openApp('android', 'user');
  await answerPrompts(page, 'allow');
  await openDirectConnects(screen);
  const total = await names(screen).count();
  await tap(screen, 'Add Professional Connects');
  await checkAccessibility(screen, 'Ramesh (plumber)');
  // The shorter text replaces the longer one at once, and the list must settle on the result for
  // the last text, which is one contact.
  await screen.getByLabel('Search Contacts').fill('ram');
  await screen.getByLabel('Search Contacts').fill('ra');
  await expect(screen.getByRole('listitem')).toHaveCount(1);

  await tap(screen, 'Add Ramesh (plumber)');
  const profession = screen.getByLabel('Type the profession');
  // Text that was typed but not picked from the options does not count as a profession, so this
  // save is refused before anything is sent.
  await profession.fill('typed, not picked');
  await tap(screen, 'Save');
  await checkAccessibility(screen, 'Please select atleast one profession');
  await profession.fill('plumb');
  await screen.getByRole('option', { name: 'Plumber', exact: true }).click();
  await tap(screen, 'Pick Location', 'Select');
  await expect(screen.locator('#lblCFPPlace')).toContainText('Telangana');
  // One failed save must leave the form open and filled, because the next tap on Save repeats it
  // without entering anything again.
  server.replies.set('InsertSelfProdessionalsDataNew', { answer: ['1', '2'], times: 1 });
  await tap(screen, 'Save');
  await expect.poll(() => alerts.at(-1)).toContain('Failed to save professional(s)');
  await tap(screen, 'Save');
  await expect.poll(() => alerts.at(-1)).toBe('Successfully saved the selected professional(s)');
  // Index 1 is the repeat after the failed save. It still carries the state from the place picked
  // on the map, and the mobile number goes out as a number, not as a string.
  expect(requests(server, 'InsertSelfProdessionalsDataNew')[1]).toMatchObject({
    Mobile: 9849011505,
    State: 'Telangana',
  });
  await expect(button(screen, 'Add Ramesh (plumber)')).toBeHidden();

  await tap(screen, 'Add Gopal (carpenter)');
  // The form is used for one contact after another, so the profession and the place of the
  // previous one must be gone.
  await expect(screen.locator('#divCntMultSpecializations, #lblCFPPlace')).toHaveText(['', '']);
  // With a position that never arrives, back is the only way out: it has to remove the waiting
  // overlay and return to the contacts, without saving this one.
  await page.getByRole('combobox', { name: 'Place' }).selectOption('Never answers');
  await tap(screen, 'Current Location');
  await expect(screen.locator('.show-preloader')).toBeVisible();
  await pressBack(screen);
  await expect(screen.locator('.show-preloader')).toBeHidden();
  await expect(title(screen)).toHaveText('Add Professional Connects');
  // Holding the answer shows that back changes the screen at once and does not wait for the list.
  // The new professional appears after the release.
  const release = await holdCalls(screen, 'GetDirectConnectsInfo');
  await pressBack(screen);
  await expect(title(screen)).toHaveText('Direct Connects');
  release();
  await expect(listItem(screen, 'Ramesh (plumber)')).toContainText('Plumber');
  await pressBack(screen);
  // One more than at the start: the first contact was saved, the second was given up.
  await expect(screen.locator('#lblToviDirctProsCount')).toHaveText(String(total + 1));
});

test('back waits for the save of a contact, which then shows in Direct Connects', async ({
  openApp,
  page,
  server,
}) => {
  // The contact is put into the database directly, so this test needs no phone book and no
  // permission prompts.
  insert(server.db, 'contacts', { userId: idOf(server, USER), mobile: '9555999999', name: HOSTILE });
  const screen = await openApp('desktop', 'user');
  await openDirectConnects(screen);
  await tap(screen, 'Add Professional Connects', `Add ${HOSTILE}`);
  await expect(screen.getByRole('dialog').getByRole('heading').first()).toHaveText(`${HOSTILE} - 9555999999`);
  await screen.getByLabel('Type the profession').fill('plumb');
  await screen.getByRole('option').first().click();
  const release = await holdCalls(screen, 'InsertSelfProdessionalsDataNew');
  await tap(screen, 'Save');
  await pressBack(screen);
  // A browser may close a dialog on a repeated Escape even though the page refused the first one,
  // so a single press would not be enough to show that the dialog stays during the save.
  for (let presses = 0; presses < 3; presses += 1) await page.keyboard.press('Escape');
  await expect(screen.getByRole('dialog')).toBeVisible();
  release();
  await expect(screen.getByRole('dialog')).toBeHidden();
  // The refresh after the save fails once. The old list must stay usable below the error, and "Try
  // again" then gets the real answer with the new contact in it.
  server.replies.set('GetDirectConnectsInfo', { status: 500, times: 1 });
  await pressBack(screen);
  await expect(title(screen)).toHaveText('Direct Connects');
  // What was shown before stays, with its filter.
  await checkAccessibility(screen, 'Oops!');
  await screen.getByLabel('Filter by Name or Profession').fill('a');
  await expect(names(screen).first()).toBeVisible();
  await tap(screen, 'Clear', 'Try again');
  await expect(button(screen, HOSTILE)).toBeVisible();
  await expect(screen.getByText('Oops!')).toBeHidden();
});

test('a friend’s professional is rated, and back leads through the same lists', async ({
  openApp,
  server,
  page,
}) => {
  rename(server, ARJUN, HOSTILE);
  addConnect(server, ARJUN, { name: '<b>New</b> Doctor' });
  const screen = await openApp('ios', 'user');
  await answerPrompts(page, 'allow');
  await tap(screen, 'Find Professionals');
  // The number is filled in later than the tile itself, and `textContent` on the next line does
  // not wait for it.
  await expect(screen.locator('#lblToviConnectCount')).toHaveText(/\d/);
  const tile = await screen.locator('#lblToviConnectCount').textContent();
  await tap(screen, 'Search by Friends');
  await checkAccessibility(screen, `Pros Recommended by Friends : ${tile}`);
  await expect(screen.getByText(`Friends using Kovira : ${await names(screen).count()}`)).toBeVisible();
  const recommended = await recommendedBy(screen, HOSTILE);

  await tap(screen, HOSTILE);
  await checkAccessibility(screen, '<b>New</b> Doctor');
  // The number promised next to the friend's name must equal the number of professionals listed
  // behind it.
  await expect(names(screen)).toHaveCount(recommended);
  await expect(screen.locator('.distance').first()).toHaveText(/^\d+\.\d km$/);
  await rate(screen, '<b>New</b> Doctor');
  await pressBack(screen);
  await expect(title(screen)).toHaveText('Search by Friends');
  // Going back has shown the lists that were already there; neither was fetched a second time.
  expect(requests(server, 'GetUserFriendsResults')).toHaveLength(1);
  expect(requests(server, 'GetFriendsDetails')).toHaveLength(1);

  // These answers have no `times`, so each stays in force until the next one replaces it. Opening
  // the friend again asks the server anew, which is why the failure and then the empty result can
  // show up after a successful visit.
  for (const [standIn, text] of [
    [{ status: 500 }, 'Oops! Some unknown error'],
    [{ answer: ['0'] }, 'No professionals found for the selected search term'],
  ] as const) {
    server.replies.set('GetUserFriendsResults', standIn);
    await tap(screen, HOSTILE);
    await expect(screen.getByText(text)).toBeVisible();
    await pressBack(screen);
  }
  await pressBack(screen);
  await expect(button(screen, 'More Categories')).toBeVisible();
});

test('a hidden friend leaves the friends and the tile', async ({ openApp, server, alerts }) => {
  rename(server, ARJUN, HOSTILE);
  // Reached through this friend only, this professional must drop out of the tile once the friend
  // is hidden.
  addConnect(server, ARJUN, { name: 'Known to one friend' });
  const screen = await openApp('desktop', 'user');
  const tile = screen.locator('#lblToviConnectCount');
  await tap(screen, 'Find Professionals');
  await expect(tile).toHaveText(/\d/);
  const before = Number(await tile.textContent());
  await tap(screen, 'Profile', 'Friends On Kovira');
  const hidden = screen.getByRole('region', { name: 'Hidden' });
  await checkAccessibility(screen, 'None');
  const total = await names(screen).count();

  // The first attempt is turned down and must raise an alert. Waiting for that alert keeps the
  // second click, which succeeds, from overlapping with the first answer.
  server.replies.set('ManageUserFrnds', { answer: ['1', '1'], times: 1 });
  await listItem(screen, HOSTILE).getByRole('switch').click();
  await expect.poll(() => alerts).toHaveLength(1);
  await listItem(screen, HOSTILE).getByRole('switch').click();
  await expect(names(hidden)).toHaveText([HOSTILE]);
  // A hidden friend still counts in this total, but no longer in the number on "Search by
  // Friends", which is `total - 1` below.
  await expect(screen.getByText(`Total: ${total}`)).toBeVisible();
  await pressBack(screen);
  await expect(title(screen)).toHaveText('Profile');
  await tap(screen, 'Find Professionals');
  // The friend may take several professionals along, so the number only has to be lower. It is
  // polled because the tile may show the old number until the refresh arrives.
  await expect.poll(async () => Number(await tile.textContent())).toBeLessThan(before);
  await tap(screen, 'Search by Friends');
  await expect(screen.getByText(`Friends using Kovira : ${total - 1}`)).toBeVisible();
  await expect(button(screen, HOSTILE)).toBeHidden();
});

for (const system of ['android', 'ios'] as const) {
  test(`contacts who aren’t on Kovira are invited by SMS on ${system}`, async ({ openApp, server, page }) => {
    // In a link for a text message, an unescaped `&` or `#` would cut the text off. The name
    // stands at the end of the message, so the check below fails if anything is lost.
    rename(server, USER, 'A & B #1 ₹5');
    // The server learns the phone book only during this visit.
    server.db.prepare('DELETE FROM contacts WHERE userId = ?').run(idOf(server, USER));
    const screen = await openApp(system, 'user');
    await answerPrompts(page, 'allow');
    await screen.getByLabel('More').click();
    await tap(screen, 'Invite Friends');
    await checkAccessibility(screen, 'Venkat Uncle');
    await expect(screen.getByText('Aarti Deshpande')).toBeHidden();
    await tap(screen, 'Invite');
    await expect(screen.getByText('Please select at least one contact from the list')).toBeVisible();

    await screen.getByLabel('Venkat Uncle').check();
    // "Select All" covers only the contacts that the search leaves visible, while the one checked
    // before stays selected though it is now hidden. The message therefore goes to two numbers.
    await screen.getByLabel('Search Phone Contacts').fill('deepa');
    await screen.getByLabel('Select All').check();
    await tap(screen, 'Invite');
    await expect(page.locator('#handed li')).toHaveText(
      /^Text message to 9849011501, 9849011507\sI use Kovira.* - A & B #1 ₹5$/,
    );
    await pressBack(screen);
    await expect(title(screen)).toHaveText('Kovira');
  });
}

test('without access to the contacts, inviting says how to give it', async ({ openApp }) => {
  const screen = await openApp('android', 'user');
  await screen.getByLabel('More').click();
  await tap(screen, 'Invite Friends');
  // The first dialog belongs to the phone, the second is the app's own explanation. Declining both
  // must still leave a screen that tells how to go on.
  await answerDialog(screen, 'access your contacts', 'Don’t allow');
  await answerDialog(screen, 'To invite your friends/clients to use Kovira', 'Not Now');
  await checkAccessibility(screen, 'To invite friends from your phone');
});

test('inviting tells each failure, and offers everybody when the registered numbers are missing', async ({
  openApp,
  server,
  alerts,
}) => {
  const screen = await openApp('desktop', 'user');
  const invite = async () => {
    await screen.getByLabel('More').click();
    await tap(screen, 'Invite Friends');
  };
  // An empty answer counts as a failure. The app stays where it was, so `invite` can open the menu
  // again straight away.
  server.replies.set('GetInviteProClientContacts', { answer: [], times: 1 });
  await invite();
  await expect.poll(() => alerts).toEqual(['Failed to get the invite contacts']);
  await invite();
  // Ten here and eleven at the end: with the registered numbers at hand one contact is left out,
  // and without them nobody is.
  await expect(screen.getByRole('listitem')).toHaveCount(10);
  await screen.getByLabel('Select All').check();
  server.replies.set('GetInviteMessages', { status: 500 });
  await tap(screen, 'Invite');
  await expect.poll(() => alerts.at(-1)).toContain('Oops!');
  await pressBack(screen);
  server.replies.set('GetRegisteredMobNos', { status: 500 });
  await invite();
  await expect(screen.getByRole('listitem')).toHaveCount(11);
});

test('Friends & Followers leads to a follower’s profile and to the request for reviews', async ({
  openApp,
  server,
  page,
}) => {
  // In SQLite, REPLACE removes a row that collides on a unique key and inserts a new one, so
  // columns not named here fall back to their defaults.
  const follow = (mobile: string) =>
    server.db
      .prepare('REPLACE INTO connections (userId, professionalId, followed, createdAt) VALUES (?, ?, 1, ?)')
      .run(idOf(server, mobile), idOf(server, DOCTOR), Date.now());
  follow(SAMPLE_ACCOUNTS.newcomer.mobile);
  follow(SAMPLE_ACCOUNTS.tailor.mobile);
  rename(server, SAMPLE_ACCOUNTS.tailor.mobile, HOSTILE);
  const screen = await openApp('android', 'doctor');
  await answerPrompts(page, 'allow');
  await expect(title(screen)).toHaveText('Kovira');
  server.replies.set('GetFriendsDetails', { status: 500, times: 1 });
  await openUnlisted(screen, 'MFandF.htm');
  await expect(screen.getByText('Oops!')).toBeVisible();
  // Tapping the tab repeats the request that failed. Tapping it once more after it has loaded
  // sends nothing, which the count of two further down confirms.
  await tab(screen, 'Friends').click();
  await checkAccessibility(screen, 'Friends using Kovira');
  await tab(screen, 'Friends').click();
  await tab(screen, 'Followers').click();
  await checkAccessibility(screen, 'Your Recommenders');
  // An anonymous recommender must not lead to a profile, so the entry has no button at all.
  await expect(listItem(screen, 'Anonymous').getByRole('button')).toHaveCount(0);
  await tap(screen, HOSTILE);
  await expect(title(screen)).toHaveText('Profile Information');
  await pressBack(screen);

  await tap(screen, 'Invite friends to follow you');
  await checkAccessibility(screen, 'Venkat Uncle');
  await screen.getByLabel('Venkat Uncle').check();
  await tap(screen, 'Invite Friends to Review You');
  await expect(page.locator('#handed li')).toContainText('9849011507 Happy with my work?');
  await pressBack(screen);
  await expect(screen.getByText('Your Recommenders')).toBeVisible();
  expect(requests(server, 'GetFriendsDetails')).toHaveLength(2);
  expect(requests(server, 'GetFandFDetails')).toHaveLength(1);

  await screen.getByText('More', { exact: true }).click();
  await tap(screen, 'Invite Friends');
  await expect(title(screen)).toHaveText('Invite Friends to Kovira');
  await pressBack(screen);
  await expect(screen.locator('[data-page="MQandR.htm"]')).toBeVisible();

  await openUnlisted(screen, 'MFandF.htm');
  await expect(title(screen)).toHaveText('Friends & Followers');
  await pressBack(screen);
  await expect(screen.getByText('Search By Category')).toBeVisible();
});

test('Professionals Connect filters by name or keyword, in pages of 100', async ({
  openApp,
  server,
  page,
}) => {
  // Two full pages. The full stop closes the number, so that "extra 7." finds number 7 alone and
  // not 70 to 79 as well.
  for (let number = 1; number <= 200; number += 1) addConnect(server, ARJUN, { name: `<i>Extra ${number}.` });
  const screen = await openApp('android', 'user');
  await answerPrompts(page, 'allow');
  await expect(title(screen)).toHaveText('Kovira');
  await openUnlisted(screen, 'MProfessionalsConnect.htm');
  await expect(names(screen)).toHaveCount(100);
  const filter = screen.getByLabel('Search with Name');
  // The filter covers the whole result and not just the hundred names on show: the second page
  // still holds matches, and 200 are found in total.
  await filter.fill('<i>extra');
  await tap(screen, 'Show More...');
  await expect(names(screen)).toHaveCount(200);
  await expect(screen.getByText('Found 200 results')).toBeVisible();
  await expect(button(screen, 'Show More...')).toBeHidden();
  await filter.fill('dentist');
  await checkAccessibility(screen, 'Including');
  await filter.fill('zzz');
  await expect(
    screen.getByText('Kovira cannot find any professionals connected to your friends'),
  ).toBeVisible();
  await filter.fill('extra 7.');
  await tap(screen, 'Reviews');
  await expect(title(screen)).toHaveText('Ratings and Reviews');
  await pressBack(screen);
  // The filter has survived the visit to the reviews. The exact match also demands the singular
  // "result".
  await expect(screen.getByText('Found 1 result', { exact: true })).toBeVisible();
  await pressBack(screen);
  await expect(button(screen, 'More Categories')).toBeVisible();
});
