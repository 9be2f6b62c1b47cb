/** The connection: the network's events, whether the server can be reached, and the maps script. */
import { CloseModalPopUp, OpenModalPopUp, reportFailure } from './dialogs.ts';
import { scriptElement } from './markup.ts';
import { HasInternetConnection, manageOnLineMode } from './online.ts';
import { m_nAjxTimeoutDuration, post } from './server.ts';
import { settings } from './settings.ts';
import { core, phone } from './state.ts';

const PROBE_AGAIN_AFTER = 1000;

/** The door through which screens start: notes whether there is a connection, then runs the start. */
export async function AssignConMode(start: () => unknown): Promise<void> {
  try {
    manageOnLineMode(HasInternetConnection());
    await start();
  } catch (failure) {
    reportFailure('AssignConMode', failure);
  }
}

export function DefineOnOffLineEvnts(reached: () => void): void {
  phone.on('online', () => onOnline(reached));
  phone.on('offline', () => OpenModalPopUp('divSwitchOffline'));
}

export function onOnline(reached: () => void): void {
  VldtAbleToReqSrvr(reached);
  loadMaps();
}

let probeAgain: ReturnType<typeof setTimeout> | undefined;

/** Asks the server until it answers, then puts the offline dialog away. */
async function VldtAbleToReqSrvr(reached: () => void): Promise<void> {
  if (probeAgain) return;
  const contentType = 'application/x-www-form-urlencoded; charset=UTF-8';
  const answer = await post('/Index.aspx', { body: '{}', contentType, timeout: m_nAjxTimeoutDuration });
  if (typeof answer !== 'string') {
    manageOnLineMode(true);
    CloseModalPopUp('divSwitchOffline');
    if (!core.m_nIsAnyPageLoad) reached();
    return;
  }
  probeAgain ??= setTimeout(() => {
    probeAgain = undefined;
    VldtAbleToReqSrvr(reached);
  }, PROBE_AGAIN_AFTER);
}

/** The part of the maps service that the app uses beside the map itself. */
export interface Geocoder {
  geocode(request: { location: { lat: number; lng: number } }, answer: GeocoderAnswer): void;
}
export type GeocoderAnswer = (results: GeocoderResult[] | null, status: string) => void;
export interface GeocoderResult {
  formatted_address: string;
  address_components: { long_name: string; short_name: string; types: string[] }[];
}

/** Turns positions into addresses; there once the maps script has arrived. */
export let geocoder: Geocoder | undefined;

let mapsScript: Promise<void> | undefined;

/** Loads the maps script, once; a load that failed is tried again at the next call. */
export function loadMaps(): Promise<void> {
  if (!settings.mapsScript) return Promise.resolve();
  mapsScript ??= new Promise((loaded) => {
    const query = new URLSearchParams({ key: settings.mapsKey, sensor: 'true', libraries: 'places' });
    const script = scriptElement(`${settings.mapsScript}?${query}`);
    script.onload = () => {
      geocoder = new (window as unknown as MapsWindow).google.maps.Geocoder();
      loaded();
    };
    script.onerror = () => {
      script.remove();
      mapsScript = undefined;
      loaded();
    };
    document.head.append(script);
  });
  return mapsScript;
}

interface MapsWindow {
  google: { maps: { Geocoder: new () => Geocoder } };
}
