/** The built app as the installed Android and iOS app: the real adapter and bridge, and a scripted native side. */
import { readdirSync } from 'node:fs';
import { devices, type Page } from '@playwright/test';
import type { Phone } from '../../../src/platform/phone.ts';
import { test as base, button, expect, requests, search, storeLogin, tap, title } from '../app.ts';
import { arrivedPicture } from '../pictureFiles.ts';
import { NativeSide, reject } from './nativeSide.ts';
import type { NativeSystem } from './pluginHeaders.ts';

/**
 * The user agent has to fit the system that the native side plays, so each group of tests sets
 * both.
 */
const AGENTS = { android: devices['Pixel 7'].userAgent, ios: devices['iPhone 15'].userAgent };
const ENABLE_LOCATION = "Please enable location sharing (GPS) to use Kovira's location based search";

/**
 * What the tests get in addition to the shared fixtures. The native side is scripted through its
 * fields before or after the launch, depending on which moment a test is about.
 */
interface Fixtures {
  system: NativeSystem;
  native: NativeSide;
  /** Starts the app, signed in as the sample user. */
  launch(): Promise<void>;
}

const test = base.extend<Fixtures>({
  system: ['android', { option: true }],
  // Console lines about a missing plugin method or a blocked resource are added to the same errors
  // list that the native side receives.
  native: ({ page, system, errors }, use) => {
    // The adapter only warns of a failed call that nobody waits for, such as one with a misspelt name.
    page.on(
      'console',
      (line) => /not implemented|Content Security/.test(line.text()) && errors.push(line.text()),
    );
    return use(new NativeSide(page, system, errors));
  },
  // Hands out a function and doesn't launch by itself, so a test can first set permissions and
  // answers. The login is stored before the app starts, because the start reads it.
  launch: ({ page, server, native }, use) =>
    use(async () => {
      await storeLogin(page, server, 'user');
      await native.launch(server.url);
    }),
});

/** A second instance of the built adapter, for the services that only screens without a menu entry use. */
function adapterOf(page: Page) {
  // The rest of the file's name can differ between builds, so it is found by its beginning.
  // APP_FOLDER replaces the default build folder.
  const file = readdirSync(`${process.env.APP_FOLDER ?? 'dist/app'}/assets`).find((name) =>
    name.startsWith('nativePhone-'),
  );
  // Passed as text, so the import runs in the page and loads the file from the app's own server.
  // The result stays there as a handle, because methods can't be copied to the test; callers
  // evaluate on it. Required changes only the type, not which services exist.
  return page.evaluateHandle<Required<Phone>>(`import('/assets/${file}').then((it) => it.connectPhone())`);
}

/**
 * Relies on the header still showing this address. Failed attempts leave it unchanged, so the
 * helper can be called repeatedly until a position is found.
 */
const useCurrentLocation = (page: Page) => tap(page, 'Malkajgiri Secunderabad', 'Current Location');
const openProfile = (page: Page) => tap(page, 'Find Professionals', 'Profile', 'Edit your Profile');

for (const system of ['android', 'ios'] as const) {
  const isAndroid = system === 'android';

  test.describe(system, () => {
    test.use({ system, userAgent: AGENTS[system] });

    test('the start waits for the device id, then runs as the installed app', async ({
      native,
      page,
      server,
    }) => {
      let answer = (_id: object) => {};
      // Leaves the request for the id open. The resolver is stored when the app asks; calling
      // answer before that would reach the empty function above.
      native.answers['Device.getId'] = () =>
        new Promise((resolve) => {
          answer = resolve;
        });
      await native.launch(server.url);
      // The start has got this far without the id. Once the network is idle too, an empty server
      // log means that the app holds its requests back until the id is known.
      await expect.poll(() => native.calls('Network.getStatus')).toHaveLength(1);
      await page.waitForLoadState('networkidle');
      expect(server.log).toEqual([]);
      answer({ identifier: 'late-id' });

      await expect(button(page, 'Get Started')).toBeVisible();
      await expect
        .poll(() => requests(server, 'ManageScreenNavigationInfo'))
        .toMatchObject([{ DeviceType: isAndroid ? 2 : 4 }]);
      expect(requests(server, 'ValidateAppVersionNew')).toMatchObject([{ nAppId: isAndroid ? 1 : 2 }]);
      expect(await page.evaluate(() => localStorage.getItem('WXDeviceRegID'))).toBe('late-id');
      // Only Android gets this call; on iOS the list has to stay empty.
      expect(native.calls('TextZoom.set')).toEqual(isAndroid ? [{ value: 1 }] : []);
    });

    test('the offline dialog shows from the start and later, until the network is back', async ({
      native,
      launch,
      page,
    }) => {
      const dialog = page.getByText('You are currently offline');
      // Changes the requests and the reported state together but sends no event. Before the launch
      // this makes the app find out by asking.
      const setConnected = async (connected: boolean) => {
        await (connected
          ? page.unroute('**/Kovira/**')
          : page.route('**/Kovira/**', (route) => route.abort()));
        native.network = { connected, connectionType: 'wifi' };
      };
      // The event goes out after the state has changed, so it carries the new values. This is the
      // way in which a running app learns of the change.
      const change = (connected: boolean) =>
        setConnected(connected).then(() => native.emit('Network.networkStatusChange', native.network));
      await setConnected(false);
      await launch();
      await expect(dialog).toBeVisible();
      await change(true);
      // The start that was held up offline goes on by itself and reaches the first screen.
      await expect(title(page)).toHaveText('Kovira');
      await expect(dialog).toBeHidden();
      await change(false);
      await expect(dialog).toBeVisible();
      await change(true);
      await expect(dialog).toBeHidden();
    });

    test('the phone book and the push token go to the server once they are allowed', async ({
      launch,
      page,
      server,
    }) => {
      await launch();
      await tap(page, 'Find Professionals');
      // The token and the device id both carry the system's name, such as "token-of-ios", so
      // mixed-up values would be noticed.
      await expect
        .poll(() => requests(server, 'ManageZorDevIdNew'))
        .toMatchObject([{ NewZorDevID: `token-of-${system}`, MobDevID: `id-of-${system}` }]);
      await expect
        .poll(() => page.evaluate(() => localStorage.getItem('WXLSyncedCntctsDS')))
        .toContain('"MN":"9849011329"');
    });

    test('refused contacts are explained with a way to the settings, and nothing is read', async ({
      native,
      launch,
      page,
    }) => {
      // Every prompt is refused, and the app's own explanation is then answered with its first
      // button, "Settings".
      native.agrees = false;
      native.answers['Dialog.confirm'] = () => ({ value: true });
      await launch();
      await tap(page, 'Find Professionals');
      await expect
        .poll(() => native.calls('NativeSettings.open'))
        .toEqual([{ optionAndroid: 'application_details', optionIOS: 'app' }]);
      expect(native.calls('Dialog.confirm')).toMatchObject([
        { title: 'Read Contacts Permission', okButtonTitle: 'Settings', cancelButtonTitle: 'Not Now' },
      ]);
      // Waits until the question about notifications has been answered too. Before that, the empty
      // lists below would prove nothing.
      await expect.poll(() => native.permissions.notifications).not.toBe('prompt');
      await search(page, 'dentist');
      await expect(page.locator('[data-user]').first()).toBeVisible();
      expect([
        ...native.calls('Contacts.getContacts'),
        ...native.calls('FirebaseMessaging.getToken'),
      ]).toEqual([]);
    });

    test('the position is refused, switched off, and found', async ({ native, launch, page, alerts }) => {
      // Otherwise the refused contacts would open a dialog of their own, and the check for the
      // location dialog below expects exactly one.
      native.permissions.contacts = 'granted';
      native.agrees = false;
      await launch();
      await tap(page, 'Find Professionals');
      await useCurrentLocation(page);
      // Empties the list while reading it, so the later check counts only what comes afterwards.
      await expect.poll(() => alerts.splice(0)).toEqual([ENABLE_LOCATION]);
      // The same message is expected again further down, so the shown one is taken away first.
      await page.locator('.toasts > p').evaluateAll(([toast]) => toast?.remove());

      // A permission that is denied for good leads to the dialog and not to the toast. The single
      // alert that is expected after the next attempt confirms this.
      native.permissions.location = 'denied';
      await useCurrentLocation(page);
      await expect
        .poll(() => native.calls('Dialog.confirm'))
        .toMatchObject([{ title: 'Locations Permission' }]);

      native.permissions.location = 'granted';
      // Now the permission is there but location is switched off on the device; the user sees the
      // same message as after a refusal.
      native.isLocationOn = false;
      await useCurrentLocation(page);
      await expect.poll(() => alerts).toEqual([ENABLE_LOCATION]);

      // Only Android lets the app offer to switch location on.
      native.isLocationOn = !isAndroid;
      native.permissions.location = 'prompt';
      native.agrees = true;
      await useCurrentLocation(page);
      await expect(button(page, 'Tarnaka Secunderabad')).toBeVisible();
    });

    test('a picture is refused, cancelled, and uploaded from the gallery and the camera', async ({
      native,
      launch,
      page,
      server,
      alerts,
    }) => {
      const UPLOADED = 'Successfully updated your profile picture';
      native.agrees = false;
      await launch();
      await openProfile(page);
      await tap(page, 'Profile picture', 'Select Picture');
      await expect.poll(() => alerts).toContain('Please allow the storage permission');
      // The refusal left the sheet open, so "Profile picture" isn't tapped again.
      await tap(page, 'Take Picture');
      await expect.poll(() => alerts.at(-1)).toBe('Please allow the camera permission');

      native.agrees = true;
      // The refusal above has settled this permission. It is set back so that the app asks anew
      // and is allowed this time.
      native.permissions.photos = 'prompt';
      await tap(page, 'Profile picture', 'Select Picture');
      await expect.poll(() => alerts).toContain(UPLOADED);
      // Looks at the file that reached the server, so everything done to the picture on its way is
      // covered.
      expect(await arrivedPicture(page, server)).toEqual({
        type: 'image/jpeg',
        width: 1536,
        height: 2048,
        colours: ['001', '010'],
        hasNotes: false,
      });
      await tap(page, 'Profile picture', 'Take Picture');
      await expect.poll(() => requests(server, 'Mode=1')).toHaveLength(2);

      // The camera and the gallery report a cancelled choice with different codes. Both must come
      // out as undefined and not as a failure, which is checked on the adapter directly because
      // the screen shows no result.
      native.answers['Camera.takePhoto'] = () => reject('Cancelled.', 'OS-PLUG-CAMR-0006');
      native.answers['Camera.chooseFromGallery'] = () => reject('Cancelled.', 'OS-PLUG-CAMR-0020');
      const chosen = await (await adapterOf(page)).evaluate(async (phone) => [
        await phone.choosePicture('camera'),
        await phone.choosePicture('library'),
      ]);
      expect(chosen).toEqual([undefined, undefined]);
    });

    test('a tapped push message opens its post, which is shared on WhatsApp', async ({
      native,
      launch,
      page,
      server,
      alerts,
    }) => {
      const post = 'Geared bicycle, one year old';
      // The id is looked up by the title, so the test doesn't depend on the order of the sample
      // posts. The message carries it as text.
      const id = server.db.prepare('SELECT id FROM posts WHERE title = ?').pluck().get(post);
      // Sent before the launch, as when the tap itself starts the app. The post must still open
      // once the app is running.
      await native.emit('FirebaseMessaging.notificationActionPerformed', {
        notification: { data: { PostId: `${id}` } },
      });
      await launch();
      await expect(page.locator('#divQRDetailPostInfo')).toContainText('7500');

      const shareButton = page.getByRole('button', { name: 'Share on WhatsApp' });
      // A cancelled sheet is no failure.
      native.answers['Share.share'] = () => reject('Share canceled');
      await shareButton.click();
      await expect
        .poll(() => native.calls('Share.share'), { timeout: 30_000 })
        .toEqual([{ text: expect.stringContaining(post), files: ['file:///CACHE/Kovira.jpg'] }]);
      expect(native.files.get('file:///CACHE/Kovira.jpg'), 'a JPEG in Base64').toMatch(/^\/9j\//);

      // Expecting exactly one alert here also proves that the cancelled sheet before it raised
      // none.
      native.answers['AppLauncher.canOpenUrl'] = () => ({ value: false });
      await shareButton.click();
      await expect.poll(() => alerts).toEqual([expect.stringContaining('WhatsApp not installed')]);
    });

    test('a start and a screen change are reported, in order', async ({ native, launch, page }) => {
      // The first screen waits for this reply.
      let showFirstScreen = () => {};
      // Replaced as soon as the request arrives. Until showFirstScreen is called the reply is held
      // back, which separates the reports of the start from those of the first screen.
      await page.route('**/GetUserProfessionType', (route) => {
        showFirstScreen = () => route.continue();
      });
      native.sendsReports = true;
      await launch();
      // The expected values are read from what the app has stored, so the reports are compared
      // with the signed-in user and not with fixed texts.
      const [mobile, name, id] = await page.evaluate(() =>
        ['REGMOB', 'UName', 'WXUID'].map((key) => localStorage.getItem(key)),
      );
      // These three events come once during the start and again after each screen change.
      const identity = [
        ['FirebaseAnalytics.logEvent', 'app_kv_mobileno', { mobileno: mobile }],
        ['FirebaseAnalytics.logEvent', 'app_kv_name', { name }],
        ['FirebaseAnalytics.logEvent', 'app_kv_userid', { userid: id }],
      ];
      // One change gives eight reports: the trace of the old screen stops, that of the new one
      // starts, three name the new screen, and the three identity events follow.
      const change = (from: string, to: string) => [
        ['FirebasePerformance.stopTrace', from],
        ['FirebasePerformance.startTrace', to],
        ['FirebaseAnalytics.logEvent', 'select_content', { content_type: 'page_view', item_id: to }],
        ['FirebaseAnalytics.logEvent', 'page_view', { page: to }],
        ['FirebaseAnalytics.setCurrentScreen', to],
        ...identity,
      ];
      const expected: unknown[][] = [
        ['FirebaseAnalytics.setEnabled', true],
        ['FirebasePerformance.setEnabled', true],
        ['FirebaseCrashlytics.setEnabled', true],
        ['FirebaseAnalytics.setUserId', id],
        ['FirebaseAnalytics.setCurrentScreen', `${mobile}_${id}_${name}_`],
        ['FirebaseAnalytics.setCurrentScreen', ''],
        ...identity,
        ['FirebaseAnalytics.setUserProperty', 'MobileNo', mobile],
        ['FirebaseAnalytics.setUserProperty', 'Name', name],
        ['FirebaseAnalytics.setUserProperty', 'UserID', id],
      ];
      // Compares the whole list, so a missing, additional or misplaced report fails.
      await expect.poll(() => native.reports()).toEqual(expected);

      // Released only after the start's twelve reports have matched, so none of the screen's
      // reports can mix with them.
      showFirstScreen();
      await tap(page, 'Find Professionals');
      // The first change starts from an empty name because no screen came before it. Two changes
      // add sixteen reports to the twelve, which makes twenty-eight.
      expected.push(
        ...change('', 'MBookmarkLanding.htm'),
        ...change('MBookmarkLanding.htm', 'MNewLanding.htm'),
      );
      await expect.poll(() => native.reports()).toEqual(expected);
    });

    test('without a Firebase configuration the app works, and a number opens the dialler', async ({
      native,
      launch,
      page,
      server,
      alerts,
    }) => {
      native.sendsReports = true;
      // Lets every prepared Firebase call fail, whichever plugin it belongs to.
      for (const name of Object.keys(native.answers)) {
        if (name.startsWith('Firebase')) native.answers[name] = () => reject('Firebase is not configured.');
      }
      // Has to follow the loop, which would overwrite it. With the permission granted the app goes
      // on to ask for the token, so that failure is covered as well.
      native.answers['FirebaseMessaging.checkPermissions'] = () => ({ receive: 'granted' });
      await launch();
      await search(page, 'dentist');
      const link = page.locator('a[href^="tel:"]').first();
      await link.click();
      await expect
        .poll(() => native.calls('AppLauncher.openUrl'))
        .toEqual([{ url: await link.getAttribute('href') }]);
      expect(native.calls('FirebaseMessaging.getToken')).not.toEqual([]);
      // The failed token must neither be sent to the server nor be shown to the user.
      expect([...requests(server, 'ManageZorDevIdNew'), ...alerts]).toEqual([]);
    });

    test('a message that isn’t tapped only updates the counts, and the small services reach their plugins', async ({
      native,
      launch,
      page,
    }) => {
      native.permissions.notifications = 'granted';
      native.answers['Badge.get'] = () => ({ count: 1 });
      await launch();
      await expect(title(page)).toHaveText('Kovira');
      // The data says "tap", but the message comes through the event for a received one. It must
      // raise the count from 1 to 2 and leave the current screen open, which the last check of
      // this test confirms.
      await native.emit('FirebaseMessaging.notificationReceived', {
        notification: { data: { PostId: '1', tap: 'true' } },
      });
      await expect.poll(() => native.calls('Badge.set')).toEqual([{ count: 2 }]);

      const answers = await (await adapterOf(page)).evaluate(async ({ copy, device }) => {
        device.rateInStore('42');
        // Only Android offers a way to exit. On iOS the method is absent and the native side must
        // record no call.
        device.exit?.();
        await copy('VOUCHER');
        return [
          await device.versionName(),
          await device.confirm('Text', 'Title', ['Ok']),
          Boolean(device.files),
          Boolean(device.analytics),
        ];
      });
      // A question with a single button is shown as a plain alert and answers 1. The file store
      // exists on Android only.
      expect(answers).toEqual(['39.0.0', 1, isAndroid, false]);
      const called = ['AppReview.openAppStore', 'App.exitApp', 'Clipboard.write', 'Dialog.alert'];
      expect(called.map((name) => native.calls(name))).toEqual([
        [{ appId: '42' }],
        isAndroid ? [{}] : [],
        [{ string: 'VOUCHER' }],
        [{ message: 'Text', title: 'Title', buttonTitle: 'Ok' }],
      ]);
      await expect(title(page)).toHaveText('Kovira');
    });
  });
}

test.describe('only android', () => {
  test.use({ userAgent: AGENTS.android });

  test('the back key goes back, never drops unsaved changes, and at last minimises', async ({
    native,
    launch,
    page,
  }) => {
    // Stands for the phone's back key. The app decides by itself what to do with each press.
    const pressBack = () => native.emit('App.backButton', { canGoBack: false });
    const question = page.getByText('You have made changes to your profile');
    const name = page.getByRole('textbox', { name: 'Name' }).first();
    await launch();
    await openProfile(page);
    await name.fill('Ananya K');
    await pressBack();
    await expect(question).toBeVisible();
    // The second press only closes the question. The profile stays open and the typed name is
    // kept.
    await pressBack();
    await expect(question).toBeHidden();
    await expect(name).toHaveValue('Ananya K');

    // A press can close the question as well as open it, so the pair is repeated until a press
    // leaves it open. The short time limit keeps a failed round from using up the whole time.
    await expect(async () => {
      await pressBack();
      await expect(question).toBeVisible({ timeout: 1000 });
    }).toPass();
    await button(page, 'No').click();
    await expect(name).toBeHidden();
    // Each round of the poll presses the key once more, so the app walks back through its screens
    // until none is left and it minimises.
    await expect.poll(() => pressBack().then(() => native.calls('App.minimizeApp'))).not.toEqual([]);
    await expect(title(page)).toHaveText('Kovira');
  });

  test('the microphone is refused and granted, and bytes come back from the file store unchanged', async ({
    native,
    launch,
    page,
  }) => {
    await launch();
    const outcome = await (await adapterOf(page)).evaluate(async ({ device }) => {
      const { permissions, files } = device;
      const { mediaDevices } = navigator;
      // Makes the browser refuse the microphone. Asking for the status first and requesting
      // afterwards shows the change from "not requested" to "denied once".
      mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotAllowedError'));
      const states = [await permissions.status('microphone'), await permissions.request('microphone')];
      // The refusing function was set on the object itself, so deleting it brings back the
      // browser's own method behind it.
      Reflect.deleteProperty(mediaDevices, 'getUserMedia');
      states.push(await permissions.request('microphone'), await permissions.status('microphone'));

      await (await device.record()).stop();
      // Creating the same folder twice must give the same address both times and no failure.
      const folders = [
        await files?.createFolder('Kovira/Record'),
        await files?.createFolder('Kovira/Record'),
      ];
      const path = 'Kovira/Record/voice.mp3';
      // These bytes aren't valid UTF-8, so any detour through text would change them. The type
      // holds a comma on purpose: in a data URL such as "data:audio/webm;codecs=a,b;base64,AP+A",
      // the first comma isn't the one before the data.
      await files?.write(path, new Blob([Uint8Array.of(0, 255, 128)], { type: 'audio/webm;codecs=a,b' }));
      // If nothing could be read, the result is an empty list, which then fails in the comparison
      // and not with an exception in the page.
      const bytes = [
        ...new Uint8Array((await (await files?.read(path))?.arrayBuffer()) ?? new ArrayBuffer(0)),
      ];
      await files?.delete(path);
      return { states, folders, bytes };
    });
    expect(outcome).toEqual({
      states: ['not requested', 'denied once', 'granted', 'granted'],
      folders: ['file:///DATA/Kovira/Record', 'file:///DATA/Kovira/Record'],
      bytes: [0, 255, 128],
    });
    // The recording made before and the deleted file must both leave nothing behind in the store.
    expect(native.files.size).toBe(0);
  });
});

for (const system of ['desktop', 'android'] as const) {
  test(`no byte of the adapter is fetched in a browser: ${system}`, async ({ openApp, page }) => {
    // Holds promises, because the text of a response is read asynchronously; they are awaited
    // together after the search.
    const scripts: Promise<string>[] = [];
    page.on('response', (response) => response.url().endsWith('.js') && scripts.push(response.text()));
    await search(await openApp(system, 'user'), 'dentist');
    const code = (await Promise.all(scripts)).join('\n');
    // Proves that the app's own code was among the collected scripts. With none collected, the
    // check below would pass for no reason.
    expect(code).toContain('ValidateAppVersionNew');
    // Yields the first forbidden name that was found, so a failure shows which part of the adapter
    // got in.
    expect(
      /androidBridge|registerPlugin|networkStatusChange|OS-PLUG|FirebaseMessaging/.exec(code)?.[0],
    ).toBeUndefined();
  });
}
