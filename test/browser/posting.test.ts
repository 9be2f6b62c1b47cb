/*
 * Follows posts from the form to the database and back to the screens of their author and a second
 * user. Most tests fill a form through the helpers below, send it, and compare messages, recorded
 * requests and the newest stored row. Failures are staged by replacing a server reply, and races
 * by holding a call until the test releases it. The newest row stands for the post just made, so a
 * test must save its own post before it reads one.
 */
import { SAMPLE_ACCOUNTS } from '../../samples/accounts.ts';
import type { Server } from '../../server/server.ts';
import { unescapeText } from '../../src/api/envelope.ts';
import {
  type AppScreen,
  answerDialog,
  answerPrompts,
  button,
  checkAccessibility,
  choosePicture,
  expect,
  holdCalls,
  idOf,
  markPlace,
  openUnlisted,
  pressBack,
  requests,
  type System,
  tap,
  test,
  title,
} from './app.ts';

const SAVE = 'ManagePostAQuestionMessage';
/**
 * Holds what tends to break on the way: markup, both kinds of quote, a plus sign and an escape
 * sequence that one decoding too many would turn into the letter A. It is expected back exactly as
 * typed.
 */
const TITLE = `<img src=x onerror=alert(1)> "a" + b's %u0041`;
/**
 * The word between dollar signs looks like a template's placeholder, and has to come out as plain
 * text.
 */
const TEXT = 'Two lines with <b>markup</b>\nand $QATitleCol$ in them';
const LEAVE = 'Changes made on this screen will be lost.';
const UPLOAD_FAILED = 'Oops! Could not upload file. Please select another file from Gallery.';

const titleBox = (screen: AppScreen) => screen.getByRole('textbox', { name: 'Title', exact: true });
const textBox = (screen: AppScreen) => screen.getByRole('textbox', { name: /Description$/ });
/**
 * Read from the database, so a test sees what was stored and not only what a screen shows.
 */
const lastPost = (server: Server) => server.db.prepare('SELECT * FROM posts ORDER BY id DESC').get();
const lastPictures = (server: Server) =>
  server.db
    .prepare('SELECT path FROM postPictures WHERE postId = (SELECT max(id) FROM posts) ORDER BY id')
    .pluck()
    .all();

async function openForm(screen: AppScreen, category: string): Promise<void> {
  await tap(screen, 'All Classifieds', 'Create Post', category);
  await expect(title(screen)).toHaveText(category);
}

async function write(screen: AppScreen, category = 'Ask a Question'): Promise<void> {
  await openForm(screen, category);
  await titleBox(screen).fill(TITLE);
  await textBox(screen).fill(TEXT);
}

async function attach(screen: AppScreen, slot: number, sample: 'Hills' | 'Dunes' = 'Hills'): Promise<void> {
  await tap(screen, `Image ${slot}`);
  await choosePicture(screen, sample);
  // Waiting for the preview makes sure that the app has taken the picture before the next step,
  // such as Post.
  await expect(button(screen, `Image ${slot}`).locator('img[src^="blob:"]')).toBeVisible();
}

async function pickOnMap(screen: AppScreen, name: string, answer: 'Select' | 'Cancel'): Promise<void> {
  await tap(screen, 'Change', 'Pick Location');
  await markPlace(screen, name);
  await tap(screen, answer);
}

const openPost = (screen: AppScreen, name: string) => screen.getByRole('button', { name }).first().click();
const ownPostMenu = (screen: AppScreen) =>
  screen.locator('.post').filter({ hasText: TITLE }).locator('summary');

/**
 * Besides the title and text, a category may have more boxes, found by their labels. The text
 * under "shows" must appear in the reader's view and is often what the app makes of the input:
 * 18:30 and 23:59 become 6:30 PM to 11:59 PM, and a rent of 18000 gets "per month".
 */
const CATEGORIES: { name: string; fields?: Record<string, string>; shows: string; toast: string }[] = [
  { name: 'Promote your Business', shows: 'Malkajgiri', toast: 'Your promotional message has been posted' },
  { name: 'Sell Online', fields: { Price: '450' }, shows: '450', toast: 'Your ad has been posted' },
  {
    name: 'Real Estate Sales',
    fields: { Price: '1.2 crore' },
    shows: '1.2 crore in total',
    toast: 'Your ad has been posted',
  },
  {
    name: 'Property Rentals',
    fields: { Rent: '18000' },
    shows: '18000 per month',
    toast: 'Your ad has been posted',
  },
  { name: 'Ask a Question', shows: 'and $QATitleCol$ in them', toast: 'Your question has been posted' },
  {
    name: 'Post an Event',
    fields: { 'To Time': '23:59', 'From Time': '18:30', 'Address/Landmark': 'Town hall' },
    shows: 'from 6:30 PM to 11:59 PM',
    toast: 'Your event has been posted',
  },
  {
    name: 'List a Job',
    fields: {
      'Company Name': 'Acme & Sons',
      'Title of the Job': 'Clerk',
      Qualification: 'B.Com',
      Experience: 'None',
      Contact: 'jobs@acme.in',
    },
    shows: 'Acme & Sons',
    toast: 'Your job ad has been posted',
  },
  { name: 'Other Posts', shows: 'and $QATitleCol$ in them', toast: 'Your classified has been posted' },
];
const SYSTEMS: System[] = ['desktop', 'android', 'ios'];

for (const [at, { name, fields = {}, shows, toast }] of CATEGORIES.entries()) {
  // The categories take turns on the systems, so each system gets covered without running every
  // combination. Entry 0 posts on desktop and is read on android; entry 2 posts on ios and is read
  // on desktop.
  const [system = 'desktop', readersSystem = 'desktop'] = [SYSTEMS[at % 3], SYSTEMS[(at + 1) % 3]];

  test(`${name}: post, reply, edit, disable replies and delete on ${system}`, async ({
    openApp,
    openSecondApp,
    server,
    alerts,
  }) => {
    const poster = await openApp(system, 'user');
    await write(poster, name);
    for (const [label, value] of Object.entries(fields))
      await poster.locator('.post-form').getByLabel(label).fill(value);
    await checkAccessibility(poster, 'Share this post with');
    await tap(poster, 'Post');
    await expect(title(poster)).toHaveText('Your Posts');
    await expect.poll(() => alerts).toEqual([toast]);

    const reader = await openSecondApp(readersSystem, 'tailor');
    await tap(reader, 'All Classifieds');
    await openPost(reader, TITLE);
    await expect(reader.locator('#divQRDetailPostInfo')).toContainText(shows);
    await reader.locator('#txtRespondRequest').fill('I am interested');
    await reader.locator('#btnSaveRR').click();
    await expect(reader.locator('#divQRRespnsesInfo')).toContainText('I am interested');

    // Taken before the edit, so that the whole row can be compared afterwards. Only the title may
    // differ, and the same id shows that the edit made no second post.
    const before = lastPost(server) as object;
    await openPost(poster, TITLE);
    await expect(poster.getByText('I am interested')).toBeVisible();
    await tap(poster, 'Edit Post');
    await expect(titleBox(poster)).toHaveValue(TITLE);
    await expect(textBox(poster)).toHaveValue(TEXT);
    await titleBox(poster).fill(`${TITLE} edited`);
    await tap(poster, 'Post');
    await expect(title(poster)).toHaveText('Your Posts');
    expect(lastPost(server)).toEqual({ ...before, title: `${TITLE} edited` });

    await ownPostMenu(poster).click();
    await tap(poster, 'Disable Replies');
    await answerDialog(poster, 'Do you want to disable replies?', 'OK');
    await expect.poll(() => lastPost(server)).toMatchObject({ repliesDisabled: 1 });
    // The reader leaves the list and comes back to find the new title. The old reply stays
    // readable, but the box for another one is gone.
    await tap(reader, 'Back');
    await tap(reader, 'Your Posts', 'All Classifieds');
    await openPost(reader, `${TITLE} edited`);
    await expect(reader.getByText('I am interested')).toBeVisible();
    await expect(reader.locator('#txtRespondRequest')).toBeHidden();

    await ownPostMenu(poster).click();
    await tap(poster, 'Delete');
    await answerDialog(poster, 'delete your post', 'OK');
    await expect.poll(() => alerts).toContain('Post Deleted');
    expect(lastPost(server)).not.toMatchObject({ title: `${TITLE} edited` });
  });
}

test('a failed save keeps the input; a double tap and back on a slow line make one post', async ({
  openApp,
  server,
  alerts,
}) => {
  const screen = await openApp('android', 'user');
  await write(screen);
  await attach(screen, 2);
  // Each failure applies to one call only, so the next tap on Post meets the next failure and the
  // third attempt gets through.
  for (const failure of [{ answer: ['0'] }, { status: 500 }]) {
    alerts.length = 0;
    server.replies.set(SAVE, { ...failure, times: 1 });
    await tap(screen, 'Post');
    await expect.poll(() => alerts).toEqual(['Could not save. Please click save again.']);
    await expect(textBox(screen)).toHaveValue(TEXT);
  }

  const release = await holdCalls(screen, SAVE);
  await button(screen, 'Post').dblclick();
  // Back must not leave while the save runs: the form is still there, with its button disabled.
  await pressBack(screen);
  await expect(button(screen, 'Post')).toBeDisabled();
  release();
  await expect(title(screen)).toHaveText('Your Posts');
  // Two failed attempts and one from the double tap. The picture is stored once, although it was
  // kept through all of them.
  expect(requests(server, SAVE)).toHaveLength(3);
  expect(lastPictures(server)).toHaveLength(1);
});

test('back asks only about a changed form, and never in a portal’s', async ({ openApp }) => {
  const screen = await openApp('android', 'user');
  await openForm(screen, 'Post an Event');
  // The form fills in the date itself. That doesn't count as a change, so back leaves without a
  // question.
  await expect(screen.getByLabel('From Date')).not.toHaveValue('');
  await pressBack(screen);
  await checkAccessibility(screen, 'Choose a Category');

  await tap(screen, 'Sell Online');
  await attach(screen, 1);
  await pressBack(screen);
  // No keeps the form with its picture. Yes drops it, and the form starts empty when it is opened
  // again.
  await answerDialog(screen, LEAVE, 'No');
  await expect(button(screen, 'Image 1').locator('img')).toBeVisible();
  await pressBack(screen);
  await answerDialog(screen, LEAVE, 'Yes');
  await tap(screen, 'Sell Online');
  await expect(button(screen, 'Image 1').locator('img')).toHaveCount(0);

  for (const next of ['Choose a Category', 'All Classifieds']) {
    await pressBack(screen);
    await expect(title(screen)).toHaveText(next);
  }
  await pressBack(screen);
  await tap(screen, 'Job Portal', 'List a Job');
  // In a portal, even a form with a typed title is left without a question.
  await titleBox(screen).fill(TITLE);
  await pressBack(screen);
  await expect(title(screen)).toHaveText('Job Portal');
});

test('pictures keep their order through an edit, and every failure is reported', async ({
  openApp,
  server,
  alerts,
}) => {
  const screen = await openApp('desktop', 'user');
  await write(screen, 'Sell Online');
  // Attached out of order and with gaps. One of the four uploads is refused, which leaves three
  // pictures and a post that is saved nonetheless.
  for (const slot of [6, 2, 4, 5]) await attach(screen, slot);
  server.replies.set('Mode=5', { answer: ['0', '', ''], times: 1 });
  await tap(screen, 'Post');
  await expect(title(screen)).toHaveText('Your Posts');
  await expect.poll(() => alerts).toEqual([UPLOAD_FAILED, 'Your ad has been posted']);
  const [first, second, third] = lastPictures(server);

  // Starts at the opened post, where Image 2 is the second of the three stored pictures. Finding
  // three at first also proves that an earlier removal was not carried out.
  const removeSecond = async () => {
    await tap(screen, 'Edit Post');
    await expect(screen.locator('.picture-field img')).toHaveCount(3);
    await tap(screen, 'Image 2', 'Remove Picture');
    await expect(screen.locator('.picture-field img')).toHaveCount(2);
  };
  await openPost(screen, TITLE);
  await removeSecond();
  // Leaving the form must forget the removal, as a picture is deleted only when the post is saved.
  await pressBack(screen);
  await answerDialog(screen, LEAVE, 'Yes');
  await removeSecond();
  server.replies.set('DeleteQorAdImages', { answer: ['0'], times: 1 });
  await tap(screen, 'Post');
  await openPost(screen, TITLE);
  // The first two messages belong to the first save. A refused deletion gives its own message in
  // place of the success, and all three pictures remain.
  expect(alerts.slice(2)).toEqual(['Failed to delete the selected picture. Please try again.']);
  expect(lastPictures(server)).toEqual([first, second, third]);

  await removeSecond();
  await attach(screen, 1, 'Dunes');
  // The uploads are held while the user goes back, so the list's screen is reached before the new
  // picture has arrived.
  const release = await holdCalls(screen, 'Mode=5');
  const listed = () => requests(server, 'GetMyQuestionsOrAds').length;
  const before = listed();
  await tap(screen, 'Post');
  await expect(screen.getByText('Preparing Images')).toBeVisible();
  await expect(screen.getByText('Preparing Images')).toBeHidden();
  await pressBack(screen);
  await expect(title(screen)).toHaveText('Your Posts');
  release();
  await openPost(screen, TITLE);
  await expect(screen.locator('.mySlides')).toHaveCount(2);
  // The list waits for the pictures. Without them, "Edit Post" would show empty places.
  expect(listed()).toBe(before + 1);
  // The new picture takes the first place, the second is gone and the third keeps its path.
  expect(lastPictures(server)).toEqual([expect.not.stringContaining(String(first)), third]);
  expect(alerts.slice(3)).toEqual(['Your ad has been posted']);
  // The post's id goes back as the text that came.
  const { strData } = requests(server, 'Mode=5').at(-1) ?? {};
  expect(JSON.parse(unescapeText(strData)).PQAId).toEqual(expect.stringMatching(/^\d+$/));
  expect(requests(server, 'DeleteQorAdImages').at(-1)?.QAId).toEqual(expect.stringMatching(/^\d+$/));
});

test('without a place, "Post" waits for the position and sends once', async ({
  openApp,
  server,
  alerts,
  page,
}) => {
  const screen = await openApp('android', 'user');
  const position = page.locator('select[name="place"]');
  // The position fails from the start, and the stored place is removed before the form opens, so
  // the form has no place to show.
  await position.selectOption('fails');
  await tap(screen, 'All Classifieds', 'Create Post');
  await page.evaluate(() => localStorage.removeItem('MapLctnInfo'));
  await tap(screen, 'Post an Event');
  await titleBox(screen).fill(TITLE);
  await screen.getByLabel('Address/Landmark').fill('Town hall');
  await checkAccessibility(screen, 'Select Event Location');

  await page.locator('select[name="location"]').selectOption('granted');
  await tap(screen, 'Post');
  await expect(screen.getByText('No location selected.')).toBeVisible();
  await expect.poll(() => alerts).toContain('Unable to get the location information, please try again.');

  // The permission's dialog makes the position come late.
  await position.selectOption({ label: 'Begumpet' });
  await page.locator('select[name="location"]').selectOption('not requested');
  // Both taps fall into the time before the permission is given. Nothing may be sent until then,
  // and afterwards just one post.
  await button(screen, 'Post').dblclick();
  await expect(page.getByRole('alertdialog')).toBeVisible();
  expect(requests(server, SAVE)).toEqual([]);
  await page
    .getByRole('alertdialog')
    .getByRole('button', { name: /^Allow/ })
    .first()
    .click();
  await expect(title(screen)).toHaveText('Your Posts');
  const Latitude = Number(await page.getByLabel('Latitude').inputValue());
  expect(requests(server, SAVE)).toMatchObject([{ Latitude, Area: 'Begumpet', Address: 'Town hall' }]);

  // This position doesn't answer, so Post is still waiting when the form is left. The count stays
  // at one, so the abandoned post was not sent.
  await position.selectOption('silent');
  await tap(screen, 'Create Post', 'Other Posts');
  await titleBox(screen).fill(TITLE);
  await tap(screen, 'Post');
  await pressBack(screen);
  await answerDialog(screen, LEAVE, 'Yes');
  await tap(screen, 'Your Posts');
  expect(requests(server, SAVE)).toHaveLength(1);
});

test('a picked place is this post’s only, and an edit keeps it', async ({ openApp, server, page }) => {
  const screen = await openApp('ios', 'user');
  await answerPrompts(page, 'allow');
  await write(screen);
  await pickOnMap(screen, 'Begumpet', 'Select');
  await expect(screen.getByText('Begumpet, Hyderabad')).toBeVisible();
  await tap(screen, 'Post');
  await openPost(screen, TITLE);
  const picked = lastPost(server);
  expect(picked).toMatchObject({ area: 'Begumpet', city: 'Hyderabad', state: 'Telangana' });

  await tap(screen, 'Edit Post');
  await pickOnMap(screen, 'Malkajgiri', 'Cancel');
  await tap(screen, 'Post', 'Create Post', 'Other Posts');
  // An edit with a cancelled pick must leave the whole row as it was, with Begumpet and not the
  // place marked on the map.
  expect(lastPost(server)).toEqual(picked);
  // A new form starts with the user's own place, as the picked one belonged to the first post
  // alone.
  await expect(screen.locator('#lblQorAdPlace')).toHaveText('Malkajgiri, Secunderabad');
  await page.locator('select[name="place"]').selectOption({ label: 'Begumpet' });
  await tap(screen, 'Change', 'Current Location');
  await expect(screen.locator('#lblQorAdPlace')).toHaveText('Begumpet, Hyderabad');
});

test('the form counts the friends that the phone book has just given, and so does Classifieds’ Reach', async ({
  openApp,
  server,
  page,
}) => {
  // Without stored contacts the count starts at 0, so the 11 can only come from the phone book.
  server.db.prepare('DELETE FROM contacts WHERE userId = ?').run(idOf(server, SAMPLE_ACCOUNTS.user.mobile));
  const screen = await openApp('android', 'user');
  const release = await holdCalls(screen, 'SyncContactsNew');
  await answerPrompts(page, 'allow');
  // Waiting starts before the tap, so the call can't be missed. Its answer is held, so the form
  // opens with the old count and has to update itself on release.
  const phoneBookSent = page.waitForRequest('**/SyncContactsNew');
  await tap(screen, 'Find Professionals');
  await phoneBookSent;
  await openForm(screen, 'Ask a Question');
  await expect(screen.getByLabel('Friends (0)', { exact: true })).toBeVisible();
  release();
  await expect(screen.getByLabel('Friends (11)', { exact: true })).toBeVisible();

  // One back for each screen named here, from the form to the start.
  for (const _ of ['form', 'chooser', 'list', 'search']) await pressBack(screen);
  await screen.getByRole('button', { name: 'Potential Reach of your Ad' }).click();
  await expect(screen.locator('#spnUrFrndsOnKovira')).toHaveText('11');
});

test('the short composer posts a text, and keeps it after a refusal', async ({ openApp, server, alerts }) => {
  const screen = await openApp('android', 'user');
  await expect(button(screen, 'All Classifieds')).toBeVisible();
  await openUnlisted(screen, 'MPostQorAd.htm');
  await tap(screen, 'Send');
  await checkAccessibility(screen, 'Please type your message');
  const box = screen.getByRole('textbox');
  await box.fill('Happy Diwali₹\nto all');
  server.replies.set(SAVE, { answer: ['0'], times: 1 });
  await tap(screen, 'Send');
  await expect.poll(() => alerts).toEqual(['Could not save. Please click save again.']);
  await screen.getByLabel('Share with my contacts').check();
  await tap(screen, 'Send');
  // Emptied only after a success: the refused text was sent again without being typed anew.
  await expect(box).toHaveValue('');
  // The line break is stored as markup, and the rupee sign is not in the stored text. With the
  // contacts box checked, the audience is 1.
  expect(lastPost(server)).toMatchObject({ text: 'Happy Diwali<br>to all', audience: 1 });
  await pressBack(screen);
  await expect(button(screen, 'Job Portal')).toBeVisible();
});
