/*
 * Times the invitation picker in a slowed-down browser, beside the same rows set from a ready
 * string. The contacts are made here and handed to the built page `contacts.html`, whose `measure`
 * does a whole round of drawing, filtering and ticking. The printed figures are medians over those
 * rounds.
 */
import { test } from '@playwright/test';
import { startServer } from '../server/server.ts';
import type { ContactsPage, ContactsRun } from './contacts.ts';
import { median, print, slowDown } from './measure.ts';

const CONTACTS = 5000;
/** Further contacts, who are on Kovira and so are left out. */
const REGISTERED = 1000;
const RUNS = 7;
const FIRST_NAMES = ['Sravani', 'anand', 'Meera', 'Farid', 'Lakshmi', 'Joseph', 'Kiran'];
const LAST_NAMES = ['Reddy', 'Rao', 'Khan', "D'Souza", 'Gupta'];

const contacts = Array.from({ length: CONTACTS + REGISTERED }, (_, at) => ({
  DN: `${FIRST_NAMES[at % FIRST_NAMES.length]} ${LAST_NAMES[at % LAST_NAMES.length]} ${at}`,
  MN: String(9849000000 + at),
}));
/**
 * The last 1,000 of the 6,000 made contacts, from 9849005000 on, so `CONTACTS` of them are left to
 * draw.
 */
const registered = contacts.slice(-REGISTERED).map(({ MN }) => ({ MN }));

test('5,000 contacts in the invitation picker beside a ready string', async ({ page }) => {
  const server = await startServer({ appFolder: 'dist/bench' });
  await page.goto(`${server.url}/contacts.html`);
  await slowDown(page);
  const runs: ContactsRun[] = [];
  while (runs.length < RUNS) {
    runs.push(
      await page.evaluate((given) => (window as unknown as ContactsPage).measure(...given), [
        contacts,
        registered,
      ] as const),
    );
  }
  // Each figure gets its own median, so the printed figures may come from different runs.
  const usual = (figure: keyof ContactsRun) => median(runs.map((run) => run[figure]));
  print(`${CONTACTS} contacts from a ready string`, `${usual('readyString').toFixed()} ms`);
  print(`${CONTACTS} contacts picked out, sorted and drawn`, `${usual('draw').toFixed()} ms`);
  print('That is', `${(usual('draw') / usual('readyString')).toFixed(2)} times the ready string`);
  print('Slowest key in the filter box', `${usual('slowestKey').toFixed()} ms`);
  print('One tick', `${usual('tick').toFixed()} ms, ${usual('changedRows')} row changed`);
  await server.close();
});
