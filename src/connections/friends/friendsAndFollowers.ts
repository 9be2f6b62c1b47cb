/** "Friends & Followers": two tabs, with a footer and a bell of their own. */
import '../../screens/MFandF.css';
import { type FollowerRow, GetFandFDetails } from '../../api/friends.ts';
import { m_strmsgAjaxTimeOut } from '../../core/dialogs.ts';
import { html, type Markup, tap } from '../../core/markup.ts';
import { m_arrFriendsRsltsMsgs } from '../../core/messages/discovery.ts';
import { perform } from '../../core/operations.ts';
import { callServer } from '../../core/server.ts';
import { isProfessional } from '../../core/user.ts';
import { name, picture, placeLine } from '../../discovery/cells.ts';
import { peopleList, personRow } from '../../discovery/rows.ts';
import markup from '../../screens/MFandF.htm?raw';
import { SEARCH_HOME } from '../../shell/navigation.ts';
import { Panes } from '../../shell/panes.ts';
import { showpage } from '../../shell/screens.ts';
import { emptyList, ServerContent } from '../../shell/serverContent.ts';
import type { Screen, View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { AskedFrom } from '../invitations/openers.ts';
import { asPerson, friendsList } from './friendsList.ts';

/**
 * Puts two server-filled lists over one `Panes` object, which knows the visible tab and is also
 * the owner of both lists. Only the friends are loaded at the start; the followers wait until
 * `showTab` switches to them. Each later switch loads the list of the new tab afresh, so a tab
 * doesn't come back with old rows.
 */
type Tab = 'friends' | 'followers';

export const friendsAndFollowers: Screen = { markup, open };

function open(view: View) {
  const panes = new Panes<Tab>(view, ['friends', 'followers']);
  // The markup has an element for either kind of user. A professional keeps `#divFFClient`, and
  // anybody else keeps `#divNormalFFClient`.
  view.find(isProfessional() ? '#divNormalFFClient' : '#divFFClient').remove();
  perform('paintBell');

  const lists = { friends: friendsList(view, panes, 'rows'), followers: followersList(view, panes) };

  /** The visible tab loads again only after a failure. */
  function showTab(tab: Tab): Promise<void> {
    if (tab === panes.current) return lists[tab].open();
    // The tab changes before its list is loaded, so the user needn't wait for the server to see
    // it.
    panes.show(tab);
    return lists[tab].reload();
  }

  return {
    start: lists.friends.open,
    taps: { showTab },
    back: () => showpage(SEARCH_HOME),
  };
}

function followersList(view: View, panes: Panes<Tab>) {
  const invite = html`<button class="primary" ${tap('fnLoadNonFollowersList', AskedFrom.followers)}>Invite friends to follow you</button>`;
  return new ServerContent(view.find('#divFandF'), panes, {
    async load(signal) {
      // Both tabs belong to one page, so the name of the tab is passed along with it, as the
      // friends list does with its own.
      ManageScreenNavigations(view.page, 'Followers');
      return (await callServer(GetFandFDetails, {}, { signal, failText: m_strmsgAjaxTimeOut }))?.followers;
    },
    // The case of no followers is handled in `followers` and not by an `empty` text, so the invite
    // button is drawn below the list and below the message alike.
    draw: (rows) => html`${followers(rows)}${invite}`,
  });
}

function followers(rows: FollowerRow[]): Markup {
  if (rows.length === 0) return emptyList(m_arrFriendsRsltsMsgs.NoFollowersForUser);
  return html`<p class="list-count">Your Recommenders : <b>${rows.length}</b></p>${peopleList(rows.map(followerRow))}`;
}

/** Only a professional has a profile to open. */
function followerRow(row: FollowerRow): Markup {
  // Puts "Anonymous" for an empty name, so both forms of the name cell below have something to
  // show.
  const person = asPerson(row);
  const nameCell = row.P > 0 ? name(person, 'Followers') : html`<b class="name">${person.PN}</b>`;
  return personRow(person.UI, html`${picture(person)}${nameCell}<p>${placeLine(row.L)}</p>`);
}
