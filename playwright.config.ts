import { defineConfig } from '@playwright/test';
import { findChromium } from './scripts/chromium.ts';

export default defineConfig({
  testDir: 'test/browser',
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  reporter: 'list',
  // Enough for a busy machine.
  timeout: 180_000,
  expect: { timeout: 15_000 },
  use: {
    // So that a tap under an unanswered permission prompt fails, and names what covers it.
    actionTimeout: 30_000,
    viewport: { width: 390, height: 844 },
    launchOptions: {
      executablePath: findChromium(),
      // A microphone that beeps, allowed without the browser's own prompt.
      args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
    },
  },
});
