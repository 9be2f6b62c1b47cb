/** The native half of the installed app, scripted. It answers Capacitor's own bridge script as the plugins do. */
import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { phoneBook } from '../../../samples/phoneBook.ts';
import { cameraPhoto } from '../pictureFiles.ts';
import { type NativeSystem, pluginHeaders } from './pluginHeaders.ts';

/**
 * Plays the native half of a Capacitor app for a Playwright page, so that the web code runs
 * against the real bridge script with scripted plugin answers. The launch puts a message channel,
 * the plugin headers and the bridge script into the page. Messages posted there arrive at
 * #receive, which records the call, looks up its answer by "Plugin.method" and sends the outcome
 * back through #reply. The record also serves the test's questions and tells emit who listens.
 * Permissions, consent and the location switch are read as a call is answered, so a test may
 * change them between calls, but sendsReports counts only before launch.
 */
const BRIDGES = {
  android: 'node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js',
  ios: 'node_modules/@capacitor/ios/Capacitor/Capacitor/assets/native-bridge.js',
};

/** How each web view passes a message on, here to the test. */
const CHANNELS = {
  android: 'window.androidBridge = { postMessage: (text) => toNative(JSON.parse(text)) };',
  ios: 'window.webkit = { messageHandlers: { bridge: { postMessage: (call) => toNative(JSON.parse(JSON.stringify(call))) } } };',
};

/** The plugins of the usage reports. */
const REPORTING = /^Firebase(Analytics|Crashlytics|Performance)\b/;

type Options = Record<string, unknown>;
type Grant = 'contacts' | 'location' | 'photos' | 'notifications';

interface Call {
  callbackId: string;
  pluginId: string;
  methodName: string;
  options: Options;
}

/**
 * Throws a plain object, because #reply turns the failure into JSON and an Error's message would
 * be lost there. The return type never lets it stand inside expressions, as after "??".
 */
export function reject(message: string, code?: string): never {
  throw { message, code };
}

export class NativeSide {
  readonly permissions: Record<Grant, string> = {
    contacts: 'prompt',
    location: 'prompt',
    photos: 'prompt',
    notifications: 'prompt',
  };
  /** How the user answers the system's prompts and dialogs. */
  agrees = true;
  /**
   * While false, the location permission calls are rejected. #position may turn it on for Android.
   */
  isLocationOn = true;
  /** Whether the project was generated with the usage reports. */
  sendsReports = false;
  /**
   * Changing this alters only the answer of Network.getStatus. A test that wants the page to hear
   * of the change must also emit an event.
   */
  network = { connected: true, connectionType: 'wifi' };
  /** Base64 content by URL. */
  readonly files = new Map<string, string>();

  readonly #page: Page;
  readonly #system: NativeSystem;
  readonly #errors: string[];
  /**
   * In order of arrival and never emptied. The addListener calls stay in it too, since emit
   * replies to their callbackId.
   */
  readonly #calls: Call[] = [];
  readonly #folders = new Set<string>();
  /**
   * Events raised before anyone listened, in order.
   */
  readonly #retained: { event: string; data: object }[] = [];
  #badge = 0;

  /** A test may replace an answer. */
  readonly answers: Record<string, (options: Options) => unknown> = {
    'App.getInfo': () => ({ version: '39.0.0' }),
    'App.minimizeApp': () => {},
    'App.exitApp': () => {},
    'AppLauncher.canOpenUrl': ({ url }) => ({ value: String(url).startsWith('whatsapp:') }),
    'AppLauncher.openUrl': () => ({ completed: true }),
    'AppReview.openAppStore': () => {},
    'Badge.checkPermissions': () => ({ display: this.permissions.notifications }),
    'Badge.get': () => ({ count: this.#badge }),
    'Badge.set': ({ count }) => {
      this.#badge = Number(count);
    },
    'Camera.checkPermissions': () => ({ photos: this.permissions.photos }),
    'Camera.requestPermissions': () => ({ photos: this.#ask('photos') }),
    'Camera.chooseFromGallery': () => ({ results: [{ webPath: '/_capacitor_file_/cache/IMG_0002.HEIC' }] }),
    'Camera.takePhoto': () =>
      this.agrees
        ? { webPath: '/_capacitor_file_/cache/taken.jpg' }
        : reject("Couldn't access camera.", 'OS-PLUG-CAMR-0003'),
    'Clipboard.write': () => {},
    'Contacts.checkPermissions': () => ({ contacts: this.permissions.contacts }),
    'Contacts.requestPermissions': () => ({ contacts: this.#ask('contacts') }),
    'Contacts.getContacts': () => ({
      contacts: [
        { contactId: 'without a name or number' },
        ...phoneBook.map(({ name, numbers }) => ({
          name: { display: name },
          phones: [{ number: null }, ...numbers.map((number) => ({ number }))],
        })),
      ],
    }),
    'Device.getId': () => ({ identifier: `id-of-${this.#system}` }),
    'Dialog.alert': () => {},
    'Dialog.confirm': () => ({ value: this.agrees }),
    'Filesystem.mkdir': (at) =>
      this.#folders.has(urlOf(at)) ? reject('Directory exists.') : void this.#folders.add(urlOf(at)),
    'Filesystem.stat': (at) => (this.#folders.has(urlOf(at)) ? { uri: urlOf(at) } : reject('No such file.')),
    'Filesystem.readFile': (at) => ({ data: this.files.get(urlOf(at)) ?? reject('No such file.') }),
    'Filesystem.writeFile': (at) => this.#write(at),
    'Filesystem.deleteFile': (at) => void (this.files.delete(urlOf(at)) || reject('No such file.')),
    'FirebaseAnalytics.logEvent': () => {},
    'FirebaseAnalytics.setCurrentScreen': () => {},
    'FirebaseAnalytics.setEnabled': () => {},
    'FirebaseAnalytics.setUserId': () => {},
    'FirebaseAnalytics.setUserProperty': () => {},
    'FirebaseCrashlytics.setEnabled': () => {},
    'FirebaseMessaging.checkPermissions': () => ({ receive: this.permissions.notifications }),
    'FirebaseMessaging.requestPermissions': () => ({ receive: this.#ask('notifications') }),
    'FirebaseMessaging.getToken': () => ({ token: `token-of-${this.#system}` }),
    'FirebasePerformance.setEnabled': () => {},
    'FirebasePerformance.startTrace': () => {},
    'FirebasePerformance.stopTrace': ({ traceName }) => traceName || reject('No trace was found.'),
    'Geolocation.checkPermissions': () => this.#locationStatus(() => this.permissions.location),
    'Geolocation.requestPermissions': () => this.#locationStatus(() => this.#ask('location')),
    'Geolocation.getCurrentPosition': () => this.#position(),
    'NativeSettings.open': () => ({ status: true }),
    'Network.getStatus': () => this.network,
    'Share.share': () => ({}),
    'TextZoom.set': () => {},
  };

  constructor(page: Page, system: NativeSystem, errors: string[]) {
    this.#page = page;
    this.#system = system;
    this.#errors = errors;
  }

  /** Opens the app with the bridge put in as the system does it. */
  async launch(url: string): Promise<void> {
    const page = this.#page;
    const plugins = pluginHeaders(this.#system).filter(
      ({ name }) => this.sendsReports || !REPORTING.test(name),
    );
    // The bridge script comes last, so that the channel and window.Capacitor already exist when it
    // runs.
    const script = `${CHANNELS[this.#system]}
      window.Capacitor = { Plugins: {}, PluginHeaders: ${JSON.stringify(plugins)} };
      ${readFileSync(BRIDGES[this.#system], 'utf8')}`;
    // Not awaited, so the page's post returns at once and the result follows separately through
    // #reply.
    await page.exposeFunction('toNative', (call: Call) => void this.#receive(call));
    // Any file path gets the same JPEG, even the gallery's one that ends in HEIC.
    await page.route('**/_capacitor_file_/**', async (route) =>
      route.fulfill({ contentType: 'image/jpeg', body: await cameraPhoto(page) }),
    );
    if (this.#system === 'ios') await page.addInitScript(script);
    else {
      // Older Android web views get it inline after "<head>", where the security policy doesn't apply yet.
      const html = await (await fetch(url)).text();
      // The replacement is a function because in a replacement string the "$" sequences of the
      // script, such as "$&", would be expanded.
      const body = html.replace('<head>', () => `<head><script>${script}</script>`);
      await page.route(`${url}/`, (route) =>
        route.fulfill({ contentType: 'text/html; charset=utf-8', body }),
      );
    }
    await page.goto(url);
  }

  /** The options of each call of "Plugin.method" so far. */
  calls(name: string): Options[] {
    return this.#calls.filter((call) => nameOf(call) === name).map(({ options }) => options);
  }

  /** The usage reports so far: the method, then the values of its options. */
  reports(): unknown[][] {
    const calls = this.#calls.filter((call) => REPORTING.test(nameOf(call)));
    // A call of FirebaseAnalytics.logEvent with { name: 'search', params: {} } becomes
    // ['FirebaseAnalytics.logEvent', 'search', {}]. The values keep the order in which the page
    // set the options.
    return calls.map((call) => [nameOf(call), ...Object.values(call.options)]);
  }

  /** Raises "Plugin.event". Without a listener it is kept for the first one. */
  async emit(event: string, data: object = {}): Promise<void> {
    const listeners = this.#calls.filter((call) => eventOf(call) === event);
    if (listeners.length === 0) this.#retained.push({ event, data });
    // One addListener call is answered once for each event, under the same callbackId; save marks
    // it as a call that stays open.
    for (const listener of listeners) await this.#reply(listener, { success: true, data, save: true });
  }

  async #receive(call: Call): Promise<void> {
    // The bridge sends the page's console output as calls too. They would otherwise count as
    // unexpected.
    if (call.pluginId === 'Console') return;
    this.#calls.push(call);
    if (call.methodName === 'addListener') {
      // The new listener is already recorded, so emit finds it. Taking all events out first
      // matters, because emit puts back those that still lack a listener: with "App.a" and "App.b"
      // waiting, a listener for "App.a" gets the first and the second is kept again. Looping over
      // the live list would never end then.
      for (const { event, data } of this.#retained.splice(0)) await this.emit(event, data);
      return;
    }
    const answer = this.answers[nameOf(call)];
    // The test learns of the missing answer through its error list, while the page still gets a
    // success without data and doesn't wait forever.
    if (!answer) this.#errors.push(`Unexpected call of ${nameOf(call)}`);
    try {
      // Awaited inside the try, so an answer may be asynchronous, and both a throw and a rejected
      // promise reach the page as a failure.
      await this.#reply(call, { success: true, data: await answer?.(call.options) });
    } catch (error) {
      await this.#reply(call, { success: false, error });
    }
  }

  async #reply({ callbackId, pluginId, methodName }: Call, outcome: object): Promise<void> {
    const result = JSON.stringify({ callbackId, pluginId, methodName, ...outcome });
    // Android's channel takes an event whose data is JSON text, hence the second stringify. The
    // iOS call takes the object itself, so there the JSON serves as a literal.
    const script =
      this.#system === 'android'
        ? `androidBridge.onmessage({ data: ${JSON.stringify(result)} })`
        : `Capacitor.fromNative(${result})`;
    // The page may close first.
    await this.#page.evaluate(script).catch(() => {});
  }

  /** Android asks a second time, iOS only once. */
  #ask(grant: Grant): string {
    const before = this.permissions[grant];
    const refused = this.#system === 'android' && before === 'prompt' ? 'prompt-with-rationale' : 'denied';
    // Refused twice on Android, 'prompt' becomes 'prompt-with-rationale' and then 'denied'; on iOS
    // the first refusal already gives 'denied'. Once granted or denied, the state no longer starts
    // with "prompt" and the user's answer changes nothing.
    if (before.startsWith('prompt')) this.permissions[grant] = this.agrees ? 'granted' : refused;
    return this.permissions[grant];
  }

  #locationStatus(state: () => string): object {
    // Comes before the state is read, so with location off nobody is asked and the permission
    // stays as it was.
    if (!this.isLocationOn) reject('Location services are not enabled.', 'OS-PLUG-GLOC-0007');
    const location = state();
    return { location, coarseLocation: location };
  }

  /** In Tarnaka. Android first offers to switch location on. */
  #position(): object {
    if (this.#ask('location') !== 'granted') reject('Permission denied.', 'OS-PLUG-GLOC-0003');
    // Agreeing switches location on for later calls as well, not just for this one.
    this.isLocationOn ||= this.#system === 'android' && this.agrees;
    if (!this.isLocationOn) reject('Request to enable location was denied.', 'OS-PLUG-GLOC-0009');
    return { coords: { latitude: 17.4284, longitude: 78.5386 } };
  }

  #write(at: Options): object {
    // Decoding and encoding again brings the content into one standard form: 'TQ' without its
    // padding is stored as 'TQ=='.
    const content = Buffer.from(String(at.data), 'base64');
    this.files.set(urlOf(at), content.toString('base64'));
    return { uri: urlOf(at) };
  }
}

/**
 * The key of both files and #folders, so a test that fills files must use this form: CACHE and
 * a/b.txt end in "CACHE/a/b.txt".
 */
const urlOf = ({ directory, path }: Options) => `file:///${directory}/${path}`;
const nameOf = ({ pluginId, methodName }: Call) => `${pluginId}.${methodName}`;
/**
 * Calls without an eventName give a name ending in "undefined", which no emitted event matches.
 */
const eventOf = ({ pluginId, options }: Call) => `${pluginId}.${options.eventName}`;
