/** Every screen and dialog on the smallest phone: names, roles, headings, contrast. */
import { SAMPLE_ACCOUNTS } from '../../samples/accounts.ts';
import {
  answerPrompts,
  checkAccessibility,
  codeSentTo,
  expect,
  pressBack,
  signIn,
  tap,
  test,
  title,
} from './app.ts';

test.use({ viewport: { width: 320, height: 568 } });

test('sign-up and the listing wizard pass axe', async ({ openApp, server }) => {
  const screen = await openApp('desktop');
  await checkAccessibility(screen, 'Find professionals trusted by your friends');
  await tap(screen, 'Get Started');
  await tap(screen, 'Get OTP');
  await checkAccessibility(screen, 'Please enter a valid 10 digit Indian mobile number');
  await tap(screen, 'Terms & Conditions');
  await checkAccessibility(screen, '1. Changes to the terms');
  await tap(screen, 'Close');
  await screen.getByLabel('Mobile Number').fill('9876543210');
  await screen.getByLabel('I agree to the').check();
  await tap(screen, 'Get OTP');
  await checkAccessibility(screen, 'An OTP has been sent to');
  await screen.getByLabel('Enter OTP').fill(codeSentTo(server, '9876543210'));
  await tap(screen, 'Verify');
  await checkAccessibility(screen, 'INDIVIDUALS');
  await tap(screen, 'PROFESSIONALS/ BUSINESSES');
  await screen.getByLabel('Name', { exact: true }).fill('Lakshmi Rao');
  await screen.getByLabel('Profession', { exact: true }).fill('tutor');
  await checkAccessibility(screen, 'Tutor & Trainer');
  await screen.getByRole('option').first().click();
  await screen.getByLabel('Select Keywords').fill('Vedic Maths');
  await screen.getByLabel('Select Keywords').press('Enter');
  await checkAccessibility(screen, 'Vedic Maths');
  await tap(screen, 'Next');
  await checkAccessibility(screen, 'Your Title/Designation');
  await tap(screen, 'Next');
  await checkAccessibility(screen, 'Street Address');
  await tap(screen, 'Next');
  await checkAccessibility(screen, 'Contact No(s)');
  await tap(screen, 'Confirm');
  await checkAccessibility(screen, 'Successfully activated your account.');
});

test('onboarding passes axe, and so does the screen under an own card that fails to load', async ({
  openApp,
  page,
  server,
}) => {
  server.replies.set('GetFullProfessionalDetails', { status: 500 });
  const screen = await openApp('android');
  await answerPrompts(page, 'allow');
  await signIn(screen, server, SAMPLE_ACCOUNTS.doctor.mobile);
  await checkAccessibility(screen, 'Write your Name here');
  await tap(screen, 'Next');
  await checkAccessibility(screen, 'Close Kovira');
  await tap(screen, 'Allow');
  await checkAccessibility(screen, 'Profile Information');
  await pressBack(screen);
  await expect(screen.getByText('Search By Category')).toBeVisible();
});

test('search, results and the profile card pass axe', async ({ openApp }) => {
  const screen = await openApp('desktop', 'user');
  await tap(screen, 'Find Professionals');
  await checkAccessibility(screen, 'Search By Category');
  await tap(screen, 'More Categories');
  await tap(screen, 'Doctors & Health Services');
  await tap(screen, 'Dental Care');
  await checkAccessibility(screen, 'Orthodontist');
  await tap(screen, 'Dentist');
  await checkAccessibility(screen, 'Pros recommended by friends');
  await screen.getByRole('button', { name: 'Recommended by' }).first().click();
  await checkAccessibility(screen, 'TOTAL RECOMMENDATIONS');
  await tap(screen, 'Close');
  await screen.locator('.people .name').first().click();
  await checkAccessibility(screen, 'Location Images');
  await screen.getByRole('button', { name: 'Photo 1' }).first().click();
  await expect(screen.getByRole('img', { name: 'Picture' })).toBeVisible();
  await tap(screen, 'Close');
  await tap(screen, 'Click to Report');
  await tap(screen, 'Report');
  await checkAccessibility(screen, 'Report the Error');
});

test('home, portals and dashboard pass axe', async ({ openApp }) => {
  const screen = await openApp('desktop', 'doctor');
  await screen.getByLabel('More').click();
  await checkAccessibility(screen, 'Invite Friends');
  await tap(screen, 'FAQs');
  await checkAccessibility(screen, 'How do I find a professional?');
  await tap(screen, 'Back');
  await tap(screen, 'Property Portal');
  await checkAccessibility(screen, 'FIND A PROPERTY');
  await tap(screen, 'Job Portal');
  await checkAccessibility(screen, 'Post your Resume');
  await tap(screen, 'Professional Corner');
  await checkAccessibility(screen, 'Message Your Recommenders');
  await tap(screen, 'Set your Home Location');
  await checkAccessibility(screen, 'This is your primary location.');
  await tap(screen, 'Change');
  await expect(screen.getByRole('button', { name: 'Select' })).toBeEnabled();
  await checkAccessibility(screen, 'Cancel');
  await pressBack(screen);
  await expect(title(screen)).toHaveText('Home Location');
});

test('the app passes axe on a simulated phone too', async ({ openApp }) => {
  await checkAccessibility(await openApp('ios', 'user'), 'Find Professionals');
});
