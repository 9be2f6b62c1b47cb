/*
 * Browser tests that drive the asking, answering, filtering and closing of questions against a
 * server whose database and replies a test can change. Each test opens the app for an account,
 * reaches the list through openQuestions, and then compares what the screen shows with the
 * collected alerts and the calls the server received. A reply put in server.replies replaces the
 * real answer of the named call, and times: 1 limits that to the next call, so a retry gets the
 * real answer. The locator helpers take the screen as an argument because one test runs two apps
 * side by side.
 */
import { SAMPLE_ACCOUNTS } from '../../samples/accounts.ts';
import {
  type AppScreen,
  answerDialog,
  answerPrompts,
  button,
  checkAccessibility,
  expect,
  holdCalls,
  idOf,
  loseReply,
  openUnlisted,
  pageOf,
  pressBack,
  requests,
  tab,
  tap,
  test,
  title,
} from './app.ts';

/**
 * Finding this text again with hasText proves that it is shown as plain characters: inserted as
 * HTML, the tags would vanish from the text and the filter would match nothing.
 */
const QUESTION = '<b>BP</b> 150+ & "dizzy"?';
const LEAVE = 'Changes made on this screen will be lost.';

const questions = (screen: AppScreen) => screen.locator('.questions > li:visible');
const question = (screen: AppScreen, text: string) => questions(screen).filter({ hasText: text });
const chips = (screen: AppScreen) => screen.locator('.chip');

/**
 * Returns only once a first question is visible, so callers can count or click at once. It needs
 * the app to be on its start screen and fails on an empty list.
 */
async function openQuestions(screen: AppScreen, entry = 'MRequestForService.htm'): Promise<void> {
  await expect(button(screen, 'Find Professionals')).toBeVisible();
  await answerPrompts(pageOf(screen), 'allow');
  await openUnlisted(screen, entry);
  await expect(questions(screen).first()).toBeVisible();
}

/**
 * Expects the form to be open and doesn't submit it. The option has to be clicked, because typing
 * "cardio" only brings up the suggestions. The mobile number is left out, so a test that wants one
 * fills it in.
 */
async function fillQuestion(screen: AppScreen): Promise<void> {
  await screen.getByLabel('Whom do you want to ask').fill('cardio');
  await screen.getByRole('option', { name: 'Cardiologist' }).click();
  await screen.getByLabel('write your question').fill(QUESTION);
  await screen.getByLabel('email address').fill('ananya@example.com');
}

test('a user asks, a professional responds, and the user reads it and closes the question', async ({
  openApp,
  openSecondApp,
  server,
  alerts,
}) => {
  const asker = await openApp('android', 'user');
  await openQuestions(asker);
  await expect(tab(asker, 'For You')).toBeHidden();
  await checkAccessibility(asker, 'Search questions by speciality');
  // Submitting the untouched form must ask for the professional type before anything is sent.
  await tap(asker, 'Ask a question', 'Submit');
  await checkAccessibility(asker, 'Please select the Professional type(s)');
  await fillQuestion(asker);
  // The number has ten digits, so a check of its length alone would accept it. It must be refused
  // because Indian mobile numbers start with 6 to 9. Emptying the field afterwards lets the form
  // through, which shows that the number is optional.
  await asker.getByLabel('mobile number').fill('5000000001');
  await tap(asker, 'Submit');
  await expect(asker.getByText('valid 10 digit Indian mobile number')).toBeVisible();
  await asker.getByLabel('mobile number').fill('');
  await tap(asker, 'Help');
  await checkAccessibility(asker, 'share your current location');
  // This click is the only thing that dismisses the help, so the text must act as a control and
  // close the dialog itself.
  await asker.getByText('share your current location').click();
  await expect(asker.getByRole('dialog')).toBeHidden();
  // The first Submit gets this answer and must count as failed. The second one follows without
  // filling anything in, so the form has to keep its contents after the failure.
  server.replies.set('InsertRequestForServiceNew', { answer: ['1', '1'], times: 1 });
  await tap(asker, 'Submit');
  await expect.poll(() => alerts).toContain('Failed to submit your question. Please try again.');
  await tap(asker, 'Submit');
  await expect(tab(asker, 'From You')).toHaveAttribute('aria-selected', 'true');
  await expect(question(asker, QUESTION)).toContainText('0 responses');
  // Both attempts are in the log, so index 1 is the one that succeeded. The emptied mobile number
  // goes with IsShowMobileNo 0.
  expect(requests(server, 'InsertRequestForServiceNew')[1]).toMatchObject({
    IsShowMobileNo: 0,
    Area: 'Malkajgiri',
  });

  // Both apps talk to the same server, which is how the question just posted reaches the doctor's
  // list.
  const doctor = await openSecondApp('ios', 'doctor');
  await openQuestions(doctor, 'MRequestForService.htm (For You)');
  await checkAccessibility(doctor, 'You responded On:');
  // The asker left no number, so this question must not offer Contact.
  await expect(question(doctor, QUESTION)).not.toContainText('Contact');
  await tap(doctor, QUESTION, 'Submit');
  await expect.poll(() => alerts).toContain('Please enter your response');
  await checkAccessibility(doctor, 'Respond to Question');
  await doctor.getByPlaceholder('Please write your response').fill('<i>Come</i> today');
  await tap(doctor, 'Submit');
  await tap(question(doctor, QUESTION), 'Your response');
  await answerDialog(doctor, '<i>Come</i> today', 'Ok');
  await tap(question(doctor, 'treadmill'), 'Delete');
  await answerDialog(doctor, 'delete this question', 'OK');
  await expect(question(doctor, 'treadmill')).toHaveCount(0);

  // The asker's list was loaded when the question had 0 responses. Going to another tab and back
  // brings in the response the doctor has sent since.
  await tab(asker, 'All Questions').click();
  await tab(asker, 'From You').click();
  await tap(question(asker, QUESTION), '1 response received');
  await checkAccessibility(asker, '<i>Come</i> today');
  await tap(asker, '...more');
  await answerDialog(asker, `About ${SAMPLE_ACCOUNTS.doctor.name}`, 'Ok');
  await asker.getByRole('button', { name: /Reviews$/ }).click();
  await expect(asker.locator('[data-page="MProviderReviews.htm"]')).toBeVisible();
  // Each step back must undo one page: from the reviews to the responses, from the details to the
  // responses, and then to the list of questions.
  await pressBack(asker);
  await tap(asker, SAMPLE_ACCOUNTS.doctor.name);
  await expect(asker.locator('[data-page="MFullDetails.htm"]')).toBeVisible();
  await pressBack(asker);
  await expect(title(asker)).toHaveText('Responses Received');
  await pressBack(asker);
  await tap(question(asker, QUESTION), 'Mark as answered');
  await answerDialog(asker, 'your question was answered', 'OK');
  await expect(button(question(asker, QUESTION), 'Mark as answered')).toBeDisabled();
  await checkAccessibility(asker, 'Closed');
  await pressBack(asker);
  await expect(button(asker, 'Find Professionals')).toBeVisible();
});

test('after a refused change, a tap on the tab loads the list again', async ({ openApp, server, alerts }) => {
  const screen = await openApp('android', 'doctor');
  await openQuestions(screen, 'MRequestForService.htm (For You)');
  // A locator is looked up afresh at each use. The text is therefore read while the question is
  // still open, to find the same one later by its words, when this filter no longer matches it.
  const open = questions(screen).filter({ has: screen.locator('[aria-label="Respond"]:enabled') });
  // Unlike innerText, this doesn't depend on the layout, which may not be ready on a busy machine.
  const text = (await open.first().locator('.question').textContent()) ?? '';
  await tap(screen, text);
  // Closing the questions directly in the database leaves the screen out of date, so the refusal
  // comes from the server's own check and not from a prepared reply.
  server.db.prepare('UPDATE questions SET open = 0').run();
  await screen.getByPlaceholder('Please write your response').fill('Come today');
  await tap(screen, 'Submit');
  await expect.poll(() => alerts).toEqual(['Failed to submit your response. Please try again.']);
  await pressBack(screen);
  // The tab is already selected. Tapping it must still fetch the list after a refusal, and the
  // disabled question shows that the closed state has arrived.
  await tab(screen, 'For You').click();
  await expect(question(screen, text).locator('.question')).toBeDisabled();

  // With the doctor as the owner of every question, From You also has rows with a Delete button.
  server.db.prepare('UPDATE questions SET userId = ?').run(idOf(server, SAMPLE_ACCOUNTS.doctor.mobile));
  // Each row holds the tab, the call that loads its list, the button to press and the call that
  // button sends.
  for (const [name, list, action, change] of [
    ['For You', 'GetRFSResponseNew', 'Delete', 'ManageRFSResponseNew'],
    ['From You', 'GetRequestForServiceNew', 'Delete', 'UpdateRequestForService'],
    ['All Questions', 'GetAllRequestForService', 'Hide', 'DeleteRFSIDFromList'],
  ] as const) {
    await tab(screen, name).click();
    const control = questions(screen).first().getByRole('button', { name: action });
    await expect(control).toBeVisible();
    // The log covers the whole test, earlier rounds included, so only the growth from these counts
    // means anything.
    const loads = requests(server, list).length;
    const changes = requests(server, change).length;
    // Cancel sends no call and so can't use up this single refusal, which is left for OK.
    server.replies.set(change, { answer: ['0'], times: 1 });
    // With 2 changes logged before, Cancel must leave 2 and OK must make it 3.
    for (const [answer, sent] of [
      ['Cancel', changes],
      ['OK', changes + 1],
    ] as const) {
      await control.click();
      await answerDialog(screen, 'Please confirm', answer);
      await expect.poll(() => requests(server, change)).toHaveLength(sent);
      await tab(screen, name).click();
    }
    // The tab was tapped after Cancel and again after the refusal, but only the second tap may
    // load: 4 loads before become 5, not 6.
    await expect.poll(() => requests(server, list)).toHaveLength(loads + 1);
  }
});

test('questions stay when their list doesn’t load again, and a lost reply hides no new one', async ({
  openApp,
  server,
  alerts,
}) => {
  const screen = await openApp('android', 'user');
  await openQuestions(screen);
  await tab(screen, 'From You').click();
  // Without times this failure lasts for the rest of the test. The responses can't be opened, and
  // the list has to remain usable.
  server.replies.set('GetRFSResponseDetailed', { status: 500 });
  await tap(screen, '3 responses received');
  await expect.poll(() => alerts).toEqual([expect.stringContaining('Oops!')]);

  await tap(screen, 'Ask a question');
  await fillQuestion(screen);
  // The app reports a failure although the server has stored the question, which is why it turns
  // up after the last reload.
  await loseReply(screen, 'InsertRequestForServiceNew');
  await tap(screen, 'Submit');
  await expect.poll(() => alerts).toContain('Failed to submit your question. Please try again.');
  // Leaving the form reloads the list, and that reload fails once. The two questions loaded before
  // must stay beside the error until Try again succeeds.
  server.replies.set('GetRequestForServiceNew', { status: 500, times: 1 });
  await pressBack(screen);
  await answerDialog(screen, LEAVE, 'Yes');
  await expect(screen.getByText('Oops!')).toBeVisible();
  await expect(questions(screen)).toHaveCount(2);
  await tap(screen, 'Try again');
  await expect(question(screen, QUESTION)).toBeVisible();
  await expect(screen.getByText('Oops!')).toBeHidden();
});

test('all questions are filtered by a specialty, and one is hidden', async ({ openApp, server, alerts }) => {
  const screen = await openApp('android', 'user');
  await openQuestions(screen);
  const search = screen.getByLabel('Search questions by speciality');
  const total = await questions(screen).count();
  // The second fill follows at once, so no lookup may go out for "ca". The array below matches
  // only if "cardio" was the single request.
  await search.fill('ca');
  await search.fill('cardio');
  await search.press('Enter');
  await expect(screen.getByText('No questions have been posted')).toBeVisible();
  expect(requests(server, 'GetRFSProfTypes')).toMatchObject([{ strName: 'cardio' }]);

  // Enter is pressed while the suggestions are still held back. The full name must filter all the
  // same, whatever its case, unlike the partial "cardio" above, which found no questions.
  const release = await holdCalls(screen, 'GetRFSProfTypes');
  await search.fill('CARDIOLOGIST');
  await search.press('Enter');
  release();
  await expect(questions(screen)).toHaveCount(3);
  await tap(screen, 'Clear');
  await expect(questions(screen)).toHaveCount(total);

  await search.fill('dent');
  await screen.getByRole('option', { name: 'Dentist' }).click();
  await expect(questions(screen)).toHaveCount(1);
  // Hiding a question also drops the filter: the one Dentist row gives way to the full list less
  // one, and the search box is empty.
  await tap(screen, 'Hide');
  await answerDialog(screen, 'do not want to see this post', 'OK');
  await expect(questions(screen)).toHaveCount(total - 1);
  await expect(search).toHaveValue('');
  await expect.poll(() => alerts).toEqual(['Question has been deleted successfully']);
});

test('types are picked from a category’s list, and leaving a filled form asks first', async ({
  openApp,
  alerts,
}) => {
  const screen = await openApp('ios', 'doctor');
  await openQuestions(screen, 'MRequestForService.htm (For You)');
  await tap(screen, 'Ask a question');
  await screen.getByLabel('Professional category').selectOption('7');
  // Going back without pressing Add discards the choice: no chip appears and the category returns
  // to 0.
  await tap(screen, 'Dentist');
  await expect(screen.getByText('Added 1 Professional Type(s)')).toBeVisible();
  await pressBack(screen);
  await expect(title(screen)).toHaveText('Ask a question');
  await expect(chips(screen)).toHaveCount(0);
  await expect(screen.getByLabel('Professional category')).toHaveValue('0');

  await screen.getByLabel('Professional category').selectOption('7');
  // Add with nothing chosen must raise the alert and leave the list open, so that Neurologist can
  // be tapped next.
  await tap(screen, 'Add', 'Neurologist');
  await expect.poll(() => alerts).toEqual(['Please select atleast one Professional Type']);
  await screen.getByLabel('Search Professional Type').fill('zzz');
  await expect(screen.getByText('You can only choose from this list')).toBeVisible();
  // Neurologist is out of sight while the search narrows the list but stays chosen, so Dentist
  // makes the count 2.
  await screen.getByLabel('Search Professional Type').fill('DENT');
  await tap(screen, 'Dentist');
  await checkAccessibility(screen, 'Added 2 Professional Type(s)');
  await tap(screen, 'Add');
  await expect(chips(screen)).toHaveText([/Neurologist/, /Dentist/]);
  await screen.getByLabel('Professional category').selectOption('7');
  await expect(button(screen, 'Add')).toBeVisible();
  // This step only closes the list of types. The next one leaves the form, which asks first
  // because two chips would be lost.
  await pressBack(screen);

  await pressBack(screen);
  await answerDialog(screen, LEAVE, 'No');
  await expect(chips(screen)).toHaveCount(2);
  await pressBack(screen);
  await answerDialog(screen, LEAVE, 'Yes');
  await expect(question(screen, 'GST')).toBeVisible();

  // An untouched form has nothing to lose, so going back must not ask.
  await tap(screen, 'Ask a question');
  await expect(chips(screen)).toHaveCount(0);
  await pressBack(screen);
  await expect(title(screen)).toHaveText('Questions');
});

test('without a place the save waits for the position, and ends with its attempt', async ({
  openApp,
  server,
  page,
}) => {
  const screen = await openApp('android', 'user');
  // This select sets what the device reports as its position: "fails" gives an error, "silent"
  // keeps the app waiting, and a label gives that place.
  const position = page.locator('select[name="place"]');
  const sent = () => requests(server, 'InsertRequestForServiceNew');
  await openQuestions(screen);
  // With the stored location removed, the form opens without a place and Submit has to ask for the
  // position.
  await page.evaluate(() => localStorage.removeItem('MapLctnInfo'));
  await tap(screen, 'Ask a question');
  await expect(screen.getByText('No location selected.')).toBeVisible();
  await fillQuestion(screen);
  await position.selectOption('fails');
  await tap(screen, 'Submit');
  await expect(screen.getByText('Kovira needs your location to post the question')).toBeVisible();

  // This save is still waiting for a position when the form is left. It must end there: once
  // Tarnaka becomes available, the abandoned question may not be sent, so the log is still empty
  // before the next Submit.
  await position.selectOption('silent');
  await tap(screen, 'Submit');
  await pressBack(screen);
  await answerDialog(screen, LEAVE, 'Yes');
  await position.selectOption({ label: 'Tarnaka' });
  await tap(screen, 'Ask a question');
  await fillQuestion(screen);
  expect(sent()).toEqual([]);
  await tap(screen, 'Submit');
  await expect(title(screen)).toHaveText('Questions');
  const tarnaka = { Area: 'Tarnaka', City: 'Secunderabad', State: 'Telangana' };
  // The array also proves that a single question was sent. Its address must be a house number, a
  // space and a street, such as "12 Main Road".
  expect(sent()).toMatchObject([{ ...tarnaka, Address: expect.stringMatching(/^\d+ [\w ]+$/) }]);

  // The place is known by now, but the street belonged to the last question.
  await tap(screen, 'Ask a question');
  await fillQuestion(screen);
  await tap(screen, 'Submit');
  await expect(title(screen)).toHaveText('Questions');
  expect(sent()[1]).toMatchObject({ ...tarnaka, Address: '' });

  // The map starts at the place already known, so Select without moving it gives Tarnaka. Current
  // location must ask the device again and replace that with Alwal.
  await tap(screen, 'Ask a question', 'Pick on the map', 'Select');
  await expect(screen.locator('#lblRFSArea')).toHaveText('Tarnaka');
  await position.selectOption({ label: 'Alwal' });
  await tap(screen, 'Current location');
  await expect(screen.locator('#lblRFSArea')).toHaveText('Alwal');
});
