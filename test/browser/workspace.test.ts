import {
  type AppScreen,
  answerDialog,
  button,
  checkAccessibility,
  choosePicture,
  expect,
  holdCalls,
  openUnlisted,
  pressBack,
  requests,
  tab,
  tap,
  test,
  title,
} from './app.ts';

const searchHome = (screen: AppScreen) => screen.locator('[data-page="MNewLanding.htm"]');

test('a user copies a voucher and redeems referrals', async ({ openApp, server, alerts, page }) => {
  server.db.prepare('UPDATE vouchers SET issuedAt = ?').run(new Date(2020, 2, 5).getTime());
  const screen = await openApp('android', 'user');
  await openUnlisted(screen, 'MRewards.htm');
  await checkAccessibility(screen, '05-Mar-2020');
  await tap(screen, 'Copy voucher number');
  await expect.poll(() => alerts).toEqual(['Voucher Copied']);
  await expect(page.locator('#handed')).toContainText('KV-7A3C-19E4-B250');

  const dialog = screen.getByRole('dialog', { name: 'Redemption Options' });
  await tap(screen, 'Redeem Now');
  await checkAccessibility(screen, 'Redemption Options');
  await tap(dialog, 'Redeem Now');
  await expect.poll(() => alerts.at(-1)).toBe('Please select a redemption option');
  await dialog.getByLabel('10 Referrals').check();
  await tap(dialog, 'Redeem Now');
  await answerDialog(screen, 'higher redemption option', 'Cancel');
  await expect(dialog.getByLabel('10 Referrals')).toBeChecked();
  await dialog.getByLabel('50 Referrals').check();
  await tap(dialog, 'Redeem Now');
  await answerDialog(screen, 'You do not have enough validated referrals', 'OK');
  await dialog.getByLabel('50 Referrals').uncheck();
  expect(requests(server, 'ManageRedeemVoucherForUser')).toEqual([]);

  server.replies.set('ManageRedeemVoucherForUser', { answer: ['1', '1'], times: 1 });
  await tap(dialog, 'Redeem Now');
  await answerDialog(screen, 'higher redemption option', 'Ok');
  await expect.poll(() => alerts.at(-1)).toBe('Failed to redeem. Please try again.');
  await dialog.getByLabel('10 Referrals').uncheck();
  await dialog.getByLabel('20 Referrals').check();
  server.replies.set('GetSummaryOfRewards', { status: 500, times: 1 });
  await tap(dialog, 'Redeem Now');
  await expect(screen.getByText('Oops! Some unknown error')).toBeVisible();
  await expect(screen.locator('#divRewardCounts')).toContainText('05-Mar-2020');
  await tap(screen, 'Try again');
  await expect(screen.locator('#divRewardCounts')).toContainText('Balance Referrals : 0');
  await expect(screen.getByText('INR 350', { exact: true })).toBeVisible();
  await tap(screen, 'Redeem Now');
  await expect.poll(() => alerts.at(-1)).toContain('A minimum of 10 validated referrals');
});

test('the referral details and the terms, which run no script, lead back step by step', async ({
  openApp,
  server,
  alerts,
  page,
}) => {
  server.replies.set('GetSummaryOfRewards', { status: 500 });
  const screen = await openApp('ios', 'doctor');
  await openUnlisted(screen, 'MRewards.htm');
  await expect(screen.getByText('Oops! Some unknown error')).toBeVisible();
  server.replies.set('GetMyReferredUsersCount', { answer: ['1', 'null'], times: 1 });
  await tab(screen, 'Referral Details').click();
  await expect(screen.getByText('Validated Referrals : 0')).toBeVisible();
  await tab(screen, 'Referral Details').click();
  await checkAccessibility(screen, 'Validated Referrals : 22');
  await expect(screen.getByText('Pending referrals : 2')).toBeVisible();

  await page.route('**/MRewardsTerms.htm', (route) => route.abort(), { times: 1 });
  await tap(screen, 'Terms & Conditions');
  await expect.poll(() => alerts).toEqual([expect.stringContaining('Oops!')]);
  await tap(screen, 'Terms & Conditions');
  await checkAccessibility(screen, 'Each referral can be redeemed once');
  await expect(screen.getByRole('tablist')).toBeHidden();
  await pressBack(screen);
  await expect(button(screen, 'Terms & Conditions')).toBeInViewport();

  const body =
    '<p data-tap="OpenRedeemOptionsPopup" onclick="alert(1)">New terms</p><script>alert(1)</script>';
  await page.route('**/MRewardsTerms.htm', (route) => route.fulfill({ body }));
  await tap(screen, 'Terms & Conditions');
  await expect.poll(() => screen.getByRole('article').innerHTML()).toBe('<p>New terms</p>');
  await pressBack(screen);
  await pressBack(screen);
  await expect(searchHome(screen)).toBeVisible();
});

test('a professional posts on the wall, with a picture, and deletes only their own post', async ({
  openApp,
  server,
  alerts,
}) => {
  const screen = await openApp('android', 'doctor');
  await openUnlisted(screen, 'MBlogInfo.htm');
  await checkAccessibility(screen, 'Flu vaccines');
  await tap(screen, 'Post');
  await checkAccessibility(screen, 'Attach Image');
  await screen.getByLabel('Your Post').fill(' \n ');
  await tap(screen, 'Publish');
  await expect.poll(() => alerts).toEqual(['Please write the text you want to post']);

  const dialog = screen.getByRole('dialog', { name: 'Post Picture' });
  await tap(screen, 'Add');
  await checkAccessibility(screen, 'From Gallery');
  await tap(dialog, 'Add');
  await expect.poll(() => alerts.at(-1)).toContain('Please select a file of the type');
  await choosePicture(screen, 'Hills', 'From Gallery');
  await expect(screen.getByLabel('Chosen picture')).toHaveValue('hills.jpg');
  await pressBack(screen);
  await screen.getByLabel('Your Post').fill('<b>One</b>\n“two”');
  server.replies.set('ManageUserBlogInfo', { answer: ['0'], times: 1 });
  await tap(screen, 'Publish');
  await expect.poll(() => alerts.at(-1)).toBe('Failed to post the message. Please try again.');
  // A picture that wasn't confirmed with "Add" is not attached.
  expect(requests(server, 'ManageUserBlogInfo')).toMatchObject([
    { nWithImage: 0, Notes: '<b>One</b><br>“two”' },
  ]);

  await tap(screen, 'Add');
  await choosePicture(screen, 'Sunset', 'Camera');
  await expect(screen.getByLabel('Chosen picture')).not.toHaveValue('');
  await tap(dialog, 'Add');
  await checkAccessibility(screen, 'Attach Image');
  await tap(screen, 'Publish');
  const own = screen.getByRole('listitem').filter({ hasText: '<b>One</b>' });
  await tap(own, 'Dr. Ravi Shankar, Doctor');
  await expect(screen.getByRole('img', { name: 'The post’s picture' })).toHaveAttribute('src', /uploads/);
  await expect.poll(() => screen.locator('#divNotes').innerText()).toBe('<b>One</b>\n“two”');
  await pressBack(screen);

  await tap(screen.getByRole('listitem').filter({ hasText: 'Flu vaccines' }), 'Delete');
  await answerDialog(screen, 'delete this post', 'OK');
  await expect.poll(() => alerts.at(-1)).toContain('Failed to delete the selected post');
  await tap(own, 'Delete');
  await answerDialog(screen, 'delete this post', 'OK');
  await expect(own).toHaveCount(0);

  // The post is saved before its picture, so a failed upload must not invite a second post.
  server.replies.set('Mode=4', { status: 500 });
  await tap(screen, 'Post', 'Add');
  await choosePicture(screen, 'Hills', 'From Gallery');
  await expect(screen.getByLabel('Chosen picture')).not.toHaveValue('');
  await tap(dialog, 'Add');
  await screen.getByLabel('Your Post').fill('Without its picture');
  await tap(screen, 'Publish');
  await expect(screen.getByRole('listitem').first()).toContainText('Without its picture');
  expect(alerts.at(-1)).toContain('Could not upload file');
  await pressBack(screen);
  await expect(searchHome(screen)).toBeVisible();
});

test('a reader goes from a post to its author and back, and a late post doesn’t replace the next', async ({
  openApp,
  server,
}) => {
  const screen = await openApp('android', 'user');
  await openUnlisted(screen, 'MBlogInfo.htm');
  const open = (text: string) =>
    screen.getByRole('listitem').filter({ hasText: text }).locator('.name').click();
  await expect(screen.getByText('Flu vaccines')).toBeVisible();
  await expect(button(screen, 'Post')).toBeHidden();

  server.replies.set('GetUserBlogInfoNew', { status: 500, times: 1 });
  await open('Flu vaccines');
  await tap(screen, 'Try again');
  await expect(screen.locator('#divNotes')).toContainText('Flu vaccines');
  await pressBack(screen);

  const release = await holdCalls(screen, 'GetUserBlogInfoNew');
  await open('Flu vaccines');
  await expect(title(screen)).toHaveText('Detailed Post');
  await pressBack(screen);
  await open('wedding season');
  release();
  await expect(screen.locator('#divNotes')).toContainText('wedding season');
  await checkAccessibility(screen, 'Detailed Post');

  await tap(screen, 'Salma Begum, Boutique & Tailor');
  await expect(screen.locator('#divFullDetails')).toContainText('Salma Begum');
  expect(requests(server, 'GetFullProfessionalDetails')).toMatchObject([{ Mode: 5 }]);
  await pressBack(screen);
  await expect(title(screen)).toHaveText('Detailed Post');
  await pressBack(screen);
  await expect(title(screen)).toHaveText('Kovira Wall');
  expect(requests(server, 'GetUserBlogInfoNew').filter(({ nId }) => nId === 0)).toHaveLength(1);
});

test('support and benefits lead back to where they were opened', async ({ openApp }) => {
  const screen = await openApp('android', 'doctor');
  const corner = screen.locator('[data-page="MProLanding.htm"]');
  await tap(screen, 'Find Professionals');
  await answerDialog(screen, 'access your contacts', 'Allow');
  await answerDialog(screen, 'send you notifications', 'Allow');
  await tap(screen, 'Professional Corner');
  await expect(corner).toBeVisible();
  await openUnlisted(screen, 'MSupport.htm');
  await checkAccessibility(screen, 'Sunday holiday.');
  await expect(screen.getByRole('link', { name: 'Mobile:' })).toHaveAttribute('href', 'tel:+919000000000');
  await expect(screen.getByRole('link', { name: 'Email:' })).toHaveAttribute(
    'href',
    'mailto:support@kovira.example',
  );
  await expect(screen.getByText(/Current App Version : \d/)).toBeVisible();
  await pressBack(screen);
  await expect(corner).toBeVisible();

  await openUnlisted(screen, 'MProfBenefits.htm');
  await checkAccessibility(screen, 'For individual users');
  await pressBack(screen);
  await expect(corner).toBeVisible();
  await openUnlisted(screen, 'MProfBenefits.htm');
  await tap(screen, 'Proceed');
  await expect(screen.locator('[data-page="MEditProfile.htm"]')).toBeVisible();
});

test('the video plays from the address in the settings, and says so when there is none', async ({
  openApp,
  page,
  server,
}) => {
  const screen = await openApp('desktop', 'user');
  const openVideo = async () => {
    await screen.locator('.more summary').click();
    await tap(screen, 'Kovira Video');
  };
  await openVideo();
  await checkAccessibility(screen, 'No video has been set up yet.');
  await pressBack(screen);
  await expect(screen.locator('[data-page="MBookmarkLanding.htm"]')).toBeVisible();

  await page.route(`${server.url}/`, async (route) => {
    const index = await (await route.fetch()).text();
    const setting = '&quot;videoAddress&quot;:&quot;/embed/7?hl=en&quot;,';
    await route.fulfill({ contentType: 'text/html', body: index.replace('content="{', `$&${setting}`) });
  });
  await page.route('**/embed/7?*', (route) => route.fulfill({ contentType: 'text/html', body: 'Playing' }));
  await page.goto(server.url);
  await openVideo();
  await expect(page.frameLocator('iframe').getByText('Playing')).toBeVisible();
  await expect(page.locator('iframe')).toHaveAttribute(
    'src',
    /\?hl=en&rel=0&controls=1&autohide=1&playsinline=1&showinfo=0$/,
  );
});
