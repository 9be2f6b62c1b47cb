/** "Friends On Kovira": all friends in two groups, each with a switch that hides or shows them. */
import '../../screens/MUserFriends.css';
import { GetPplUsersAndFrndsCountInfo } from '../../account/user/counts.ts';
import {
  FriendAction,
  type FriendVisibilityRow,
  GetUserFriendsList,
  ManageUserFrnds,
} from '../../api/friends.ts';
import { html, type Markup, tapFor } from '../../core/markup.ts';
import { m_arrFriendsRsltsMsgs } from '../../core/messages/discovery.ts';
import { callServer, save } from '../../core/server.ts';
import { isProfessional } from '../../core/user.ts';
import { picture } from '../../discovery/cells.ts';
import { peopleList, personRow } from '../../discovery/rows.ts';
import markup from '../../screens/MUserFriends.htm?raw';
import { showpage } from '../../shell/screens.ts';
import { ServerContent } from '../../shell/serverContent.ts';
import type { Screen, View } from '../../shell/view.ts';
import { asPerson } from './friendsList.ts';

/**
 * Draws one loaded list as two groups and moves a friend between them by way of the server. A tap
 * passes the friend's id and the action to `changeVisibility`, which saves, asks for new counts
 * and loads the list again, so the groups come from the server's rows and not from a local change.
 * `FriendTaps` describes that tap for both the drawn buttons and their handler.
 */
interface FriendTaps {
  ManageUserFrnds(friendId: number, action: FriendAction): unknown;
}
const tap = tapFor<FriendTaps>();

export const friendsVisibility: Screen = { markup, open };

function open(view: View) {
  const friends = new ServerContent(view.find('#divUserFriendsData'), view, {
    load: async (signal) => (await callServer(GetUserFriendsList, {}, { signal }))?.friends,
    draw: groups,
    empty: m_arrFriendsRsltsMsgs.MsgNoFrndsForUser,
  });

  async function changeVisibility(FUserId: number, Action: FriendAction): Promise<void> {
    // If the save fails, the counts, the list and the switch all stay as they are.
    if (!(await save(ManageUserFrnds, { FUserId, Action }, { mayLeave: true }))) return;
    // The stored counts of friends, and of the professionals known through them, have changed.
    GetPplUsersAndFrndsCountInfo();
    // Has to finish before the focus is set, since it draws new buttons in place of the one that
    // was tapped.
    await friends.reload();
    // The id is the same in both groups, so it finds the button after its move. If the friend is
    // no longer listed, nothing gets the focus. `preventScroll` keeps the page from jumping to the
    // other group.
    view.findAll(`#divUFUserID_${FUserId}`)[0]?.focus({ preventScroll: true });
  }

  return {
    start: friends.open,
    taps: { ManageUserFrnds: changeVisibility } satisfies FriendTaps,
    back: () => showpage(isProfessional() ? 'MProLanding.htm' : 'MUserLanding.htm'),
  };
}

function groups(rows: FriendVisibilityRow[]): Markup {
  const group = (heading: string, hidden: 0 | 1) => {
    // The total above counts all rows, so the two groups add up to it as long as `H` is 0 or 1.
    const members = rows.filter(({ H }) => H === hidden).map((row) => friendRow(row, hidden === 0));
    return html`<section aria-label="${heading}"><h2>${heading}</h2>${members.length > 0 ? peopleList(members) : html`<p class="card soft">None</p>`}</section>`;
  };
  return html`<p class="list-count">Total: <b id="spnUFCount">${rows.length}</b></p>${group('Visible', 0)}${group('Hidden', 1)}`;
}

function friendRow({ FUID, FN, IU, IC }: FriendVisibilityRow, isVisible: boolean): Markup {
  // `asPerson` takes the field names of the other friend rows, so this row is renamed twice:
  // `FUID` becomes `I` and then `UI`.
  const friend = asPerson({ I: FUID, N: FN, IR: IU, IC });
  // The tap carries the opposite of the present state: a visible friend gets `hide`, a hidden one
  // `show`.
  const change = tap('ManageUserFrnds', friend.UI, isVisible ? FriendAction.hide : FriendAction.show);
  return personRow(
    friend.UI,
    html`${picture(friend)}<b class="name">${friend.PN}</b><button id="divUFUserID_${friend.UI}" role="switch" aria-checked="${String(isVisible)}" aria-label="Show ${friend.PN}" ${change}></button>`,
  );
}
