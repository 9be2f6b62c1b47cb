/*
 * Checks how a place moves through the app: from the map or the phone's position into the home
 * location, the search header, the searches sent and the address fields. The surrounding page
 * simulates the phone, so tests set the position in its Place list and work the app through its
 * screen. The maps service turns a position into names, and several tests delay or replace its
 * answers. Requests on the server show what was really sent, which the screen alone would not
 * reveal.
 */
import {
  type AppScreen,
  answerPrompts,
  button,
  expect,
  holdCalls,
  markPlace,
  ONLY_A_ROAD,
  pressBack,
  requests,
  search,
  tap,
  test,
} from './app.ts';

async function openHomeLocation(screen: AppScreen): Promise<void> {
  await screen.getByRole('button', { name: 'Find Professionals' }).click();
  await screen.getByRole('button', { name: 'Profile' }).click();
  await screen.getByRole('button', { name: 'Set your Home Location' }).click();
}

for (const system of ['desktop', 'android'] as const) {
  test(`the home location is changed on the map: ${system}`, async ({ openApp, server, page }) => {
    const screen = await openApp(system, 'user');
    if (system !== 'desktop') await answerPrompts(page, 'allow');
    await openHomeLocation(screen);
    await expect(screen.getByText('Malkajgiri, Secunderabad')).toBeVisible();

    // Cancelling after a place was marked must neither change the text nor send the save. This
    // comes before the real change, while the log can still be free of such calls.
    await screen.getByRole('button', { name: 'Change' }).click();
    await markPlace(screen, 'Begumpet');
    await screen.getByRole('button', { name: 'Cancel' }).click();
    await expect(screen.getByText('Malkajgiri, Secunderabad')).toBeVisible();
    expect(server.log.some(({ method }) => method === 'ManageUserAddress')).toBe(false);

    await screen.getByRole('button', { name: 'Change' }).click();
    await markPlace(screen, 'Begumpet');
    await screen.getByRole('button', { name: 'Select' }).click();
    await expect(screen.getByText('Begumpet, Hyderabad')).toBeVisible();

    // Opening the screen anew shows that the place was kept and not just written into the open
    // screen.
    await screen.getByRole('button', { name: 'Back' }).click();
    await screen.getByRole('button', { name: 'Set your Home Location' }).click();
    await expect(screen.getByText('Begumpet, Hyderabad')).toBeVisible();
  });
}

test('a failed save of the home location is reported, and the old place stays', async ({
  openApp,
  server,
  alerts,
}) => {
  const screen = await openApp('desktop', 'user');
  await openHomeLocation(screen);
  // The save can fail in two ways, with an answer of 0 in a normal response or with an HTTP error.
  // Both must end in the same message.
  for (const reply of [{ answer: ['0', ''] }, { status: 500 }]) {
    server.replies.set('ManageUserAddress', reply);
    // Emptied in place, as the fixture fills this same array. Otherwise the second round would
    // find two messages.
    alerts.length = 0;
    await screen.getByRole('button', { name: 'Change' }).click();
    await markPlace(screen, 'Begumpet');
    await screen.getByRole('button', { name: 'Select' }).click();
    await expect.poll(() => alerts).toEqual([expect.stringContaining('unknown error')]);
    await expect(screen.getByText('Malkajgiri, Secunderabad')).toBeVisible();
  }
});

test('a home location is saved and confirmed even if the user goes back meanwhile', async ({
  openApp,
  alerts,
}) => {
  const screen = await openApp('desktop', 'user');
  await openHomeLocation(screen);
  // Held so that back is pressed while the save is surely still running.
  const release = await holdCalls(screen, 'ManageUserAddress');
  await tap(screen, 'Change');
  await markPlace(screen, 'Begumpet');
  await tap(screen, 'Select');
  await expect(screen.getByText('This is your primary location.')).toBeVisible();
  await expect(screen.locator('.show-preloader')).toBeVisible();
  await pressBack(screen);
  await expect(screen.getByText('This is your primary location.')).toBeHidden();
  release();
  await expect.poll(() => alerts).toEqual(['Successfully saved your details']);
  await pressBack(screen);
  // The search header has to show the new place, though the screen that saved it was gone when the
  // answer came.
  await tap(screen, 'Find Professionals');
  await expect(screen.getByRole('button', { name: 'Begumpet Hyderabad' })).toBeVisible();
});

test('another place is chosen in the header of the search', async ({ openApp, page }) => {
  const screen = await openApp('android', 'user');
  await answerPrompts(page, 'allow');
  await screen.getByRole('button', { name: 'Find Professionals' }).click();
  await screen.getByRole('button', { name: 'Malkajgiri Secunderabad' }).click();
  await screen.getByRole('button', { name: 'Pick Location' }).click();
  await markPlace(screen, 'Begumpet');
  await screen.getByRole('button', { name: 'Select' }).click();

  await screen.getByRole('button', { name: 'Begumpet Hyderabad' }).click();
  await page.getByRole('combobox', { name: 'Place' }).selectOption('Tarnaka');
  await screen.getByRole('button', { name: 'Current Location' }).click();
  await expect(screen.getByRole('button', { name: 'Tarnaka Secunderabad' })).toBeVisible();
});

// The last value is the latitude that the search must send. In the second case it is 12.9, taken
// from the stored place even though its names are empty.
for (const [left, stored, from] of [
  ['no place', '', '17.45221332'],
  ['a place without names', '{"Lat":12.9,"Lng":77.6,"State":"","City":"","Area":""}', '12.9'],
]) {
  test(`with ${left} stored, a search doesn’t wait for the maps service, which names the place later`, async ({
    openApp,
    page,
    server,
  }) => {
    let release = () => {};
    const released = new Promise<void>((resolve) => {
      release = resolve;
    });
    // Set up before the app opens, so that its request for the maps script can't slip through.
    await page.route('**/maps/script.js*', (route) => released.then(() => route.continue()));
    const screen = await openApp('android', 'user');
    await answerPrompts(page, 'allow');
    await expect(screen.getByRole('heading', { level: 1 })).toBeVisible();
    // Evaluated on an element in the app's frame, so the value lands in the storage that the app
    // reads. It must be there before the search starts.
    await screen
      .locator('html')
      .evaluate((_, place) => localStorage.setItem('MapLctnInfo', place), stored ?? '');
    await search(screen, 'dentist');
    await expect(screen.getByRole('region', { name: 'Results' })).toBeFocused();
    expect(requests(server, 'GetGlobalSearchResults')).toMatchObject([{ Latitude: from }]);
    // The script is still held here, so the search has run with coordinates alone. Releasing it
    // fills in the names without another tap.
    await expect(screen.getByRole('button', { name: 'All Areas All Cities' })).toBeVisible();
    release();
    await expect(screen.getByRole('button', { name: 'West Marredpally Secunderabad' })).toBeVisible();
  });
}

test('the place stays until a new one has its names', async ({ openApp, page, alerts }) => {
  const screen = await openApp('android', 'user');
  await answerPrompts(page, 'allow');
  // Each lookup takes the next answer from the front: the first tap gets an empty list, the second
  // ONLY_A_ROAD. Neither may replace the place.
  const answers = [[], ONLY_A_ROAD];
  await page.route('**/maps/geocode?lat*', (route) => route.fulfill({ json: answers.shift() }));
  await tap(screen, 'Find Professionals');
  const told = 'Unable to get the location information, please try again.';
  for (const toasts of [[told], [told, told]]) {
    await tap(screen, 'Malkajgiri Secunderabad', 'Current Location');
    await expect.poll(() => alerts).toEqual(toasts);
  }
  await expect(button(screen, 'Malkajgiri Secunderabad')).toBeVisible();
  await pressBack(screen);
  // A new post's form is checked as well, as the header alone could hide that the place had
  // changed elsewhere.
  await tap(screen, 'All Classifieds', 'Create Post', 'Ask a Question');
  await expect(screen.getByText('Malkajgiri, Secunderabad')).toBeVisible();
});

test('a search is repeated at another place, and not at the same one', async ({ openApp, page, server }) => {
  let lookups = 0;
  await page.route('**/maps/geocode?lat*', (route) => {
    lookups += 1;
    return route.continue();
  });
  const screen = await openApp('android', 'user');
  await answerPrompts(page, 'allow');
  await search(screen, 'dentist');
  await expect(screen.getByRole('region', { name: 'Results' })).toBeFocused();
  // Begumpet comes twice. Each choice looks its position up, which makes three lookups, but the
  // repeated one starts no search. Together with the first search that makes three requests:
  // 17.45221332, 17.4441 and another latitude.
  for (const place of ['Begumpet', 'Begumpet', 'Tarnaka']) {
    await page.getByRole('combobox', { name: 'Place' }).selectOption(place);
    await screen.locator('#tdLocationHeader').click();
    await tap(screen, 'Current Location');
    await expect(screen.locator('#tdLocationHeader')).toContainText(place);
  }
  const latitudes = () => requests(server, 'GetGlobalSearchResults').map(({ Latitude }) => Latitude);
  await expect.poll(latitudes).toEqual(['17.45221332', '17.4441', expect.not.stringContaining('17.4441')]);
  expect(lookups).toBe(3);

  // A position that never comes must not trap the user: back ends the waiting.
  await page.getByRole('combobox', { name: 'Place' }).selectOption('Never answers');
  await screen.locator('#tdLocationHeader').click();
  await tap(screen, 'Current Location');
  await expect(screen.locator('.show-preloader')).toBeVisible();
  await pressBack(screen);
  await expect(screen.locator('.show-preloader')).toBeHidden();
});

const profile = ['Find Professionals', 'Professional Corner', 'Edit your Profile'];

// Each row holds the taps to the form, the taps before Pick Location and the label of the street's
// box. A business address offers Pick Location directly, so its second list is empty.
for (const [name, opened, chooser, label] of [
  ['Edit Profile', profile, ['Change Location'], 'Street Address'],
  ['a business address', [...profile, '+ Add another Listing/Location'], [], 'Address'],
  ['an event', ['All Classifieds', 'Create Post', 'Post an Event'], ['Change'], 'Address/Landmark'],
] as const) {
  test(`${name} gets the street of the new place, and without one keeps only what was typed`, async ({
    openApp,
    page,
  }) => {
    const screen = await openApp('android', 'doctor');
    await answerPrompts(page, 'allow');
    await tap(screen, ...opened);
    const street = screen.getByRole('textbox', { name: label, exact: true });
    const pick = async (place: string) => {
      await tap(screen, ...chooser, 'Pick Location');
      await markPlace(screen, place);
      await tap(screen, 'Select');
      await expect(screen.getByText(place)).toBeVisible();
    };
    await pick('Tarnaka');
    await expect(street).toHaveValue(/^\d+ (Osmania University|Vijayapuri) Road$/);

    // The first result is the one with the street.
    await page.route('**/maps/geocode?lat*', async (route) =>
      route.fulfill({ json: (await (await route.fetch()).json()).slice(1) }),
    );
    // With no street in the answer, the box must lose the Tarnaka street that the app had filled
    // in. Text typed by the user, here Flat 4, has to survive the next pick.
    await pick('Begumpet');
    await expect(street).toHaveValue('');
    await street.fill('Flat 4');
    await pick('Alwal');
    await expect(street).toHaveValue('Flat 4');
  });
}
