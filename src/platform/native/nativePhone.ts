/** `Phone` inside the installed app, on Capacitor's bridge. Browsers and the simulator never load this folder. */
import { App } from '@capacitor/app';
import { AppLauncher } from '@capacitor/app-launcher';
import { Clipboard } from '@capacitor/clipboard';
import { Device as DeviceInfo } from '@capacitor/device';
import { Dialog } from '@capacitor/dialog';
import { TextZoom } from '@capacitor/text-zoom';
import { Contacts } from '@capacitor-community/contacts';
import { AppReview } from '@capawesome/capacitor-app-review';
import { browserPhone } from '../browser.ts';
import type { Device, Phone, PhoneContact } from '../phone.ts';
import { recordMicrophone } from '../recorder.ts';
import { analytics } from './analytics.ts';
import { ignoreFailure, isAndroid } from './bridge.ts';
import { fileStore } from './files.ts';
import { position } from './location.ts';
import { watchNetwork } from './network.ts';
import { permissions } from './permissions.ts';
import { choosePicture } from './pictures.ts';
import { push } from './push.ts';
import { share, whatsApp } from './share.ts';

/** Resolves once the device id and the network state are known, since the app reads both synchronously. */
export async function connectPhone(): Promise<Phone> {
  const [id, network] = await Promise.all([deviceId(), watchNetwork()]);
  document.addEventListener('click', openLinkOutside);
  return {
    userAgent: navigator.userAgent,
    whenReady: (handler) => handler(),
    on(event, handler) {
      if (event === 'backbutton') App.addListener('backButton', () => handler());
      else network.on(event, handler);
    },
    connectionType: network.type,
    isOnline: () => network.type() !== 'none',
    // The system's own toast is gone after three seconds, and Android cuts it off after two lines.
    toast: browserPhone.toast,
    copy: (text) => Clipboard.write({ string: text }),
    position,
    openOutside,
    choosePicture,
    device: createDevice(id),
  };
}

async function deviceId(): Promise<string> {
  const id = await DeviceInfo.getId().catch(() => undefined);
  return id?.identifier ?? '';
}

function createDevice(id: string): Device {
  return {
    id,
    // Only Android's web view follows the system's text size.
    useSystemTextZoom: (on) => isAndroid && ignoreFailure(setTextZoom(on)),
    confirm,
    dismissalCancels: isAndroid,
    ...(isAndroid && {
      minimise: () => ignoreFailure(App.minimizeApp()),
      exit: () => ignoreFailure(App.exitApp()),
      files: fileStore,
    }),
    rateInStore: (appId) => ignoreFailure(AppReview.openAppStore({ appId })),
    versionName: async () => (await App.getInfo()).version,
    share,
    whatsApp,
    record: recordMicrophone,
    permissions,
    contacts,
    push,
    analytics,
  };
}

async function setTextZoom(followsSystem: boolean): Promise<void> {
  await TextZoom.set(followsSystem ? await TextZoom.getPreferred() : { value: 1 });
}

async function confirm(message: string, title: string, buttons: string[]): Promise<number> {
  const [okButtonTitle = 'OK', cancelButtonTitle] = buttons;
  if (!cancelButtonTitle) return Dialog.alert({ message, title, buttonTitle: okButtonTitle }).then(() => 1);
  const { value } = await Dialog.confirm({ message, title, okButtonTitle, cancelButtonTitle });
  return value ? 1 : 2;
}

async function contacts(): Promise<PhoneContact[]> {
  const book = await Contacts.getContacts({ projection: { name: true, phones: true } });
  return book.contacts.map(({ name, phones }) => ({
    name: name?.display ?? '',
    numbers: phones?.flatMap(({ number }) => number || []) ?? [],
  }));
}

function openOutside(url: string): void {
  ignoreFailure(AppLauncher.openUrl({ url }));
}

/** Hands links to the phone's own apps, so that the web view never starts to navigate away. */
function openLinkOutside(click: MouseEvent): void {
  const link = (click.target as Element).closest<HTMLAnchorElement>('a[href]');
  if (!link || click.defaultPrevented || link.host === location.host) return;
  if (!/^(tel|sms|mailto|https?):$/.test(link.protocol)) return;
  click.preventDefault();
  openOutside(link.href);
}
