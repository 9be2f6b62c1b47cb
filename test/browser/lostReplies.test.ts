/** A reply gets lost, and the user taps again: what was done must neither be done twice nor count as failed. */
import { SAMPLE_ACCOUNTS } from '../../samples/accounts.ts';
import {
  answerDialog,
  button,
  expect,
  loseReply,
  openUnlisted,
  requests,
  setClock,
  signIn,
  tap,
  test,
} from './app.ts';

test('"Verify" signs in on the second tap', async ({ openApp, server, alerts }) => {
  const screen = await openApp('desktop');
  // Set up before signing in, since the reply to that very request has to get lost.
  await loseReply(screen, 'ActivateUser26');
  await signIn(screen, server, SAMPLE_ACCOUNTS.doctor.mobile);
  await expect.poll(() => alerts).toEqual([expect.stringContaining('unknown error')]);
  await tap(screen, 'Verify');
  await expect(screen.getByText('How your profile appears to users')).toBeVisible();
  // Both taps reach the server. The first already did its work there, so the second must be
  // accepted although the code was used.
  expect(requests(server, 'ActivateUser26')).toHaveLength(2);
});

test('a recording is scheduled once', async ({ openApp, server, page, alerts }) => {
  // Fixes the server's time, so the outcome doesn't depend on when the test runs.
  setClock(server, '20:00');
  const scheduled = server.db.prepare('SELECT count(*) FROM clientMessages').pluck();
  const screen = await openApp('android', 'doctor');
  await openUnlisted(screen, 'MediaNotifications.htm');
  await screen.getByLabel('All Clients').click();
  await tap(screen, 'Record');
  await answerDialog(screen, 'record audio', 'Allow');
  await expect(button(screen, 'Stop')).toBeEnabled();
  // The microphone gives no event for its first sound.
  await page.waitForTimeout(1500);
  await loseReply(screen, 'Mode=UploadRcrdFile');
  // Read after recording and before the first "Send". The sample data may hold messages already,
  // so the final check compares with this count: both taps together add exactly one.
  const before = Number(scheduled.get());
  await tap(screen, 'Send');
  await expect.poll(() => alerts.at(-1)).toContain('Could not upload file');
  await tap(screen, 'Send');
  await expect.poll(() => alerts.at(-1)).toContain('Your audio message has been saved');
  expect(scheduled.get()).toBe(before + 1);
});
