/** A `Phone` whose answers follow the simulator's controls. Its host page does all the drawing. */

import { version } from '../package.json';
import { phoneBook } from '../samples/phoneBook.ts';
import type {
  Device,
  FileStore,
  OfferedScreen,
  Permission,
  PermissionStatus,
  Phone,
  PhoneEvent,
  PictureSource,
  Position,
  PushMessage,
  ReadPicture,
  Recording,
} from '../src/platform/phone.ts';
import { recordMicrophone } from '../src/platform/recorder.ts';
import { reportTo } from '../src/platform/usageReports.ts';
import { describeLink } from './links.ts';

export type System = 'android' | 'ios';
/**
 * Notifications stand apart because the app asks for them through `push`, not through the device's
 * `permissions`.
 */
export type Grant = Permission | 'notifications';

/** What the simulator's controls set. */
export interface Conditions {
  connection: 'wifi' | '4g' | 'none';
  locationOn: boolean;
  /**
   * With 'fails' a request for the position rejects; with 'silent' it never settles.
   */
  position: Position | 'fails' | 'silent';
  permissions: Record<Grant, PermissionStatus>;
  /** How system prompts are answered; "ask" shows them to the user. */
  prompts: 'ask' | 'allow' | 'refuse' | 'fail' | 'silent';
  hasWhatsApp: boolean;
  badge: number;
}

export interface SystemDialog {
  title: string;
  message: string;
  buttons: string[];
}

export interface Host {
  conditions: Conditions;
  files: FileStore;
  /** Called when the phone itself has changed the conditions. */
  changed(): void;
  toast(text: string): void;
  /** The number of the tapped button, counted from 1; 0 when the dialog was dismissed. */
  ask(dialog: SystemDialog): Promise<number>;
  choosePicture(source: PictureSource): Promise<ReadPicture | undefined>;
  /** Lists something that the app handed to the phone. */
  handOver(what: string, detail?: string, files?: File[]): void;
  /** Lists a usage report. */
  report(what: string, detail?: string): void;
  minimise(): void;
  exit(): void;
  listScreens(screens: OfferedScreen[]): void;
}

const AGENTS: Record<System, string> = {
  android:
    'Mozilla/5.0 (Linux; Android 15; Phone; wv) AppleWebKit/537.36 (KHTML, like Gecko) Version/4.0 Chrome/140.0.0.0 Mobile Safari/537.36',
  ios: 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_5 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Mobile/15E148',
};

const DEVICE_IDS: Record<System, string> = {
  android: '5a1e0c0de0a11d01',
  ios: '5A1E0C0D-E105-4000-8000-000000000001',
};

const ASKS_FOR: Record<Grant, string> = {
  contacts: 'access your contacts',
  location: 'access this phone’s location',
  camera: 'take pictures and access your photos',
  microphone: 'record audio',
  notifications: 'send you notifications',
};

/**
 * Answers from the host's current conditions at each call, so a changed control takes effect with
 * the app's next call. Changes made by the phone itself, such as an answered prompt, are written
 * into the same conditions object and then announced with `changed()`.
 */
export class SimulatedPhone implements Phone {
  readonly userAgent: string;
  readonly device: Device;
  readonly #host: Host;
  /**
   * Handlers are only added, never removed, and run in the order they were added.
   */
  readonly #handlers: Record<PhoneEvent, (() => void)[]> = { backbutton: [], online: [], offline: [] };
  readonly #pushHandlers: ((message: PushMessage) => void)[] = [];
  /**
   * An aborted controller can't be reset, so once `endApp` has run, this phone stays ended.
   */
  readonly #process = new AbortController();

  constructor(system: System, host: Host) {
    this.#host = host;
    this.userAgent = AGENTS[system];
    // Has to follow the assignment of `#host`, which `#makeDevice` reads at once.
    this.device = this.#makeDevice(system);
  }

  whenReady(handler: () => void): void {
    // Runs the handler before `whenReady` returns, so the caller can't count on a delay.
    handler();
  }

  on(event: PhoneEvent, handler: () => void): void {
    this.#handlers[event].push(handler);
  }

  raise(event: PhoneEvent): void {
    for (const handler of this.#handlers[event]) handler();
  }

  receive(message: PushMessage): void {
    for (const handler of this.#pushHandlers) handler(message);
  }

  /** The app's process has ended: the system takes the microphone back. */
  endApp(): void {
    this.#process.abort();
  }

  connectionType(): string {
    return this.#host.conditions.connection;
  }

  isOnline(): boolean {
    return this.connectionType() !== 'none';
  }

  toast(text: string): void {
    this.#host.toast(text);
  }

  async copy(text: string): Promise<void> {
    this.#host.handOver('Copied', text);
  }

  async position(): Promise<Position> {
    const { position, locationOn, permissions } = this.#host.conditions;
    // Checked before the simulated outcome: with the location off or not permitted, even 'silent'
    // rejects. No prompt is shown here, so the app must have requested the permission beforehand.
    if (!locationOn || !isGranted(permissions.location)) throw new Error('The location is not available.');
    if (position === 'silent') return silence();
    if (position === 'fails') throw new Error('The position was not found.');
    return position;
  }

  openOutside(address: string): void {
    // An address that `describeLink` doesn't recognise is listed whole.
    const { receiver, detail } = describeLink(address) ?? { receiver: 'Opened outside', detail: address };
    this.#host.handOver(receiver, detail);
  }

  async choosePicture(source: PictureSource): Promise<ReadPicture | 'refused' | undefined> {
    // Only the camera needs a permission; another source goes straight to the host. 'refused'
    // tells a missing permission apart from the `undefined` that the host may return.
    if (source === 'camera' && !isGranted(await this.#request('camera'))) return 'refused';
    return this.#host.choosePicture(source);
  }

  offerScreens(screens: OfferedScreen[]): void {
    this.#host.listScreens(screens);
  }

  #makeDevice(system: System): Device {
    const host = this.#host;
    // Kept for the life of the device, so the host must change this object in place. If it were
    // replaced, these functions would go on reading the old one.
    const now = host.conditions;
    const minimise = () => {
      host.handOver('Minimised');
      host.minimise();
    };
    // The process ends before the host exits. Abort listeners run synchronously, so a running
    // recording is already listed as off when `host.exit()` is called.
    const exit = () => {
      host.handOver('Exit');
      this.endApp();
      host.exit();
    };
    return {
      id: DEVICE_IDS[system],
      useSystemTextZoom: () => {},
      // The app's own question goes straight to the host, so the `prompts` setting, which answers
      // system prompts, doesn't affect it.
      confirm: (message, title, buttons) => host.ask({ title, message, buttons }),
      ...(system === 'android' && { minimise, exit, files: host.files }),
      rateInStore: (appId) => host.handOver('Rate in store', appId),
      versionName: async () => version,
      share: async (text, files) => host.handOver('Shared', text, files),
      whatsApp: {
        isInstalled: async () => now.hasWhatsApp,
        share: async (text, picture) => {
          if (!now.hasWhatsApp) throw new Error('WhatsApp is not installed.');
          host.handOver('WhatsApp', text, [picture]);
        },
      },
      record: () => this.#record(),
      permissions: {
        status: async (of) => now.permissions[of],
        request: (of) => this.#request(of),
        isLocationOn: async () => now.locationOn,
        improveAccuracy: () => this.#improveAccuracy(),
        openSettings: async (page) => host.handOver('Opened settings', page),
      },
      contacts: async () => {
        // Rejects without asking; the permission has to be requested first.
        if (!isGranted(now.permissions.contacts)) throw new Error('The contacts are not available.');
        return phoneBook;
      },
      push: {
        isAllowed: async () => isGranted(now.permissions.notifications),
        requestPermission: async () => isGranted(await this.#request('notifications')),
        token: async () => `push-${DEVICE_IDS[system]}`,
        onMessage: (handler) => this.#pushHandlers.push(handler),
        badge: async () => now.badge,
        setBadge: (count) => {
          // Written before `changed()`, so that the host finds the new count when it is told.
          now.badge = count;
          host.changed();
        },
      },
      analytics: reportTo({
        collect: () => host.report('Collection on'),
        setUser: (id) => host.report('User', id ?? 'none'),
        setProperty: (name, value) => host.report(`User’s ${name}`, value ?? 'none'),
        setScreen: (name) => host.report('Screen', name),
        logEvent: (name, values) => host.report(name, listed(values)),
        startTrace: (name) => host.report('Trace started', name),
        stopTrace: (name) => host.report('Trace stopped', name),
      }),
    };
  }

  /**
   * Needs a microphone permission that is already granted, since it doesn't ask. The recording
   * ends through `stop`, called either by the app or by the end of its process.
   */
  async #record(): Promise<Recording> {
    const host = this.#host;
    if (!isGranted(host.conditions.permissions.microphone)) throw new Error('Recording is not allowed.');
    const recording = await recordMicrophone();
    const { signal } = this.#process;
    const stop = () => {
      // Without this, the end of the process would stop a recording that the app has already
      // stopped, and list it as off a second time.
      signal.removeEventListener('abort', stop);
      host.handOver('Microphone off');
      return recording.stop();
    };
    host.handOver('Microphone on');
    // The app may have ended while the microphone was being opened. A listener added to a signal
    // that is already aborted is never called, so the recording has to be stopped here.
    if (signal.aborted) stop();
    signal.addEventListener('abort', stop);
    return { stop };
  }

  /** As on a phone, a second refusal is permanent: the system doesn't ask again. */
  async #request(grant: Grant): Promise<PermissionStatus> {
    const { permissions } = this.#host.conditions;
    const before = permissions[grant];
    // Only these two states lead to a prompt. A granted permission and 'denied always' are
    // returned as they are.
    if (before !== 'not requested' && before !== 'denied once') return before;
    const answer = await this.#prompt({
      title: '',
      message: `Allow Kovira to ${ASKS_FOR[grant]}?`,
      buttons: ['Allow', 'Don’t allow'],
    });
    if (answer === 1) permissions[grant] = 'granted';
    // Two refusals in a row take 'not requested' to 'denied once' and then to 'denied always'. A
    // dismissed prompt answers 0, which matches neither line, so the state stays and the next
    // request asks again.
    if (answer === 2) permissions[grant] = before === 'denied once' ? 'denied always' : 'denied once';
    this.#host.changed();
    return permissions[grant];
  }

  async #improveAccuracy(): Promise<'done' | 'failed' | 'declined'> {
    const { conditions } = this.#host;
    if (conditions.locationOn) return 'done';
    // Handled before the prompt, which would reject under this setting, whereas the caller is to
    // get 'failed' as a result.
    if (conditions.prompts === 'fail') return 'failed';
    const answer = await this.#prompt({
      title: '',
      message: 'For a better experience, turn on this phone’s location.',
      buttons: ['Turn on', 'No, thanks'],
    });
    // Both the second button (2) and a dismissal (0) count as declining.
    if (answer !== 1) return 'declined';
    conditions.locationOn = true;
    this.#host.changed();
    return 'done';
  }

  /**
   * Gives the same numbers as `Host.ask`: 'allow' answers 1 and 'refuse' answers 2. Every system
   * prompt must therefore list the agreeing button first and the refusing one second.
   */
  #prompt(dialog: SystemDialog): Promise<number> {
    switch (this.#host.conditions.prompts) {
      case 'ask':
        return this.#host.ask(dialog);
      case 'allow':
        return Promise.resolve(1);
      case 'refuse':
        return Promise.resolve(2);
      case 'fail':
        return Promise.reject(new Error('The prompt could not be shown.'));
      case 'silent':
        return silence();
    }
  }
}

/**
 * Turns { a: '1', b: '2' } into "a: 1, b: 2", and an empty record into an empty text.
 */
function listed(values: Record<string, string>): string {
  return Object.entries(values)
    .map(([name, value]) => `${name}: ${value}`)
    .join(', ');
}

function isGranted(status: PermissionStatus): boolean {
  return status === 'granted' || status === 'granted in use';
}

/**
 * A promise that never settles, so whoever awaits it hangs unless it sets its own time limit.
 */
function silence(): Promise<never> {
  return new Promise(() => {});
}
