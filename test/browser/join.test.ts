/*
 * Follows people through the sign-up and sign-in: number, code, user type, name and place, on a
 * desktop and on simulated phones. The helpers at the top each perform one step, and most tests
 * chain them in that order, because a code exists on the server after a number was accepted.
 * Failures are staged through server.replies, routes, held calls and the simulated phone's
 * answers, and the same step is then repeated to show that the user can go on. The last group
 * checks the layout in a very low window.
 */
import type { Page } from '@playwright/test';
import { SAMPLE_ACCOUNTS } from '../../samples/accounts.ts';
import {
  type AppScreen,
  answerDialog,
  answerPrompts,
  codeSentTo,
  endSessions,
  expect,
  holdCalls,
  idOf,
  markPlace,
  ONLY_A_ROAD,
  pressBack,
  requests,
  type System,
  signIn,
  tap,
  test,
} from './app.ts';

const NEW_NUMBER = '9876543210';

/**
 * Returns without waiting for a result, because some callers expect the number to be refused.
 */
async function askForCode(screen: AppScreen, mobile: string): Promise<void> {
  await screen.getByLabel('Mobile Number').fill(mobile);
  await screen.getByRole('button', { name: 'Get OTP' }).click();
}

/** Goes from the intro to the code entry. */
async function register(screen: AppScreen, mobile: string): Promise<void> {
  await screen.getByRole('button', { name: 'Get Started' }).click();
  await screen.getByLabel('I agree to the').check();
  await askForCode(screen, mobile);
  // Once this text is shown the code has been sent, so callers can read it straight afterwards.
  await expect(screen.getByText(`An OTP has been sent to "${mobile}"`)).toBeVisible();
}

/**
 * Doesn't wait for the outcome either; wrong and expired codes are entered through it as well.
 */
async function enterCode(screen: AppScreen, code: string): Promise<void> {
  await screen.getByLabel('Enter OTP').fill(code);
  await screen.getByRole('button', { name: 'Verify' }).click();
}

function codeIn(message: string | null | undefined): string {
  // The word boundaries keep it from taking six digits out of a mobile number: "9876543210:
  // 123456" gives 123456. No message or no code gives an empty string.
  return /\b\d{6}\b/.exec(message ?? '')?.[0] ?? '';
}

/** The same, read from the simulated phone. */
async function readCode(page: Page, mobile: string): Promise<string> {
  const messages = page.getByRole('region', { name: 'Messages' }).getByRole('listitem');
  // textContent waits for the message to appear, so this can be called before it has arrived.
  return codeIn(await messages.filter({ hasText: mobile }).first().textContent());
}

for (const system of ['desktop', 'android', 'ios'] satisfies System[]) {
  test(`a new user joins with a name and a place, and stays signed in: ${system}`, async ({
    openApp,
    server,
    page,
  }) => {
    const screen = await openApp(system);
    const isPhone = system !== 'desktop';
    // The answer has to be chosen before the app asks for the position, near the end of the
    // sign-up.
    if (isPhone) await answerPrompts(page, 'allow');
    await register(screen, NEW_NUMBER);
    // The phones get the code from the message that they display, the desktop from the server's
    // record of what was sent.
    const code = isPhone ? await readCode(page, NEW_NUMBER) : codeSentTo(server, NEW_NUMBER);
    await enterCode(screen, code);
    await screen.getByRole('button', { name: 'INDIVIDUALS' }).click();

    await expect(screen.getByRole('heading', { name: 'Step 1 of 2' })).toBeVisible();
    // Two spaces are no name: the step has to refuse them and stay open.
    await screen.getByLabel('Write your Name here').fill('  ');
    await screen.getByRole('button', { name: 'Next' }).click();
    await expect(screen.getByText('Please enter your name')).toBeVisible();
    await screen.getByLabel('Write your Name here').fill('Asha Kumari');
    await screen.getByRole('button', { name: 'Next' }).click();
    await screen.getByRole('button', { name: 'Allow' }).click();

    await expect(screen.getByText('Successfully activated your account.')).toBeVisible();
    await tap(screen, 'Close');
    await expect(screen.getByText('Successfully activated your account.')).toBeHidden();
    // The array also fixes the number of requests at one, so the blank name was not sent.
    expect(requests(server, 'InsertUserNameAndAddress')).toEqual([
      expect.objectContaining({ UName: 'Asha Kumari', Latitude: 17.45221332, Longitude: 78.50247697 }),
    ]);

    // After a reload the app has to open the signed-in start, not the intro.
    await page.reload();
    await expect(screen.getByRole('heading', { name: 'Post and Search Classifieds' })).toBeVisible();
  });
}

test('a professional signs in again, with other numbers and wrong codes in between', async ({
  openApp,
  server,
  alerts,
}) => {
  const { mobile } = SAMPLE_ACCOUNTS.doctor;
  const screen = await openApp('desktop');
  await register(screen, mobile);
  // Kept from the first request, because this same code has to work after the detour to another
  // number.
  const code = codeSentTo(server, mobile);
  await screen.getByRole('button', { name: 'Back' }).click();

  // Refuses the next request, which is the one for the other number.
  server.replies.set('ManageRegUserInfoNew16', { answer: ['1', '1'], times: 1 });
  await askForCode(screen, NEW_NUMBER);
  await expect.poll(() => alerts).toEqual(['Failed to save user information']);

  await askForCode(screen, mobile);
  // The wrong code has to differ from the real one, even if that happens to be 000000.
  await enterCode(screen, code === '000000' ? '000001' : '000000');
  await expect(screen.getByRole('alert').filter({ hasText: 'not the code' })).toBeVisible();
  await expect(screen.getByLabel('Enter OTP')).toHaveValue('');
  await enterCode(screen, code);
  await expect(screen.getByText('How your profile appears to users')).toBeVisible();
  // Get OTP was pressed three times, but the last press sent nothing: the doctor's number already
  // had a code, so the app went back to the code entry.
  expect(requests(server, 'ManageRegUserInfoNew16')).toHaveLength(2);
});

test('a professional on a new phone is named in its usage reports, and asked again for a position refused once', async ({
  openApp,
  server,
  page,
}) => {
  const { mobile } = SAMPLE_ACCOUNTS.doctor;
  const screen = await openApp('android');
  // Chosen before the sign-in, since the app asks for the position during it.
  await page.locator('select[name="location"]').selectOption('denied once');
  await signIn(screen, server, mobile);
  await answerDialog(screen, 'access this phone’s location', 'Allow');
  await expect(screen.getByText('How your profile appears to users')).toBeVisible();
  const named = page.locator('#reports li').filter({ hasText: /^User / });
  // A list of one text also requires that there is just one such report, with the id of this
  // account.
  await expect(named).toHaveText([`User ${idOf(server, mobile)}`]);
});

test('a failed step of the sign-in is reported and can be repeated', async ({ openApp, server, alerts }) => {
  const { mobile } = SAMPLE_ACCOUNTS.doctor;
  const generic = expect.stringContaining('unknown error');
  const screen = await openApp('desktop');
  // These replies fail a set number of times and then give way to the server's own answers, so
  // tapping the same button again is enough to get further.
  server.replies.set('ManageRegUserInfoNew16', { status: 500, times: 1 });
  server.replies.set('ActivateUser26', { status: 500, times: 1 });
  server.replies.set('GetUserDetails_21', { status: 500, times: 2 });
  await tap(screen, 'Get Started');
  await screen.getByLabel('I agree to the').check();
  await askForCode(screen, mobile);
  await expect.poll(() => alerts).toEqual(['Failed to save user information']);
  await tap(screen, 'Get OTP');
  await expect(screen.getByLabel('Enter OTP')).toBeVisible();
  await enterCode(screen, codeSentTo(server, mobile));
  // Skips the alert of the failed request for a code, which stays in the list.
  await expect.poll(() => alerts.slice(1)).toEqual([generic]);

  await tap(screen, 'Verify');
  await expect(screen.getByRole('alert').filter({ hasText: 'unknown error' })).toBeVisible();
  await tap(screen, 'Verify');
  await expect(screen.getByText('How your profile appears to users')).toBeVisible();
});

test('back does nothing while the next user of the phone is being signed in', async ({ openApp, server }) => {
  const screen = await openApp('desktop', 'user');
  await expect(screen.getByRole('button', { name: 'Find Professionals' })).toBeVisible();
  // Ends the session on the server while the app still believes it is signed in. The next tap
  // finds out and leads to the intro, which sets the scene for a second user on the same phone.
  endSessions(server);
  await tap(screen, 'Find Professionals');
  await expect(screen.getByRole('button', { name: 'Get Started' })).toBeVisible();

  // Keeps the sign-in unfinished, so that the press of back falls in the middle of it.
  const release = await holdCalls(screen, 'GetUserDetails_21');
  await signIn(screen, server, SAMPLE_ACCOUNTS.doctor.mobile);
  await expect(screen.locator('.show-preloader')).toBeVisible();
  await pressBack(screen);
  // If back were obeyed here, the user would return to the number form while the sign-in went on
  // behind it.
  await expect(screen.getByLabel('Mobile Number')).toBeHidden();
  release();
  await expect(screen.getByText('How your profile appears to users')).toBeVisible();
});

test('an expired code is refused, and a new one can be requested', async ({
  openApp,
  server,
  page,
  alerts,
}) => {
  await page.clock.install();
  const screen = await openApp('desktop');
  await register(screen, NEW_NUMBER);
  const first = codeSentTo(server, NEW_NUMBER);
  await expect(screen.getByText('You can request OTP to be sent again after')).toBeVisible();
  await expect(screen.getByRole('button', { name: 'Resend Code' })).toBeHidden();
  // Puts the phone's clock back by an hour. A countdown that merely subtracted times would now
  // show over 3600 seconds, while the pattern below accepts at most 69.
  await page.clock.setSystemTime(Date.now() - 3_600_000);
  await page.clock.runFor(1000);
  await expect(screen.getByText(/again after [1-6]?\d Sec/)).toBeVisible();

  // The server and the page have separate clocks, so both have to move past the minute: the
  // server's makes the code expire, the page's brings up the button to resend. The server's time
  // then stands still at this value, so the second code can't expire during the test.
  const late = Date.now() + 61_000;
  server.clock.now = () => new Date(late);
  await page.clock.runFor(61_000);
  await enterCode(screen, first);
  await expect(screen.getByText('This code is no longer valid')).toBeVisible();
  await screen.getByRole('button', { name: 'Resend Code' }).click();
  await expect.poll(() => alerts).toEqual(['Verification code resent successfully.']);
  // A new code starts the wait again, so the button has to disappear once more.
  await expect(screen.getByRole('button', { name: 'Resend Code' })).toBeHidden();
  await enterCode(screen, codeSentTo(server, NEW_NUMBER));
  await expect(screen.getByText('Select User Type')).toBeVisible();
});

test('no code is requested without a valid number and accepted terms', async ({ openApp, server }) => {
  const screen = await openApp('desktop');
  await screen.getByRole('button', { name: 'Get Started' }).click();
  const invalid = screen.getByText('Please enter a valid 10 digit Indian mobile number');
  // Empty, too short, ten digits with a wrong first digit, and digits mixed with signs. The terms
  // are not accepted yet, so the loop also shows that the number is checked first.
  for (const number of ['', '98765', '5123456789', '98-76/5']) {
    await askForCode(screen, number);
    await expect(invalid).toBeVisible();
  }
  await askForCode(screen, NEW_NUMBER);
  await expect(invalid).toBeHidden();
  await expect(screen.getByText('Please accept the "Terms and Conditions"')).toBeVisible();

  await screen.getByRole('button', { name: 'Terms & Conditions' }).click();
  await expect(screen.getByRole('heading', { name: 'Grievance officer' })).toBeVisible();
  await screen.getByRole('button', { name: 'Close' }).click();
  await expect(screen.getByLabel('Mobile Number')).toHaveValue(NEW_NUMBER);
  // None of the refused attempts may have reached the server, where a request could send a
  // message.
  expect(requests(server, 'ManageRegUserInfoNew16')).toEqual([]);
});

test('whoever has no name is asked for it, after the sign-in and on the search home', async ({
  openApp,
  server,
  page,
  alerts,
}) => {
  const screen = await openApp('desktop');
  await signIn(screen, server, SAMPLE_ACCOUNTS.newcomer.mobile);
  await expect(screen.getByText('Select User Type')).toBeVisible();
  // The choice of user type fails once, and the user has to be able to make it again from the same
  // screen.
  server.replies.set('GetUserDetails_21', { status: 500, times: 1 });
  await tap(screen, 'INDIVIDUALS');
  await expect.poll(() => alerts).toEqual([expect.stringContaining('unknown error')]);
  const nameStep = screen.getByRole('heading', { name: 'Step 1 of 2' });
  await tap(screen, 'INDIVIDUALS');
  await expect(nameStep).toBeVisible();

  // Reloading skips the name step, and the account still has no name, so the search home has to
  // ask for it.
  await page.reload();
  await tap(screen, 'Find Professionals');
  await expect(nameStep).toBeVisible();
});

test('the onboarding continues after a refused position, a place without names, and a refused save', async ({
  openApp,
  server,
  page,
}) => {
  const screen = await openApp('android', 'newcomer');
  const answers = page.getByLabel('When the phone asks');
  await screen.getByLabel('Write your Name here').fill('Asha');
  await screen.getByRole('button', { name: 'Next' }).click();

  await answers.selectOption('refuse');
  await screen.getByRole('button', { name: 'Allow' }).click();
  await expect(page.getByText('Please enable location sharing (GPS)')).toBeVisible();

  await answers.selectOption('allow');
  // Answers a single lookup with a place that has a road but no names, so the later attempts get
  // the normal answer again.
  await page.route('**/maps/geocode?lat*', (route) => route.fulfill({ json: ONLY_A_ROAD }), { times: 1 });
  await screen.getByRole('button', { name: 'Allow' }).click();
  await expect(page.getByText('Unable to get the location information')).toBeVisible();
  // Neither the refused position nor the unnamed place may be saved.
  expect(requests(server, 'InsertUserNameAndAddress')).toEqual([]);

  // This attempt gets as far as the save, which is then refused. It is logged all the same, so the
  // last check of the test looks at the final request.
  server.replies.set('InsertUserNameAndAddress', { answer: ['0'], times: 1 });
  await screen.getByRole('button', { name: 'Allow' }).click();
  await expect(page.getByText('Failed to save your details')).toBeVisible();

  await screen.getByRole('button', { name: 'Back' }).click();
  await expect(screen.getByLabel('Write your Name here')).toHaveValue('Asha');
  await screen.getByRole('button', { name: 'Next' }).click();
  // The position is still being waited for when the user picks a place on the map, and the picked
  // place has to win.
  await page.getByRole('combobox', { name: 'Place' }).selectOption('Never answers');
  await screen.getByRole('button', { name: 'Allow' }).click();
  await screen.getByRole('button', { name: 'Pick Location' }).click();
  await markPlace(screen, 'Begumpet');
  await screen.getByRole('button', { name: 'Select' }).click();
  await expect(screen.getByText('Successfully activated your account.')).toBeVisible();
  expect(requests(server, 'InsertUserNameAndAddress').at(-1)).toMatchObject({
    UName: 'Asha',
    Area: 'Begumpet',
  });
});

test('the back key goes back one step at a time, then exits the app', async ({ openApp, page }) => {
  const screen = await openApp('android');
  const back = page.getByRole('button', { name: 'Back key' });
  await register(screen, NEW_NUMBER);
  // Three presses undo three things: the code entry, the open terms, and finally the app itself.
  // The terms have to close without leaving the form or losing its number.
  await back.click();
  await screen.getByRole('button', { name: 'Terms & Conditions' }).click();
  await back.click();
  await expect(screen.getByLabel('Mobile Number')).toHaveValue(NEW_NUMBER);
  await expect(screen.getByRole('button', { name: 'Close' })).toBeHidden();
  await back.click();
  // The icon on the simulated phone shows that the app was left; before the sign-in, no question
  // comes first.
  await expect(page.getByRole('button', { name: 'Kovira', exact: true })).toBeVisible();
});

test('back after the sign-in asks before it exits the app', async ({ openApp, server, page }) => {
  const screen = await openApp('android');
  await answerPrompts(page, 'allow');
  await register(screen, NEW_NUMBER);
  await enterCode(screen, codeSentTo(server, NEW_NUMBER));
  await expect(screen.getByText('Select User Type')).toBeVisible();
  // From here on the user is signed in, so back asks first. Cancel has to leave the choice of user
  // type usable, as the next step needs it.
  await page.getByRole('button', { name: 'Back key' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click();

  await screen.getByRole('button', { name: 'INDIVIDUALS' }).click();
  await expect(screen.getByRole('heading', { name: 'Step 1 of 2' })).toBeVisible();
  await page.getByRole('button', { name: 'Back key' }).click();
  await expect(page.getByText('Are you sure that you want to exit from the app?')).toBeVisible();
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(page.getByRole('button', { name: 'Kovira', exact: true })).toBeVisible();
});

test.describe('on a small phone with its keyboard open', () => {
  // So low a window leaves about the space that remains above an open keyboard.
  test.use({ viewport: { width: 360, height: 400 } });

  test('the buttons of the sign-up stay in view', async ({ openApp, server }) => {
    const screen = await openApp('desktop');
    // A ratio of 1 demands the whole button; without it, a sliver at the edge would be enough.
    const isInView = (name: string) =>
      expect(screen.getByRole('button', { name, exact: true })).toBeInViewport({ ratio: 1 });
    await tap(screen, 'Get Started');
    await expect(screen.getByLabel('Mobile Number')).toBeFocused();
    await isInView('Get OTP');
    await screen.getByLabel('I agree to the').check();
    await askForCode(screen, NEW_NUMBER);
    await expect(screen.getByLabel('Enter OTP')).toBeFocused();
    await isInView('Verify');
    await enterCode(screen, codeSentTo(server, NEW_NUMBER));
    await tap(screen, 'INDIVIDUALS');
    // The number and code fields are expected to take focus by themselves, but here the test sets
    // it. Focus can scroll the page, and the button has to stay in view after that.
    await screen.getByLabel('Write your Name here').focus();
    await isInView('Next');
  });
});
