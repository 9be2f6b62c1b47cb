/** The user's home location, kept on the server: shown and changed in a panel of its own. */
import '../screens/HomeLocation.css';
import { GetUserAddress, type HomeAddressRow, ManageUserAddress } from '../api/places.ts';
import { m_strmsgAjaxError, ZNAlert } from '../core/dialogs.ts';
import { html, show } from '../core/markup.ts';
import { callServer, rowsIn } from '../core/server.ts';
import { core } from '../core/state.ts';
import markup from '../screens/HomeLocation.htm?raw';
import { openOver, type Screen, top, type View } from '../shell/screens.ts';
import { msgNoLocation, type Place, type Point } from './geocoder.ts';
import { homeAddressOf } from './homeAddress.ts';
import { choosePlace, storePlace } from './places.ts';

/** The home address as the server has it; none yet for some users. */
let home: HomeAddressRow | undefined;

/** Opens the panel over the screen that asks, if that is still there once the address has come. */
export async function cmn_GetUsrHomeEPAddress(): Promise<void> {
  const reply = await callServer(GetUserAddress, {}, { signal: top()?.view.signal });
  if (!reply) return;
  [home] = rowsIn(reply[1]);
  await openOver('divSetHomeLocation', 'HomeLocation.htm');
}

export const homeLocation: Screen = { markup, open };

function open(view: View) {
  function showHome(): void {
    const names = [home?.A, home?.C].filter(Boolean).join(', ');
    show(
      view.find('#divLocationEPData'),
      html`<p class="place">${names}</p><button data-tap="cmn_OpenHomeEPLocationMap">Change</button>`,
    );
  }

  async function cmn_OpenHomeEPLocationMap(): Promise<void> {
    const place = await choosePlace('map', 'home', view.signal, home && pointOf(home));
    if (!place) return;
    if (!place.area && !place.city) return ZNAlert(msgNoLocation);
    if (await save(place, view.signal)) showHome();
  }

  return { start: showHome, taps: { cmn_OpenHomeEPLocationMap } };
}

function pointOf({ LA, LD }: HomeAddressRow): Point | undefined {
  const point = { latitude: Number(LA), longitude: Number(LD) };
  return point.latitude && point.longitude ? point : undefined;
}

/** Once saved, the home location is where searches start, too. */
async function save(place: Place, signal: AbortSignal): Promise<boolean> {
  const reply = await callServer(ManageUserAddress, homeAddressOf(place), { signal, failText: null });
  if (reply?.[0] !== '1') {
    if (!signal.aborted && core.m_nLoginTrkId > 0) ZNAlert(m_strmsgAjaxError);
    return false;
  }
  const { area, city, state, street, pincode, latitude, longitude } = place;
  home = { A: area, C: city, S: state, AD: street, P: pincode, LA: String(latitude), LD: String(longitude) };
  storePlace('MapLctnInfo', place, 'map');
  return true;
}
