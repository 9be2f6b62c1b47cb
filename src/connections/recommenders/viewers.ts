/** "Who's viewed your Profile". The list is loaded first, and the screen opens with it. */
import '../../screens/MProfessionalViewers.css';
import { GetMyProfSrchdViewersDetails, type ProfileViewerRow } from '../../api/recommenders.ts';
import { listDate } from '../../core/dates.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { loadedRows } from '../../core/lists.ts';
import { html, type Markup, show, tap } from '../../core/markup.ts';
import { m_arrMPMsgs, m_arrPrfsnlViewersMsgs } from '../../core/messages/discovery.ts';
import { callServer } from '../../core/server.ts';
import { joined, trimmed } from '../../core/text.ts';
import { numberOf, textOf } from '../../core/values.ts';
import { picture, placeLine } from '../../discovery/cells.ts';
import { emptyList, peopleList, personRow } from '../../discovery/rows.ts';
import markup from '../../screens/MProfessionalViewers.htm?raw';
import { openFromHere } from '../../shell/navigation.ts';
import { visibleSignal } from '../../shell/screens.ts';
import type { Screen, View } from '../../shell/view.ts';

export async function NvgteToProfileViewersScreen(): Promise<void> {
  const reply = await callServer(
    GetMyProfSrchdViewersDetails,
    { ProfessionType: 0 },
    { signal: visibleSignal() },
  );
  if (!reply) return;
  const rows = loadedRows(reply);
  if (!rows) return ZNAlert(m_arrMPMsgs.FldGetMyPrfsnlViewers);
  await openFromHere('MProfessionalViewers.htm', rows);
}

export const viewers: Screen<ProfileViewerRow[]> = { markup, open };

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
  const id = numberOf(PUI);
  const name = trimmed(PUN) || 'Anonymous user';
  const nameCell = numberOf(PT)
    ? html`<button class="name" ${tap('GetFullProfessionalDetails', id, PT, T)}>${name}</button>`
    : html`<b class="name">${name}</b>`;
  return personRow(
    id,
    html`${picture({ UI: id, PN: name, IU, IC })}${nameCell}<span class="date">${listDate(textOf(D))}</span><p>${joined(TTL, BN)}</p><p>${placeLine(L)}</p>`,
  );
}
