/** Opens the probe in place of the app, for services and components that need no screen. */
import type { Frame, Page } from '@playwright/test';
import { build, type Rolldown } from 'vite';
import { test as base, type System } from '../app.ts';

let probeScript: Promise<string> | undefined;

async function buildProbe(): Promise<string> {
  const [{ output }] = (await build({
    configFile: false,
    logLevel: 'error',
    build: {
      write: false,
      lib: { entry: `${import.meta.dirname}/probe.ts`, formats: ['iife'], name: 'unused' },
    },
  })) as [Rolldown.RolldownOutput];
  return output[0].code;
}

/** The same server under another origin, as a phone's app sees it. */
export const otherOrigin = (url: string) => url.replace('127.0.0.1', 'localhost');

export const test = base.extend<{ openProbe(system: System): Promise<Frame> }>({
  openProbe: async ({ page, server, openApp }, use) => {
    probeScript ??= buildProbe();
    const body = await probeScript;
    await page.route('**/assets/app-*.js', (route) =>
      route.fulfill({ contentType: 'text/javascript', body }),
    );
    // Chromium doesn't count a page that the test serves as local.
    await page.context().grantPermissions(['local-network-access']);
    // What a build for that server adds to the policy.
    await page.route(`${server.url}/`, async (route) => {
      const response = await route.fetch();
      const app = (await response.text()).replace(/(connect|img)-src/g, `$& ${otherOrigin(server.url)}`);
      await route.fulfill({ contentType: 'text/html', body: app });
    });
    await use(async (system) => {
      await openApp(system);
      const frame = await appFrame(page);
      await frame.waitForFunction(() => window.probe);
      return frame;
    });
  },
});

export async function appFrame(page: Page): Promise<Frame> {
  return (await (await page.locator('iframe').elementHandle())?.contentFrame()) as Frame;
}
