/** The overlay with the professionals whom one friend recommends. */

import { type FriendsProfessionalRow, GetUserFriendsResults } from '../../api/friends.ts';
import { m_strmsgAjaxError, ZNAlert } from '../../core/dialogs.ts';
import { html, type Markup, show } from '../../core/markup.ts';
import { m_arrNLMsgs } from '../../core/messages/discovery.ts';
import { acceptedRows, callServer } from '../../core/server.ts';
import { trimmed } from '../../core/text.ts';
import {
  asProfessional,
  call,
  favourite,
  name,
  picture,
  place,
  ratings,
  title,
} from '../../discovery/cells.ts';
import { emptyList, isOwn, peopleList, personRow } from '../../discovery/rows.ts';
import { positionFields } from '../../places/geocoding/geocoder.ts';
import { storedPlace } from '../../places/places.ts';
import markup from '../../screens/MFriendsResults.htm?raw';
import { openOver } from '../../shell/screens.ts';
import type { Screen, View } from '../../shell/view.ts';

export function NavigateToFrndRsltsScreen(friendId: number): void {
  openOver('MFriendsResults.htm', { friendId });
}

export const friendsProfessionals: Screen<{ friendId: number }> = {
  markup,
  open: (view, { friendId }) => ({ start: () => showProfessionals(view, friendId) }),
};

async function showProfessionals(view: View, FrndUserId: number): Promise<void> {
  const list = view.find('#divFrndSearchResults');
  const reply = await callServer(
    GetUserFriendsResults,
    { FrndUserId, ...position() },
    { signal: view.signal },
  );
  if (!reply) return show(list, emptyList(m_strmsgAjaxError));
  if (reply[0] !== '1') ZNAlert('No Data Found');
  const rows = acceptedRows(reply).filter((row) => !isOwn(row));
  show(list, rows.length > 0 ? peopleList(rows.map(friendsProfessionalRow)) : emptyList(m_arrNLMsgs.NoRslts));
}

/** The stored place only: this list never waits for a position. */
function position() {
  const place = storedPlace();
  return {
    ...positionFields(place),
    City: place?.city ?? '',
    Area: place?.area ?? '',
    State: place?.state ?? '',
  };
}

/** A result row without the recommenders and the share icon. The distance comes as a ready text. */
function friendsProfessionalRow(row: FriendsProfessionalRow): Markup {
  const professional = asProfessional(row);
  const { location } = professional;
  const distance = trimmed(row.LD || '');
  const company = trimmed(location.CN) || (distance ? '' : row.BN);
  const titleLine = title({ TTL: row.TTL, location: { ...location, CN: company } });
  return personRow(
    row.UI,
    html`${picture(professional)}${name(professional)}<p>${titleLine}</p><p>${place(professional)}</p><b class="distance">${location.A !== '' && distance}</b>${ratings(professional)}${call(professional)}${favourite(professional)}`,
  );
}
