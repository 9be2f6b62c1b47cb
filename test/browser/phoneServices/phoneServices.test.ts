/*
 * Calls the phone's services inside the app's frame and checks what the surrounding page received
 * from them. The probe tests run functions of window.probe through evaluate, and read the shared
 * pictures, messages and microphone notes from the outer page's list. Two of them also compare the
 * policy violations that the probe collects, as a service can seem to work while the policy stops
 * a request. The Offline test works on the real app and borrows only appFrame to reach its frame.
 */
import type { Locator, Page } from '@playwright/test';
import { expect } from '../app.ts';
import { appFrame, otherOrigin, test } from './openProbe.ts';

const handedOver = (page: Page) => page.locator('#handed li');

/** The picture's width, and how many colours each of its first three squares has. */
function inspect(picture: Locator, square: number) {
  // Draws the picture at its natural size on a canvas one square high. Two pixels are left out on
  // each side of a square, because scaling can blend its edge with the neighbour. Read as 32-bit
  // numbers, each pixel is one value, so the set's size is the number of colours. With a square of
  // 200, the third area covers x from 402 to 597.
  return picture.evaluate(async (image: HTMLImageElement, size) => {
    await image.decode();
    const canvas = new OffscreenCanvas(image.naturalWidth, size).getContext('2d');
    canvas?.drawImage(image, 0, 0);
    const colours = [0, 1, 2].map((at) => {
      const pixels = canvas?.getImageData(at * size + 2, 2, size - 4, size - 4).data.buffer;
      return new Set(new Uint32Array(pixels as ArrayBuffer)).size;
    });
    return { width: image.naturalWidth, colours };
  }, square);
}

test('a shared card has the server’s pictures of both origins and leaves out broken and foreign ones', async ({
  openProbe,
  page,
  server,
}) => {
  const app = await openProbe('android');
  const pictures = [
    `${server.url}/Kovira/pictures/woman-1.svg`,
    `${otherOrigin(server.url)}/Kovira/pictures/shop-2.svg`,
    `${server.url}/Kovira/pictures/missing.png`,
    'https://elsewhere.invalid/a.png',
  ];
  const left = await app.evaluate(async (addresses) => {
    const { showCard, drawPicture, sharePicture, settings, violations } = window.probe;
    settings.server = new URL('/Kovira', addresses[1]).href;
    const card = showCard(addresses);
    const drawing = drawPicture(card, { scale: 2 });
    // Removed before the drawing is awaited, so drawPicture has to manage without the card staying
    // in the document. The count of images at the end shows that it leaves no copy behind either.
    card.remove();
    await sharePicture((await drawing) as File);
    // Showing the foreign picture is stopped by the policy; it must not be fetched as well.
    const unexpected = violations.filter((violation) => !violation.startsWith('img-src https://elsewhere'));
    return { violations: unexpected, copies: document.querySelectorAll('img[alt=Missing]').length };
  }, pictures);
  expect(left).toEqual({ violations: [], copies: 0 });

  const { width, colours } = await inspect(handedOver(page).getByRole('img', { name: 'Kovira.png' }), 200);
  expect(width).toBe(600);
  // Scale 2 turns the squares of 100 pixels into 200 and the card's 300 into 600. More than 20
  // colours count as a drawn picture. The third address is the missing file, so its square must be
  // one plain colour.
  expect(colours.map((count) => (count > 20 ? 'picture' : count))).toEqual(['picture', 'picture', 1]);
});

test('WhatsApp gets a JPEG with its text, and the user is told when it is missing', async ({
  openProbe,
  page,
}) => {
  const app = await openProbe('ios');
  const share = () =>
    app.evaluate(async () => {
      const { showCard, checkWhatsApp, drawPicture, shareToWhatsApp } = window.probe;
      if (!(await checkWhatsApp())) return 'missing';
      const card = showCard([]);
      // Hidden before it is drawn, yet the picture must still be 300 × 5 = 1500 pixels wide.
      card.hidden = true;
      const picture = (await drawPicture(card, { format: 'jpeg', scale: 5 })) as File;
      await shareToWhatsApp(picture, 'A flat <to> let');
      return picture.type;
    });
  expect(await share()).toBe('image/jpeg');
  await expect(handedOver(page)).toHaveText(['WhatsApp A flat <to> let']);
  expect((await inspect(handedOver(page).getByRole('img'), 100)).width).toBe(1500);

  await page.getByLabel('WhatsApp is installed').uncheck();
  expect(await share()).toBe('missing');
  await expect(page.getByText('WhatsApp not installed on this device.')).toBeVisible();
});

test('the composer gets the numbers and the whole text', async ({ openProbe, page }) => {
  const app = await openProbe('ios');
  await app.evaluate(() => window.probe.openSmsComposer(['9000000003', '9000000004'], 'Tea & cake #1, ₹5+'));
  await expect(handedOver(page)).toHaveText('Text message to 9000000003, 9000000004 Tea & cake #1, ₹5+');
});

test('a recording is made after the permission, plays, and ends when its screen is left', async ({
  openProbe,
  page,
}) => {
  const app = await openProbe('android');
  // The handle keeps the controller, the events and the recorder alive in the frame, so later
  // calls work on the same objects.
  const visit = await app.evaluateHandle(async () => {
    const screen = new AbortController();
    const events: string[] = [];
    const recorder = await window.probe.createRecorder(screen.signal, (event) => events.push(event));
    if (!recorder) throw new Error('There is no recorder.');
    return { screen, events, recorder };
  });
  // Not awaited yet: the answer comes only after the click on Allow, so waiting here would block
  // the test.
  const isAllowed = visit.evaluate(({ screen }) => window.probe.getRecordPermissionInfo(screen.signal));
  await expect(page.getByText('Kovira requires recording permissions')).toBeVisible();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Allow', exact: true }).click();
  expect(await isAllowed).toBe(true);

  const file = await visit.evaluate(async ({ recorder }) => {
    await recorder.start();
    await new Promise((resolve) => setTimeout(resolve, 1500));
    const { name, type } = (await recorder.file()) as File;
    await recorder.play();
    return { name, type };
  });
  expect(file).toEqual({ name: 'RecordedAudioFile.mp3', type: 'audio/webm;codecs=opus' });
  await expect
    .poll(() => visit.evaluate(({ events }) => events))
    .toEqual(['started', 'finished', 'started', 'finished']);

  await visit.evaluate(async ({ recorder, screen }) => {
    await recorder.start();
    // Nothing but the signal ends this second recording. The microphone must go off, and no second
    // file is saved.
    screen.abort();
  });
  // Written in order of time and then reversed, as the list has the newest entry first.
  await expect(handedOver(page).locator('strong')).toHaveText(
    ['Microphone on', 'Microphone off', 'Saved file', 'Microphone on', 'Microphone off'].reverse(),
  );
  expect(await app.evaluate(() => window.probe.violations)).toEqual([]);
});

test('Offline breaks off a running request and keeps calls and uploads from the server', async ({
  openApp,
  page,
  server,
}) => {
  const screen = await openApp('android', 'user');
  await expect(screen.getByRole('button', { name: 'Find Professionals' })).toBeVisible();
  const app = await appFrame(page);
  const upload = (mode: string) =>
    app.evaluate(
      (address) =>
        fetch(address, { method: 'POST', body: new FormData() }).then(
          () => 'answered',
          () => 'failed',
        ),
      `${server.url}/Kovira/Index.aspx?Mode=${mode}`,
    );
  // A handler that does nothing leaves the request pending, so it is still running when Offline is
  // chosen.
  await page.route(/Mode=slow/, () => {});
  const isSent = page.waitForRequest(/Mode=slow/);
  const running = upload('slow');
  await isSent;

  await page.getByText('Offline', { exact: true }).click();
  expect(await running).toBe('failed');
  expect(await upload('1')).toBe('failed');
  const message = screen.getByText('You are currently offline.');
  await expect(message).toBeVisible();

  await page.getByText('Mobile data').click();
  await expect(message).toBeHidden();
  expect(await upload('1')).toBe('answered');
});
