import { expect } from '@playwright/test';
import axe, { type AxeResults } from 'axe-core';
import { type AppScreen, isSimulated, pageOf } from './actions.ts';
import { recordCheck } from './screenCoverage.ts';

const SMALLEST_PHONE = { width: 320, height: 568 };
const TEXT_FIELDS = 'input:not([type="checkbox"], [type="radio"], [type="range"]), textarea, select';

/** Waits for the text, then checks that the app passes axe, fits the smallest phone and isn't zoomed by iOS. */
export async function checkAccessibility(screen: AppScreen, text: string): Promise<void> {
  await expect(screen.getByText(text).filter({ visible: true }).first()).toBeVisible();

  const frame = await (await screen.locator('html').elementHandle())?.ownerFrame();
  if (!frame) throw new Error('The app is not open');
  await recordCheck(frame);
  const restoreSize = await shrink(screen);
  await frame.waitForFunction((width) => window.innerWidth === width, SMALLEST_PHONE.width);
  // Contrast can be measured only after animations have ended.
  await frame.waitForFunction(() =>
    document
      .getAnimations()
      .every(
        ({ playState, effect }) => playState !== 'running' || effect?.getTiming().iterations === Infinity,
      ),
  );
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
