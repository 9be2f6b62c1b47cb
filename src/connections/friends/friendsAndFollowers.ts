/** "Friends & Followers": two tabs, with a footer and a bell of their own. */
import '../../screens/MFandF.css';
import { type FollowerRow, GetFandFDetails } from '../../api/friends.ts';
import { m_strmsgAjaxTimeOut } from '../../core/dialogs.ts';
import { loadedRows } from '../../core/lists.ts';
import { html, type Markup, show, tap } from '../../core/markup.ts';
import { m_arrFriendsRsltsMsgs } from '../../core/messages/discovery.ts';
import { perform } from '../../core/operations.ts';
import { callServer } from '../../core/server.ts';
import { isProfessional } from '../../core/user.ts';
import { numberOf } from '../../core/values.ts';
import { name, picture, placeLine } from '../../discovery/cells.ts';
import { emptyList, peopleList, personRow } from '../../discovery/rows.ts';
import markup from '../../screens/MFandF.htm?raw';
import { SEARCH_HOME } from '../../shell/navigation.ts';
import { Panes } from '../../shell/panes.ts';
import { showpage } from '../../shell/screens.ts';
import type { Screen, View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { AskedFrom } from '../invitations/openers.ts';
import { asPerson, showFriends } from './friendsList.ts';

type Tab = 'friends' | 'followers';

export const friendsAndFollowers: Screen = { markup, open };

function open(view: View) {
  const panes = new Panes<Tab>(view, ['friends', 'followers']);
  view.find(isProfessional() ? '#divNormalFFClient' : '#divFFClient').remove();
  perform('paintBell');

  let isLoaded = false;

  async function load(): Promise<void> {
    const { current, signal } = panes;
    isLoaded = await (current === 'friends'
      ? showFriends(view, signal, 'rows')
      : showFollowers(view, signal));
  }

  /** The visible tab loads again only after a failure. */
  async function showTab(tab: Tab): Promise<void> {
    if (tab === panes.current && isLoaded) return;
    panes.show(tab);
    await load();
  }

  return {
    start: load,
    signal: () => panes.signal,
    taps: { showTab },
    back: () => showpage(SEARCH_HOME),
  };
}

/** Returns whether the list has loaded. */
async function showFollowers(view: View, signal: AbortSignal): Promise<boolean> {
  ManageScreenNavigations(view.page, 'Followers');
  const rows = loadedRows(await callServer(GetFandFDetails, {}, { signal, failText: m_strmsgAjaxTimeOut }));
  if (signal.aborted) return false;
  const invite = html`<button class="primary" ${tap('fnLoadNonFollowersList', AskedFrom.followers)}>Invite friends to follow you</button>`;
  show(view.find('#divFandF'), rows ? html`${followers(rows)}${invite}` : emptyList(m_strmsgAjaxTimeOut));
  return rows !== undefined;
}

function followers(rows: FollowerRow[]): Markup {
  if (rows.length === 0) return emptyList(m_arrFriendsRsltsMsgs.NoFollowersForUser);
  return html`<p class="list-count">Your Recommenders : <b>${rows.length}</b></p>${peopleList(rows.map(followerRow))}`;
}

/** Only a professional has a profile to open. */
function followerRow(row: FollowerRow): Markup {
  const person = asPerson(row);
  const nameCell = numberOf(row.P) > 0 ? name(person, 'Followers') : html`<b class="name">${person.PN}</b>`;
  return personRow(person.UI, html`${picture(person)}${nameCell}<p>${placeLine(row.L)}</p>`);
}
