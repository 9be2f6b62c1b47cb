/** The list of friends with how many professionals each recommends, for both screens that show it. */
import { loadUser } from '../../account/user/record.ts';
import { type FriendRow, GetFriendsDetails, type PersonRow } from '../../api/friends.ts';
import { whole } from '../../api/replies.ts';
import { html, type Markup, tap } from '../../core/markup.ts';
import { m_arrFriendsRsltsMsgs } from '../../core/messages/discovery.ts';
import { callServer } from '../../core/server.ts';
import type { Owner } from '../../core/signals.ts';
import { stored } from '../../core/store.ts';
import { ownRecord } from '../../core/user.ts';
import { picture } from '../../discovery/cells.ts';
import { peopleList, personRow } from '../../discovery/rows.ts';
import { emptyList, ServerContent } from '../../shell/serverContent.ts';
import type { View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';

/** In the view's `#divFriends`. `counted` is what the first line gives: the server's total, or the rows. */
export function friendsList(view: View, owner: Owner, counted: 'total' | 'rows') {
  return new ServerContent(view.find('#divFriends'), owner, {
    async load(signal) {
      ManageScreenNavigations(view.page, 'Friends');
      const reply = await callServer(GetFriendsDetails, {}, { signal });
      if (reply && reply.total !== (ownRecord()?.FC ?? 0)) loadUser({ overlay: false, failText: null });
      return reply;
    },
    draw: ({ friends, total }) =>
      friends.length > 0
        ? html`${counts(counted === 'total' ? total : friends.length)}${peopleList(friends.map(friendRow))}`
        : emptyList(m_arrFriendsRsltsMsgs.MsgNoFrndsForUser),
  });
}

function counts(friends: number): Markup {
  return html`<div class="list-count">
    <p>Friends using Kovira : <b>${friends}</b></p>
    <p>Pros Recommended by Friends : <b>${whole.read(stored.read('TovisConnectCount'))}</b></p>
  </div>`;
}

function friendRow(row: FriendRow): Markup {
  const person = asPerson(row);
  return personRow(
    person.UI,
    html`${picture(person)}<button class="name" ${tap('NavigateToFrndRsltsScreen', person.UI)}>${person.PN}</button><p>(Recommending ${row.C} Professionals)</p><i class="icon" data-icon="next"></i>`,
  );
}

/** A friend or follower under the field names that the shared cells read. */
export function asPerson({ I, N, IR, IC }: PersonRow) {
  return { UI: I, PN: N || 'Anonymous', IU: IR, IC };
}
