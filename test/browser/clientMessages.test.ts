import type { Locator, Page } from '@playwright/test';
import {
  type AppScreen,
  answerDialog,
  button,
  checkAccessibility,
  expect,
  holdCalls,
  NEXT_YEAR,
  openUnlisted,
  pressBack,
  requests,
  rowsReply,
  setClock,
  tab,
  tap,
  test,
  title,
} from './app.ts';

const CONFIRM_DELETE = 'Please confirm that you want to delete the selected record';

async function pickClients(app: AppScreen, ...names: string[]): Promise<void> {
  await app.getByLabel('Selected Clients').click();
  for (const name of names) await app.getByRole('checkbox', { name }).check();
  await tap(app, 'Select Clients');
}

async function startRecording(app: AppScreen, isFirst = true): Promise<void> {
  await tap(app, 'Record');
  if (isFirst) await answerDialog(app, 'record audio', 'Allow');
  await expect(button(app, 'Stop')).toBeEnabled();
}

/** The microphone gives no event for its first sound, so this waits for it. */
const speak = (page: Page) => page.waitForTimeout(1500);

async function expectToPlay(player: Locator): Promise<void> {
  await player.evaluate((audio: HTMLAudioElement) => audio.play());
  await expect.poll(() => player.evaluate((audio: HTMLAudioElement) => audio.currentTime)).toBeGreaterThan(0);
}

const chips = (app: AppScreen) => app.locator('#divMultContacts .item');
const messages = (app: AppScreen) => app.locator('.client-messages > li');

test('a text and a recording for two clients arrive when their time has come, and "Sent" says so', async ({
  openApp,
  openSecondApp,
  server,
  page,
  alerts,
}) => {
  test.slow();
  setClock(server, '10:10');
  const app = await openApp('android', 'tailor');
  await openUnlisted(app, 'MClientInfo.htm');
  await tap(app, 'Add Client');
  await answerDialog(app, /contacts/i, 'Allow');
  for (const name of ['Nikhil Joshi', 'Kavya Iyer']) await app.getByRole('checkbox', { name }).check();
  await tap(app, 'Add Client(s)');
  await expect(app.getByText('Found 4 Clients')).toBeVisible();

  await openUnlisted(app, 'MProNotifications.htm');
  await tap(app, 'New message to clients');
  await app.getByLabel('Write your text').fill(' New <b>silks</b>\nare in ');
  await pickClients(app, 'Padma Reddy', 'Nikhil Joshi');
  await expect(chips(app)).toHaveText(['Nikhil Joshi', 'Padma Reddy']);
  await checkAccessibility(app, 'Client Communication');
  await tap(app, 'Send');
  await expect(app.getByLabel('Write your text')).toHaveValue('');
  await expect(chips(app)).toHaveCount(0);
  expect(requests(server, 'SaveTextNotificatonData')).toMatchObject([
    {
      strFreeTextNotification: 'New <b>silks</b><br>are in',
      nNotificationLen: 26,
      strSendDate: `20/12/${NEXT_YEAR} 10:40 AM`,
      strToDate: `20/12/${NEXT_YEAR}`,
    },
  ]);

  await openUnlisted(app, 'MediaNotifications.htm');
  await checkAccessibility(app, 'Click on microphone');
  await app.getByLabel('Time', { exact: true }).selectOption('1:10 PM');
  await startRecording(app);
  await speak(page);
  await pickClients(app, 'Padma Reddy', 'Nikhil Joshi');
  await expect(app.locator('#lblSWMRcrdStatus')).toHaveText('Message recorded');
  await tap(app, 'Play', 'Send');
  await expect(app.getByText('Click on microphone')).toBeVisible();
  await expect
    .poll(() => alerts)
    .toContain('Your audio message has been saved and will be sent at the scheduled time');
  for (const text of ['error', 'Success', 'mediaStatus']) expect(alerts).not.toContain(text);

  await openUnlisted(app, 'MProNotifications.htm');
  await tab(app, 'Sent').click();
  await expect(messages(app)).toContainText([
    `20 Dec ${NEXT_YEAR} 01:10 PM Pending`,
    `20 Dec ${NEXT_YEAR} 10:40 AM Pending`,
  ]);
  await checkAccessibility(app, 'New <b>silks</b>');

  setClock(server, '13:10');
  const client = await openSecondApp('desktop', { mobile: '9849011329' });
  await client.getByRole('button', { name: 'Notifications' }).click();
  const notices = client.locator('#tblNotifications > li');
  await expect(notices).toContainText(['Salma Begum Sent a Media Link', 'New <b>silks</b>are in']);
  await expectToPlay(notices.locator('audio'));
  expect(server.texts.filter(({ mobile }) => mobile === '9100000104')).toHaveLength(2);

  await pressBack(app);
  await openUnlisted(app, 'MProNotifications.htm');
  await tab(app, 'Sent').click();
  await expect(messages(app)).toContainText(['01:10 PM Completed', '10:40 AM Completed']);
  await expectToPlay(messages(app).locator('audio'));
});

test('the text composer shows each problem, and keeps the input when the save fails', async ({
  openApp,
  server,
  alerts,
}) => {
  setClock(server, '20:45');
  const app = await openApp('ios', 'doctor');
  await openUnlisted(app, 'MProfessionalCorners.htm');
  const box = app.getByLabel('Write your text');
  const date = app.getByLabel('Date', { exact: true });
  const problems = app.locator('.error:not(:empty)');
  const expectRefusal = async (text: string) => {
    await tap(app, 'Send');
    await expect(problems).toHaveText([text]);
  };
  await expect(date).toHaveValue(`${NEXT_YEAR}-12-20`);
  await box.fill('  ');
  await expectRefusal('Please enter the message');
  await box.fill('[a]');
  await box.press('Home');
  await box.pressSequentially('é');
  await expect(box).toHaveValue('[a]');
  await expect(problems).toContainText(['allowed in the free text']);
  await expectRefusal('Schedule time should be greater than current time');
  await date.fill('');
  await expectRefusal('Please select the date and time at which the text message should be sent');
  await date.fill(`${NEXT_YEAR}-12-21`);
  await expectRefusal('Please select one or more clients');

  await pickClients(app, 'Mary Thomas');
  await app.getByLabel('All Clients').click();
  await expect(chips(app)).toHaveCount(0);
  await box.evaluate((field: HTMLTextAreaElement) => field.setRangeText('₹', 1, 1));
  await tap(app, 'Send');
  await expect.poll(() => alerts.at(-1)).toContain('allowed in the SMS text');
  await box.fill('[a]');
  for (const failure of [{ answer: ['1', '0'] }, { answer: ['1', '<html>'] }, { status: 500 }]) {
    alerts.length = 0;
    server.replies.set('SaveTextNotificatonData', { ...failure, times: 1 });
    await tap(app, 'Send');
    await expect.poll(() => alerts).toEqual(['Failed to save text notification']);
  }
  expect(requests(server, 'SaveTextNotificatonData')[2]).toMatchObject({
    strFreeTextNotification: '[a]',
    nNotificationLen: 5,
    strSendDate: `21/12/${NEXT_YEAR} 9:10 AM`,
    nSelContact: 1,
    strAdditionalMobiles: '',
  });

  const release = await holdCalls(app, 'SaveTextNotificatonData');
  await tap(app, 'Send');
  await button(app, 'Back').dispatchEvent('click');
  release();
  await expect.poll(() => alerts.at(-1)).toContain('Your text notification has been saved');
  await expect(box).toHaveValue('');
});

test('the client picker starts from the chips, and back leaves them as they were', async ({
  openApp,
  server,
}) => {
  const hostile = `<img src=x> "O'Neil" ₹`;
  server.db.prepare("UPDATE clients SET name = ? WHERE name = 'Yusuf Qureshi'").run(hostile);
  const app = await openApp('android', 'doctor');
  await openUnlisted(app, 'MProfessionalCorners.htm');
  server.replies.set('GetProfClientInfo', { status: 500, times: 1 });
  await app.getByLabel('Selected Clients').click();
  await expect(app.getByText('Something went wrong')).toBeVisible();
  await tap(app, 'Try again');
  await expect(app.getByText('Selected : 0')).toBeVisible();
  await pressBack(app);

  await pickClients(app);
  await checkAccessibility(app, 'Please select one or more clients');
  await app.getByLabel('Select All').check();
  await app.getByLabel('Search Clients').fill('rao');
  await app.getByLabel('Select All').uncheck();
  await tap(app, 'Select Clients', 'Remove Gopal Krishna', 'Remove Mary Thomas');
  await expect(chips(app)).toHaveText([hostile, 'Kavya Iyer']);

  await app.getByLabel('Selected Clients').click();
  await expect(app.getByText('Selected : 2')).toBeVisible();
  await app.getByRole('checkbox', { name: 'Kavya Iyer' }).uncheck();
  await pressBack(app);
  await app.getByLabel('Write your text').fill('Hello');
  await app.getByLabel('Date', { exact: true }).fill(`${NEXT_YEAR}-12-21`);
  await tap(app, 'Send');
  await expect
    .poll(() => requests(server, 'SaveTextNotificatonData'))
    .toMatchObject([{ nSelContact: 2, strAdditionalMobiles: '9100000103,9849011301' }]);
  await pressBack(app);
  await expect(tab(app, 'Messages')).toBeVisible();
});

test('a recording stops at the server’s limit, survives a failed upload, and ends with its screen', async ({
  openApp,
  server,
  page,
  alerts,
}) => {
  test.slow();
  setClock(server, '10:10');
  server.replies.set('GetMediaRTONew', { answer: ['1', '3'] });
  await page.clock.install();
  const app = await openApp('android', 'doctor');
  await openUnlisted(app, 'MediaNotifications.htm');
  const expectRefusal = async (text: string) => {
    await tap(app, 'Send');
    await expect.poll(() => alerts).toContain(text);
  };
  await expectRefusal('Please record a message first');
  await startRecording(app);
  await speak(page);
  await page.clock.fastForward('02:00');
  await expect(button(app, 'Play')).toBeDisabled();
  await page.clock.fastForward('01:00');
  await expect(button(app, 'Play')).toBeEnabled();

  await app.getByLabel('Time', { exact: true }).selectOption('10:10 AM');
  await expectRefusal('Schedule time should be greater than current time');
  await app.getByLabel('Time', { exact: true }).selectOption('8:40 PM');
  await expectRefusal('Please select one or more clients');
  await app.getByLabel('All Clients').click();
  expect(alerts.filter((text) => text === 'Message recorded')).toHaveLength(1);
  server.replies.set('Mode=UploadRcrdFile', { answer: ['0', ''], times: 1 });
  await expectRefusal('Failed to save the audio message. Please try again.');
  await expect(button(app, 'Play')).toBeEnabled();

  await startRecording(app, false);
  await speak(page);
  await tap(app, 'Send');
  await expect(app.getByText('Click on microphone')).toBeVisible();
  expect(requests(server, 'Mode=UploadRcrdFile')[1]).toMatchObject({
    nSelContact: '1',
    strAdditionalMobiles: '',
  });
  await expect
    .poll(() => alerts)
    .toContain('Your audio message has been saved and will be sent at the scheduled time');

  await startRecording(app, false);
  await pressBack(app);
  await expect(title(app)).toHaveText('Notifications');
  await expect(page.locator('#handed li').first()).toContainText('Microphone off');
});

test('"Sent" loads once per visit, copes with odd rows, and deletes after asking', async ({
  openApp,
  server,
  alerts,
}) => {
  const app = await openApp('ios', 'tailor');
  await openUnlisted(app, 'MProNotifications.htm');
  const odd = rowsReply(
    { I: 0, MSG: 'No id' },
    { I: 98, MSG: 'No kind', S: 7, DTS: null },
    { I: 99, T: 2, S: 4 },
  );
  server.replies.set('GetProCornerHistory', { ...odd, times: 1 });
  for (const name of ['Sent', 'Received', 'Sent']) {
    await tab(app, name).click();
    await expect(messages(app)).toHaveText(['No kind Delete', 'Completed Delete']);
  }
  expect(requests(server, 'GetProCornerHistory')).toHaveLength(1);
  const deleteLast = async (answer: string) => {
    await button(app, 'Delete').last().click();
    await answerDialog(app, CONFIRM_DELETE, answer);
  };
  await deleteLast('Cancel');
  await deleteLast('OK');
  await expect.poll(() => alerts).toEqual(['Failed to delete the selected record. Please try again.']);
  expect(requests(server, 'DeleteMediaSMSDetailsNew')).toMatchObject([{ nAutoId: 99 }]);

  await pressBack(app);
  await openUnlisted(app, 'MProNotifications.htm');
  await tab(app, 'Sent').click();
  server.replies.set('DeleteFreeTextSMSDetailsNew', { answer: ['1', '2'], times: 1 });
  await deleteLast('OK');
  await expect.poll(() => alerts.at(-1)).toBe('This message is being processed, and cannot be deleted');
  await deleteLast('OK');
  await expect(app.getByText('You have not sent any messages to your clients yet')).toBeVisible();
  expect(alerts.at(-1)).toBe('Successfully deleted the selected record');
});

test('the histories show every detail, link web addresses of recordings, and delete', async ({
  openApp,
  server,
  page,
}) => {
  const app = await openApp('android', 'doctor');
  await openUnlisted(app, 'MProfessionalCorners.htm');
  await app.getByLabel('Write your text').fill('Not finished');
  await tap(app, 'History');
  await checkAccessibility(app, '2 Records found.');
  await expect(messages(app).first().locator('dd')).toContainText([
    '10:10 AM',
    'Your follow-up visit',
    '-NA-',
    'Pending',
    'Selected Clients.',
    '9100000101, 9100000102',
  ]);
  await button(app, 'Delete').first().click();
  await answerDialog(app, CONFIRM_DELETE, 'OK');
  await expect(app.getByText('1 Record found.')).toBeVisible();
  await pressBack(app);
  await expect(app.getByLabel('Write your text')).toHaveValue('Not finished');

  await openUnlisted(app, 'MediaNotifications.htm');
  await startRecording(app);
  await tap(app, 'History');
  await checkAccessibility(app, '1 Record found.');
  const sample = await messages(app).locator('.link').innerText();
  const seconds = await page.evaluate(async (address) => {
    const sound = await (await fetch(address)).arrayBuffer();
    return Math.round((await new AudioContext().decodeAudioData(sound)).duration);
  }, sample);
  expect(seconds).toBe(3);
  const FTS = 'Hear https://a.example/1<br><i>now</i> javascript:alert(1)';
  server.replies.set('GetMediaNftnHistoryNew', rowsReply({ I: 0 }, { I: 7, FTS, ACC: '-1' }));
  await tap(app, 'Delete');
  await answerDialog(app, CONFIRM_DELETE, 'OK');
  await expect(app.getByText('2 Records found.')).toBeVisible();
  await expect(messages(app).locator('.link')).toHaveText(['https://a.example/1']);
  await expect(messages(app).locator('dd')).toContainText(['<i>now</i>', '-NA-', 'All Clients.', '-NA-']);
  await pressBack(app);
  await expect(app.getByText('Message recorded')).toBeVisible();
});

test('a list of messages that doesn’t load never says that nothing was sent, and "Sent" can try again', async ({
  openApp,
  server,
  alerts,
}) => {
  const app = await openApp('android', 'doctor');
  const oops = app.getByText('Oops!');
  for (const [screen, method, kind] of [
    ['MProfessionalCorners.htm', 'GetFreeTextNftnHistoryNew', 'text'],
    ['MediaNotifications.htm', 'GetMediaNftnHistoryNew', 'audio'],
  ] as const) {
    server.replies.set(method, { status: 500, times: 1 });
    await openUnlisted(app, screen);
    await tap(app, 'History');
    await expect(oops).toBeVisible();
    server.replies.set(method, { answer: ['0'], times: 1 });
    await tap(app, 'Try again');
    await expect(app.getByText(`You have not scheduled any ${kind} messages`)).toBeVisible();
    await pressBack(app);
  }

  await openUnlisted(app, 'MProNotifications.htm');
  for (const failure of [{ status: 500 }, { answer: ['1', '<html>'] }]) {
    server.replies.set('GetProCornerHistory', { ...failure, times: 1 });
    await tab(app, 'Sent').click();
    await expect(oops).toBeVisible();
  }
  await tab(app, 'Sent').click();
  await expect(messages(app)).toHaveCount(3);

  server.db.prepare('DELETE FROM clientMessages').run();
  await button(app, 'Delete').first().click();
  await answerDialog(app, CONFIRM_DELETE, 'OK');
  await expect.poll(() => alerts).toContain('Failed to delete the selected record. Please try again.');
  await expect(messages(app)).toHaveCount(3);
  await tab(app, 'Sent').click();
  await expect(app.getByText('You have not sent any messages to your clients yet')).toBeVisible();
});
