import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { type Browser, test } from '@playwright/test';
import { type Server, startServer } from '../server/server.ts';
import { median, print, slowDown } from './measure.ts';

const RUNS = 15;
/** Long enough for the page to finish loading. */
const SETTLED = 2000;
const TEXT = 'Find professionals trusted by your friends';
const EMPTY = `<!doctype html><html lang="en"><meta charset="utf-8"><title>Empty</title><h1>${TEXT}</h1></html>`;

interface Start {
  milliseconds: number;
  bytes: number;
  foreign: string[];
}

test('the intro beside an empty page', async ({ browser }) => {
  const folder = mkdtempSync(join(tmpdir(), 'kovira-bench-'));
  writeFileSync(join(folder, 'index.html'), EMPTY);
  const empty = await startServer({ appFolder: folder });
  const kovira = await startServer({ appFolder: 'dist/app' });

  const starts = { empty: [] as Start[], kovira: [] as Start[] };
  for (let run = 0; run < RUNS; run++) {
    starts.empty.push(await firstStart(browser, empty));
    starts.kovira.push(await firstStart(browser, kovira));
  }
  const time = (of: Start[]) => median(of.map(({ milliseconds }) => milliseconds));
  print('Text of an empty page visible after', `${time(starts.empty).toFixed()} ms`);
  print('Text of the intro visible after', `${time(starts.kovira).toFixed()} ms`);
  print('That is', `${(time(starts.kovira) / time(starts.empty)).toFixed(2)} times the empty page`);
  print('Loaded for the intro', `${((starts.kovira[0]?.bytes ?? 0) / 1024).toFixed(1)} KiB compressed`);
  print('Requests outside the app’s own', String(starts.kovira.flatMap(({ foreign }) => foreign).length));

  await Promise.all([empty.close(), kovira.close()]);
  rmSync(folder, { recursive: true });
});

/** Opens the page as a first-time visitor. */
async function firstStart(browser: Browser, server: Server): Promise<Start> {
  const context = await browser.newContext();
  const page = await context.newPage();
  const session = await slowDown(page);
  let bytes = 0;
  const foreign: string[] = [];
  await session.send('Network.enable');
  session.on('Network.loadingFinished', ({ encodedDataLength }) => {
    bytes += encodedDataLength;
  });
  page.on('request', (request) => {
    if (/^https?:/.test(request.url()) && !request.url().startsWith(server.url)) foreign.push(request.url());
  });
  await page.goto(server.url);
  // Don't query the page while it loads: that would slow it down.
  await setTimeout(SETTLED);
  await page.getByText(TEXT).waitFor({ timeout: 1000 });
  const milliseconds = await page.evaluate(firstText);
  await context.close();
  return { milliseconds, bytes, foreign };
}

/** Runs in the page. Neither page paints anything before the text. */
function firstText(): number {
  return performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? Number.POSITIVE_INFINITY;
}
