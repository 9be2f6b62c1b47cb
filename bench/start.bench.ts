/*
 * Measures how long a first-time visitor waits for the intro's text, beside a minimal page that
 * shows its text only after the version check is answered. `writeFloor` makes that page in a
 * temporary folder, and each page gets a server of its own. `firstStart` then opens them in turn
 * and notes the time, the bytes loaded and the requests that went elsewhere. The app must have
 * been built into `dist/app` before.
 */
import { copyFileSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { type Browser, test } from '@playwright/test';
import { type Server, startServer } from '../server/server.ts';
import { ValidateAppVersionNew } from '../src/api/core.ts';
import { requestBody, requestText } from '../src/api/envelope.ts';
import { median, print, slowDown } from './measure.ts';

/** With fewer, the medians vary too much from one run of the benchmark to the next. */
const RUNS = 41;
/** Long enough for the page to finish loading. */
const SETTLED = 2000;
/**
 * Both pages must show these words, since `firstStart` waits for them on either.
 */
const TEXT = 'Find professionals trusted by your friends';

interface Start {
  milliseconds: number;
  bytes: number;
  foreign: string[];
}

test('the intro beside the floor', async ({ browser }) => {
  // Each run waits out `SETTLED` twice, once per page, so this allows twice the bare waiting time:
  // 41 × 4 × 2,000 ms is 328 s.
  test.setTimeout(RUNS * 4 * SETTLED);
  const folder = writeFloor();
  const floor = await startServer({ appFolder: folder });
  const kovira = await startServer({ appFolder: 'dist/app' });

  const starts = { floor: [] as Start[], kovira: [] as Start[] };
  // The two take turns, so that a change in the machine's load touches both alike.
  for (let run = 0; run < RUNS; run++) {
    starts.floor.push(await firstStart(browser, floor));
    starts.kovira.push(await firstStart(browser, kovira));
  }
  const time = (of: Start[]) => median(of.map(({ milliseconds }) => milliseconds));
  // The size is read from the first start alone.
  const size = ([first]: Start[]) => `${((first?.bytes ?? 0) / 1024).toFixed(1)} KiB compressed`;
  print(
    'Floor: style sheet, script, version check',
    `${time(starts.floor).toFixed()} ms, ${size(starts.floor)}`,
  );
  print('Text of the intro visible after', `${time(starts.kovira).toFixed()} ms`);
  print('That is', `${(time(starts.kovira) / time(starts.floor)).toFixed(2)} times the floor`);
  print('Loaded for the intro', size(starts.kovira));
  print('Requests outside the app’s own', String(starts.kovira.flatMap(({ foreign }) => foreign).length));

  await Promise.all([floor.close(), kovira.close()]);
  rmSync(folder, { recursive: true });
});

/** The least that an app can load which shows its text only after the version check. Returns its folder. */
function writeFloor(): string {
  const folder = mkdtempSync(join(tmpdir(), 'kovira-bench-'));
  // The style sheet's file name is read from the built page, so the floor loads the same styles as
  // the app.
  const [styles = ''] = /assets\/[^"]+\.css/.exec(readFileSync('dist/app/index.html', 'utf8')) ?? [];
  copyFileSync(join('dist/app', styles), join(folder, 'app.css'));
  const body = requestBody(requestText(ValidateAppVersionNew, { nAppId: 1, nApkVersion: 39 }));
  const check = `fetch('/Kovira/Index.aspx/${ValidateAppVersionNew.name}', ${JSON.stringify({ method: 'POST', body })})`;
  writeFileSync(
    join(folder, 'app.js'),
    `${check}.then((reply) => reply.json()).then(() => document.querySelector('h1').append('${TEXT}'));`,
  );
  writeFileSync(
    join(folder, 'index.html'),
    '<!doctype html><html lang="en"><meta charset="utf-8"><title>Floor</title><script type="module" src="app.js"></script><link rel="stylesheet" href="app.css"><h1></h1></html>',
  );
  return folder;
}

/** Opens the page as a first-time visitor. */
async function firstStart(browser: Browser, server: Server): Promise<Start> {
  // A new context starts with an empty cache, so everything is loaded again each time.
  const context = await browser.newContext();
  const page = await context.newPage();
  const session = await slowDown(page);
  let bytes = 0;
  const foreign: string[] = [];
  // Recording starts before the page is opened, so that its first request counts too.
  await session.send('Network.enable');
  session.on('Network.loadingFinished', ({ encodedDataLength }) => {
    bytes += encodedDataLength;
  });
  page.on('request', (request) => {
    // Only http and https requests count, since a `data:` URL, for instance, loads nothing from
    // elsewhere.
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
  // Without a recorded paint the start counts as endless, which sorts it last instead of letting
  // it pass for a quick one.
  return performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? Number.POSITIVE_INFINITY;
}
