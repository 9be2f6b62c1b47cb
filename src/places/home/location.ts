/** The user's home location, kept on the server: shown and changed in a panel of its own. */
import '../../screens/HomeLocation.css';
import { GetUserAddress, type HomeAddressRow, ManageUserAddress } from '../../api/places.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { html, show } from '../../core/markup.ts';
import { m_arrUserToProfMsgs } from '../../core/messages/account.ts';
import { perform } from '../../core/operations.ts';
import { callServer, save } from '../../core/server.ts';
import { visibleSignal } from '../../core/signals.ts';
import { joined } from '../../core/text.ts';
import markup from '../../screens/HomeLocation.htm?raw';
import { openOver } from '../../shell/screens.ts';
import type { Screen, View } from '../../shell/view.ts';
import { type Place, readPoint } from '../geocoding/geocoder.ts';
import { choosePlace, storePlace } from '../places.ts';
import { places } from '../state.ts';
import { homeAddressOf } from './address.ts';

/** Loads the address and opens the panel, unless the user left the screen meanwhile. */
export async function cmn_GetUsrHomeEPAddress(): Promise<void> {
  const reply = await callServer(GetUserAddress, {}, { signal: visibleSignal(), tellsFailure: true });
  if (reply) await openOver('HomeLocation.htm', reply.addresses[0]);
}

export const homeLocation: Screen<HomeAddressRow | undefined> = { markup, open };

/** Some users have no home address yet. */
function open(view: View, home: HomeAddressRow | undefined) {
  function showHome(): void {
    const names = joined(home?.A, home?.C);
    show(
      view.find('#divLocationEPData'),
      html`<p class="place">${names}</p><button data-tap="cmn_OpenHomeEPLocationMap">Change</button>`,
    );
  }

  async function cmn_OpenHomeEPLocationMap(): Promise<void> {
    const place = await choosePlace('map', 'home', view.signal, readPoint(home?.LA, home?.LD));
    if (!place || !(await saveHome(place))) return;
    // The closed panel can't show that it worked.
    if (view.signal.aborted) return ZNAlert(m_arrUserToProfMsgs.msgSuccSaved);
    home = rowOf(place);
    showHome();
  }

  return { start: showHome, taps: { cmn_OpenHomeEPLocationMap } };
}

function rowOf({ area, city, state, street, pincode, latitude, longitude }: Place): HomeAddressRow {
  return { A: area, C: city, S: state, AD: street, P: pincode, LA: String(latitude), LD: String(longitude) };
}

/** A saved home location also becomes the place where searches start. */
async function saveHome(place: Place): Promise<boolean> {
  const { isHomeDue } = places;
  // An address that is found from now on must not replace this one.
  places.isHomeDue = false;
  const isSaved = (await save(ManageUserAddress, homeAddressOf(place), { mayLeave: true })) !== null;
  places.isHomeDue = isHomeDue && !isSaved;
  if (!isSaved) return false;
  storePlace('MapLctnInfo', place, 'map');
  perform('changeOwnRecord', { ISL: 1 });
  return true;
}
