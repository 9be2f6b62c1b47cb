/** What a user does with the app, the same on every system. */

import { expect, type FrameLocator, type Locator, type Page, type Route } from '@playwright/test';
import type { Server } from '../../server/server.ts';
import type { Conditions } from '../../simulator/phone.ts';
import type { TestServer } from '../server.ts';

/** What the app shows: the page itself, or the frame on the simulated phone. */
export type AppScreen = Pick<
  Page & FrameLocator,
  'locator' | 'getByRole' | 'getByText' | 'getByLabel' | 'getByPlaceholder' | 'getByTestId'
>;

export const pageOf = (screen: AppScreen) => screen.locator('html').page();
export const isSimulated = (screen: AppScreen) => screen !== pageOf(screen);

export const button = (screen: AppScreen, name: string) => screen.getByRole('button', { name, exact: true });
export const tab = (screen: AppScreen, name: string) => screen.getByRole('tab', { name });
export const listItem = (screen: AppScreen, text: string) =>
  screen.getByRole('listitem').filter({ hasText: text });
export const title = (screen: AppScreen) => screen.getByRole('heading', { level: 1 });

/** Taps the buttons with these names, one after the other. */
export async function tap(screen: AppScreen, ...names: string[]): Promise<void> {
  for (const name of names) await button(screen, name).click();
}

/** Presses Enter on a control once it takes taps: at first, a new screen or list ignores keys too. */
export async function pressEnter(control: Locator): Promise<void> {
  await expect(control).toHaveCSS('pointer-events', 'auto');
  await control.press('Enter');
}

/** Android's back key. An iPhone has none, so there it taps the screen's own back button. */
export async function pressBack(screen: AppScreen): Promise<void> {
  const page = pageOf(screen);
  if (!isSimulated(screen)) await page.evaluate(() => window.dispatchEvent(new Event('backbutton')));
  else if (page.url().includes('phone=ios')) await button(screen, 'Back').first().click();
  else await tap(page, 'Back key');
}

/** Answers a confirmation or a permission request: the phone's own dialog, or the page's on the desktop. */
export async function answerDialog(screen: AppScreen, text: string | RegExp, answer: string): Promise<void> {
  await tap(pageOf(screen).getByRole('alertdialog').filter({ hasText: text }), answer);
}

/** Sets how the simulated phone answers permission prompts from now on. */
export async function answerPrompts(page: Page, answer: Conditions['prompts']): Promise<void> {
  await page.getByLabel('When the phone asks').selectOption(answer);
}

/** Moves the open map's marker to where its search finds a place. */
export async function markPlace(screen: AppScreen, name: string): Promise<void> {
  await screen.getByPlaceholder('Place to navigate').fill(name);
  await screen.getByRole('option').first().click();
}

/** The maps service's answer for a point of which it knows only the road: no area, city or state. */
export const ONLY_A_ROAD = [{ formatted_address: 'NH 44', address_components: [] }];

/** The code in the last text message to the number. */
export function codeSentTo(server: Server, mobile: string): string {
  return /\b\d{6}\b/.exec(server.texts.findLast((text) => text.mobile === mobile)?.text ?? '')?.[0] ?? '';
}

/** Signs in from the intro, as the next user of the same phone does. */
export async function signIn(screen: AppScreen, server: Server, mobile: string): Promise<void> {
  await tap(screen, 'Get Started');
  await screen.getByLabel('Mobile Number').fill(mobile);
  await screen.getByLabel('I agree to the').check();
  await tap(screen, 'Get OTP');
  await expect(screen.getByLabel('Enter OTP')).toBeVisible();
  await screen.getByLabel('Enter OTP').fill(codeSentTo(server, mobile));
  await tap(screen, 'Verify');
}

/** Ends every login on the server: the app's next call leads to the intro. */
export function endSessions(server: Server): void {
  server.db.prepare('DELETE FROM logins').run();
}

/** Keeps a method's calls, or the uploads of "Mode=1", from reaching the server until the returned function is called. */
export async function holdCalls(screen: AppScreen, method: string): Promise<() => void> {
  let release = () => {};
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  await pageOf(screen).route(addressOf(method), (route) => released.then(() => route.continue()));
  return release;
}

/** Lets the next call of a method, or the next upload of "Mode=1", reach the server, but not its reply the app. */
export async function loseReply(screen: AppScreen, method: string): Promise<void> {
  const lose = async (route: Route) => {
    await route.fetch();
    await route.abort();
  };
  await pageOf(screen).route(addressOf(method), lose, { times: 1 });
}

function addressOf(method: string): RegExp {
  return new RegExp(`/Index\\.aspx[/?]${method}(?=[&?]|$)`);
}

/** What the app has sent to a method so far. */
export function requests(server: TestServer, method: string) {
  return server.log.filter((call) => call.method === method).map(({ request }) => request);
}

/** For `server.replies`: a successful reply with these rows. */
export function rowsReply(...Table: unknown[]) {
  return { answer: ['1', JSON.stringify({ Table })] };
}

export function idOf(server: Server, mobile: string): number {
  return server.db.prepare('SELECT id FROM users WHERE mobile = ?').pluck().get(mobile) as number;
}

/** Opens the search from a hub and searches for a profession or a name. */
export async function search(screen: AppScreen, text: string): Promise<void> {
  await tap(screen, 'Find Professionals');
  await screen.getByPlaceholder('Search by Profession or Name').fill(text);
  await screen.getByPlaceholder('Search by Profession or Name').press('Enter');
}

/** Opens a page from the simulator's list of screens without a menu entry, once the app has started. */
export async function openUnlisted(screen: AppScreen, name: string): Promise<void> {
  await expect(title(screen)).toBeVisible();
  const list = pageOf(screen).locator('details', { hasText: 'Screens without a menu entry' });
  await list.evaluate((details) => details.setAttribute('open', ''));
  await list.getByText(name, { exact: true }).click();
}

export const NEXT_YEAR = new Date().getFullYear() + 1;

/** Sets the server's clock to a time on 20 December of next year. */
export function setClock(server: Server, time: string): void {
  // Otherwise the sample message would be sent, and its banner would cover the screen.
  server.db.prepare("DELETE FROM clientMessages WHERE text LIKE 'Your follow-up%'").run();
  server.clock.now = () => new Date(`${NEXT_YEAR}-12-20T${time}`);
}
