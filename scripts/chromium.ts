/*
 * Looks for a Chromium that can be run and installs one when there is none. The search tries names
 * along `PATH`, then fixed places, then Playwright's own download. An installation ends with the
 * same search, so its result is a path that passed the check, or undefined.
 */
import { execSync } from 'node:child_process';
import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium } from '@playwright/test';

const NAMES = [
  // It needs far less processor time than the whole browser.
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome.exe',
  'msedge.exe',
];
const PLACES = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
  'C:\\Program Files (x86)\\Microsoft\\Edge\\Application\\msedge.exe',
];

/** The path of a Chromium: the one `CHROMIUM` names, one on this machine, or one installed now. */
export function findChromium(): string | undefined {
  // An empty `CHROMIUM` counts as unset; any other value is returned without a check.
  return process.env.CHROMIUM || installed() || installNow();
}

function installed(): string | undefined {
  const folders = (process.env.PATH ?? '').split(delimiter);
  // Goes through every folder for one name before the next, so a headless shell in the last folder
  // still beats a `chromium` in the first.
  const candidates = NAMES.flatMap((name) => folders.map((folder) => join(folder, name)));
  return [...candidates, ...PLACES, chromium.executablePath()].find(isRunnable);
}

function isRunnable(path: string): boolean {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

function installNow(): string | undefined {
  console.log('Installing a Chromium for the browser tests …');
  if (process.getuid?.() === 0 && works('apt-get --version')) {
    run('apt-get update -qq');
    // `works` turns a failure into false, which leads to the second package; if that fails too,
    // `run` throws.
    if (!works('apt-get install -qq -y chromium-headless-shell')) run('apt-get install -qq -y chromium');
  } else {
    run('npx playwright install chromium');
  }
  return installed();
}

function run(command: string): void {
  execSync(command, { stdio: 'inherit' });
}

function works(command: string): boolean {
  try {
    execSync(command, { stdio: 'ignore' });
    return true;
  } catch {
    return false;
  }
}
