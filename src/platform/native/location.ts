/** The position. While location is switched off, the plugin rejects every question about the permission. */
import type { PermissionState } from '@capacitor/core';
import { Geolocation, type PermissionStatus } from '@capacitor/geolocation';
import type { Position } from '../phone.ts';
import { codeOf } from './bridge.ts';

const NOT_ALLOWED = 'OS-PLUG-GLOC-0003';
const SWITCHED_OFF = 'OS-PLUG-GLOC-0007';
const LEFT_OFF = 'OS-PLUG-GLOC-0009';

/** Undefined while location is off. */
function unlessOff(answer: Promise<PermissionStatus>): Promise<PermissionStatus | undefined> {
  return answer.catch((failure) => (codeOf(failure) === SWITCHED_OFF ? undefined : Promise.reject(failure)));
}

/** An approximate position is enough, so the states are those of the coarse permission. */
export const locationPermission = {
  async check(): Promise<PermissionState | undefined> {
    return (await unlessOff(Geolocation.checkPermissions()))?.coarseLocation;
  },
  /** With location off nothing can be asked yet: the app goes on to `improveAccuracy`, which asks for both. */
  async request(): Promise<PermissionState> {
    return (await unlessOff(Geolocation.requestPermissions()))?.coarseLocation ?? 'granted';
  },
};

export async function isLocationOn(): Promise<boolean> {
  return (await locationPermission.check()) !== undefined;
}

/** The plugin shows Android's prompt to switch location on when it is asked for a position. */
export async function improveAccuracy(): Promise<'done' | 'failed' | 'declined'> {
  const code = await Geolocation.getCurrentPosition({ enableHighAccuracy: true }).then(() => '', codeOf);
  if (code === NOT_ALLOWED || code === LEFT_OFF) return 'declined';
  // The first position may time out although location is on now.
  return (await isLocationOn()) ? 'done' : 'failed';
}

export async function position(): Promise<Position> {
  // High accuracy would ask again each time a user who allowed only the approximate position.
  const { location } = await Geolocation.checkPermissions();
  const { coords } = await Geolocation.getCurrentPosition({ enableHighAccuracy: location === 'granted' });
  return coords;
}
