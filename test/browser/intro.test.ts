/*
 * Tests the intro slides and the cost of the first load: moving by timer and by swipe, bytes
 * transferred, layout shifts, and which files are requested. It also checks that slow answers at
 * the start neither block the user nor undo a step already taken. Listeners, clocks and routes are
 * set up before the page is opened, since whatever happened earlier would escape them.
 */
import { extname } from 'node:path';
import type { Locator } from '@playwright/test';
import { expect, pressBack, test } from './app.ts';

const TITLES = [
  'Find professionals trusted by your friends',
  'Classifieds from friends & their network',
  'Search for over 100 profession types',
  'Search from over 5 lakh professionals',
];

/**
 * The distance is signed: -80 asks for the next slide and 80 for the previous one. Touches start
 * at 200, so -80 ends at 120.
 */
async function swipe(element: Locator, across: number, fingers = 1): Promise<void> {
  const finger = (clientX: number) => ({ identifier: 1, clientX, clientY: 300 });
  // Fingers land one after the other, so two of them send a touchstart with one touch and then
  // another with two.
  for (let count = 1; count <= fingers; count++) {
    await element.dispatchEvent('touchstart', { touches: Array(count).fill(finger(200)) });
  }
  await element.dispatchEvent('touchend', { changedTouches: [finger(200 + across)] });
}

test('the slides advance automatically and stop on the last one', async ({ openApp, page, server }) => {
  server.replies.set('GetLnchProfessionalsConnectedCount', { answer: ['1', '5'] });
  // Installed before the app starts, so that its timers run on the clock that the test moves.
  await page.clock.install();
  const screen = await openApp('desktop');
  for (const title of TITLES) {
    await expect(screen.getByRole('heading')).toHaveText(title);
    await page.clock.runFor(8000);
  }
  // The loop has already let 8 seconds pass on the last slide; this adds 8 more, and the slides
  // must not start over.
  await page.clock.runFor(8000);
  await expect(screen.getByRole('heading')).toHaveText(TITLES[3] ?? '');
});

test('a swipe moves one slide and stops at the ends, but two fingers zoom', async ({ openApp }) => {
  const screen = await openApp('desktop');
  const slides = screen.locator('.slides');
  // Each row starts from the slide that the row before it left: no move before the first slide,
  // one forward, too short a swipe, two fingers ignored, one forward, one back.
  for (const [across, shown, fingers] of [
    [80, 0],
    [-80, 1],
    [-20, 1],
    [-80, 1, 2],
    [-80, 2],
    [80, 1],
  ] as const) {
    await swipe(slides, across, fingers);
    await expect(screen.getByRole('heading')).toHaveText(TITLES[shown] ?? '');
  }
});

test('the intro is small and has no layout shift while it loads', async ({ openApp, page }) => {
  let bytes = 0;
  page.on('requestfinished', async (request) => {
    const { responseHeadersSize, responseBodySize } = await request.sizes();
    bytes += responseHeadersSize + responseBodySize;
  });
  await page.addInitScript(() => {
    new PerformanceObserver((list) => {
      // The console carries the entries from the page to the test. Other errors on the console end
      // up in the same list, so they fail the test too.
      for (const entry of list.getEntries()) console.error('moved', JSON.stringify(entry));
    }).observe({ type: 'layout-shift', buffered: true });
  });
  const moved: string[] = [];
  page.on('console', (message) => message.type() === 'error' && moved.push(message.text()));
  const screen = await openApp('desktop');
  await expect(screen.getByRole('heading')).toBeVisible();
  await page.waitForLoadState('networkidle');
  expect(moved).toEqual([]);
  // The lower bound shows that the transfers really were counted; a sum near 0 would pass the
  // upper bound without proving anything.
  expect(bytes).toBeGreaterThan(10_000);
  expect(bytes).toBeLessThan(60 * 1024);
});

test('the start needs one script and one style sheet, and loads no drawing of a hidden slide', async ({
  page,
  server,
}) => {
  const paths: string[] = [];
  page.on('request', (request) => paths.push(new URL(request.url()).pathname));
  await page.goto(server.url);
  await expect.poll(() => paths).toEqual(expect.arrayContaining(['/img/logo.svg', '/img/launch-1.svg']));

  const versionCheck = paths.findIndex((path) => path.endsWith('ValidateAppVersionNew'));
  // The first request is the page itself. With the page, a script, a style sheet and the version
  // check in that order, the slice holds the two files in the middle.
  const files = paths.slice(1, versionCheck);
  expect(files.map((path) => extname(path)).sort()).toEqual(['.css', '.js']);
  expect(paths).not.toContain('/img/launch-2.svg');
});

test('the intro does not wait for the count of professionals', async ({ openApp, server }) => {
  const method = 'GetLnchProfessionalsConnectedCount';
  server.replies.set(method, { silent: true });
  const screen = await openApp('desktop');
  await expect.poll(() => server.log.some((call) => call.method === method)).toBe(true);
  // The short timeout is the point of the test: the button has to work while the count is still
  // unanswered.
  await screen.getByRole('button', { name: 'Get Started' }).click({ timeout: 3000 });
  await expect(screen.getByLabel('Mobile Number')).toBeVisible();
});

test('late start-up replies do not send a fast user back to the intro', async ({ openApp, page }) => {
  // The promise replaces this empty function at once, but the compiler can't tell, so the variable
  // needs a first value.
  let release = () => {};
  const held = new Promise<void>((resolve) => {
    release = resolve;
  });
  await page.route('**/professionalsCount*.js', async (route) => {
    await held;
    await route.continue();
  });
  const screen = await openApp('desktop');
  await screen.getByRole('button', { name: 'Get Started' }).click();
  await expect(screen.getByLabel('Mobile Number')).toBeVisible();
  // The wait starts before the release, otherwise the response could arrive unnoticed.
  const late = page.waitForResponse('**/professionalsCount*.js');
  release();
  await late;
  await page.waitForLoadState('networkidle');
  await expect(screen.getByLabel('Mobile Number')).toBeVisible();
});

test('the back key exits the app from the intro', async ({ openApp, page }) => {
  const screen = await openApp('android');
  await expect(screen.getByText('Get Started')).toBeVisible();
  await pressBack(screen);
  await expect(page.getByRole('button', { name: 'Kovira', exact: true })).toBeVisible();
});
