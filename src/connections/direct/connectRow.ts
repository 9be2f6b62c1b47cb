/** A row of Direct Connects, and its "Recommend" switch. */
import { type DirectConnectRow, UpdateSecurityType } from '../../api/directConnects.ts';
import { html, type Markup, tapFor } from '../../core/markup.ts';
import { m_arrPrfsnlCntctsMsgs } from '../../core/messages/discovery.ts';
import { save } from '../../core/server.ts';
import { joined } from '../../core/text.ts';
import { asProfessional, call, name, picture, place, ratings } from '../../discovery/cells.ts';
import { personRow } from '../../discovery/rows.ts';
import type { View } from '../../shell/view.ts';

/**
 * Draws one connect as a row of cells and handles the tap on its switch. The tap carries only the
 * id `PUI`; the screen finds the row again and passes it to `ShareMyPrfsnlCntcts`, which saves,
 * writes the new `ST` into that same object and then sets the switches in the view.
 */
const tap = tapFor<{ ShareMyPrfsnlCntcts(id: number): unknown }>();

export function connectRow(row: DirectConnectRow): Markup {
  const { PUI, PUN, PSP, PCON, T, PT, ...same } = row;
  // The shared cells read these names, so the person's fields are renamed; spread last, they win
  // over equal names in `same`.
  const own = { UI: PUI, PN: PUN, SP: PSP, CON: PCON, PB: [], TRec: 0, SD: '' };
  const professional = asProfessional({ ...same, ...own });
  const listing = { TT: T, PT };
  return personRow(
    PUI,
    html`${picture(professional)}${name(professional, 'DirectConnects', listing)}<p>${joined(row.TTL, row.BN)}</p><p>${place(professional)}</p>${ratings(professional, listing)}${recommendSwitch(row)}${call(professional)}`,
  );
}

function recommendSwitch(row: DirectConnectRow): Markup {
  // The save sends both the id and `PT`, so a row that lacks either gets a disabled switch.
  const action = row.PUI && row.PT ? tap('ShareMyPrfsnlCntcts', row.PUI) : html`disabled`;
  return html`<label class="recommend"><button role="switch" aria-checked="${String(isRecommended(row))}" aria-label="Recommend ${row.PUN}" ${action}></button>Recommend</label>`;
}

/** The switch moves only once the server has saved the change. */
export async function ShareMyPrfsnlCntcts(row: DirectConnectRow, view: View): Promise<void> {
  // `ST` 1 and 2 both count as on: a tap turns 2 into 0, and the next tap gives 1, not 2.
  const SecurityType = isRecommended(row) ? 0 : 1;
  const reply = await save(
    UpdateSecurityType,
    { PrfsnlUserId: row.PUI, ProfessionType: row.PT, SecurityType, TableType: row.T },
    { failText: m_arrPrfsnlCntctsMsgs.MsgFailToSshare, mayLeave: true },
  );
  if (!reply) return;
  // Changing the loaded row itself keeps the switch right when a filter redraws the list.
  row.ST = SecurityType;
  for (const control of view.findAll(`[data-user="${row.PUI}"] [role=switch]`)) {
    control.ariaChecked = String(isRecommended(row));
  }
}

function isRecommended({ ST }: DirectConnectRow): boolean {
  return ST === 1 || ST === 2;
}
