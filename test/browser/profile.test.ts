import type { Page } from '@playwright/test';
import { SAMPLE_ACCOUNTS } from '../../samples/accounts.ts';
import type { Server } from '../../server/server.ts';
import {
  type Account,
  type AppScreen,
  answerDialog,
  answerPrompts,
  button,
  checkAccessibility,
  choosePicture,
  codeSentTo,
  endSessions,
  expect,
  holdCalls,
  idOf,
  isSimulated,
  loseReply,
  markPlace,
  ONLY_A_ROAD,
  openUnlisted,
  pageOf,
  pressBack,
  pressEnter,
  requests,
  type System,
  signIn,
  tap,
  test,
  title,
} from './app.ts';
import { arrivedPicture, cameraPhoto, drawPicture } from './pictureFiles.ts';

const SYSTEMS = ['android', 'ios', 'desktop'] as const;
const UNSAVED = 'You have made changes to your profile';

type OpenApp = (system: System, account?: Account) => Promise<AppScreen>;

async function allowAll(screen: AppScreen): Promise<void> {
  if (isSimulated(screen)) await answerPrompts(pageOf(screen), 'allow');
}

async function openDashboard(openApp: OpenApp, system: System, account: Account): Promise<AppScreen> {
  const screen = await openApp(system, account);
  await allowAll(screen);
  await tap(screen, 'Find Professionals', account === 'user' ? 'Profile' : 'Professional Corner');
  return screen;
}

async function openProfile(openApp: OpenApp, system: System, account: Account): Promise<AppScreen> {
  const screen = await openDashboard(openApp, system, account);
  await tap(screen, 'Edit your Profile');
  await expect(field(screen, 'Name')).toBeVisible();
  return screen;
}

/** A covered screen has fields of the same names. */
const field = (screen: AppScreen, name: string) =>
  screen.getByRole('textbox', { name, exact: true }).or(screen.getByRole('combobox', { name, exact: true }));

const keywordBox = (screen: AppScreen) => field(screen, 'Select Keywords for users to find you with');

function locationsOf(server: Server, account: keyof typeof SAMPLE_ACCOUNTS) {
  return server.db
    .prepare<[number], Record<string, unknown>>('SELECT * FROM locations WHERE userId = ? ORDER BY id')
    .all(idOf(server, SAMPLE_ACCOUNTS[account].mobile));
}

const storedValue = (page: Page, key: string) => page.evaluate((key) => localStorage.getItem(key), key);

for (const system of SYSTEMS) {
  test(`another user sees the new name, keyword and picture at once: ${system}`, async ({
    openApp,
    openSecondApp,
    server,
    alerts,
    page,
  }) => {
    const before = locationsOf(server, 'doctor');
    const screen = await openProfile(openApp, system, 'doctor');
    await checkAccessibility(screen, '+ Add another Listing/Location');
    await field(screen, 'Name').fill('Dr. Ravi Varma');
    await keywordBox(screen).fill('Pacemaker Care');
    await tap(screen, 'Profile picture');
    await choosePicture(screen, 'Dunes');
    await expect.poll(() => alerts).toContain('Successfully updated your profile picture');
    const path = (await storedValue(page, 'EPImagePath')) ?? '';
    expect(path).toMatch(/^uploads\/\w+\.jpg$/);
    await expect.poll(() => storedValue(page, 'TotalUserInfo')).toContain(path);
    if (system !== 'desktop') {
      await screen.locator('#divLblLatLong').click();
      await markPlace(screen, 'Begumpet');
      await tap(screen, 'Cancel');
    }
    await tap(screen, 'Save');
    await expect(title(screen)).toHaveText('Professional Corner');
    expect(alerts).toContain('Successfully updated your profile');
    expect(locationsOf(server, 'doctor')).toEqual(before);

    const other = await openSecondApp('desktop', 'user');
    await tap(other, 'Find Professionals');
    await other.getByRole('combobox').fill('Pacemaker Care');
    await other.getByRole('combobox').press('Enter');
    await other.getByText('Dr. Ravi Varma').click();
    const card = other.locator('[data-page="MFullDetails.htm"]');
    await expect(card).toContainText('Pacemaker Care');
    await expect(card).toContainText('Cardiologist');
    await expect(card.locator(`img[src*="${path}"]`)).toBeVisible();
  });

  test(`a further location is added, edited and removed, and unsaved input survives: ${system}`, async ({
    openApp,
    server,
    alerts,
  }) => {
    const screen = await openProfile(openApp, system, 'tailor');
    const count = locationsOf(server, 'tailor').length;
    await field(screen, 'Name').fill('Salma Khan');
    await screen.locator('#lnkKoviraLstng').click();
    await expect(title(screen)).toHaveText('Add Business Address');
    await expect(button(screen, 'Add')).toBeHidden();
    await tap(screen, 'Pick Location');
    if (system !== 'desktop') {
      await markPlace(screen, 'Begumpet');
      await tap(screen, 'Select');
    }
    await field(screen, 'Business Name').fill('Salma Bridal');
    await field(screen, 'Address').fill('<img src=x onerror=alert(1)>');
    await tap(screen, 'Add');
    await checkAccessibility(screen, 'Please enter the contact number for this location');
    await pressBack(screen);
    await answerDialog(screen, 'Changes made on this screen will be lost', 'No');
    await field(screen, 'Contact Number(s)').fill('9849011203');
    server.replies.set('ManageUserLocationsNew', { answer: ['0', ''], times: 1 });
    const release = await holdCalls(screen, 'ManageUserLocationsNew');
    await tap(screen, 'Add');
    await pressBack(screen);
    release();
    await expect.poll(() => alerts).toContain('Failed to update the location');
    server.replies.set('GetUserLocationsDetailsNew', { status: 500, times: 1 });
    await field(screen, 'Landmark').press('Enter');
    const card = screen.getByRole('article').filter({ hasText: 'Salma Bridal' });
    await expect(card).toContainText('<img src=x onerror=alert(1)>');
    const added = locationsOf(server, 'tailor').at(-1);
    expect(added).toMatchObject({ area: system === 'desktop' ? 'West Marredpally' : 'Begumpet' });

    await tap(card, 'Add Pictures');
    await expect(button(screen, 'Add a picture')).toHaveCount(15);
    await button(screen, 'Add a picture').first().click();
    await choosePicture(screen, 'Hills');
    await expect(button(screen, 'Add a picture')).toHaveCount(14);
    await checkAccessibility(screen, '3 MB or less; maximum number of pictures - 15).');
    await pressBack(screen);
    await tap(card, 'Add Pictures');
    await tap(screen, 'Photo 1', 'Remove Picture');
    await answerDialog(screen, 'Do you want to delete this picture?', 'OK');
    await expect(button(screen, 'Add a picture')).toHaveCount(15);
    await pressBack(screen);

    await tap(card, 'Edit');
    await expect(field(screen, 'Business Name')).toHaveValue('Salma Bridal');
    await pressBack(screen);
    await tap(card, 'Edit');
    await expect(title(screen)).toHaveText('Add Business Address');
    await field(screen, 'Contact Number(s)').fill('9849011204');
    server.replies.set('GetUserLocationsDetailsNew', { status: 500, times: 1 });
    await tap(screen, 'Add');
    await expect(card).toContainText('9849011204');
    expect(locationsOf(server, 'tailor').at(-1)).toEqual({ ...added, contactNumbers: '9849011204' });

    await tap(card, 'Remove');
    await answerDialog(screen, 'delete the user location?', 'OK');
    await expect(card).toBeHidden();
    expect(locationsOf(server, 'tailor')).toHaveLength(count);

    await expect(field(screen, 'Name')).toHaveValue('Salma Khan');
    await pressBack(screen);
    if (system === 'desktop') {
      await expect(button(screen, 'Yes'), 'a second Enter discards nothing').toBeFocused();
    }
    await answerDialog(screen, UNSAVED, 'No');
    await expect(title(screen)).toHaveText('Professional Corner');
    expect(requests(server, 'UpdateUserDetails21')).toEqual([]);
  });

  test(`the number is changed, and the account deleted without a trace: ${system}`, async ({
    openApp,
    server,
    alerts,
    page,
  }) => {
    const NEW = '9876501234';
    const screen = await openProfile(openApp, system, 'user');
    const change = async (mobile: string) => {
      await field(screen, 'Enter Mobile Number').fill(mobile);
      await tap(screen, 'Change');
    };
    const activate = async (code: () => string) => {
      await expect(screen.getByText(`An OTP has been sent to ${NEW}`)).toBeVisible();
      await screen.getByLabel('Enter OTP').fill(code());
      await tap(screen, 'Activate');
    };
    await tap(screen, 'Change Mobile Number');
    await change(SAMPLE_ACCOUNTS.user.mobile);
    await checkAccessibility(screen, 'existing mobile number are same');
    await change(SAMPLE_ACCOUNTS.doctor.mobile);
    await expect.poll(() => alerts).toContain('Mobile number already exists');
    await change(NEW);
    await checkAccessibility(screen, 'You can request OTP to be sent again after');
    await activate(() => '1');
    await expect.poll(() => alerts.at(-1)).toContain('not the code we sent you');
    await tap(screen, 'Change Mobile Number');
    await change(NEW);
    // Pasting the whole message will do.
    await activate(() => server.texts.at(-1)?.text ?? '');
    await expect(screen.locator('#txtEMobileNo')).toHaveText(NEW);

    // The start must not depend on a fresh record.
    server.replies.set('GetUserDetails_21', { status: 500 });
    const letStart = await holdCalls(screen, 'GetUserProfessionType');
    await page.reload();
    await allowAll(screen);
    letStart();
    await tap(screen, 'Find Professionals', 'Profile');
    server.replies.delete('GetUserDetails_21');
    server.replies.set('DeleteKoviraAccount', { answer: ['0', ''], times: 1 });
    for (const outcome of ['unknown error', 'Successfully deleted your Kovira Account']) {
      await tap(screen, 'Delete your Account');
      await answerDialog(screen, 'All your data will be permanently deleted', 'Delete');
      await expect.poll(() => alerts.at(-1)).toContain(outcome);
    }
    expect(requests(server, 'DeleteKoviraAccount').at(-1)).toMatchObject({ LogMobileNo: NEW });
    await expect(button(screen, 'Get Started')).toBeVisible();
    expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toMatch(
      /Ananya|Malkajgiri|9876501234/,
    );

    await signIn(screen, server, NEW);
    await tap(screen, 'INDIVIDUALS');
    if (system !== 'desktop') expect(requests(server, 'ActivateUser26')[0]).not.toHaveProperty('RegID', '0');
    await expect(title(screen)).toHaveText('Step 1 of 2');
    await expect(screen.getByRole('textbox')).toHaveValue('');
  });
}

test('a number change whose reply was lost is confirmed after all, and such a deletion clears the phone', async ({
  openApp,
  server,
  page,
  alerts,
}) => {
  const NEW = '9876501234';
  const screen = await openProfile(openApp, 'android', 'user');
  const changeNumber = async () => {
    await tap(screen, 'Change Mobile Number');
    await field(screen, 'Enter Mobile Number').fill(NEW);
    await tap(screen, 'Change');
    await expect(screen.getByText(`An OTP has been sent to ${NEW}`)).toBeVisible();
    await screen.getByLabel('Enter OTP').fill(codeSentTo(server, NEW));
  };
  await changeNumber();
  await loseReply(screen, 'EP_GetMobileOtp16');
  await tap(screen, 'Activate');
  await expect.poll(() => alerts.splice(0)).toEqual([expect.stringContaining('unknown error')]);
  await pressBack(screen);
  await changeNumber();
  await tap(screen, 'Activate');
  await expect.poll(() => alerts.splice(0)).toEqual(['Successfully changed your mobile number']);
  await expect(screen.locator('#txtEMobileNo')).toHaveText(NEW);

  await pressBack(screen);
  await loseReply(screen, 'DeleteKoviraAccount');
  await tap(screen, 'Delete your Account');
  await answerDialog(screen, 'All your data will be permanently deleted', 'Delete');
  await expect.poll(() => alerts.splice(0)).toEqual([expect.stringContaining('unknown error')]);
  await page.reload();
  await expect(button(screen, 'Get Started')).toBeVisible();
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toMatch(/Ananya|Malkajgiri|9876501234/);
  expect(alerts).toEqual([]);
});

test('a deletion that failed clears nothing once the app has started again', async ({
  openApp,
  server,
  page,
  alerts,
}) => {
  const screen = await openDashboard(openApp, 'desktop', 'user');
  server.replies.set('DeleteKoviraAccount', { status: 500 });
  await tap(screen, 'Delete your Account');
  await answerDialog(screen, 'All your data will be permanently deleted', 'Delete');
  await expect.poll(() => alerts).toEqual([expect.stringContaining('unknown error')]);

  server.db.prepare("UPDATE users SET name = 'Ananya Rao' WHERE mobile = ?").run(SAMPLE_ACCOUNTS.user.mobile);
  await page.reload();
  await tap(screen, 'Find Professionals');
  await expect.poll(() => storedValue(page, 'TotalUserInfo')).toContain('Ananya Rao');
  endSessions(server);
  await page.reload();
  await expect(button(screen, 'Get Started')).toBeVisible();
  expect(await storedValue(page, 'TotalUserInfo')).toContain('Ananya Rao');
});

test('any picture but a GIF arrives as a small, opaque JPEG without notes, and is viewed at full size', async ({
  openApp,
  server,
  alerts,
  page,
}) => {
  const screen = await openProfile(openApp, 'desktop', 'doctor');
  const clear = (width: number, height: number) => drawPicture(page, 'image/png', [width, height]);
  const [upright, white] = [
    ['001', '010'],
    ['111', '111'],
  ];
  const choose = async (buffer: Buffer, outcome: string) => {
    await tap(screen, 'Profile picture');
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), tap(screen, 'Select Picture')]);
    await chooser.setFiles({ name: 'photo', mimeType: '', buffer });
    await expect.poll(() => alerts.splice(0)).toEqual([outcome]);
  };
  const gif = Buffer.from('R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7', 'base64');
  await choose(gif, 'Please select a file of the type: jpg, jpeg or png');
  for (const [buffer, width, height, colours] of [
    [await cameraPhoto(page), 1536, 2048, upright],
    [await clear(1, 1), 1, 1, white],
    [await clear(9000, 2), 2048, 1, white],
  ] as const) {
    await choose(buffer, 'Successfully updated your profile picture');
    const arrived = { type: 'image/jpeg', width, height, colours, hasNotes: false };
    expect(await arrivedPicture(page, server)).toEqual(arrived);
  }

  await tap(screen, 'Profile picture', 'View Picture');
  await expect(screen.locator('#divImagesPopup img')).toHaveAttribute('src', /_original\.jpg/);
});

test('a picture that fails is reported, and the old one stays', async ({ openApp, server, alerts, page }) => {
  const screen = await openProfile(openApp, 'android', 'doctor');
  const choose = async (opener: string, sample?: Parameters<typeof choosePicture>[1]) => {
    await button(screen, opener).first().click();
    await choosePicture(screen, sample);
  };
  const told = (text: string) => expect.poll(() => alerts.splice(0)).toEqual([text]);
  await choose('Profile picture');
  await told('Successfully updated your profile picture');
  const pictures = () =>
    screen
      .locator('.picture-field img')
      .evaluateAll((all) => all.map((one) => one.getAttribute('src')?.split('?')[0]));
  await expect(button(screen, 'Add a picture').first()).toBeAttached();
  const before = await pictures();

  await choose('Profile picture', 'Cancel');
  await choose('Profile picture', 'Wrong type');
  await told('Please select a file of the type - jpg, jpeg, png.');
  server.replies.set('Mode=1', { answer: ['0', '', ''] });
  await choose('Profile picture');
  await told('Failed to upload the image. Please try again.');
  server.replies.set('Mode=2', { answer: ['0', '', ''] });
  await choose('Add a picture');
  await told('Failed to save location picture');
  await page.route(/Mode=[12]&/, (route) => route.abort());
  for (const opener of ['Profile picture', 'Add a picture']) {
    await choose(opener);
    await told('Oops! Could not upload file. Please select another file from Gallery.');
  }
  server.replies.set('DeleteUserProfileImage', { answer: ['0', ''], times: 1 });
  const remove = async (answer: string) => {
    await tap(screen, 'Profile picture', 'Remove Picture');
    await answerDialog(screen, 'delete your profile picture?', answer);
  };
  await remove('Cancel');
  await remove('OK');
  await told('Failed to delete your profile picture. Please try again.');
  expect(await pictures()).toEqual(before);

  await remove('OK');
  await told('Successfully deleted your profile picture');
  await expect(screen.locator('#ImgProfile img')).toHaveCount(0);
});

test('a location picture whose reply was lost is shown, now and later, so that nobody adds it again', async ({
  openApp,
  alerts,
}) => {
  const screen = await openProfile(openApp, 'android', 'doctor');
  const photos = screen.getByRole('button', { name: /^Photo \d/ });
  const openPictures = async () => {
    await tap(screen.getByRole('article').last(), 'Add Pictures');
    await expect(photos.first()).toBeVisible();
  };
  await openPictures();
  const before = await photos.count();
  await loseReply(screen, 'Mode=2');
  await button(screen, 'Add a picture').first().click();
  await choosePicture(screen);
  await expect.poll(() => alerts).toEqual([expect.stringContaining('Could not upload file')]);
  await expect(photos).toHaveCount(before + 1);
  await pressBack(screen);
  await openPictures();
  await expect(photos).toHaveCount(before + 1);
});

test('business locations and pictures that didn’t load can be tried again', async ({ openApp, server }) => {
  server.replies.set('GetUserLocationsDetailsNew', { status: 500, times: 1 });
  server.replies.set('GetLocationsImageDetails', { status: 500, times: 1 });
  const screen = await openProfile(openApp, 'desktop', 'doctor');
  const tryAgain = button(screen, 'Try again');
  await expect(tryAgain).toHaveCount(2);
  await tryAgain.first().click();
  await expect(button(screen, 'Photo 1')).toBeVisible();
  await tryAgain.click();
  await expect(button(screen, '+ Add another Listing/Location')).toBeVisible();
});

test('a plain user becomes a professional without the home address, and a plain user again', async ({
  openApp,
  server,
}) => {
  const [home] = locationsOf(server, 'user');
  const screen = await openProfile(openApp, 'android', 'user');
  await expect(field(screen, 'Business Name')).toBeHidden();
  await pressEnter(field(screen, 'Email'));
  await expect(field(screen, 'Email')).toBeFocused();
  await field(screen, 'Profession').fill('Potter');
  await expect(button(screen, 'Add a picture').first()).toBeVisible();
  await expect(button(screen, 'Add Additional Locations/Businesses')).toBeVisible();
  await expect(field(screen, 'Street Address')).toHaveValue('');
  await expect(screen.getByText('Malkajgiri')).toBeHidden();
  const refusedWith = async (problem: string) => {
    await tap(screen, 'Save');
    await expect(screen.getByText(problem)).toBeVisible();
  };
  await field(screen, 'Email').fill('ananya@example.c');
  await refusedWith('Please enter a valid email address');
  await field(screen, 'Email').fill('');
  await field(screen, 'Contact Number(s)').fill(',12');
  await refusedWith('Please enter a valid Indian mobile/landline number');
  await field(screen, 'Contact Number(s)').fill('9849011203');
  await refusedWith('Please choose a location');
  await tap(screen, 'Select Location', 'Current Location');
  await expect(screen.getByText('Map Link: 17.452, 78.502')).toBeVisible();
  await refusedWith('Please select atleast one keyword');
  await keywordBox(screen).fill('Pottery');
  await pressBack(screen);
  await answerDialog(screen, UNSAVED, 'Yes');
  await expect(title(screen)).toHaveText('Professional Corner');
  expect(locationsOf(server, 'user')).toMatchObject([{ area: 'West Marredpally', pincode: '500026' }]);

  await tap(screen, 'Edit your Profile');
  await expect(field(screen, 'Profession')).toHaveValue('Potter');
  await field(screen, 'Profession').fill(' ');
  await tap(screen, 'Save');
  await answerDialog(screen, 'deletes your professional profile completely', 'Yes');
  await expect(button(screen, 'Profile')).toBeVisible();
  expect(requests(server, 'UpdateUserDetails21').at(-1)).toMatchObject({
    ProfessionType: 0,
    StateCityArea: 'West Marredpally, Secunderabad, Telangana',
    Area: 'West Marredpally',
    ELatitude: '',
    Pincode: '',
  });
  expect(locationsOf(server, 'user')).toMatchObject([{ address: home?.address, contactNumbers: '' }]);
});

test('a second Enter saves changes, but never deletes the professional profile', async ({
  openApp,
  server,
}) => {
  const screen = await openProfile(openApp, 'desktop', 'tailor');
  const answerByEnter = async (question: string, focused: string) => {
    await expect(screen.getByRole('alertdialog')).toContainText(question);
    await expect(button(screen, focused)).toBeFocused();
    await pressEnter(button(screen, focused));
    await expect(title(screen)).toHaveText('Professional Corner');
  };
  await field(screen, 'Name').fill('Salma Khatoon');
  await pressBack(screen);
  await answerByEnter(UNSAVED, 'Yes');

  await tap(screen, 'Edit your Profile');
  await field(screen, 'Profession').fill('');
  await pressEnter(button(screen, 'Save'));
  await answerByEnter('deletes your professional profile completely', 'No');
  expect(requests(server, 'UpdateUserDetails21')).toMatchObject([{ UserName: 'Salma Khatoon' }]);
});

test('a save takes the profession that was picked, and a place without names keeps the address', async ({
  openApp,
  server,
  page,
}) => {
  // Listed while the professions couldn't be loaded.
  const { mobile } = SAMPLE_ACCOUNTS.doctor;
  server.db
    .prepare("UPDATE users SET professionId = 9, professionName = 'Doctor' WHERE mobile = ?")
    .run(mobile);
  const [before] = locationsOf(server, 'doctor');
  await page.route('**/maps/geocode?lat*', (route) => route.fulfill({ json: ONLY_A_ROAD }));
  const screen = await openProfile(openApp, 'android', 'doctor');
  await field(screen, 'Profession').fill('doc');
  await screen.getByRole('option', { name: 'Doctor' }).click();
  await tap(screen, 'Change Location', 'Current Location');
  await expect(screen.getByText('Map Link: 17.452, 78.502')).toBeVisible();
  await tap(screen, 'Save');
  await expect(title(screen)).toHaveText('Professional Corner');
  expect(requests(server, 'UpdateUserDetails21')).toMatchObject([{ ProfessionType: 7 }]);
  const here = { latitude: 17.45221332, longitude: 78.50247697 };
  expect(locationsOf(server, 'doctor')[0]).toEqual({ ...before, ...here });
});

test('a record that doesn’t load can’t be saved over, and a failed save keeps the input', async ({
  openApp,
  server,
  alerts,
}) => {
  const name = 'Salma Begum Fatima Noor Jahan Khatoon Sultana Bibi';
  server.db.prepare('UPDATE users SET name = ? WHERE mobile = ?').run(name, SAMPLE_ACCOUNTS.tailor.mobile);
  const screen = await openDashboard(openApp, 'desktop', 'tailor');
  server.replies.set('GetUserDetails_21', { status: 500 });
  await tap(screen, 'Edit your Profile');
  await checkAccessibility(screen, 'Your profile could not be loaded.');
  await expect(button(screen, 'Save')).toBeHidden();
  server.replies.delete('GetUserDetails_21');
  await tap(screen, 'Try again');
  await field(screen, 'Name').press('End');
  await field(screen, 'Name').press('Backspace');

  server.replies.set('UpdateUserDetails21', { answer: ['0', ''], times: 1 });
  const release = await holdCalls(screen, 'UpdateUserDetails21');
  await tap(screen, 'Save');
  await pressBack(screen);
  release();
  await expect.poll(() => alerts).toEqual(['Failed to update your profile']);
  await tap(screen, 'Save');
  await expect(title(screen)).toHaveText('Professional Corner');
  const sent = { UserName: name.slice(0, -1) };
  expect(requests(server, 'UpdateUserDetails21')).toMatchObject([sent, sent]);
});

test('the code of a number change is sent again once it has expired', async ({ openApp, server, alerts }) => {
  const screen = await openProfile(openApp, 'desktop', 'user');
  await pageOf(screen).clock.install();
  await tap(screen, 'Change Mobile Number');
  await field(screen, 'Enter Mobile Number').fill('9876501234');
  await field(screen, 'Enter Mobile Number').press('Enter');
  await expect(screen.getByLabel('Enter OTP')).toBeFocused();
  // The jump would time out a call that still runs.
  await expect.poll(() => server.log.filter(({ reply }) => !reply)).toEqual([]);
  await pageOf(screen).clock.fastForward(61_000);
  await tap(screen, 'Resend OTP');
  await expect(button(screen, 'Resend OTP')).toBeHidden();
  await expect.poll(() => alerts).toEqual(['Verification code resent successfully.']);
  expect(server.texts.map(({ mobile }) => mobile)).toEqual(['9876501234', '9876501234']);
  await pressBack(screen);
  await pressBack(screen);
  await expect(button(screen, 'Edit your Profile')).toBeVisible();
});

test('in registration mode, finishing and going back each ask once for the gift voucher', async ({
  openApp,
  server,
}) => {
  const screen = await openDashboard(openApp, 'android', 'tailor');
  await openUnlisted(screen, 'MEditProfile.htm (after registration)');
  await expect(screen.getByText('Your account has been verified')).toBeVisible();
  await pressBack(screen);
  await expect(button(screen, 'Find Professionals')).toBeVisible();
  const vouchers = server.db.prepare('SELECT 1 FROM giftVouchers');
  await expect.poll(() => vouchers.all()).toHaveLength(1);
  server.db.exec('DELETE FROM giftVouchers');
  await openUnlisted(screen, 'MEditProfile.htm (after registration)');
  await tap(screen, 'Finish');
  await expect.poll(() => vouchers.all()).toHaveLength(1);
  await expect(screen.locator('[data-page="MNewLanding.htm"]')).toBeVisible();
  expect(requests(server, 'SendGiftVoucherToProfessional')).toHaveLength(2);
});

test('the short way lists a business in three steps', async ({ openApp, server, alerts }) => {
  const screen = await openDashboard(openApp, 'android', 'user');
  await openUnlisted(screen, 'MUserToProf.htm');
  await tap(screen, 'Next');
  await checkAccessibility(screen, 'Please add your profession/speciality and click next');
  await pressBack(screen);
  await answerDialog(screen, 'discard the changes', 'No');
  await field(screen, 'Profession or speciality').fill('Cardiol');
  await screen.getByRole('option', { name: 'Cardiologist', exact: true }).click();
  await tap(screen, 'Next', 'Choose My Current Location');
  await expect(field(screen, 'Area')).toHaveValue('West Marredpally');
  await pressBack(screen);
  await checkAccessibility(screen, 'Select Business Location');
  await tap(screen, 'Pick Location');
  await markPlace(screen, 'Begumpet');
  await tap(screen, 'Select', 'Save');
  await expect.poll(() => alerts).toContain('Please enter the name of your profession/business');
  await checkAccessibility(screen, 'Profession/Business Details');
  await field(screen, 'Business Name').fill('Rao Heart Care');
  await field(screen, 'Contact Numbers').fill('9849011203,');
  await tap(screen, 'Save');
  await expect(button(screen, 'Professional Corner')).toBeVisible();
  expect(requests(server, 'UpdateUserToProfession')).toMatchObject([{ ProfessionType: 7 }]);
  expect(locationsOf(server, 'user')).toMatchObject([{ business: 'Rao Heart Care', area: 'Begumpet' }]);
});
