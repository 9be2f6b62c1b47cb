/** A save can be refused, so back waits for it: what was typed must still be there to send again. */
import type { Server } from '../../server/server.ts';
import {
  type Account,
  type AppScreen,
  button,
  expect,
  holdCalls,
  idOf,
  pressBack,
  requests,
  search,
  tab,
  tap,
  test,
} from './app.ts';

const TEXT = 'Typed with care, and only once';

interface Case {
  name: string;
  account: Account;
  method: string;
  /** Opens the screen, fills it, and gives the box with the text. */
  write(screen: AppScreen, server: Server): Promise<ReturnType<AppScreen['getByLabel']>>;
  save: string;
}

const CASES: Case[] = [
  {
    name: 'a review',
    account: 'user',
    method: 'ManageReviewInfo',
    async write(screen) {
      await search(screen, 'Salma Begum');
      await tap(screen, 'RATE', 'Write a review');
      await screen.getByRole('radio').last().check();
      return screen.getByLabel('Your review');
    },
    save: 'Save',
  },
  {
    name: 'a reply to a review',
    account: 'tailor',
    method: 'ManageReplyInfo',
    async write(screen, server) {
      server.db
        .prepare(
          'INSERT INTO reviews (professionalId, userId, rating, text, createdAt) VALUES (?, ?, 5, ?, 0)',
        )
        .run(idOf(server, '9000000003'), idOf(server, '9000000001'), 'Fine');
      await tap(screen, 'Find Professionals', 'Professional Corner', 'Recommendations & Reviews');
      await tab(screen, 'Reviews').click();
      await tap(screen, 'Reply');
      return screen.getByLabel('Your reply');
    },
    save: 'Save',
  },
  {
    name: 'a message to recommenders',
    account: 'doctor',
    method: 'ManageSendRecommendersMessage',
    async write(screen) {
      await tap(
        screen,
        'Find Professionals',
        'Professional Corner',
        'Message Your Recommenders',
        'New message',
      );
      return screen.getByLabel('Type your message here');
    },
    save: 'Send',
  },
  {
    name: 'a portal’s post',
    account: 'user',
    method: 'ManagePostAQuestionMessage',
    async write(screen) {
      await tap(screen, 'Job Portal', 'List a Job');
      for (const name of ['Title', 'Company Name', 'Title of the Job', 'Qualification', 'Experience']) {
        await screen.getByRole('textbox', { name, exact: true }).fill('Office clerk');
      }
      await screen.getByLabel('Contact').fill('jobs@acme.in');
      return screen.getByRole('textbox', { name: /Description$/ });
    },
    save: 'Post',
  },
];

for (const { name, account, method, write, save } of CASES) {
  test(`back waits for the save of ${name}`, async ({ openApp, server, alerts }) => {
    const screen = await openApp('desktop', account);
    const box = await write(screen, server);
    await box.fill(TEXT);
    server.replies.set(method, { answer: ['0', ''], times: 1 });
    const release = await holdCalls(screen, method);
    await tap(screen, save);
    await expect(screen.locator('.show-preloader')).toBeVisible();
    await pressBack(screen);
    release();
    await expect.poll(() => alerts).toHaveLength(1);
    await expect(box).toHaveValue(TEXT);
    await tap(screen, save);
    await expect(button(screen, save)).toBeHidden();
    expect(requests(server, method)).toHaveLength(2);
  });
}
