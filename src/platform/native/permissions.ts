import { Camera } from '@capacitor/camera';
import type { PermissionState } from '@capacitor/core';
import { Contacts } from '@capacitor-community/contacts';
import { AndroidSettings, IOSSettings, NativeSettings } from 'capacitor-native-settings';
import type { Permission, PermissionStatus, Permissions } from '../phone.ts';
import { improveAccuracy, isLocationOn, locationPermission } from './location.ts';

type State = PermissionState | 'limited';

const STATUS: Record<State, PermissionStatus> = {
  granted: 'granted',
  // The user chose some contacts or photos; the app works with those.
  limited: 'granted',
  prompt: 'not requested',
  'prompt-with-rationale': 'denied once',
  denied: 'denied always',
};

/** A web view can't look this one up without asking, so it is what the last request of this run found. */
let microphone: State = 'prompt';

/** The web view raises the system's prompt when the page opens the microphone. */
async function requestMicrophone(): Promise<State> {
  const stream = await navigator.mediaDevices.getUserMedia({ audio: true }).catch(() => undefined);
  for (const track of stream?.getTracks() ?? []) track.stop();
  microphone = stream ? 'granted' : 'prompt-with-rationale';
  return microphone;
}

const sources: Record<Permission, Record<'check' | 'request', () => Promise<State | undefined>>> = {
  contacts: {
    check: async () => (await Contacts.checkPermissions()).contacts,
    request: async () => (await Contacts.requestPermissions()).contacts,
  },
  location: locationPermission,
  // The app asks for this before it opens the gallery. The camera raises its own prompt.
  camera: {
    check: async () => (await Camera.checkPermissions()).photos,
    request: async () => (await Camera.requestPermissions({ permissions: ['photos'] })).photos,
  },
  microphone: { check: async () => microphone, request: requestMicrophone },
};

const statusOf = (state: State | undefined) => (state && STATUS[state]) ?? 'other';

export const permissions: Permissions = {
  status: (of) => sources[of].check().then(statusOf),
  request: (of) => sources[of].request().then(statusOf),
  isLocationOn,
  improveAccuracy,
  async openSettings(page) {
    await NativeSettings.open({
      optionAndroid: page === 'app' ? AndroidSettings.ApplicationDetails : AndroidSettings.Location,
      // The only page that iOS lets an app open.
      optionIOS: IOSSettings.App,
    });
  },
};
