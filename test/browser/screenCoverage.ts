/** A reporter for the whole suite: fails the run if a screen is never checked for accessibility, or never left with back. */
import { readdirSync, readFileSync } from 'node:fs';
import { type Frame, type Page, test } from '@playwright/test';
import type { FullResult, Reporter, TestCase } from '@playwright/test/reporter';

type Step = 'checked' | 'left with back';

/** Records the visible screen, and the visible ids in it. */
export async function recordCheck(frame: Frame): Promise<void> {
  const names = await frame
    .locator('[data-page], [data-page] [id]')
    .evaluateAll((all) =>
      all.filter((one) => one.checkVisibility()).map((one) => one.dataset.page ?? one.id),
    );
  test.info().annotations.push({ type: 'checked' satisfies Step, description: names.join(' ') });
}

/** Records the visible screen at each press of a back button or back key. */
export async function recordBackPresses(page: Page): Promise<void> {
  const { annotations } = test.info();
  await page.exposeFunction('recordBack', (description: string) =>
    annotations.push({ type: 'left with back' satisfies Step, description }),
  );
  await page.addInitScript(() => {
    const report = () => {
      const app = document.querySelector('iframe')?.contentDocument ?? document;
      const screen = app.querySelector<HTMLElement>('[data-page]:not([hidden])');
      Reflect.get(window, 'recordBack')(screen?.dataset.page);
    };
    const isBack = (target: unknown) =>
      target instanceof Element && target.closest('.back, [data-key="back"]');
    addEventListener('backbutton', report, true);
    addEventListener('click', ({ target }) => isBack(target) && report(), true);
  });
}

const found = (file: string, pattern: RegExp) => readFileSync(file, 'utf8').match(pattern) ?? [];

function registeredPages(): string[] {
  const indexes = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) =>
    /^\w+.index\.ts$/.test(file),
  );
  return [...indexes, 'app/intro.ts'].flatMap((file) => found(`src/${file}`, /(?<=^ {2}')\w+\.htm(?=':)/gm));
}

export default class ScreenCoverage implements Reporter {
  readonly #done = new Set<string>();

  onTestEnd({ annotations }: TestCase): void {
    for (const { type, description = '' } of annotations) {
      for (const name of description.split(' ')) this.#done.add(`${type} ${name}`);
    }
  }

  async onEnd({ status }: FullResult): Promise<Pick<FullResult, 'status'>> {
    const pages = registeredPages();
    const panes = readdirSync('src/screens').filter((file) => file.endsWith('.htm') && !pages.includes(file));
    const gaps = [
      ...pages.flatMap((page) => [...this.#gap('checked', page), ...this.#gap('left with back', page)]),
      // A pane's fragment has no name in the document, so it is recognised by its first id.
      ...panes.flatMap((pane) => this.#gap('checked', pane, found(`src/screens/${pane}`, /(?<= id=")\w+/))),
    ];
    for (const gap of gaps) console.error(gap);
    return { status: gaps.length > 0 ? 'failed' : status };
  }

  #gap(step: Step, file: string, names = [file]): string[] {
    return names.some((name) => this.#done.has(`${step} ${name}`)) ? [] : [`${file} is ${step} in no test`];
  }
}
