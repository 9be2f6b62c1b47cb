/*
 * Tests the inbox against a real server and its database: reading, playing, following and deleting
 * notices, opening them from push messages, and saving preferences. Tests that need particular
 * notices write them straight into the database with setNotices, then compare the painted list
 * with the rows and with the logged requests. Entries in server.replies replace the server's own
 * answers, some of them for a set number of calls, which is how failures are staged. They have to
 * be in place before the tap that triggers the call.
 */
import type { Page } from '@playwright/test';
import { SAMPLE_ACCOUNTS } from '../../samples/accounts.ts';
import { insert, type Row } from '../../server/database.ts';
import { postLink, profileLink } from '../../server/notifications/notices.ts';
import type { Server } from '../../server/server.ts';
import {
  type AppScreen,
  answerDialog,
  answerPrompts,
  button,
  checkAccessibility,
  endSessions,
  expect,
  holdCalls,
  idOf,
  openUnlisted,
  pressBack,
  requests,
  tab,
  tap,
  test,
  title,
} from './app.ts';

const { user, doctor } = SAMPLE_ACCOUNTS;

const bell = (screen: AppScreen) => screen.getByRole('button', { name: /^Notifications/ });
const toggle = (screen: AppScreen, name: string) => screen.getByRole('switch', { name });
const notices = (screen: AppScreen) => screen.locator('#tblNotifications > li');

/** Replaces the sample user's notices, and returns their ids. */
function setNotices(server: Server, ...rows: Row[]): number[] {
  const userId = idOf(server, user.mobile);
  // The sample notices go first, so the tests can count list entries exactly.
  server.db.prepare('DELETE FROM notices WHERE userId = ?').run(userId);
  const now = Date.now();
  // Each row is a millisecond older than the one before it, so a list with the newest on top keeps
  // the order of the arguments: at 1000, three rows get 1000, 999 and 998. The row is spread last,
  // so its own createdAt or read wins.
  return rows.map((row, at) => insert(server.db, 'notices', { userId, createdAt: now - at, ...row }));
}

function unread(server: Server): unknown {
  const count = server.db.prepare('SELECT count(*) FROM notices WHERE userId = ? AND read = 0');
  // pluck makes get return the bare number instead of a row object, so callers can compare the
  // result with 0.
  return count.pluck().get(idOf(server, user.mobile));
}

/** Stores a second of silence as an uploaded WAV file, and returns its path. */
function addRecording(server: Server, userId: number): string {
  // A WAV header states the length of the data after it, so the 8000 samples can't be changed
  // without changing the header too.
  const header = '52494646641f000057415645666d74201000000001000100401f0000401f00000100080064617461401f0000';
  const content = Buffer.concat([Buffer.from(header, 'hex'), Buffer.alloc(8000, 128)]);
  server.db
    .prepare(
      `INSERT INTO files (path, userId, cellTable, cellColumn, cellRow, type, content)
       VALUES ('uploads/voice.wav', ?, 'notices', 'text', 0, 'audio/wav', ?)`,
    )
    .run(userId, content);
  return 'uploads/voice.wav';
}

async function tapPushMessage(page: Page): Promise<void> {
  // The message is sent from the controls of the simulated phone, which are on the page around the
  // app's screen.
  await tap(page.locator('#push'), 'Send');
  // Earlier messages may still be listed when a test sends several, so the last one is tapped.
  await page.locator('#notifications').getByText('You have a new notification').last().click();
}

test('the bell opens the notices, which are read, played, followed and deleted', async ({
  openApp,
  server,
  page,
  alerts,
}) => {
  const senderId = idOf(server, doctor.mobile);
  // Two kinds of link in one notice: the first has to open a profile within the app, the second
  // has to be handed to the phone.
  const links = `${profileLink(senderId, 'My profile').text} <a href="https://example.com/a">Our site</a>`;
  // The third id is skipped because the test doesn't need it. Two of the four rows lack read: 1,
  // hence the 2 on the bell; the fixed date puts the third row at the end of the list.
  const [text, audio, , hostile] = setNotices(
    server,
    { senderId, text: links },
    { senderId, audio: 1, text: addRecording(server, senderId) },
    { text: 'Welcome', read: 1, createdAt: new Date(2019, 2, 5).getTime() },
    { senderId, text: 'a<br><b onclick="alert(1)" style="top:0">b</b><img src=x onerror=alert(1)>', read: 1 },
  );
  // Turns a breach of the content security policy into an uncaught error of the page. It has to be
  // installed before openApp, because an init script runs in pages that load after it was added.
  await page.addInitScript(() =>
    addEventListener('securitypolicyviolation', ({ effectiveDirective }) =>
      reportError(new Error(effectiveDirective)),
    ),
  );
  const screen = await openApp('android', 'user');
  await expect(bell(screen)).toContainText('2');
  await bell(screen).click();
  await checkAccessibility(screen, 'Sent a Media Link');
  // Months count from 0 in the Date constructor, so 2 is March. A notice without a senderId is
  // shown under the app's own name and logo.
  await expect(notices(screen).last()).toHaveText(/Kovira\s+05 Mar 19\s+Welcome/);
  await expect(notices(screen).last().locator('img')).toHaveAttribute('src', /logo/);
  // The line break and the bold text stay, while the handler, the style and the whole image are
  // dropped.
  await expect(notices(screen).nth(2).locator('.text')).toHaveJSProperty('innerHTML', 'a<br><b>b</b>');
  await expect.poll(() => unread(server)).toBe(0);
  // The ids go out in one request, in list order and with a comma after each, such as "7,8,". The
  // two notices that were read before are left out.
  expect(requests(server, 'ManageUserNotifications')).toMatchObject([
    { strNotificationIds: `${text},${audio},` },
  ]);

  await screen.locator('audio').evaluate((player: HTMLAudioElement) => player.play());
  // The assertion is retried, which gives the recording the second it needs to reach its end.
  await expect(screen.locator('audio')).toHaveJSProperty('ended', true);
  await tap(screen, 'Our site');
  await expect(page.locator('#handed')).toContainText('https://example.com/a');
  await tap(screen, 'My profile');
  await expect(screen.locator('[data-page="MFullDetails.htm"]')).toContainText(doctor.name);
  expect(requests(server, 'GetFullProfessionalDetails')).toMatchObject([{ Mode: 12 }]);
  await pressBack(screen);

  // Fails one call, which makes the three rounds differ: Cancel sends nothing, the first OK fails
  // and leaves the notice in place, and the second OK deletes it. That gives two requests with the
  // same id, one alert and three remaining notices.
  server.replies.set('DeleteUserNotifications', { status: 500, times: 1 });
  for (const answer of ['Cancel', 'OK', 'OK']) {
    await tap(notices(screen).nth(2), 'Delete');
    await answerDialog(screen, 'delete this notification?', answer);
  }
  await expect(notices(screen)).toHaveCount(3);
  expect(requests(server, 'DeleteUserNotifications').map(({ nID }) => nID)).toEqual([hostile, hostile]);
  await expect.poll(() => alerts).toEqual(['Failed to delete the selected record. Please try again.']);

  await pressBack(screen);
  // At zero the count is left empty instead of showing a 0.
  await expect(screen.locator('#spnNotifcnCount')).toHaveText('');
});

test('a redrawn list doesn’t send the same request to mark notices read again', async ({
  openApp,
  server,
}) => {
  setNotices(server, { text: 'One', read: 1 }, { text: 'Two', read: 1 });
  const screen = await openApp('desktop', 'user');
  await bell(screen).click();
  await tap(notices(screen).first(), 'Delete');
  await answerDialog(screen, 'delete this notification?', 'OK');
  await expect(notices(screen)).toHaveCount(1);
  // The focused button vanished with its notice, so focus has to move to the one that is left, or
  // keyboard users would lose their place.
  await expect(button(screen, 'Delete')).toBeFocused();
  await pressBack(screen);
  await expect(bell(screen)).toBeVisible();
  // One request is expected even though both notices were read before; the redraw after the
  // deletion must not add another.
  expect(requests(server, 'ManageUserNotifications')).toHaveLength(1);
});

test('a notice’s link opens its post, and back leads to all classifieds', async ({ openApp, server }) => {
  const post = server.db
    .prepare<[], { id: number; title: string }>('SELECT id, title FROM posts WHERE audience = 3 ORDER BY id')
    .get();
  setNotices(server, { text: postLink(post?.id ?? 0, 'See the post').text });
  const screen = await openApp('ios', 'user');
  await bell(screen).click();
  await tap(screen, 'See the post');
  // An empty string would be found in whatever text is shown, so a missing post is replaced by a
  // question mark.
  await expect(screen.locator('#divQRDetailPostInfo')).toContainText(post?.title ?? '?');
  await pressBack(screen);
  await expect(screen.locator('#divQRAllListingInfo')).toBeVisible();
});

test('notices that the user never saw stay unread', async ({ openApp, server }) => {
  // This notice has to survive four cases in which it isn't seen: the user leaves before the list
  // arrives, the call fails, the answer is empty, and the session has ended. The check at the end
  // of the test covers them all.
  setNotices(server, { text: 'Hello' });
  const screen = await openApp('desktop', 'user');
  const release = await holdCalls(screen, 'GetNotificationDetails');
  await bell(screen).click();
  await expect(title(screen)).toHaveText('Notifications');
  await pressBack(screen);
  await expect(bell(screen)).toBeVisible();

  server.replies.set('GetNotificationDetails', { status: 500 });
  release();
  await bell(screen).click();
  await expect(screen.getByText('Oops!')).toBeVisible();
  server.replies.set('GetNotificationDetails', { answer: ['0', ''] });
  await tab(screen, 'Messages').click();
  await expect(screen.getByText('You do not have any notifications')).toBeVisible();

  // The replies above have no limit on their number of uses, so they would answer the next call
  // too and hide the effect of the ended session.
  server.replies.clear();
  await pressBack(screen);
  await expect(bell(screen)).toBeVisible();
  endSessions(server);
  await bell(screen).click();
  await expect(button(screen, 'Get Started')).toBeVisible();
  expect(requests(server, 'ManageUserNotifications')).toEqual([]);
});

test('a tapped push message opens the inbox: during a slow start, from the preferences, over a picture', async ({
  openApp,
  server,
  page,
}) => {
  // Held on the page, because the screen doesn't exist before openApp, and the call belongs to the
  // start of the app.
  const release = await holdCalls(page, 'GetUserProfessionType');
  const screen = await openApp('android', 'user');
  await page.waitForRequest('**/GetUserProfessionType');
  await tapPushMessage(page);
  release();
  await expect(notices(screen)).toHaveCount(5);

  await tab(screen, 'Settings').click();
  // The rows change while the preferences are open, so finding exactly this notice proves that the
  // tap loaded the list again.
  setNotices(server, { text: 'Just arrived' });
  await tapPushMessage(page);
  await expect(notices(screen)).toHaveText([/Just arrived/]);
  await answerPrompts(page, 'allow');
  await pressBack(screen);
  await expect(screen.locator('[data-page="MNewLanding.htm"]')).toBeVisible();
  await expect(page.locator('#badge')).toHaveText('0');

  await screen.getByPlaceholder('Search by Profession or Name').fill('dentist');
  await screen.getByPlaceholder('Search by Profession or Name').press('Enter');
  await screen.getByRole('button', { name: 'Picture of' }).first().click();
  await expect(button(screen, 'Close')).toBeVisible();
  // The picture still covers the screen here; the message has to close it as well as open the
  // inbox.
  await tapPushMessage(page);
  await expect(notices(screen)).toHaveText([/Just arrived/]);
  await expect(button(screen, 'Close')).toBeHidden();
});

test('a preference is saved with all the others, and a failed save puts its switch back', async ({
  openApp,
  server,
  alerts,
}) => {
  const screen = await openApp('desktop', 'user');
  // Locators are looked up when they are used, so they can be made before the preferences are on
  // the screen.
  const [nearby, friends] = [toggle(screen, 'Online Sales, Nearby'), toggle(screen, 'When a friend posts')];
  const saves = () => requests(server, 'ManageSystemNtfctns');
  server.replies.set('GetSystemNotifications', { answer: ['0'], times: 1 });
  await bell(screen).click();
  await tab(screen, 'Settings').click();
  await expect(button(screen, 'Try again')).toBeVisible();
  await expect(friends, 'its state isn’t known').toBeHidden();
  await tap(screen, 'Try again');
  await expect(friends).toBeChecked();
  await expect(button(screen, 'Try again')).toBeHidden();
  // Filling in the switches from the loaded preferences must not count as a change by the user.
  expect(saves()).toEqual([]);
  await tab(screen, 'Settings').click();
  await checkAccessibility(screen, 'Daily Hindu Calendar');

  // The refused save has to leave the switch on, as it was loaded. The next save then succeeds,
  // because this reply is used once.
  server.replies.set('ManageSystemNtfctns', { answer: ['0'], times: 1 });
  await friends.click();
  await expect.poll(() => alerts).toEqual(['Failed to update']);
  await expect(friends).toBeChecked();
  await nearby.click();
  await expect.poll(() => alerts).toEqual(['Failed to update', 'Updated Successfully']);
  // Index 1 is the second save. It carries the new value for nearby sales and also a 1 for the
  // friend's posts, which shows that the failed change was not kept.
  expect(saves()[1]).toMatchObject({
    NBPostOnlineSales: '1',
    WhenFrndPostClsfd: '1',
    WhenFrndShareClsfd: '1',
    TBD: '0',
  });

  await pressBack(screen);
  await expect(notices(screen)).toHaveCount(5);
  await tab(screen, 'Settings').click();
  await expect(nearby).toBeChecked();
  // The preferences are loaded again after a failure and after a save.
  const [list, settings] = ['MNotifications.htm', 'MSystemNtfcns.htm'];
  const visits = () => requests(server, 'ManageScreenNavigationInfo').map(({ PageName }) => PageName);
  // The first visit, to home, is cut off. The order also shows that going back loads the list
  // anew.
  await expect.poll(() => visits().slice(1)).toEqual([list, settings, settings, settings, list, settings]);
});

test('a professional reaches the preferences and the professional’s inbox, and returns', async ({
  openApp,
  server,
  page,
}) => {
  const screen = await openApp('ios', 'doctor');
  await answerPrompts(page, 'allow');
  await tap(screen, 'Find Professionals', 'Professional Corner', 'Notification Preferences');
  await checkAccessibility(screen, 'SYSTEM NOTIFICATIONS');
  await expect(title(screen)).toHaveText('Notification Preferences');
  await pressBack(screen);
  await expect(button(screen, 'Notification Preferences')).toBeVisible();

  await openUnlisted(screen, 'MProNotifications.htm');
  await checkAccessibility(screen, 'Welcome to Kovira!');
  await tab(screen, 'Received').click();
  await pressBack(screen);
  await expect(button(screen, 'Notification Preferences')).toBeVisible();
  // The tap on Received must neither load the notices again nor add a step: a single press of back
  // has already left the inbox.
  expect(requests(server, 'GetNotificationDetails')).toHaveLength(1);
});
