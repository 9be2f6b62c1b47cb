import { tap, test } from '../test/browser/app.ts';
import { median, print, slowDown } from './measure.ts';

const POSTS = 500;
const PAGE_SIZE = 10;
/** The first and the last page are each the median of so many. */
const SAMPLES = 7;

test('"MORE" until 500 posts are shown', async ({ openApp, page, server }) => {
  // Copies of one sample post, so that all pages hold the same work.
  const copy = server.db.prepare(
    `INSERT INTO posts (userId, categoryId, audience, createdAt, title, text, city, views, shares)
     SELECT userId, categoryId, audience, createdAt, title, text, city, views, shares FROM posts ORDER BY id DESC LIMIT 1`,
  );
  for (let count = 0; count < POSTS; count++) copy.run();
  await tap(await openApp('desktop', 'user'), 'All Classifieds');
  await page.getByText('MORE', { exact: true }).waitFor();
  await slowDown(page);

  const times: number[] = [];
  for (let shown = PAGE_SIZE; shown < POSTS; shown += PAGE_SIZE) times.push(await page.evaluate(nextPage));
  const first = median(times.slice(0, SAMPLES));
  const last = median(times.slice(-SAMPLES));
  print('First pages of posts, from tap to paint', `${first.toFixed()} ms`);
  print(`Last pages of ${await page.locator('.posts > li').count()} posts`, `${last.toFixed()} ms`);
  print('That is', `${(last / first).toFixed(2)} times the first`);
});

/** Runs in the page: scrolls to "MORE", taps it, and returns the milliseconds until the new rows are painted. */
async function nextPage(): Promise<number> {
  const painted = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)));
  const more = document.getElementById('divQRMoreLink') as HTMLElement;
  more.scrollIntoView();
  await new Promise((later) => setTimeout(later, 200));
  const start = performance.now();
  await new Promise((drawn) => {
    new MutationObserver(drawn).observe(document.querySelector('.post-list') as Node, { childList: true });
    more.click();
  });
  await painted();
  return performance.now() - start;
}
