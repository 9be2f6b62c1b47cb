import {
  type AppScreen,
  answerDialog,
  button,
  checkAccessibility,
  choosePicture,
  expect,
  holdCalls,
  listItem,
  loseReply,
  openUnlisted,
  pageOf,
  pressBack,
  requests,
  tap,
  test,
  title,
} from './app.ts';

test('a professional adds clients from the phone book, and a deleted one is offered again', async ({
  openApp,
  server,
  alerts,
}) => {
  const screen = await openApp('android', 'doctor');
  await openUnlisted(screen, 'MClientInfo.htm');
  await checkAccessibility(screen, 'Found 6 Clients');
  await expect(listItem(screen, 'Gopal').getByRole('link', { name: 'Call' })).toHaveAttribute(
    'href',
    'tel:+919100000101',
  );

  await tap(screen, 'Add Client');
  await answerDialog(screen, /contacts/i, 'Allow');
  await checkAccessibility(screen, 'Aarti Deshpande');
  await expect(screen.getByText('Kavya Iyer')).toHaveCount(0);
  await tap(screen, 'Add Client(s)');
  await expect(screen.getByText('Please select at least one contact from the list')).toBeVisible();
  await screen.getByLabel('Nikhil Joshi').check();
  await screen.getByLabel('Search Phone Contacts').fill('bhav');
  await screen.getByLabel('Select All').check();
  server.replies.set('AddSlctedMblCntctsAsClients', { answer: ['0'], times: 1 });
  await tap(screen, 'Add Client(s)');
  await expect.poll(() => alerts).toEqual(['Failed to save client information']);
  await tap(screen, 'Add Client(s)');
  await expect(screen.getByText('Found 8 Clients')).toBeVisible();
  expect(requests(server, 'AddSlctedMblCntctsAsClients').at(-1)?.ClientInfo).toMatch(
    /^\d+\$WXMColSep\$Nikhil Joshi\$WXMColSep\$9849011329\$WXMRowSep\$\d+\$WXMColSep\$Bhavana Reddy/,
  );

  await tap(listItem(screen, 'Nikhil'), 'Delete');
  await answerDialog(screen, 'delete the client record', 'Cancel');
  server.replies.set('DeleteProfClientInfo', { answer: ['0'], times: 1 });
  for (const toast of ['Failed to delete the selected client', 'Successfully deleted the selected client']) {
    await tap(listItem(screen, 'Kavya'), 'Delete');
    await answerDialog(screen, 'delete the client record', 'OK');
    await expect.poll(() => alerts.at(-1)).toContain(toast);
  }
  await expect(screen.getByText('Found 7 Clients')).toBeVisible();
  await tap(screen, 'Add Client');
  await expect(screen.getByLabel('Kavya Iyer')).toBeVisible();
  await expect(screen.getByLabel('Nikhil Joshi')).toHaveCount(0);
  await pressBack(screen);
  await expect(title(screen)).toHaveText('My Client List');
  await pressBack(screen);
  await expect(screen.locator('[data-page="MNewLanding.htm"]')).toBeVisible();
});

test('the client form checks its fields, uploads a new picture after the save, and starts clean', async ({
  openApp,
  server,
  alerts,
}) => {
  server.db.exec("UPDATE clients SET name = 'Mary-Zoë' WHERE name = 'Mary Thomas'");
  const screen = await openApp('ios', 'doctor');
  await openUnlisted(screen, 'MClientInfo.htm');
  await tap(listItem(screen, 'Yusuf'), 'Edit');
  await checkAccessibility(screen, 'Edit Client');
  for (const [label, wrong, problem, right] of [
    ['Client Name', ' ', 'Please enter the name of the client', 'Yusuf "Q"'],
    ['Mobile Number', '', "Please enter the client's mobile number", '9100000103'],
    ['Mobile Number', '0910000010', 'Please enter a valid 10 digit Indian mobile number', '9100000103'],
    ['Email', '  ', 'Please enter a valid email address', 'yusuf@example.com'],
  ] as const) {
    await screen.getByLabel(label).fill(wrong);
    await screen.getByLabel(label).press('Enter');
    await expect(screen.getByLabel(label)).toHaveAccessibleDescription(problem);
    await screen.getByLabel(label).fill(right);
  }
  await screen.getByLabel('Notes').fill('two\nlines');
  await tap(screen, 'Save');
  await expect
    .poll(() => alerts)
    .toEqual(Array(2).fill(expect.stringContaining('allowed in the client notes')));
  expect(requests(server, 'ManageProfClientInfo')).toEqual([]);

  await screen.getByLabel('Notes').fill('<i>don’t</i>');
  await tap(screen, 'Client Picture');
  await choosePicture(screen, 'Dunes');
  await expect(screen.locator('#ImgClient img')).toBeVisible();
  await tap(screen, 'Save');
  await expect(listItem(screen, 'Yusuf "Q"')).toContainText("<i>don't</i>");
  await expect(listItem(screen, 'Yusuf').locator('img')).toHaveAttribute('src', /uploads\/\w+\.jpg/);
  expect(alerts.at(-1)).toBe('Client information updated succesfully');

  await tap(listItem(screen, 'Mary'), 'Edit');
  await expect(screen.getByLabel('Notes')).toHaveValue('');
  // A name from the phone book may hold characters that can't be typed here.
  await screen.getByLabel('Client Name').fill('Mary-Zoë T');
  await expect(screen.getByLabel('Client Name')).toHaveValue('Mary-Zoë T');
  await tap(screen, 'Save');
  await expect(listItem(screen, 'Mary').locator('img')).toHaveAttribute('src', /woman-903/);
  await tap(listItem(screen, 'Mary'), 'Edit');
  await tap(screen, 'Client Picture', 'Remove Picture', 'Save');
  await expect(listItem(screen, 'Mary').locator('img')).toHaveAttribute('src', /placeholder/);
  expect(requests(server, 'Mode=3')).toHaveLength(1);
});

async function saveWithoutReply(screen: AppScreen): Promise<void> {
  await openUnlisted(screen, 'MAddClient.htm');
  await screen.getByLabel('Client Name').fill('Asha');
  await screen.getByLabel('Mobile Number').fill('9100000200');
  await loseReply(screen, 'ManageProfClientInfo');
  await tap(screen, 'Save');
}

test('a client whose reply was lost is added, and deleted, once when the user tries again', async ({
  openApp,
  alerts,
}) => {
  const screen = await openApp('android', 'doctor');
  await saveWithoutReply(screen);
  await expect.poll(() => alerts).toEqual(['Failed to save client information']);
  await tap(screen, 'Save');
  await expect(screen.getByText('Found 7 Clients')).toBeVisible();

  await loseReply(screen, 'DeleteProfClientInfo');
  for (const toast of ['Please retry a little while later', 'Successfully deleted the selected client']) {
    await tap(listItem(screen, 'Asha'), 'Delete');
    await answerDialog(screen, 'delete the client record', 'OK');
    await expect.poll(() => alerts.at(-1)).toContain(toast);
  }
  await expect(screen.getByText('Found 6 Clients')).toBeVisible();
  await expect(listItem(screen, 'Asha')).toHaveCount(0);
});

test('after a lost reply, the list that the user goes back to shows what became of the client', async ({
  openApp,
  alerts,
}) => {
  const screen = await openApp('android', 'doctor');
  await saveWithoutReply(screen);
  await expect.poll(() => alerts).toHaveLength(1);
  await pressBack(screen);
  await expect(listItem(screen, 'Asha')).toBeVisible();

  await loseReply(screen, 'DeleteProfClientInfo');
  await tap(listItem(screen, 'Asha'), 'Delete');
  await answerDialog(screen, 'delete the client record', 'OK');
  await expect.poll(() => alerts).toHaveLength(2);
  await tap(listItem(screen, 'Mary'), 'Edit');
  await pressBack(screen);
  await expect(screen.getByText('Found 6 Clients')).toBeVisible();
  await expect(listItem(screen, 'Asha')).toHaveCount(0);
});

test('a new client’s picture shows in the list although the user went back during its upload', async ({
  openApp,
  server,
}) => {
  server.db.prepare('DELETE FROM clients').run();
  const screen = await openApp('android', 'doctor');
  await openUnlisted(screen, 'MAddClient.htm');
  await screen.getByLabel('Client Name').fill('Asha');
  await screen.getByLabel('Mobile Number').fill('9100000200');
  await tap(screen, 'Client Picture');
  await choosePicture(screen, 'Dunes');
  const release = await holdCalls(screen, 'Mode=3');
  await Promise.all([pageOf(screen).waitForRequest(/Mode=3&/), tap(screen, 'Save')]);
  await pressBack(screen);
  await expect(listItem(screen, 'Asha').locator('img')).toHaveAttribute('src', /placeholder/);
  release();
  await expect(listItem(screen, 'Asha').locator('img')).toHaveAttribute('src', /uploads/);
});

test('a list that fails or holds bad rows, and a refused phone book, all say so', async ({
  openApp,
  server,
}) => {
  server.replies.set('GetProfClientInfo', { status: 500 });
  const screen = await openApp('android', 'doctor');
  await openUnlisted(screen, 'MClientInfo.htm');
  await expect(screen.getByText('Oops! Some unknown error')).toBeVisible();
  await tap(screen, 'Add Client');
  await answerDialog(screen, /contacts/i, 'Don’t allow');
  await answerDialog(screen, 'To add clients from your contacts list', 'Not Now');
  await expect(screen.getByText('Please go to Settings and turn Contacts on.')).toBeVisible();

  const Table = [null, { ID: 'x', DN: '<b>Bold</b>', MN: null, E: {}, N: [], IM: 5 }];
  server.replies.set('GetProfClientInfo', { answer: ['1', JSON.stringify({ Table })] });
  await pressBack(screen);
  await expect(screen.getByRole('listitem')).toHaveText('<b>Bold</b> Call Edit Delete');
  await expect(button(screen, 'Call')).toBeDisabled();
});

test('picked phone contacts become chips, which decide the ticks at the next opening', async ({
  openApp,
}) => {
  const screen = await openApp('android', 'doctor');
  await openUnlisted(screen, 'MPhoneContacts.htm');
  await answerDialog(screen, /contacts/i, 'Allow');
  await screen.getByLabel('Dad').check();
  await screen.getByLabel('Aarti Deshpande').check();
  await checkAccessibility(screen, 'Select All');
  await tap(screen, 'Done');
  await expect(screen.getByRole('listitem')).toHaveText(['Aarti Deshpande', 'Dad']);
  await checkAccessibility(screen, 'Dad');

  await tap(screen, 'Remove Dad', 'Select Contacts');
  await expect(screen.getByRole('checkbox', { checked: true })).toHaveAccessibleName(/Aarti/);
  await pressBack(screen);
  await expect(screen.getByRole('listitem')).toHaveText(['Aarti Deshpande']);
  await tap(screen, 'Select Contacts', 'Refresh');
  await expect(screen.getByText('Selected : 0')).toBeVisible();
  await pressBack(screen);
  await expect(screen.locator('[data-page="MBookmarkLanding.htm"]')).toBeVisible();
});
