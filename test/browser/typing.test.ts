/** What the keys of a keyboard do one after the other, where `fill` would set the whole text at once. */
import { answerPrompts, expect, openUnlisted, pageOf, requests, setClock, tap, test } from './app.ts';

test('a number typed with its country code is the number that was meant', async ({
  openApp,
  page,
  server,
}) => {
  const screen = await openApp('android', 'doctor');
  await answerPrompts(page, 'allow');
  const type = async (id: string, typed: string, kept = '9876543210') => {
    await screen.locator(id).fill('');
    await screen.locator(id).pressSequentially(typed);
    await expect(screen.locator(id)).toHaveValue(kept);
  };

  await openUnlisted(screen, 'MAddClient.htm');
  await type('#txtCLEMobileNo', '+91-98765-43210');
  await openUnlisted(screen, 'MRequestForService.htm');
  await tap(screen, 'Ask a question');
  await type('#txtRSMobileNo', '+91 98765 43210');
  await openUnlisted(screen, 'MEditProfile.htm (after registration)');
  await type('#txtEContactNos', '9198765432,+91 98765 43210', '9198765432,9876543210');
  await tap(screen, 'Change Mobile Number');
  await type('#txtchngEPMobile', '+919876543210');
  await tap(screen, 'Change');
  await expect.poll(() => server.texts.at(-1)?.mobile).toBe('9876543210');
});

test('refused characters go once a phone’s keyboard has finished the word, and no letter is lost or doubled', async ({
  openApp,
  page,
}) => {
  const screen = await openApp('desktop', 'tailor');
  await tap(screen, 'Find Professionals', 'Professional Corner', 'Edit your Profile');
  const keyboard = await page.context().newCDPSession(page);
  const build = async (word: string) => {
    for (let end = 1; end <= word.length; end++) {
      const text = word.slice(0, end);
      await keyboard.send('Input.imeSetComposition', { text, selectionStart: end, selectionEnd: end });
    }
  };
  const name = screen.locator('#txtEBusinessName');
  await name.fill('');
  for (const word of ['Sai', 'Multi-Speciality', 'Clinic']) {
    await build(word);
    await keyboard.send('Input.insertText', { text: `${word} ` });
  }
  await expect(name).toHaveValue('Sai MultiSpeciality Clinic ');

  const profession = screen.locator('#txtCategory');
  await profession.fill('');
  await build('Doc');
  await screen.getByRole('option', { name: 'Doctor' }).click();
  await page.keyboard.type('-#s');
  await expect(profession).toHaveValue('Doctors');
});

test('typed times are checked when the event is posted', async ({ openApp, server, alerts }) => {
  setClock(server, '09:00');
  const screen = await openApp('desktop', 'user');
  await tap(screen, 'All Classifieds', 'Create Post', 'Post an Event');
  const type = async (label: string, keys: string) => {
    // Its first part, the hour.
    await screen.getByLabel(label).click({ position: { x: 16, y: 26 } });
    await pageOf(screen).keyboard.type(keys);
  };
  await expect(screen.getByLabel('To Time')).toHaveValue('09:00');
  await screen.getByRole('textbox', { name: 'Title', exact: true }).fill('Town run for everybody');
  await screen.getByLabel('Address/Landmark').fill('Town hall');
  await type('From Time', '1000AM');
  await type('To Time', '0940AM');
  await tap(screen, 'Post');
  await expect.poll(() => alerts).toEqual(['End time must be greater than start time']);
  await expect(screen.getByLabel('To Time')).toHaveValue('10:00');
  await expect(screen.getByLabel('To Time')).toBeFocused();
  await pageOf(screen).keyboard.press('Backspace');
  await tap(screen, 'Post');
  await expect.poll(() => alerts).toHaveLength(2);
  await type('To Time', '1240PM');
  await tap(screen, 'Post');
  await expect
    .poll(() => requests(server, 'ManagePostAQuestionMessage'))
    .toMatchObject([{ QATime1: '10:00', QATime2: '12:40' }]);
});
