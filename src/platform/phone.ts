/**
 * Everything the app needs from the platform it runs on. It is implemented by the plain browser (`browser.ts`) and its
 * desktop mode (`desktop.ts`), by the installed app (`native/`) and by the simulator's phone.
 *
 * Services that only an installed app has are in `device`, which a browser lacks.
 */
export interface Phone {
  /** The app detects its run environment from this and from `device`. */
  readonly userAgent: string;

  /** Runs the handler when the phone is ready, or immediately if it already is. */
  whenReady(handler: () => void): void;
  on(event: PhoneEvent, handler: () => void): void;

  /** The network type, such as "wifi" or "none"; undefined if unknown. */
  connectionType(): string | undefined;
  isOnline(): boolean;

  toast(text: string): void;
  copy(text: string): Promise<void>;
  /** Rejects when the position is unavailable. May never settle, so the caller sets a timeout. */
  position(options?: { enableHighAccuracy: boolean }): Promise<Position>;
  /** Opens an address outside the app. */
  openOutside(address: string): void;
  /**
   * Lets the user choose a picture; undefined when they cancel, "refused" when they don't allow the camera. Rejects
   * when the camera or the gallery fails. Reading the picture can take a while, so the result only starts that.
   */
  choosePicture(source: PictureSource): Promise<ReadPicture | 'refused' | undefined>;

  // Only desktop mode has the next four.
  /** The server that served the page. Others use the one in the settings. */
  readonly serverAddress?: string;
  /** The place where it always is. No map is opened to choose another. */
  readonly fixedPlace?: Position &
    Record<'area' | 'city' | 'state' | 'pincode' | 'street' | 'address', string>;
  readonly hasNoCamera?: true;
  /** Stands in for a phone book, and is never sent to the server. */
  sampleContacts?(): Promise<PhoneContact[]>;

  /** Only a browser has this: goes back to the page before the app. */
  leavePage?(): void;
  /** Only the simulator has this: it lists the screens that no menu opens. */
  offerScreens?(screens: OfferedScreen[]): void;

  readonly device?: Device;
}

export interface OfferedScreen {
  title: string;
  page: string;
  open(): Promise<unknown>;
}

export type PhoneEvent = 'backbutton' | 'online' | 'offline';
export type PictureSource = 'library' | 'camera';
export type ReadPicture = () => Promise<File>;

export interface Position {
  latitude: number;
  longitude: number;
}

export interface Device {
  readonly id: string;
  /** Whether the system's enlarged text applies to the app too. */
  useSystemTextZoom(on: boolean): void;

  /** The number of the tapped button, counted from 1; 0 when the dialog was dismissed. */
  confirm(message: string, title: string, buttons: string[]): Promise<number>;
  /** Set where the system reports a dismissed dialog as a tap on its second button. */
  readonly dismissalCancels?: boolean;

  // Only Android lets an app go to the background or close by itself.
  minimise?(): void;
  exit?(): void;
  rateInStore(appId: string): void;
  /** The installed app's version, as the store shows it. */
  versionName(): Promise<string>;

  /** Opens the share sheet. */
  share(text: string, files: File[]): Promise<void>;
  readonly whatsApp: WhatsApp;

  /** Turns the microphone on. Rejects without the microphone permission. */
  record(): Promise<Recording>;
  /** Only Android has a file store. */
  readonly files?: FileStore;

  readonly permissions: Permissions;
  /** The phone book, one entry per contact. */
  contacts(): Promise<PhoneContact[]>;
  readonly push: PushService;
  /** Only in a build that switches the usage reports on. */
  readonly analytics?: Analytics;
}

export interface WhatsApp {
  isInstalled(): Promise<boolean>;
  /** Resolves once WhatsApp has the message, whether or not the user then sends it. */
  share(text: string, picture: File): Promise<void>;
}

export interface Recording {
  /** Turns the microphone off and returns the audio, typed with its real format. */
  stop(): Promise<Blob>;
}

/** The app's own files. Paths are relative to the store's root; each call rejects when it fails. */
export interface FileStore {
  /** A file system doesn't keep media types, so the content has none. */
  read(path: string): Promise<Blob>;
  /** The file's folder must exist. */
  write(path: string, content: Blob): Promise<void>;
  delete(path: string): Promise<void>;
  /** Creates the folder and its parents where they are missing, and returns its URL. */
  createFolder(path: string): Promise<string>;
}

export type Permission = 'contacts' | 'location' | 'camera' | 'microphone';

/** The result of the permission prompts so far. */
export type PermissionStatus =
  'granted' | 'granted in use' | 'not requested' | 'denied once' | 'denied always' | 'other';

/** Each of these may reject or never settle. */
export interface Permissions {
  status(of: Permission): Promise<PermissionStatus>;
  /** Shows the system's prompt, unless the user has refused permanently. */
  request(of: Permission): Promise<PermissionStatus>;
  isLocationOn(): Promise<boolean>;
  /** Asks for the high-accuracy location mode. */
  improveAccuracy(): Promise<'done' | 'failed' | 'declined'>;
  openSettings(page: 'app' | 'location'): Promise<void>;
}

export interface PhoneContact {
  name: string;
  numbers: string[];
}

export interface PushService {
  isAllowed(): Promise<boolean>;
  requestPermission(): Promise<boolean>;
  token(): Promise<string>;
  onMessage(handler: (message: PushMessage) => void): void;
  badge(): Promise<number>;
  setBadge(count: number): void;
}

export interface PushMessage {
  PostId?: string | number;
  tap?: string | boolean | number;
  messageType?: string;
}

/** Usage reports to a service outside. One that fails is lost, and nobody hears of it. */
export interface Analytics {
  collect(): void;
  /** Names the user of the reports from now on, until nobody is signed in. */
  identify(id: string): void;
  /** Reports that the user has started the app. What is still to be sent is dropped once the login has changed. */
  start(user: ReportedUser, loginChanged: () => boolean): void;
  /** Reports the screen that replaces the visible one. */
  screen(page: string, user: ReportedUser): void;
}

/** Who uses the app; each text is empty when nobody is signed in. */
export interface ReportedUser {
  id: string;
  name: string;
  mobile: string;
}
