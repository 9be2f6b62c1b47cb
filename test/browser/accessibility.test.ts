/** Every screen and dialog on the smallest phone, for everybody: names, roles, headings, contrast. */
import type { Page } from '@playwright/test';
import axe, { type AxeResults } from 'axe-core';
import { expect, test } from './app.ts';

test.use({
  viewport: { width: 320, height: 568 },
  // The checker comes from outside, and judges colours only once nothing fades any more.
  bypassCSP: true,
  contextOptions: { reducedMotion: 'reduce' },
});

/** Checks what is on show, once the text that tells it apart is there. */
async function check(page: Page, text: string): Promise<void> {
  await expect(page.getByText(text).first()).toBeVisible();
  await page.evaluate(axe.source);
  const { violations } = await page.evaluate<AxeResults>('axe.run()');
  const problems = violations.flatMap(({ id, nodes }) => nodes.map(({ target }) => `${id}: ${target}`));
  expect.soft(problems, text).toEqual([]);
  const width = await page.evaluate(() => document.documentElement.scrollWidth);
  expect.soft(width, `${text}: as wide as the phone`).toBe(320);
}

test('whoever signs up and lists a business', async ({ openApp, page, server }) => {
  const screen = await openApp('desktop');
  const tap = (name: string) => screen.getByRole('button', { name, exact: true }).click();
  await check(page, 'Find professionals trusted by your friends');
  await tap('Get Started');
  await tap('Get OTP');
  await check(page, 'Please enter a valid 10 digit Indian mobile number');
  await tap('Terms & Conditions');
  await check(page, '1. Changes to the terms');
  await tap('Close');
  await screen.getByLabel('Mobile Number').fill('9876543210');
  await screen.getByLabel('I agree to the').check();
  await tap('Get OTP');
  await check(page, 'An OTP has been sent to');
  await screen.getByLabel('Enter OTP').fill(/\d{6}/.exec(server.texts[0]?.text ?? '')?.[0] ?? '');
  await tap('Verify');
  await check(page, 'INDIVIDUALS');
  await tap('PROFESSIONALS/ BUSINESSES');
  await screen.getByLabel('Name', { exact: true }).fill('Lakshmi Rao');
  await screen.getByLabel('Profession', { exact: true }).fill('tutor');
  await check(page, 'Tutor & Trainer');
  await screen.getByRole('option').first().click();
  await screen.getByLabel('Select Keywords').fill('Vedic Maths');
  await screen.getByLabel('Select Keywords').press('Enter');
  await check(page, 'Vedic Maths');
  await tap('Next');
  await check(page, 'Your Title/Designation');
  await tap('Next');
  await check(page, 'Street Address');
  await tap('Next');
  await check(page, 'Contact No(s)');
  await tap('Confirm');
  await check(page, 'Successfully activated your account.');
});

test('whoever looks for a professional', async ({ openApp, page }) => {
  const screen = await openApp('desktop', 'user');
  const tap = (name: string) => screen.getByRole('button', { name, exact: true }).click();
  await tap('Find Professionals');
  await check(page, 'Search By Category');
  await tap('More Categories');
  await tap('Doctors & Health Services');
  await tap('Dental Care');
  await check(page, 'Orthodontist');
  await tap('Dentist');
  await check(page, 'Pros recommended by friends');
  await screen.getByRole('button', { name: 'Recommended by' }).first().click();
  await check(page, 'TOTAL RECOMMENDATIONS');
  await screen.getByText('Others : ').click();
  await screen.locator('.professionals .name').first().click();
  await check(page, 'Location Images');
  await screen.getByRole('button', { name: 'Photo 1' }).click();
  await expect(screen.getByRole('img', { name: 'Picture' })).toBeVisible();
  await tap('Close');
  await tap('Click to Report');
  await tap('Report');
  await check(page, 'Report the Error');
});

test('whoever looks around at home', async ({ openApp, page }) => {
  const screen = await openApp('desktop', 'doctor');
  const tap = (name: string) => screen.getByRole('button', { name, exact: true }).click();
  await screen.getByLabel('More').click();
  await check(page, 'Invite Friends');
  await tap('FAQs');
  await check(page, 'How do I find a professional?');
  await tap('Back');
  await tap('Property Portal');
  await check(page, 'FIND A PROPERTY');
  await tap('Job Portal');
  await check(page, 'Post your Resume');
  await tap('Professional Corner');
  await check(page, 'Message Your Recommenders');
  await tap('Set your Home Location');
  await check(page, 'This is your primary location.');
  await tap('Change');
  await expect(screen.getByRole('button', { name: 'Select' })).toBeEnabled();
  await check(page, 'Cancel');
});
