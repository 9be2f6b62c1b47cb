import { expect, type Frame } from '@playwright/test';
import axe, { type AxeResults } from 'axe-core';
import { type AppScreen, isSimulated, pageOf } from './actions.ts';
import { recordCheck } from './screenCoverage.ts';

const SMALLEST_PHONE = { width: 320, height: 568 };
const TEXT_FIELDS = 'input:not([type="checkbox"], [type="radio"], [type="range"]), textarea, select';

/**
 * Waits for the text, then checks that the app passes axe, fits the smallest phone, isn't zoomed by iOS, and that taps
 * reach what they touch.
 */
export async function checkAccessibility(screen: AppScreen, text: string): Promise<void> {
  await expect(screen.getByText(text).filter({ visible: true }).first()).toBeVisible();

  const frame = await (await screen.locator('html').elementHandle())?.ownerFrame();
  if (!frame) throw new Error('The app is not open');
  await recordCheck(frame);
  await untilAnimationsEnd(frame);
  await checkTaps(frame, text);
  const restoreSize = await shrink(screen);
  await frame.waitForFunction((width) => window.innerWidth === width, SMALLEST_PHONE.width);
  await untilAnimationsEnd(frame);
  await checkTaps(frame, text);
  await frame.evaluate(axe.source);
  const { violations } = await frame.evaluate<AxeResults>('axe.run({ preload: false })');
  const problems = violations.flatMap(({ id, nodes }) => nodes.map(({ target }) => `${id}: ${target}`));
  expect.soft(problems, text).toEqual([]);
  const overflow = await frame.evaluate(() => {
    const { scrollWidth, clientWidth } = document.documentElement;
    return scrollWidth - clientWidth;
  });
  expect.soft(overflow, `${text}: pixels wider than the phone`).toBe(0);
  const small = await frame
    .locator(TEXT_FIELDS)
    .evaluateAll((fields) =>
      fields.filter((field) => Number.parseFloat(getComputedStyle(field).fontSize) < 16).map(({ id }) => id),
    );
  expect.soft(small, `${text}: fields with text under 16 px`).toEqual([]);
  const early = await frame.locator('.buttons > .primary:not(:last-child)').allTextContents();
  expect.soft(early, `${text}: buttons that lead on but don’t stand last`).toEqual([]);
  await restoreSize();
}

/** Before, contrast can't be measured, and new content ignores taps. */
async function untilAnimationsEnd(frame: Frame): Promise<void> {
  await frame.waitForFunction(() =>
    document
      .getAnimations()
      .every(
        ({ playState, effect }) => playState !== 'running' || effect?.getTiming().iterations === Infinity,
      ),
  );
}

async function checkTaps(frame: Frame, text: string): Promise<void> {
  expect.soft(await frame.evaluate(misledTaps), `${text}: taps that reach another control`).toEqual([]);
}

/** Returns the function that undoes it. */
async function shrink(screen: AppScreen): Promise<() => Promise<unknown>> {
  const page = pageOf(screen);
  if (isSimulated(screen)) {
    const setWidth = (width: string) =>
      page.locator('iframe').evaluate((frame, width) => frame.style.setProperty('width', width), width);
    await setWidth(`${SMALLEST_PHONE.width}px`);
    return () => setWidth('');
  }
  const size = page.viewportSize() ?? SMALLEST_PHONE;
  await page.setViewportSize(SMALLEST_PHONE);
  return () => page.setViewportSize(size);
}

/**
 * Runs in the page: taps the middle of each link and button, and 8 px above and below it, as a thumb does. Names the
 * taps that reach another one. An open menu may cover some.
 */
function misledTaps(): string[] {
  const CONTROLS = 'a, button, summary';
  const { scrollX, scrollY } = window;
  const misled = new Set<string>();
  const shown = [...document.querySelectorAll('dialog:modal')].at(-1) ?? document;
  for (const control of shown.querySelectorAll(CONTROLS)) {
    if (!control.checkVisibility({ visibilityProperty: true })) continue;
    control.scrollIntoView({ block: 'center' });
    for (const { x, y, width, height } of control.getClientRects()) {
      for (const aside of [-8, 0, 8]) {
        const tapped = document.elementFromPoint(x + width / 2, y + height / 2 + aside)?.closest(CONTROLS);
        if (!tapped || tapped === control || tapped.closest('.more[open]')) continue;
        misled.add(`${control.textContent || control.ariaLabel} → ${tapped.textContent || tapped.ariaLabel}`);
      }
    }
  }
  window.scrollTo(scrollX, scrollY);
  return [...misled];
}
