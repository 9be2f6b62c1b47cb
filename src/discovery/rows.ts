/** The look of every list of people. A list puts its rows together from `cells.ts` and from cells of its own. */
import './rows.css';
import type { ProfessionalRow } from '../api/discovery.ts';
import { html, type Markup } from '../core/markup.ts';
import { core } from '../core/state.ts';
import {
  asProfessional,
  belongsTo,
  call,
  distance,
  favourite,
  name,
  picture,
  place,
  ratings,
  recommenders,
  share,
  title,
} from './cells.ts';

export function peopleList(rows: readonly Markup[]): Markup {
  return html`<ul class="people settles">${rows}</ul>`;
}

/** One row. `rows.css` lists the cells that it can hold. */
export function personRow(userId: number, cells: Markup): Markup {
  return html`<li ${belongsTo(userId)}>${cells}</li>`;
}

/** A professional's row with all its cells. `subPage` names the list in the visit report of the card. */
export function professionalRow(row: ProfessionalRow, subPage?: string): Markup {
  const professional = asProfessional(row);
  return personRow(
    row.UI,
    html`${picture(professional)}${name(professional, subPage)}<p>${title(professional)}</p><p>${place(professional)}</p><b class="distance">${distance(professional)}</b>${ratings(professional)}${recommenders(professional)}${share(professional)}${call(professional)}${!isOwn(row) && favourite(professional)}`,
  );
}

export function isOwn({ UI }: Pick<ProfessionalRow, 'UI'>): boolean {
  return UI === Number(core.m_strUserId);
}
