/*
 * Drives the app through sign-up and the steps for listing a business, then checks both the screen
 * and the rows and requests on the test server. Tests get a Wizard from openWizard, directly or
 * through openReview, and goToLocation takes it to the third step, where the position is asked
 * for. The rows are found again by the mobile number that signed up. Prepared replies, routes and
 * permission answers have to be set before the step that triggers them; openWizard itself allows
 * the prompts on phones, so a test that wants a refusal sets it after that call.
 */
import type { Locator, Page, Route } from '@playwright/test';
import type { Server } from '../../server/server.ts';
import {
  type AppScreen,
  answerPrompts,
  button,
  checkAccessibility,
  choosePicture,
  expect,
  markPlace,
  pressBack,
  pressEnter,
  requests,
  type System,
  tap,
  test,
} from './app.ts';

/**
 * Typed at sign-up and used again in the database queries, so both must keep the same value.
 */
const NUMBER = '9876543210';

/**
 * The signed-in screen together with the two buttons that move between steps. The functions are
 * bound to that screen, so tests can take them out of the object and call them alone.
 */
interface Wizard {
  screen: AppScreen;
  next(): Promise<void>;
  back(): Promise<void>;
}

interface Given {
  openApp(system: System): Promise<AppScreen>;
  server: Server;
  page: Page;
}

/** Signs up with a new number and chooses to list a business. All permission requests are allowed. */
async function openWizard({ openApp, server, page }: Given, system: System = 'android'): Promise<Wizard> {
  const screen = await openApp(system);
  // The desktop run skips this, as it has no prompts to answer. A later call replaces this answer,
  // which the refusal tests rely on.
  if (system !== 'desktop') await answerPrompts(page, 'allow');
  await tap(screen, 'Get Started');
  await screen.getByLabel('Mobile Number').fill(NUMBER);
  await screen.getByLabel('I agree to the').check();
  await tap(screen, 'Get OTP');
  // The code can be read only after the server has recorded the text message. Exactly one is
  // expected, so a doubled "Get OTP" request would also fail here.
  await expect.poll(() => server.texts.length).toBe(1);
  // Takes the first run of six digits from the message, whatever words stand around it.
  await screen.getByLabel('Enter OTP').fill(/\d{6}/.exec(server.texts[0]?.text ?? '')?.[0] ?? '');
  await tap(screen, 'Verify');
  await tap(screen, 'PROFESSIONALS/ BUSINESSES');
  return { screen, next: () => tap(screen, 'Next'), back: () => tap(screen, 'Back') };
}

/** Fills the first two steps. */
async function goToLocation({ screen, next }: Wizard): Promise<void> {
  // Filters for alerts with at least one character, so empty alert elements that are already in
  // the page don't count. The wizard must open without any error showing.
  await expect(screen.getByRole('alert').filter({ hasText: /./ })).toHaveCount(0);
  const name = screen.getByLabel('Name', { exact: true });
  const profession = screen.getByLabel('Profession', { exact: true });
  await name.fill('Lakshmi Rao');
  // Enter in a field that isn't the step's last one moves the focus on, as the next check shows,
  // and doesn't submit the step.
  await name.press('Enter');
  await expect(profession).toBeFocused();
  await profession.fill('tutor');
  // The typed "tutor" merely narrows the list; the profession is set by choosing the option.
  await screen.getByRole('option', { name: 'Tutor & Trainer' }).click();
  await screen.getByLabel('Select Keywords').fill('Vedic Maths');
  await next();
  await screen.getByLabel('Business (Company) Name').fill('Bright Star Tutorials');
  // Enter in a step's last field submits the step.
  await pressEnter(screen.getByLabel('Your Title/Designation'));
}

/**
 * Works from the location step and ends there again: the map opens, the place is marked, and
 * "Select" takes it over. The caller still has to go on to the review.
 */
async function pickOnMap(screen: AppScreen, place: string): Promise<void> {
  await screen.getByRole('button', { name: 'Pick Location' }).click();
  await markPlace(screen, place);
  await screen.getByRole('button', { name: 'Select' }).click();
}

/** Double-taps "Confirm". */
async function confirm(screen: AppScreen): Promise<void> {
  // The second click comes while the save may still be running. Tests that count requests or rows
  // therefore also prove that one double tap saves once.
  await screen.getByRole('button', { name: 'Confirm' }).dblclick();
}

/**
 * Returns every location of the signed-up user, not just the latest. Tests compare the whole
 * array, so a listing that was saved twice shows up as a second row.
 */
function savedPlaces(server: Server) {
  return server.db
    .prepare(
      `SELECT business, title, address, area, city, pincode, latitude, longitude
       FROM locations JOIN users ON users.id = userId WHERE mobile = ?`,
    )
    .all(NUMBER);
}

/** Until then, a start opens the onboarding. */
async function untilHomeIsSaved(screen: AppScreen): Promise<void> {
  const record = () => screen.locator('html').evaluate(() => localStorage.getItem('TotalUserInfo'));
  // Has to be awaited before a reload, because the record in the browser's storage is what the
  // next start goes by.
  await expect.poll(record).toContain('"ISL":1');
}

/**
 * The title is never typed: goToLocation only presses Enter in that field, and the saved value
 * equals the chosen profession.
 */
const listing = { business: 'Bright Star Tutorials', title: 'Tutor & Trainer' };
/**
 * The columns that picking "Begumpet" on the map must save. Spread together with the listing
 * above, they make up a full row of savedPlaces.
 */
const begumpet = {
  address: '10 Prakash Nagar Road',
  area: 'Begumpet',
  city: 'Hyderabad',
  pincode: '500016',
  latitude: 17.4441,
  longitude: 78.4662,
};

test('a business is listed at the place that its review showed', async ({ openApp, server, page }) => {
  const wizard = await openWizard({ openApp, server, page });
  const { screen, next, back } = wizard;
  await goToLocation(wizard);
  await expect(screen.getByText('West Marredpally, Secunderabad, Telangana')).toBeVisible();

  await pickOnMap(screen, 'Begumpet');
  // The second tap falls on "Confirm", which takes the place of "Next".
  await screen.getByRole('button', { name: 'Next' }).dblclick();
  const place = screen.getByText('Begumpet, Hyderabad, Telangana - 500016');
  await expect(place).toBeVisible();
  // The review is the fourth screen, so three steps back reach the first one and three steps
  // forward return. The picked place and the keywords must survive the whole way.
  for (let step = 0; step < 3; step++) await back();
  for (let step = 0; step < 3; step++) await next();
  await expect(place).toBeVisible();
  await expect(screen.getByText('Keywords: Vedic Maths')).toBeVisible();

  // Applies to one request only: the first save is answered with a failure, and the second reaches
  // the server's normal handling.
  server.replies.set('ManageUTPUserDetails', { answer: ['1', '1'], times: 1 });
  await confirm(screen);
  await expect(page.getByText('Failed to save your details')).toBeVisible();
  // After the failure the review is still open with its data, so the user can simply confirm
  // again.
  await expect(place).toBeVisible();
  await confirm(screen);
  await expect(screen.getByText('Successfully activated your account.')).toBeVisible();
  expect(savedPlaces(server)).toEqual([{ ...listing, ...begumpet }]);
  // Two calls of confirm make four clicks, but only two requests may arrive: the failed one and
  // the successful one.
  expect(server.log.filter(({ method }) => method === 'ManageUTPUserDetails')).toHaveLength(2);

  await untilHomeIsSaved(screen);
  await page.reload();
  await expect(screen.getByRole('heading', { name: 'Post and Search Classifieds' })).toBeVisible();
});

test('the current location replaces a place picked on the map, but not a street typed meanwhile', async ({
  openApp,
  server,
  page,
}) => {
  const wizard = await openWizard({ openApp, server, page }, 'ios');
  const { screen, next } = wizard;
  await goToLocation(wizard);
  await pickOnMap(screen, 'Begumpet');
  // Sets the position that the device will report, so it has to come before the tap on "Choose My
  // Current Location".
  await page.getByRole('combobox', { name: 'Place' }).selectOption('Tarnaka');
  // Holds back the address lookup until the street is typed. The reply then surely arrives after
  // the user's text, which is the case where it could overwrite it.
  const typeStreet = async (route: Route) => {
    await screen.getByLabel('Street Address').fill('Flat 4');
    await route.continue();
  };
  // Matches the lookup by coordinates, and only once. It is registered before the click, as the
  // request would otherwise slip past.
  await page.route('**/maps/geocode?lat*', typeStreet, { times: 1 });
  await screen.getByRole('button', { name: 'Choose My Current Location' }).click();
  await expect(screen.getByText('Tarnaka, Secunderabad')).toBeVisible();
  await next();
  await confirm(screen);
  await expect(screen.getByText('Successfully activated your account.')).toBeVisible();
  // The street stays as typed while area and city come from the new position. Anything left over
  // from Begumpet would fail the comparison.
  const tarnaka = { address: 'Flat 4', area: 'Tarnaka', city: 'Secunderabad' };
  expect(savedPlaces(server)).toEqual([expect.objectContaining(tarnaka)]);
});

test('desktop mode lists a business at its fixed position, without the maps service', async ({
  openApp,
  server,
  page,
}) => {
  // Blocks the maps script before the app opens, so nothing in this test can depend on it.
  await page.route('**/maps/script.js*', (route) => route.abort());
  const wizard = await openWizard({ openApp, server, page }, 'desktop');
  await goToLocation(wizard);
  await expect(wizard.screen.getByText('West Marredpally, Secunderabad')).toBeVisible();
  await wizard.screen.getByLabel('Street Address').fill('4 Typed Lane');
  // Without the maps script no place can be picked here. The tap must neither block "Next" nor
  // change the typed street or the fixed position, as the saved row shows.
  await wizard.screen.getByRole('button', { name: 'Pick Location' }).click();
  await wizard.next();
  await confirm(wizard.screen);
  await expect(wizard.screen.getByText('Successfully activated your account.')).toBeVisible();
  expect(savedPlaces(server)).toEqual([
    expect.objectContaining({ address: '4 Typed Lane', latitude: 17.45221332, longitude: 78.50247697 }),
  ]);
});

/**
 * One way in which the device gives no position, with what the user then sees. Without a toast,
 * the test checks that the request to enable location sharing didn't appear.
 */
interface Failure {
  /**
   * The result is only awaited and never read, so helpers with different return values fit.
   */
  arrange(page: Page): Promise<unknown>;
  /** The permission dialog appears and must be dismissed. */
  explained?: true;
  toast?: string;
}

/**
 * Each key completes the title of a test, so it has to read well after "although the position is".
 */
const FAILURES: Record<string, Failure> = {
  'refused once': {
    arrange: (page) => answerPrompts(page, 'refuse'),
    toast: 'Please enable location sharing (GPS)',
  },
  'refused for good': {
    arrange: (page) =>
      page.getByRole('combobox', { name: 'Location', exact: true }).selectOption('Refused for good'),
    explained: true,
  },
  // The user can pick a place without waiting for the time-out.
  'never delivered': {
    arrange: (page) => page.getByRole('combobox', { name: 'Place' }).selectOption('Never answers'),
  },
};

for (const [name, { arrange, explained, toast }] of Object.entries(FAILURES)) {
  test(`a business is listed although the position is ${name}`, async ({ openApp, server, page }) => {
    const wizard = await openWizard({ openApp, server, page });
    const { screen, next } = wizard;
    // Has to run after openWizard, which allows the prompts, and before the location step, which
    // asks for the position.
    await arrange(page);
    await goToLocation(wizard);
    if (explained) await page.getByRole('alertdialog').getByRole('button', { name: 'Not Now' }).click();
    if (toast) await expect(page.getByText(toast)).toBeVisible();
    // With no position and no picked place, "Next" stays on the step and shows the message.
    await next();
    await expect(screen.getByText('Please choose a location')).toBeVisible();
    // Counts once without waiting. That is enough here, since the message of the step has already
    // appeared by now.
    if (!toast) expect(await page.getByText('Please enable location sharing').count()).toBe(0);

    await pickOnMap(screen, 'Begumpet');
    await next();
    await confirm(screen);
    await expect(screen.getByText('Successfully activated your account.')).toBeVisible();
    expect(savedPlaces(server)).toEqual([{ ...listing, ...begumpet }]);

    // The first address that is found later becomes the home, so the next start doesn't ask for one.
    await page.getByRole('combobox', { name: 'Location', exact: true }).selectOption('Allowed');
    // Undoes the failure that was arranged, so that the position can be found from here on.
    await answerPrompts(page, 'allow');
    await tap(screen, 'Close', 'Find Professionals');
    // The listing alone must not have stored a home address.
    expect(requests(server, 'InsertUserAddress')).toEqual([]);
    // Two addresses are found in turn, and the header follows both. Only the first may become the
    // home: at the end the header shows Alwal, but the one stored address is Tarnaka.
    for (const place of ['Tarnaka', 'Alwal']) {
      await page.getByRole('combobox', { name: 'Place' }).selectOption(place);
      // Found by its id because its text changes with each place.
      await screen.locator('#tdLocationHeader').click();
      await tap(screen, 'Current Location');
      await expect(screen.locator('#tdLocationHeader')).toContainText(place);
    }
    await untilHomeIsSaved(screen);
    // An array in toMatchObject must also have the same length, so a second request for Alwal
    // would fail.
    expect(requests(server, 'InsertUserAddress')).toMatchObject([{ Area: 'Tarnaka' }]);
    await page.reload();
    await expect(screen.getByRole('heading', { name: 'Post and Search Classifieds' })).toBeVisible();
  });
}

test('a home that is chosen after a listing without a position isn’t replaced by the next address', async ({
  openApp,
  server,
  page,
}) => {
  const wizard = await openWizard({ openApp, server, page });
  const { screen, next } = wizard;
  // Replaces the "allow" that openWizard gave, so the business is listed without a position.
  await answerPrompts(page, 'refuse');
  await goToLocation(wizard);
  await pickOnMap(screen, 'Tarnaka');
  await next();
  await confirm(screen);
  await expect(button(screen, 'Close')).toBeVisible();
  await answerPrompts(page, 'allow');
  await tap(screen, 'Close', 'Find Professionals', 'Professional Corner', 'Set your Home Location', 'Change');
  // "Change" has already opened the map, so the place is marked directly and pickOnMap isn't
  // needed.
  await markPlace(screen, 'Begumpet');
  await tap(screen, 'Select');
  await expect(screen.getByText('Begumpet, Hyderabad')).toBeVisible();
  await pressBack(screen);
  await tap(screen, 'Find Professionals', 'Begumpet Hyderabad', 'Current Location');
  // Waits until the newly found address is in use. Checking the home earlier could pass before
  // anything had a chance to replace it.
  await expect(button(screen, 'West Marredpally Secunderabad')).toBeVisible();
  await tap(screen, 'Professional Corner', 'Set your Home Location');
  await expect(screen.getByText('Begumpet, Hyderabad')).toBeVisible();
});

test('leaving the wizard asks for confirmation and opens the onboarding', async ({
  openApp,
  server,
  page,
}) => {
  // The list of professions is still loading.
  server.replies.set('GetAllProfessions_21', { silent: true });
  const { screen } = await openWizard({ openApp, server, page });
  // One locator serves both ways of leaving, so "Cancel" and the phone's back key must ask the
  // same question.
  const question = page.getByRole('alertdialog').filter({ hasText: 'discard the changes' });
  await screen.getByRole('button', { name: 'Cancel' }).click();
  await question.getByRole('button', { name: 'No' }).click();
  // "No" keeps the wizard open with its data; the number from the sign-up is still in its field.
  await expect(screen.getByLabel('Contact Number')).toHaveValue(NUMBER);
  await page.getByRole('button', { name: 'Back key' }).click();
  await question.getByRole('button', { name: 'Yes' }).click();
  await expect(screen.getByRole('heading', { name: 'Step 1 of 2' })).toBeVisible();
});

/**
 * Waits for the address that belongs to the found position before going on, because "Next" without
 * a location would stay on the step.
 */
async function openReview(given: Given, system: System): Promise<AppScreen> {
  const wizard = await openWizard(given, system);
  await goToLocation(wizard);
  await expect(wizard.screen.getByText('West Marredpally, Secunderabad')).toBeVisible();
  await wizard.next();
  return wizard.screen;
}

/**
 * An image has the natural width 0 until its data is loaded, so this tells a shown picture from a
 * mere element. It returns the poll itself: callers add the matcher and await that.
 */
function widthOf(image: Locator) {
  return expect.poll(() => image.evaluate((loaded: HTMLImageElement) => loaded.naturalWidth));
}

for (const system of ['android', 'ios', 'desktop'] as const) {
  test(`the listing’s picture is checked, previewed and uploaded after the save: ${system}`, async ({
    openApp,
    server,
    page,
    alerts,
  }) => {
    const screen = await openReview({ openApp, server, page }, system);
    const preview = screen.locator('#UTOPImgProfile img');
    await tap(screen, 'Profile picture');
    await expect(screen.locator('#DivImageLinks button')).toHaveText([
      'Take Picture',
      'Select Picture',
      'Cancel',
    ]);
    await choosePicture(screen, 'Dunes');
    await widthOf(preview).toBeGreaterThan(0);

    // Earlier alerts are left out by their count. "Cancel" must add none and "Wrong type" exactly
    // one, hence a single message for both samples.
    const before = alerts.length;
    for (const sample of ['Cancel', 'Wrong type'] as const) {
      await tap(screen, 'Profile picture');
      await choosePicture(screen, sample);
    }
    await expect
      .poll(() => alerts.slice(before))
      .toEqual(['Please select a file of the type: jpg, jpeg or png']);
    await tap(screen, 'Profile picture');
    await checkAccessibility(screen, 'Remove Picture');
    await tap(screen, 'View Picture');
    await widthOf(screen.getByRole('img', { name: 'Picture', exact: true })).toBeGreaterThan(0);
    await tap(screen, 'Close');
    // The previews so far come without any upload; the picture is sent only after "Confirm".
    expect(requests(server, 'Mode=1')).toEqual([]);

    await confirm(screen);
    await expect(screen.locator('[data-page="MBookmarkLanding.htm"]')).toBeVisible();
    expect(requests(server, 'Mode=1')).toHaveLength(1);
    // The join goes from the user's picture to the stored file, so a row proves that the file
    // exists and that the user refers to it.
    const stored = server.db.prepare('SELECT type FROM files JOIN users ON picture = path WHERE mobile = ?');
    expect(stored.all(NUMBER)).toEqual([{ type: 'image/jpeg' }]);
  });
}

test('refused access keeps the sheet open, and a refused upload is reported', async ({
  openApp,
  server,
  page,
  alerts,
}) => {
  const screen = await openReview({ openApp, server, page }, 'android');
  // The wizard needed the permissions to be allowed; from here the request for pictures is
  // refused.
  await answerPrompts(page, 'refuse');
  await tap(screen, 'Profile picture', 'Select Picture');
  await expect.poll(() => alerts).toContain('Please allow the storage permission');
  await expect(screen.getByText('Take Picture')).toBeVisible();
  await pressBack(screen);
  await expect(screen.getByText('Take Picture')).toBeHidden();

  await answerPrompts(page, 'ask');
  await tap(screen, 'Profile picture');
  await choosePicture(screen, 'Sunset', 'Take Picture');
  await expect(screen.locator('#UTOPImgProfile img')).toBeVisible();
  // Prepared only now, after the picture is chosen. The listing itself is saved normally, so the
  // landing page must open although the upload fails.
  server.replies.set('Mode=1', { answer: ['0', '', ''] });
  await confirm(screen);
  await expect(screen.locator('[data-page="MBookmarkLanding.htm"]')).toBeVisible();
  await expect.poll(() => alerts).toContain('Failed to upload the image. Please try again.');
});

test('a dialog takes no taps while a save runs', async ({ openApp, server, page }) => {
  const screen = await openReview({ openApp, server, page }, 'desktop');
  await tap(screen, 'Profile picture');
  const cancel = screen.locator('#DivImageLinks').getByText('Cancel');
  // The promise's function runs at once, so the real resolver is in place before the route below
  // is registered.
  let refuse = () => {};
  const refused = new Promise<void>((resolve) => {
    refuse = resolve;
  });
  // Keeps the save running until refuse is called, then lets it fail. Everything in between
  // happens during the save.
  await page.route('**/ManageUTPUserDetails*', (route) => refused.then(() => route.abort()));
  // The picture sheet is open above the button, so a normal click would wait for it to be
  // reachable. The event is sent to the button directly.
  await screen.locator('#btnUTPConfirm').dispatchEvent('click');
  await expect(screen.locator('.show-preloader:popover-open')).toBeVisible();
  // With force, Playwright doesn't wait for the button to be reachable, so the click lands on
  // whatever lies on top at that spot.
  await cancel.click({ force: true });
  await page.keyboard.press('Enter');
  await expect(cancel).toBeVisible();

  refuse();
  // Without force this waits until the button can be reached again, so it also shows that the
  // failed save frees the dialog.
  await cancel.click();
  await expect(cancel).toBeHidden();
});
