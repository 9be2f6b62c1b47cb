/** A row of Direct Connects, and its "Recommend" switch. */
import { type DirectConnectRow, UpdateSecurityType } from '../../api/directConnects.ts';
import { html, type Markup, tapFor } from '../../core/markup.ts';
import { m_arrPrfsnlCntctsMsgs } from '../../core/messages/discovery.ts';
import { save } from '../../core/server.ts';
import { joined, trimmed } from '../../core/text.ts';
import { numberOf } from '../../core/values.ts';
import { asProfessional, call, listingOf, name, picture, place, ratings } from '../../discovery/cells.ts';
import { personRow } from '../../discovery/rows.ts';
import type { View } from '../../shell/view.ts';

const tap = tapFor<{ ShareMyPrfsnlCntcts(id: number): unknown }>();

export function connectRow(row: DirectConnectRow): Markup {
  const professional = asProfessional(row);
  const listing = { TT: listingOf(row.T), PT: numberOf(row.PT) };
  return personRow(
    professional.UI,
    html`${picture(professional)}${name(professional, 'DirectConnects', listing)}<p>${joined(row.TTL, row.BN)}</p><p>${place(professional)}</p>${ratings(professional, listing)}${recommendSwitch(row)}${call(professional)}`,
  );
}

/** The row under the field names that the shared cells read. */
function asProfessional({ PUI, PUN, PSP, PCON, L, ...same }: DirectConnectRow) {
  const own = { UI: numberOf(PUI), PN: PUN, SP: PSP, CON: PCON, L: String(L) };
  return asProfessional({ ...same, ...own, PB: '', TRec: 0, SD: '' });
}

function recommendSwitch(row: DirectConnectRow): Markup {
  const id = numberOf(row.PUI);
  const action = id && numberOf(row.PT) ? tap('ShareMyPrfsnlCntcts', id) : html`disabled`;
  return html`<label class="recommend"><button role="switch" aria-checked="${String(isRecommended(row))}" aria-label="Recommend ${trimmed(row.PUN)}" ${action}></button>Recommend</label>`;
}

/** The switch moves only once the server has saved the change. */
export async function ShareMyPrfsnlCntcts(row: DirectConnectRow | undefined, view: View): Promise<void> {
  if (!row) return;
  const id = numberOf(row.PUI);
  const SecurityType = isRecommended(row) ? 0 : 1;
  const reply = await save(
    UpdateSecurityType,
    { PrfsnlUserId: id, ProfessionType: numberOf(row.PT), SecurityType, TableType: listingOf(row.T) },
    { failText: m_arrPrfsnlCntctsMsgs.MsgFailToSshare, mayLeave: true },
  );
  if (!reply) return;
  row.ST = SecurityType;
  for (const control of view.findAll(`[data-user="${id}"] [role=switch]`)) {
    control.ariaChecked = String(isRecommended(row));
  }
}

function isRecommended({ ST }: DirectConnectRow): boolean {
  return [1, 2].includes(numberOf(ST));
}
