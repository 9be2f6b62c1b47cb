/** "Who's viewed your Profile". The list is loaded first, and the screen opens with it. */
import '../../screens/MProfessionalViewers.css';
import { GetMyProfSrchdViewersDetails, type ProfileViewerRow } from '../../api/recommenders.ts';
import { listDate } from '../../core/dates.ts';
import { html, type Markup, show, tap } from '../../core/markup.ts';
import { m_arrMPMsgs, m_arrPrfsnlViewersMsgs } from '../../core/messages/discovery.ts';
import { callServer } from '../../core/server.ts';
import { visibleSignal } from '../../core/signals.ts';
import { joined } from '../../core/text.ts';
import { picture, placeLine } from '../../discovery/cells.ts';
import { peopleList, personRow } from '../../discovery/rows.ts';
import markup from '../../screens/MProfessionalViewers.htm?raw';
import { openFromHere } from '../../shell/navigation.ts';
import { emptyList } from '../../shell/serverContent.ts';
import type { Screen, View } from '../../shell/view.ts';

/**
 * The reply's viewers become the second argument of `open`. When the call fails, `reply` is null
 * and the user stays where they are; an empty list still opens the screen, which then shows its
 * empty text.
 */
export async function NvgteToProfileViewersScreen(): Promise<void> {
  const reply = await callServer(
    GetMyProfSrchdViewersDetails,
    { ProfessionType: 0 },
    { signal: visibleSignal(), failText: m_arrMPMsgs.FldGetMyPrfsnlViewers, tellsFailure: true },
  );
  if (reply) await openFromHere('MProfessionalViewers.htm', reply.viewers);
}

export const viewers: Screen<ProfileViewerRow[]> = { markup, open };

/**
 * Draws once from the rows it is given and makes no request of its own, so fresh rows come only
 * from another run of `NvgteToProfileViewersScreen`.
 */
function open(view: View, rows: ProfileViewerRow[]) {
  const { MsgPrfsnlViewers, NoContacts } = m_arrPrfsnlViewersMsgs;
  show(
    view.find('#divPrfsnlViewersResults'),
    rows.length > 0
      ? html`<p class="list-count">${MsgPrfsnlViewers}<b>${rows.length}</b></p>${peopleList(rows.map(viewerRow))}`
      : emptyList(NoContacts),
  );
  return {};
}

/** Only a professional has a profile to open. */
function viewerRow({ PUI, PUN, D, L, TTL, BN, PT, T, IU, IC }: ProfileViewerRow): Markup {
  const name = PUN || 'Anonymous user';
  // `PT` decides: if it is 0 or empty, the name is plain bold text; otherwise it is a button that
  // passes on `PUI`, `PT` and `T`.
  const nameCell = PT
    ? html`<button class="name" ${tap('GetFullProfessionalDetails', PUI, PT, T)}>${name}</button>`
    : html`<b class="name">${name}</b>`;
  // `listDate` drops the time: "05/03/2016 10:20:00" becomes "05 Mar 16", or "05 Mar" during 2016
  // itself. A missing or unreadable date leaves the span empty.
  return personRow(
    PUI,
    html`${picture({ UI: PUI, PN: name, IU, IC })}${nameCell}<span class="date">${listDate(D)}</span><p>${joined(TTL, BN)}</p><p>${placeLine(L)}</p>`,
  );
}
