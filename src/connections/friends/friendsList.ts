/** The list of friends with how many professionals each recommends, for both screens that show it. */
import { GetPplUsersAndFrndsCountInfo } from '../../account/user/counts.ts';
import { type FriendRow, GetFriendsDetails, type PersonRow } from '../../api/friends.ts';
import { loadedRows, textInsteadOf } from '../../core/lists.ts';
import { html, type Markup, show, tap } from '../../core/markup.ts';
import { m_arrFriendsRsltsMsgs } from '../../core/messages/discovery.ts';
import { callServer } from '../../core/server.ts';
import { stored } from '../../core/store.ts';
import { trimmed } from '../../core/text.ts';
import { ownRecord } from '../../core/user.ts';
import { numberOf } from '../../core/values.ts';
import { picture } from '../../discovery/cells.ts';
import { emptyList, peopleList, personRow } from '../../discovery/rows.ts';
import type { View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';

/**
 * Fills the view's `#divFriends`, and returns whether the list has loaded. `counted` is what the first line gives: the
 * server's total, or the rows.
 */
export async function showFriends(
  view: View,
  signal: AbortSignal,
  counted: 'total' | 'rows',
): Promise<boolean> {
  ManageScreenNavigations(view.page, 'Friends');
  const list = view.find('#divFriends');
  const reply = await callServer(GetFriendsDetails, {}, { signal });
  if (signal.aborted) return false;
  const total = numberOf(reply?.[2]);
  if (reply?.length && total !== numberOf(ownRecord()?.FC)) GetPplUsersAndFrndsCountInfo();
  const rows = loadedRows(reply);
  show(
    list,
    rows?.length
      ? html`${counts(counted === 'total' ? total : rows.length)}${peopleList(rows.map(friendRow))}`
      : emptyList(textInsteadOf(rows, m_arrFriendsRsltsMsgs.MsgNoFrndsForUser)),
  );
  return rows !== undefined;
}

function counts(friends: number): Markup {
  return html`<div class="list-count">
    <p>Friends using Kovira : <b>${friends}</b></p>
    <p>Pros Recommended by Friends : <b>${numberOf(stored.read('TovisConnectCount'))}</b></p>
  </div>`;
}

function friendRow(row: FriendRow): Markup {
  const person = asPerson(row);
  return personRow(
    person.UI,
    html`${picture(person)}<button class="name" ${tap('NavigateToFrndRsltsScreen', person.UI)}>${person.PN}</button><p>(Recommending ${numberOf(row.C)} Professionals)</p><i class="icon" data-icon="next"></i>`,
  );
}

/** A friend or follower under the field names that the shared cells read. */
export function asPerson({ I, N, IR, IC }: PersonRow) {
  return { UI: numberOf(I), PN: trimmed(N) || 'Anonymous', IU: IR, IC: numberOf(IC) };
}
