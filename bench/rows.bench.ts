/*
 * Compares drawing 1,000 search results from a server reply with setting the same list from ready
 * HTML, in a slowed-down browser. The reply is made up here as text, and the built page
 * `rows.html` does both kinds of drawing in turn. The two medians and their ratio are printed.
 */
import { test } from '@playwright/test';
import { startServer } from '../server/server.ts';
import { median, print, slowDown } from './measure.ts';
import type { RowsPage } from './rows.ts';

const ROWS = 1000;
const RUNS = 15;

test('1,000 result rows beside a ready string', async ({ page }) => {
  const server = await startServer({ appFolder: 'dist/bench' });
  await page.goto(`${server.url}/rows.html`);
  await slowDown(page);
  const times = await page.evaluate(
    ([reply, runs]) => {
      const { drawFromReply, drawReadyString } = window as unknown as RowsPage;
      // The order within a pair matters: `drawReadyString` puts back the HTML that the
      // `drawFromReply` before it left. All runs happen in one call, so the reply crosses into the
      // page only once.
      return Array.from({ length: runs }, () => [drawFromReply(reply), drawReadyString()] as const);
    },
    [reply(), RUNS] as const,
  );
  const app = median(times.map(([fromReply]) => fromReply));
  const plain = median(times.map(([, fromString]) => fromString));
  print(`${ROWS} result rows from a ready string`, `${plain.toFixed()} ms`);
  print(`${ROWS} result rows from a reply`, `${app.toFixed()} ms`);
  print('That is', `${(app / plain).toFixed(2)} times the ready string`);
  await server.close();
});

/** A search reply as large as a big city gives. */
function reply(): string {
  // The remainders make the rows differ: rows 0, 3 and 6 get a filled `PB`, while rows 1 and 2 get
  // an empty one.
  const rows = Array.from({ length: ROWS }, (_, index) => ({
    UI: index + 1000,
    PN: `Dr. Sravani Reddy ${index}`,
    SP: 'Dentist, Orthodontist, Dental Surgeon',
    TTL: 'Dentist',
    L: JSON.stringify([
      { LC: 'Secunderabad', A: 'Malkajgiri', CN: `Smile Studio ${index}`, TTL: 'Dentist', LCNJ: [] },
    ]),
    CON: `98765${String(index).padStart(5, '0')}`,
    PB: index % 3 ? '' : JSON.stringify([{ PB: 'Ananya Rao', PBMN: '9000000001' }]),
    TRec: index % 3 ? 0 : 4,
    LD: 300 + index * 7,
    BN: `Smile Studio ${index}`,
    PF: index % 5 ? 0 : 1,
    SD: 'First visit free of charge',
    IC: 0,
    UR: 4.5,
    RC: index % 4,
    IU: '',
    TAT: index % 3 ? 3 : 1,
  }));
  return JSON.stringify({ Table: rows });
}
