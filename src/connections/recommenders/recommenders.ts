/** The "Recommenders" tab of "Recommendations & Reviews". */
import '../../screens/MRecmdUsers.css';
import { GetRecmdUsersDetails as listMethod, type RecommenderRow } from '../../api/recommenders.ts';
import { m_strmsgAjaxTimeOut } from '../../core/dialogs.ts';
import { html, type Markup } from '../../core/markup.ts';
import { m_arrRecmdUsersRsltsMsgs } from '../../core/messages/discovery.ts';
import { callServer } from '../../core/server.ts';
import { GetMobileLink } from '../../core/text.ts';
import { picture, placeLine } from '../../discovery/cells.ts';
import { peopleList, personRow } from '../../discovery/rows.ts';
import markup from '../../screens/MRecmdUsers.htm?raw';
import { openFromHere } from '../../shell/navigation.ts';
import { showpage } from '../../shell/screens.ts';
import { emptyList, ServerContent } from '../../shell/serverContent.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { AskedFrom, fnLoadNonFollowersList } from '../invitations/openers.ts';

export const recommenders: Screen = { markup, open };

function open(view: View): Behaviour {
  const list = new ServerContent(view.find('#divRecmdUsers'), view, {
    // Undefined after a failed call, but an empty array when the user has no recommenders. Only
    // the latter is drawn as the invitation to connect.
    load: async (signal) =>
      (await callServer(listMethod, {}, { signal, failText: m_strmsgAjaxTimeOut }))?.recommenders,
    draw: people,
    // The footer appears only below actual rows. For an empty list, `people` draws an invite
    // button of its own.
    shown(rows) {
      view.find('#divRecmdfooter').hidden = rows.length === 0;
    },
  });

  function InviteConnects(): Promise<void> {
    // Expires the list before the picker opens, so the next tap on the tab loads it again, even if
    // the picker is closed without asking anyone.
    list.expire();
    return fnLoadNonFollowersList(AskedFrom.recommenders);
  }

  return {
    start: list.open,
    taps: {
      /** The tab, which loads the list again only after a failure or an invitation. */
      GetRecmdUsersDetails: list.open,
      InviteConnects,
      // Passes on the count from the loaded list: 12 rows give 12. Before a successful load there
      // is no data, so it passes 0, and the message screen then shows its 'nobody' pane.
      MsgUrFlwrsNvgnScreen: () =>
        openFromHere('MMsgUrFollowers.htm', { recommenders: list.data?.length ?? 0 }),
    },
    back: () => showpage('MProLanding.htm'),
  };
}

function people(rows: RecommenderRow[]): Markup {
  if (rows.length > 0)
    return html`<p class="list-count">Total : <b>${rows.length}</b></p>${peopleList(rows.map(recommenderRow))}`;
  // This button's `data-tap` names the same `InviteConnects` handler that `open` returns among its
  // taps.
  return html`${emptyList(m_arrRecmdUsersRsltsMsgs.NoRecmdUsersForUser)}
    <button id="btnInviteConnects" class="primary" data-tap="InviteConnects">Invite people to connect with you</button>`;
}

function recommenderRow({ ID, N, IU, IC, L, M }: RecommenderRow): Markup {
  // `||` rather than `??`, so that an empty name gets the replacement too. The picture receives
  // the same name as the text beside it.
  const name = N || 'Name not Provided';
  return personRow(
    ID,
    html`${picture({ UI: ID, PN: name, IU, IC })}<b class="name">${name}</b><p>${placeLine(L)}</p>${numberCell(M)}`,
  );
}

/** A masked number can't be dialled. */
function numberCell(number: string): Markup {
  // The number can arrive as the word "undefined", in any case of letters. Like an empty one, it
  // draws nothing.
  if (!number || number.toLowerCase() === 'undefined') return html``;
  // Only the first character decides: "******4321" stays plain text, while "9876504321" goes
  // through `GetMobileLink`.
  return html`<div class="number">${number.startsWith('*') ? number : GetMobileLink(number)}</div>`;
}
