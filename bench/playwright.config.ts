/*
 * Runs the `*.bench.ts` files with a single worker, so that they don't compete for the processor.
 */
import { defineConfig } from '@playwright/test';
import { findChromium } from '../scripts/chromium.ts';

export default defineConfig({
  testDir: '.',
  testMatch: '*.bench.ts',
  workers: 1,
  timeout: 120_000,
  reporter: 'dot',
  use: {
    viewport: { width: 390, height: 844 },
    launchOptions: { executablePath: findChromium() },
  },
});
