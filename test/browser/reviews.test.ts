/*
 * Browser tests that write, edit, answer and refuse ratings and reviews, mostly on the profile of
 * one professional whose reviews addReview puts in the database. They follow a rating through the
 * places that show it, the result row, the profile card and the reviews page, which must agree
 * after each save without a new search. Prepared failures and held calls check that typed text
 * survives and that a late reply still reaches the right place. Where alerts are read with
 * splice(0), the array is emptied, so the next check sees only what came after.
 */
import type { Locator } from '@playwright/test';
import type { Server } from '../../server/server.ts';
import {
  type AppScreen,
  answerPrompts,
  button,
  checkAccessibility,
  endSessions,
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

const DOCTOR = 'Dr. Ravi Shankar';
const TAILOR = 'Salma Begum';
/**
 * Serves as a name, a review and a reply, and must look the same after saving, showing and opening
 * it for an edit.
 */
const HOSTILE = `<img src=x onerror=alert(1)> "a" $& O'Neil`;
const THANKS = 'Thank you for rating. Your rating and comments have been saved successfully.';

/**
 * Pages further down the stack may hold ratings too, so only visible ones count, and the first of
 * these is taken.
 */
const ratings = (screen: AppScreen) => screen.locator('.ratings').filter({ visible: true }).first();
const reviewBox = (screen: AppScreen) => screen.getByLabel('Your review');
const ownReview = (screen: AppScreen) => screen.locator('#divCurrUsrRvwDsply');
/**
 * Takes the number of stars as a person counts them: 3 stars is the radio button at index 2.
 */
const pickStars = (screen: AppScreen, count: number) =>
  screen
    .getByRole('radio')
    .nth(count - 1)
    .check();

async function openReviews(screen: AppScreen): Promise<void> {
  await ratings(screen).click();
  await expect(title(screen)).toHaveText('Ratings and Reviews');
}

/**
 * The review is always for the professional with mobile 9000000003, and `by` is the mobile number
 * of the reviewer. The default time is worked out at each call.
 */
function addReview(server: Server, by: string, rating: number, text: string, createdAt = Date.now()): void {
  server.db
    .prepare('INSERT INTO reviews (professionalId, userId, rating, text, createdAt) VALUES (?, ?, ?, ?, ?)')
    .run(idOf(server, '9000000003'), idOf(server, by), rating, text, createdAt);
}

test('a first review from a result row, then an edit from the card', async ({ openApp, server, alerts }) => {
  const screen = await openApp('desktop', 'user');
  await search(screen, TAILOR);
  await expect(ratings(screen)).toHaveText('RATE');
  await openReviews(screen);
  await checkAccessibility(screen, "This professional doesn't have any ratings yet");

  await tap(screen, 'Write a review');
  await pickStars(screen, 5);
  // Of the 400 characters only 350 may remain, and the counter and the red border must show that
  // the limit is reached.
  await reviewBox(screen).fill('x'.repeat(400));
  await expect(screen.getByText('350/350')).toBeVisible();
  await expect(reviewBox(screen)).toHaveCSS('border-color', 'rgb(250, 5, 35)');
  // Clear has to remove the five stars along with the text, otherwise Save would not complain
  // about a missing rating.
  await tap(screen, 'Clear', 'Save');
  await expect(screen.getByText('0/350', { exact: true })).toBeVisible();
  await checkAccessibility(screen, 'Review cannot be saved without a rating.');
  await pickStars(screen, 3);
  await expect(screen.getByText('Review cannot be saved')).toBeHidden();
  // The é isn't allowed, so "Café" becomes "Caf" and an alert explains it, while the line break
  // and the markup characters stay.
  await reviewBox(screen).fill(`Café is near\n${HOSTILE}`);
  await expect.poll(() => alerts.splice(0)).toEqual([expect.stringContaining('allowed in the free text')]);
  await tap(screen, 'Save');
  await expect(screen.getByText('1 total')).toBeVisible();
  // Saving removes the button that had the focus. Keyboard users need it to move to Edit and not
  // get lost.
  await expect(button(screen, 'Edit')).toBeFocused();
  await expect(ownReview(screen)).toContainText(/Ananya Rao \(You\)\s*\d\d \w{3}\s/);
  await expect
    .poll(() => ownReview(screen).locator('.multiline').innerText())
    .toBe(`Caf is near\n${HOSTILE}`);
  await pressBack(screen);
  await expect(ratings(screen)).toHaveText('Avg: 3.00 1 Rating(s)');

  await tap(screen, TAILOR);
  await expect(title(screen)).toHaveText('Profile Information');
  await openReviews(screen);
  await tap(screen, 'Edit');
  await expect(reviewBox(screen)).toHaveValue(`Caf is near\n${HOSTILE}`);
  await pickStars(screen, 5);
  await tap(screen, 'Save');
  await expect(screen.locator('.average')).toHaveText('5');
  // The first step back leads to the profile and the second to the search results, where no title
  // is checked. Both must show the new average.
  for (const beneath of ['Profile Information', undefined]) {
    await pressBack(screen);
    await expect(ratings(screen)).toHaveText('Avg: 5.00 1 Rating(s)');
    if (beneath) await expect(title(screen)).toHaveText(beneath);
  }

  // The review just written has the highest id, and pluck returns the bare value instead of a row.
  const id = server.db.prepare('SELECT max(id) FROM reviews').pluck().get();
  // A new review goes out with id 0 and flag 1, an edit with the stored id and flag 2. Line breaks
  // are sent as <br>, though the edit box shows them as real ones.
  expect(requests(server, 'ManageReviewInfo')).toMatchObject([
    { nRating: 3, strReview: `Caf is near<br>${HOSTILE}`, nAutoID: 0, nActionFlag: 1 },
    { nRating: 5, strReview: `Caf is near<br>${HOSTILE}`, nAutoID: id, nActionFlag: 2 },
  ]);
  expect(requests(server, 'GetUserRatingsForProfessional').at(-1)).toMatchObject({ RevAutoID: id });
  // One search in the whole test proves that the result row was updated in place.
  expect(requests(server, 'GetGlobalSearchResults')).toHaveLength(1);
  await expect.poll(() => alerts).toEqual([THANKS, THANKS]);
});

test('an edit survives refusals and a failed reload, and back during the reload', async ({
  openApp,
  server,
  alerts,
  page,
}) => {
  addReview(server, '9000000001', 2, 'Late');
  const screen = await openApp('android', 'user');
  await answerPrompts(page, 'allow');
  await search(screen, TAILOR);
  await openReviews(screen);
  await tap(screen, 'Edit');
  await reviewBox(screen).fill('On time now');
  // A refusal, a success code followed by an unexpected value, and a server error each meet one
  // Save. The first two must apologise and the last must say Oops, and none of them may cost the
  // user the typed text.
  for (const failure of [{ answer: ['0', ''] }, { answer: ['1', '', '1'] }, { status: 500 }]) {
    server.replies.set('ManageReviewInfo', { ...failure, times: 1 });
    await tap(screen, 'Save');
    await expect
      .poll(() => alerts.splice(0))
      .toEqual([expect.stringMatching(failure.status ? /^Oops/ : /^We are sorry/)]);
    await expect(reviewBox(screen)).toHaveValue('On time now');
  }

  // The save itself succeeds and only the reload after it fails, so the page must show the edited
  // text from what it already has.
  server.replies.set('GetUserRatingsForProfessional', { status: 500, times: 1 });
  await tap(screen, 'Save');
  await expect(ownReview(screen).locator('.multiline')).toHaveText('On time now');

  await tap(screen, 'Edit');
  await pickStars(screen, 4);
  // Edit appears while the reload is still held, so the save is done by then. The user goes back
  // before the answer comes, and it must still change the result row to 4.00.
  const release = await holdCalls(screen, 'GetUserRatingsForProfessional');
  await tap(screen, 'Save');
  await expect(button(screen, 'Edit')).toBeVisible();
  await pressBack(screen);
  await expect(button(screen, TAILOR)).toBeVisible();
  release();
  await expect(ratings(screen)).toHaveText('Avg: 4.00 1 Rating(s)');

  await openReviews(screen);
  await tap(screen, 'Edit');
  // With the session gone, Save must lead to the start of the app and leave no reviews page
  // behind.
  endSessions(server);
  await tap(screen, 'Save');
  await expect(button(screen, 'Get Started')).toBeVisible();
  await expect(screen.getByText('Ratings and Reviews')).toHaveCount(0);
});

test('the professional replies, and the reviewer sees it', async ({
  openApp,
  openSecondApp,
  server,
  alerts,
  page,
}) => {
  // The doctor's name and the doctor's review are now the same text, which is why it's expected
  // twice in that review.
  server.db.prepare("UPDATE users SET name = ? WHERE mobile = '9000000002'").run(HOSTILE);
  addReview(server, '9000000001', 5, 'Perfect fit');
  // Months count from 0, so 2 is March and the date reads 05 Mar 19. Being the older review, it's
  // expected last.
  addReview(server, '9000000002', 4, HOSTILE, new Date(2019, 2, 5).getTime());
  const screen = await openApp('ios', 'tailor');
  await answerPrompts(page, 'allow');
  await tap(screen, 'Find Professionals', 'Professional Corner', 'Recommendations & Reviews');
  await tab(screen, 'Reviews').click();
  await expect(screen.getByText('Total : 2')).toBeVisible();
  const [first, second] = [screen.locator('li.review').first(), screen.locator('li.review').last()];
  const box = screen.getByLabel('Your reply');
  await expect(second).toContainText('05 Mar 19');
  await expect(second.getByText(HOSTILE, { exact: true })).toHaveCount(2);

  await tap(first, 'Reply', 'Save');
  await expect.poll(() => alerts.splice(0)).toEqual(['Please enter the reply text']);
  await box.fill(`Thank you\n${HOSTILE}`);
  // Opening the reply box on another review drops the unsaved text: the box is empty there and no
  // reply has been added.
  await tap(second, 'Reply');
  await expect(box).toHaveValue('');
  await expect(screen.locator('.reply')).toHaveCount(0);
  await tap(first, 'Reply');
  await checkAccessibility(screen, '350 characters limit');
  // The answer starts with a 1 and must still count as a failure. The next Save sends the kept
  // text again.
  server.replies.set('ManageReplyInfo', { answer: ['1', '1'], times: 1 });
  await tap(first, 'Save');
  await expect.poll(() => alerts.splice(0)).toEqual(['Could not save. Please click save again.']);
  await tap(first, 'Save');
  await expect(first.locator('.reply')).toContainText(/Salma Begum \d\d \w{3}/);
  await expect(button(first, 'Reply')).toBeFocused();
  await tap(first, 'Reply');
  await expect(box).toHaveValue(`Thank you\n${HOSTILE}`);
  // Emptying the box and moving to another review without saving must leave the stored reply as it
  // was.
  await box.fill('');
  await tap(second, 'Reply');
  await expect(first.locator('.reply')).toContainText('Thank you');

  // Back returns from Reviews to the Recommenders tab first, and only the next step leaves the
  // page.
  await pressBack(screen);
  await expect(screen.getByRole('tab', { name: 'Recommenders', selected: true })).toBeVisible();
  await pressBack(screen);
  await expect(title(screen)).toHaveText('Professional Corner');

  const reviewer = await openSecondApp('desktop', 'user');
  await search(reviewer, TAILOR);
  await openReviews(reviewer);
  await expect(ownReview(reviewer).locator('.reply')).toContainText(TAILOR);
  await expect.poll(() => reviewer.locator('.reply .multiline').innerText()).toBe(`Thank you\n${HOSTILE}`);
  await checkAccessibility(reviewer, '05 Mar 19');
});

test('the card of a professional who never registered refuses reviews', async ({
  openApp,
  server,
  alerts,
}) => {
  // The account stays in the search results but no longer counts as registered.
  server.db.prepare("UPDATE users SET registered = 0 WHERE mobile = '9000000002'").run();
  const screen = await openApp('desktop', 'user');
  await search(screen, DOCTOR);
  await tap(screen, DOCTOR);
  await expect(title(screen)).toHaveText('Profile Information');
  const refusal = expect.stringContaining('is not registered with Kovira');
  await ratings(screen).click();
  await expect.poll(() => alerts).toEqual([refusal]);
  await expect(title(screen)).toHaveText('Profile Information');
  // Without reviews the card offers RATE in place of an average. It's opened afresh to show this,
  // and the second way in must be refused like the first.
  server.db.prepare('DELETE FROM reviews').run();
  await pressBack(screen);
  await tap(screen, DOCTOR, 'RATE');
  await expect.poll(() => alerts).toEqual([refusal, refusal]);
  await expect(title(screen)).toHaveText('Profile Information');
});

test('forced colours still tell tabs, stars and bars apart', async ({ openApp, server, page }) => {
  // Forced colours override the page's own backgrounds, so states told apart only by those would
  // look alike.
  await page.emulateMedia({ forcedColors: 'active' });
  addReview(server, '9000000002', 2, 'Late');
  const screen = await openApp('desktop', 'user');
  // Joins background and opacity into one text for each part, such as "rgb(0, 0, 0)1", and expects
  // exactly two different ones. A third look fails as well as a single one.
  const expectTwoLooks = async (parts: Locator) => {
    await expect(parts.first()).toBeVisible();
    const looks = await parts.evaluateAll((all) =>
      all
        .map((part) => getComputedStyle(part))
        .map(({ backgroundColor, opacity }) => backgroundColor + opacity),
    );
    expect(new Set(looks).size).toBe(2);
  };
  await screen.getByRole('button', { name: /^Notifications/ }).click();
  await expectTwoLooks(screen.getByRole('tab'));
  await pressBack(screen);
  await search(screen, TAILOR);
  await openReviews(screen);
  // The summary and the bars are compared together, so all the bars must share one look that
  // differs from the summary around them.
  await expectTwoLooks(screen.locator('.rating-summary, progress'));
  await expectTwoLooks(screen.locator('.rating-summary .stars > i'));
  await tap(screen, 'Write a review');
  // Three stars leave some unchosen, so both looks are there to compare.
  await pickStars(screen, 3);
  await expectTwoLooks(screen.locator('.star-picker i'));
});
