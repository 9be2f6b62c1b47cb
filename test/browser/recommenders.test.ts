/*
 * Browser tests of what a professional can do from the Professional Corner: read recommendations,
 * message recommenders, invite contacts, see who viewed the profile and share a business card. A
 * test that needs data of its own writes it to the database before it opens the app, then goes in
 * through openCorner. Prepared replies and held calls create failures and delays, and the server's
 * log shows what was sent and how often. Several checks step back through the pages, because
 * returning must neither lose data nor load it again needlessly.
 */
import {
  type AppScreen,
  answerPrompts,
  button,
  checkAccessibility,
  expect,
  holdCalls,
  idOf,
  pressBack,
  requests,
  search,
  tab,
  tap,
  test,
  title,
} from './app.ts';

/**
 * As HTML the image would run its script, the quotes could end an attribute, and $& would turn
 * into the matched text if this were used as a replacement string in String.replace. It has to
 * come out unchanged everywhere.
 */
const HOSTILE = `<img src=x onerror=alert(1)> "a" $& O'Neil`;

/**
 * Works only from the start screen, where Find Professionals can be tapped.
 */
const openCorner = (screen: AppScreen) => tap(screen, 'Find Professionals', 'Professional Corner');
const people = (screen: AppScreen) => screen.locator('.people > li');

test('a message goes from the list of recommenders to their inboxes', async ({
  openApp,
  openSecondApp,
  server,
  alerts,
}) => {
  const [user, doctor] = [idOf(server, '9000000001'), idOf(server, '9000000002')];
  server.db.prepare('UPDATE users SET name = ? WHERE id = ?').run(HOSTILE, user);
  // REPLACE overwrites a connection the two may already have, where a plain INSERT could fail on a
  // duplicate key. The current time makes it the newest, so the checks below look for it in the
  // first row.
  server.db
    .prepare('REPLACE INTO connections (userId, professionalId, recommended, createdAt) VALUES (?, ?, 1, ?)')
    .run(user, doctor, Date.now());
  const screen = await openApp('desktop', 'doctor');
  await openCorner(screen);
  await tap(screen, 'Recommendations & Reviews');
  await expect(people(screen).first()).toContainText(HOSTILE);
  await expect(people(screen).first()).toContainText('**********');
  await expect(people(screen).first().getByRole('link')).toHaveCount(0);
  // The number of rows is the reference for the totals shown on this page and on the message form.
  const total = await people(screen).count();
  await checkAccessibility(screen, `Total : ${total}`);

  await tap(screen, 'Message Your Recommenders');
  await checkAccessibility(screen, 'Past Messages : 3');
  await tap(screen, 'New message', 'Send');
  await expect(screen.getByText(`Your Recommenders : ${total}`)).toBeVisible();
  await checkAccessibility(screen, 'Please type your message');
  await pressBack(screen);
  await tap(screen, 'New message');
  const box = screen.getByLabel('Type your message here');
  // The blanks at both ends must be trimmed before saving, while the line break inside has to
  // stay. The ₹ typed next is refused with a notice and must be absent from the saved text.
  await box.fill(` Offer\n${HOSTILE} `);
  await box.pressSequentially('₹');
  await expect(screen.getByText('allowed in the free text')).toBeVisible();
  // After this refusal the form must keep its text, because the second Send follows without typing
  // it again.
  server.replies.set('ManageSendRecommendersMessage', { answer: ['0', ''], times: 1 });
  await tap(screen, 'Send');
  await expect.poll(() => alerts).toEqual(['Could not save. Please click save again.']);
  // The message is saved but the list of past messages fails to reload. The count must still go
  // from 3 to 4 with the new message on top, so the app can't depend on that reload.
  server.replies.set('GetPastRecommendersMessge', { status: 500, times: 1 });
  await tap(screen, 'Send');
  await expect(screen.getByText('Past Messages : 4')).toBeVisible();
  // innerText keeps the line break. toHaveText would fold it into a space and so couldn't prove
  // that it survived.
  await expect.poll(() => screen.locator('.multiline').first().innerText()).toBe(`Offer\n${HOSTILE}`);
  await pressBack(screen);
  await expect(screen.getByText(`Total : ${total}`)).toBeVisible();
  await pressBack(screen);
  await expect(title(screen)).toHaveText('Professional Corner');

  // This is the user who was made a recommender at the start, so the message must be among their
  // notifications.
  const recommender = await openSecondApp('desktop', 'user');
  await recommender.getByRole('button', { name: 'Notifications' }).click();
  await expect(recommender.getByText(HOSTILE)).toBeVisible();
});

test('the Professional Corner waits for the count before it opens the messages, and keeps it if the next one fails', async ({
  openApp,
  server,
  alerts,
}) => {
  const screen = await openApp('desktop', 'doctor');
  // The tap comes while the count is still on its way. It must be remembered and open the messages
  // after the release, not be lost.
  const release = await holdCalls(screen, 'GetRecommendersCount');
  await openCorner(screen);
  await tap(screen, 'Message Your Recommenders');
  release();
  await expect(title(screen)).toHaveText('Message Recommenders');
  // From here the count fails each time it is asked for. The number already known has to serve for
  // the next tap, and no alert may appear.
  server.replies.set('GetRecommendersCount', { status: 500 });
  await pressBack(screen);
  await expect(title(screen)).toHaveText('Professional Corner');
  await tap(screen, 'Message Your Recommenders');
  await expect(title(screen)).toHaveText('Message Recommenders');
  expect(alerts).toEqual([]);
});

test('the contacts to ask can be loaded again after a failure', async ({ openApp, server }) => {
  const screen = await openApp('desktop', 'tailor');
  await openCorner(screen);
  // Only the first load fails, so Try again must fetch the contacts and also clear the error.
  server.replies.set('GetFlwRegisteredMobNos', { status: 500, times: 1 });
  await tap(screen, 'Recommendations & Reviews', 'Invite people to connect with you');
  await checkAccessibility(screen, 'Oops!');
  await tap(screen, 'Try again');
  await expect(screen.getByRole('listitem').first()).toBeVisible();
  await expect(screen.getByText('Oops!')).toBeHidden();
});

test('a professional without an audience is told so, but not after a failed load', async ({
  openApp,
  server,
  page,
}) => {
  const screen = await openApp('android', 'tailor');
  await answerPrompts(page, 'allow');
  await openCorner(screen);
  await tap(screen, "Who's viewed your Profile");
  await checkAccessibility(screen, "Your profile hasn't been viewed in the past 7 days");
  await pressBack(screen);

  // A failed load must show the error and not claim that there are no recommendations. Tapping the
  // tab loads again, and only that real, empty answer may say so.
  server.replies.set('GetRecmdUsersDetails', { status: 500, times: 1 });
  await tap(screen, 'Message Your Recommenders');
  await expect(screen.getByText('Oops!')).toBeVisible();
  await tab(screen, 'Recommenders').click();
  await checkAccessibility(screen, 'You do not have any recommendations');
  await expect(button(screen, 'Message Your Recommenders')).toBeHidden();
  await tap(screen, 'Invite people to connect with you');
  await expect(title(screen)).toHaveText('Invite to Kovira');
  await pressBack(screen);
  await tab(screen, 'Reviews').click();
  await checkAccessibility(screen, 'You do not have any ratings/reviews');
  // One call failed and one succeeded. Neither the trip to the invitations and back nor the change
  // to Reviews may add a third.
  expect(requests(server, 'GetRecmdUsersDetails')).toHaveLength(2);
});

test('of the viewers only professionals have a card to open', async ({ openApp, server }) => {
  server.db.prepare("UPDATE users SET name = ? WHERE mobile = '9000000003'").run(HOSTILE);
  // The view dates from now, so this viewer is expected in the first row.
  server.db
    .prepare('INSERT INTO profileViews (professionalId, viewerId, createdAt) VALUES (?, ?, ?)')
    .run(idOf(server, '9000000002'), idOf(server, '9000000003'), Date.now());
  const screen = await openApp('desktop', 'doctor');
  await openCorner(screen);
  await tap(screen, "Who's viewed your Profile");
  await checkAccessibility(screen, 'Anonymous user');
  await expect(screen.getByText(`Number of Viewers: ${await people(screen).count()}`)).toBeVisible();
  // Anonymous viewers must offer nothing to press, unlike the professional opened next.
  await expect(people(screen).filter({ hasText: 'Anonymous user' }).getByRole('button')).toHaveCount(0);
  await people(screen).first().locator('.name', { hasText: HOSTILE }).click();
  await expect(title(screen)).toHaveText('Profile Information');
  await pressBack(screen);
  await expect(title(screen)).toHaveText("Who's viewed your Profile");
  await pressBack(screen);
  await expect(title(screen)).toHaveText('Professional Corner');
  expect(requests(server, 'GetFullProfessionalDetails')).toMatchObject([{ Mode: 11 }]);
  // Coming back from the profile must show the viewers already loaded, without a second call.
  expect(requests(server, 'GetMyProfSrchdViewersDetails')).toHaveLength(1);
});

test('a business card is handed to the phone as a picture', async ({ openApp, server, page }) => {
  const screen = await openApp('android', 'doctor');
  await answerPrompts(page, 'allow');
  const preview = screen.getByRole('dialog', { name: 'Business card' });
  // Holds the pictures the device was given to share, so its count grows by one with each card.
  const handedOver = page.locator('#handed').getByRole('img', { name: 'Kovira.png' });
  await openCorner(screen);
  await tap(screen, 'Share your Kovira Profile');
  // The s flag lets the dots run across line breaks. The average and the number of ratings follow
  // each other without a space, so 4.50 from 12 ratings reads "4.5012 Rating(s)".
  await expect(preview).toContainText(/Dr. Ravi Shankar.*Cardiologist.*\d\.\d\d\d+ Rating\(s\)/s);
  await expect(handedOver).toHaveCount(1);
  await checkAccessibility(screen, 'Find professionals trusted by your friends');
  await pressBack(screen);
  await expect(preview).toBeHidden();

  await search(screen, 'Salma Begum');
  // The card arrives as HTML from the server. The preview must drop both the onload handler and
  // the data-tap attribute, yet the picture still has to be made.
  const card = `<p data-tap="KoviraAccountDeleteConfirm">Card<img src="img/logo.svg" onload="alert(1)"></p>`;
  server.replies.set('GetOthersShareFullProfessionalDetails', { answer: ['1', card] });
  await tap(screen, 'Share business card');
  await expect(handedOver).toHaveCount(2);
  await expect(preview.locator('[onload], [data-tap]')).toHaveCount(0);
  await tap(preview, 'Close');
  await expect(preview).toBeHidden();
  // The professional's own card and somebody else's come from different calls, each sent once with
  // the id of the person on the card.
  expect(requests(server, 'GetShareFullProfessionalDetails')).toMatchObject([
    { PrfsnlUserId: idOf(server, '9000000002') },
  ]);
  expect(requests(server, 'GetOthersShareFullProfessionalDetails')).toMatchObject([
    { PrfsnlUserId: idOf(server, '9000000003') },
  ]);
});
