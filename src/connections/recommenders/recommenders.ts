/** The "Recommenders" tab of "Recommendations & Reviews". */
import '../../screens/MRecmdUsers.css';
import { GetRecmdUsersDetails as listMethod, type RecommenderRow } from '../../api/recommenders.ts';
import { m_strmsgAjaxError, m_strmsgAjaxTimeOut } from '../../core/dialogs.ts';
import { loadedRows } from '../../core/lists.ts';
import { html, type Markup, show } from '../../core/markup.ts';
import { m_arrRecmdUsersRsltsMsgs } from '../../core/messages/discovery.ts';
import { callServer } from '../../core/server.ts';
import { GetMobileLink, trimmed } from '../../core/text.ts';
import { numberOf } from '../../core/values.ts';
import { picture, placeLine } from '../../discovery/cells.ts';
import { emptyList, peopleList, personRow } from '../../discovery/rows.ts';
import markup from '../../screens/MRecmdUsers.htm?raw';
import { openFromHere } from '../../shell/navigation.ts';
import { showpage } from '../../shell/screens.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { AskedFrom, fnLoadNonFollowersList } from '../invitations/openers.ts';

export const recommenders: Screen = { markup, open };

function open(view: View): Behaviour {
  let m_nYourRecmdrs = 0;
  let isRequested = false;

  /** Also runs on a tap on the tab, where it loads again only after a failure or an invitation. */
  async function GetRecmdUsersDetails(): Promise<void> {
    if (isRequested) return;
    isRequested = true;
    const reply = await callServer(listMethod, {}, { signal: view.signal, failText: m_strmsgAjaxTimeOut });
    const rows = loadedRows(reply);
    isRequested = rows !== undefined;
    m_nYourRecmdrs = rows?.length ?? 0;
    show(view.find('#divRecmdUsers'), rows ? list(rows) : emptyList(m_strmsgAjaxError));
    view.find('#divRecmdfooter').hidden = m_nYourRecmdrs === 0;
  }

  function InviteConnects(): Promise<void> {
    isRequested = false;
    return fnLoadNonFollowersList(AskedFrom.recommenders);
  }

  return {
    start: GetRecmdUsersDetails,
    taps: {
      GetRecmdUsersDetails,
      InviteConnects,
      MsgUrFlwrsNvgnScreen: () => openFromHere('MMsgUrFollowers.htm', { recommenders: m_nYourRecmdrs }),
    },
    back: () => showpage('MProLanding.htm'),
  };
}

function list(rows: RecommenderRow[]): Markup {
  if (rows.length > 0)
    return html`<p class="list-count">Total : <b>${rows.length}</b></p>${peopleList(rows.map(recommenderRow))}`;
  return html`${emptyList(m_arrRecmdUsersRsltsMsgs.NoRecmdUsersForUser)}
    <button id="btnInviteConnects" class="primary" data-tap="InviteConnects">Invite people to connect with you</button>`;
}

function recommenderRow({ ID, N, IU, IC, L, M }: RecommenderRow): Markup {
  const id = numberOf(ID);
  const name = trimmed(N) || 'Name not Provided';
  return personRow(
    id,
    html`${picture({ UI: id, PN: name, IU, IC })}<b class="name">${name}</b><p>${placeLine(L)}</p>${numberCell(trimmed(M))}`,
  );
}

/** A masked number can't be dialled. */
function numberCell(number: string): Markup {
  if (!number || number.toLowerCase() === 'undefined') return html``;
  return html`<div class="number">${number.startsWith('*') ? number : GetMobileLink(number)}</div>`;
}
