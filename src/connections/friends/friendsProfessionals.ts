/** The overlay with the professionals whom one friend recommends. */
import { type FriendsProfessionalRow, GetUserFriendsResults } from '../../api/friends.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { html, type Markup } from '../../core/markup.ts';
import { m_arrNLMsgs } from '../../core/messages/discovery.ts';
import { callServer } from '../../core/server.ts';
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
import { isOwn, peopleList, personRow } from '../../discovery/rows.ts';
import { discovery } from '../../discovery/state.ts';
import { positionFields } from '../../places/geocoding/geocoder.ts';
import { storedPlace } from '../../places/places.ts';
import markup from '../../screens/MFriendsResults.htm?raw';
import { openOver } from '../../shell/screens.ts';
import { ServerContent } from '../../shell/serverContent.ts';
import type { Screen, View } from '../../shell/view.ts';

/**
 * Opens an overlay for one friend and fills it with a single list from the server. The friend's id
 * goes through `openOver` to `open`, and each load sends it together with the place that is stored
 * at that moment. The rows are cleared of the user's own before they are drawn.
 */
export function NavigateToFrndRsltsScreen(friendId: number): void {
  openOver('MFriendsResults.htm', { friendId });
}

export const friendsProfessionals: Screen<{ friendId: number }> = { markup, open };

function open(view: View, { friendId }: { friendId: number }) {
  discovery.m_nFullDtlsLoadedFrom = 0;
  const professionals = new ServerContent(view.find('#divFrndSearchResults'), view, {
    async load(signal) {
      const reply = await callServer(
        GetUserFriendsResults,
        { FrndUserId: friendId, ...position() },
        { signal },
      );
      // A status other than "1" gives the message, but the rows of that reply are still used. A
      // failed call has no reply and skips the message.
      if (reply && reply.status !== '1') ZNAlert('No Data Found');
      // Done while loading and not while drawing, so that a list with nobody but the user counts
      // as empty and gets the `empty` text.
      return reply?.professionals.filter((row) => !isOwn(row));
    },
    draw: (rows) => peopleList(rows.map(friendsProfessionalRow)),
    empty: m_arrNLMsgs.NoRslts,
  });
  return { start: professionals.open };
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
  // `CN` comes first, and `BN` stands in only for a row without a distance text. With an empty
  // `CN`, an `LD` of "2 km" leaves the company empty, while an empty `LD` gives `BN`.
  const company = location.CN || (row.LD ? '' : row.BN);
  // `title` reads the company from the location, so it gets a copy; `professional` stays unchanged
  // for the other cells.
  const titleLine = title({ TTL: row.TTL, location: { ...location, CN: company } });
  return personRow(
    row.UI,
    html`${picture(professional)}${name(professional)}<p>${titleLine}</p><p>${place(professional)}</p><b class="distance">${location.A !== '' && row.LD}</b>${ratings(professional)}${call(professional)}${favourite(professional)}`,
  );
}
