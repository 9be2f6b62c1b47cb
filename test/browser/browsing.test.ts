import { SAMPLE_ACCOUNTS } from '../../samples/accounts.ts';
import { insert } from '../../server/database.ts';
import type { Server } from '../../server/server.ts';
import {
  type AppScreen,
  answerDialog,
  answerPrompts,
  button,
  checkAccessibility,
  expect,
  idOf,
  pressBack,
  pressEnter,
  requests,
  tap,
  test,
  title,
} from './app.ts';

const FLAT = 'Bright 2 BHK with balcony, 5 minutes from the metro';
const BICYCLE = 'Geared bicycle, one year old';
const DRAWN_WITHIN = { timeout: 30_000 };

const titles = (screen: AppScreen) => screen.locator('.post-title');
const rowOf = (screen: AppScreen, name: string) => screen.locator('.posts > li').filter({ hasText: name });
const detail = (screen: AppScreen) => screen.locator('#divQRDetailPostInfo');
const postId = (server: Server, name: string) =>
  server.db.prepare('SELECT id FROM posts WHERE title = ?').pluck().get(name) as number;

for (const system of ['desktop', 'android', 'ios'] as const) {
  test(`on ${system}, back from a post on a later page returns to the same rows at the same place`, async ({
    openApp,
    server,
  }) => {
    const screen = await openApp(system, 'user');
    await tap(screen, 'All Classifieds');
    await expect(titles(screen)).toHaveCount(10);
    await checkAccessibility(screen, FLAT);
    for (const [list, next] of [
      ['Connection', 'Distance'],
      ['Distance', 'Category'],
    ] as const) {
      await pressEnter(screen.getByLabel(list, { exact: true }));
      await expect(screen.getByLabel(next, { exact: true })).toBeFocused();
    }
    await tap(screen, 'MORE');
    await expect(titles(screen)).toHaveCount(20);
    const row = rowOf(screen, 'Two kittens');
    const replies = row.getByRole('button', { name: 'Replies' });
    await row.evaluate((element) => element.scrollIntoView({ block: 'center' }));
    await replies.click({ trial: true });
    const place = await row.boundingBox();

    await replies.click();
    await screen.getByLabel('Write your response here').fill('We would love both!');
    await screen.getByLabel('Write your response here').press('Enter');
    await checkAccessibility(screen, 'We would love both!');
    await pressBack(screen);
    await expect(replies).toHaveText('3 Replies');
    await expect
      .poll(async () => Math.abs(((await row.boundingBox())?.y ?? 0) - (place?.y ?? 0)))
      .toBeLessThan(2);
    await expect(titles(screen)).toHaveCount(20);
    expect(requests(server, 'GetAllPostQsAds')).toMatchObject([
      { QAID: 0, FAndF: 0 },
      { QAID: 10, RC: 10, AV: 39 },
    ]);

    await tap(screen, 'Your Posts');
    await checkAccessibility(screen, 'Three-seater sofa');
    await pressBack(screen);
    await expect(title(screen)).toHaveText('All Classifieds');
    await expect(titles(screen)).toHaveCount(10);
    await pressBack(screen);
    await expect(title(screen)).toHaveText('Kovira');
  });
}

test('a portal leads to a flat with its pictures, map, friends and poster', async ({
  openApp,
  page,
  server,
}) => {
  const numbers = "contact1 = '9848022100', contact2 = '9848022101', contact3 = '04028219784'";
  server.db.prepare(`UPDATE posts SET price = '', fromDate = '', ${numbers} WHERE title = ?`).run(FLAT);
  const screen = await openApp('android', 'user');
  await tap(screen, 'Property Portal', 'To Rent');
  await expect(title(screen)).toHaveText('Property Rentals');
  await expect(titles(screen)).toHaveCount(4);
  await tap(screen, FLAT);
  await checkAccessibility(screen, '1 / 3');
  const slide = screen.locator('.mySlides:visible');
  await tap(detail(screen), 'Previous picture');
  await expect(slide).toHaveText('3 / 3');
  await tap(detail(screen), 'Next picture');
  await expect(slide).toHaveText('1 / 3');
  await tap(screen, 'Picture 2');
  await slide.click();
  await expect(screen.locator('#divImagesPopup img')).toHaveAttribute('src', /sofa/);
  await pressBack(screen);

  await tap(screen, 'Map');
  await expect(page.locator('#handed li')).toHaveText([/^Map geo:0,0\?q=17\.\d+,78\.\d+$/]);
  await detail(screen).getByRole('button', { name: 'Known to' }).click();
  await checkAccessibility(screen, 'Friends who know the Poster : 1');
  await expect(screen.locator('#tblKoviraContacts a')).toHaveAttribute('href', /^tel:\+91/);
  await pressBack(screen);
  await expect(slide).toHaveText('2 / 3');

  await pressBack(screen);
  await screen.getByLabel('Category').selectOption('Events');
  await screen.getByLabel('Upcoming').check();
  await checkAccessibility(screen, 'Free heart check-up camp');
  await tap(screen, 'Free heart check-up camp');
  await tap(detail(screen), SAMPLE_ACCOUNTS.doctor.name);
  await expect(screen.locator('#divFullDetails')).toContainText('Cardiologist');
  await pressBack(screen);
  await expect(detail(screen)).toContainText('from 8:00 AM to 1:00 PM');
});

test('a reported post stays marked, and a hidden one stays away', async ({ openApp, alerts }) => {
  const screen = await openApp('desktop', 'user');
  await tap(screen, 'All Classifieds');
  await rowOf(screen, BICYCLE).getByLabel('More').click();
  await tap(screen, 'Report');
  await answerDialog(screen, 'Please confirm that you want to report this post', 'OK');
  await expect.poll(() => alerts).toEqual([expect.stringContaining('Thank you for flagging the post.')]);
  await expect(rowOf(screen, BICYCLE).getByLabel('More')).toBeFocused();
  await tap(screen, BICYCLE);
  await detail(screen).getByLabel('More').click();
  await expect(button(screen, 'Post Flagged')).toBeDisabled();
  await tap(screen, 'Delete');
  await answerDialog(screen, 'you do not want to see this post', 'OK');
  await expect(titles(screen).filter({ visible: true })).toHaveCount(9);
  await tap(screen, 'All Classifieds');
  await expect(titles(screen)).toHaveCount(10);
  await expect(rowOf(screen, BICYCLE)).toHaveCount(0);

  const menus = screen.getByLabel('More');
  await menus.first().click();
  await tap(screen, 'Delete');
  await answerDialog(screen, 'you do not want to see this post', 'OK');
  await expect(titles(screen)).toHaveCount(9);
  await expect(menus.first()).toBeFocused();
});

test('a chosen place reloads the list, even the same one, and events start at "Today" again', async ({
  openApp,
  page,
  server,
}) => {
  const screen = await openApp('ios', 'user');
  await answerPrompts(page, 'allow');
  await page.locator('select[name="place"]').selectOption({ label: 'Begumpet' });
  await tap(screen, 'All Classifieds');
  await screen.getByLabel('Distance').selectOption('Nearby');
  await screen.getByLabel('Category').selectOption('Events');
  for (let times = 0; times < 2; times += 1) {
    await screen.getByLabel('Past').check();
    await screen.locator('#tdLocationHeader').click();
    await tap(screen, 'Current Location');
    await expect(screen.locator('#tdLocationHeader')).toContainText('Begumpet');
    await expect(screen.getByLabel('Today')).toBeChecked();
  }
  await expect
    .poll(() => requests(server, 'GetAllPostQsAds').at(-1))
    .toMatchObject({ Latitude: '17.4441', IsLocation: '1', CategoryType: 6, Event: 1 });
});

test('"Nearby" asks for a missing place, and goes back to "Anywhere" without one', async ({
  openApp,
  page,
  server,
  alerts,
}) => {
  const screen = await openApp('android', 'user');
  await expect(title(screen)).toBeVisible();
  await screen.locator('html').evaluate(() => localStorage.removeItem('MapLctnInfo'));
  await page.locator('select[name="place"]').selectOption({ label: 'Begumpet' });
  await tap(screen, 'All Classifieds');
  await expect(titles(screen)).toHaveCount(10);
  const distance = screen.getByLabel('Distance');
  await distance.selectOption('Nearby');
  await answerDialog(screen, 'location', 'Don’t allow');
  await expect.poll(() => alerts).toEqual([expect.stringContaining('Please enable location sharing')]);
  await expect(distance).toHaveValue('0');

  await distance.selectOption('Nearby');
  await answerDialog(screen, 'location', 'Allow');
  await expect(screen.locator('#tdLocationHeader')).toContainText('Begumpet');
  await expect
    .poll(() => requests(server, 'GetAllPostQsAds'))
    .toMatchObject([{ IsLocation: 0 }, { IsLocation: '1', Latitude: '17.4441' }]);
});

test('a tapped push message opens its post, or says that it is gone', async ({ openApp, page, server }) => {
  const screen = await openApp('android', 'user');
  await page.locator('select[name="notifications"]').selectOption('granted');
  async function tapPush(id: number): Promise<void> {
    await expect(title(screen)).toHaveText('Kovira');
    await page.getByLabel('About classified no.').fill(String(id));
    await tap(page, 'Send');
    await page.locator('#notifications > *').click();
  }
  await tapPush(postId(server, BICYCLE));
  await expect(detail(screen)).toContainText('7500');
  await pressBack(screen);
  await expect(titles(screen)).toHaveCount(10);
  await pressBack(screen);

  await tapPush(9999);
  await checkAccessibility(screen, 'This post is no longer available.');
  await expect(screen.getByLabel('Write your response here')).toHaveCount(0);
  await pressBack(screen);
  await expect(title(screen)).toHaveText('All Classifieds');
});

test('an own post opened from a reply’s notice can be edited, closed and deleted', async ({
  openApp,
  openSecondApp,
  server,
}) => {
  const userId = idOf(server, SAMPLE_ACCOUNTS.user.mobile);
  server.db.prepare('UPDATE posts SET userId = ? WHERE title = ?').run(userId, BICYCLE);
  const reader = await openSecondApp('desktop', 'doctor');
  await tap(reader, 'All Classifieds', BICYCLE);
  await reader.getByLabel('Write your response here').fill('Is it still there?');
  await tap(reader, 'Reply');
  await expect(reader.getByText('Is it still there?')).toBeVisible();

  const screen = await openApp('desktop', 'user');
  async function openFromNotice(): Promise<void> {
    await screen.getByRole('button', { name: /^Notifications/ }).click();
    await screen.locator('#tblNotifications .link').first().click();
    await expect(detail(screen)).toContainText('7500');
  }
  async function choose(entry: string, question: string): Promise<void> {
    await detail(screen).getByLabel('More').click();
    await tap(screen, entry);
    await answerDialog(screen, question, 'OK');
    await expect(title(screen)).toHaveText('All Classifieds');
    await expect(titles(screen)).toHaveCount(10);
    await pressBack(screen);
  }
  await openFromNotice();
  await tap(screen, 'Edit Post');
  await expect(screen.getByLabel('Price')).toHaveValue('7500');
  await pressBack(screen);
  await choose('Disable Replies', 'Do you want to disable replies?');
  await openFromNotice();
  await choose('Delete', 'delete your post');
  expect(postId(server, BICYCLE)).toBeUndefined();
});

test('hostile texts show as typed in the list, the detail and the shared picture', async ({
  openApp,
  page,
  server,
  alerts,
}) => {
  const HOSTILE = `<img src=x onerror=alert(1)>'"$QATitleCol$%u0041`;
  const userId = idOf(server, SAMPLE_ACCOUNTS.tailor.mobile);
  server.db.prepare('UPDATE users SET name = ? WHERE id = ?').run(HOSTILE, userId);
  const texts = {
    title: HOSTILE,
    text: `${HOSTILE}<br>second line`,
    city: HOSTILE,
    price: HOSTILE,
    contact1: HOSTILE,
  };
  const id = insert(server.db, 'posts', { userId, categoryId: 2, audience: 3, createdAt: 0, ...texts });
  insert(server.db, 'postPictures', { postId: id, path: `x"onerror="alert(1)');` });
  insert(server.db, 'postReplies', { postId: id, userId, text: HOSTILE, createdAt: 0 });
  const occurrences = async (selector: string) =>
    (await screen.locator(selector).first().textContent())?.split(HOSTILE).length;

  const screen = await openApp('ios', 'user');
  await tap(screen, 'All Classifieds');
  expect(await occurrences('.posts > li')).toBe(1 + 3);
  await tap(screen, HOSTILE);
  await checkAccessibility(screen, 'second line');
  expect([await occurrences('#divQRDetailPostInfo'), await occurrences('.reply')]).toEqual([1 + 7, 1 + 2]);

  await tap(screen, 'Share on WhatsApp');
  await expect(page.locator('#handed li')).toContainText([`WhatsApp ${HOSTILE}`], DRAWN_WITHIN);
  await expect(page.locator('#handed img')).toHaveAttribute('alt', /\.jpg$/);
  expect(await occurrences('.share-card')).toBe(1 + 7);
  await expect(screen.locator('.share-card')).toBeHidden();
  expect(alerts).toEqual([]);

  await page.getByLabel('WhatsApp is installed').uncheck();
  await tap(screen, 'Share on WhatsApp');
  await expect
    .poll(() => alerts)
    .toEqual([expect.stringContaining('WhatsApp not installed on this device.')]);
});
