/** The result list: professionals in groups, by how the user knows them. */
import { type ProfessionalRow, Relation } from '../api/discovery.ts';
import { html, type Markup } from '../core/markup.ts';
import { isOwn, peopleList, professionalRow } from './rows.ts';

/** In display order. Rows with any other relation are left out. */
const HEADERS: readonly [relation: number | 'self', header: string][] = [
  ['self', 'Yourself'],
  [Relation.knownToUser, 'Pros known to you'],
  [Relation.recommendedByFriends, 'Pros recommended by friends'],
  [Relation.other, 'Other Pros listed on Kovira'],
];

/** Draws a search's rows. One group alone needs no header, unless it is the user's own row. */
export function resultRows(rows: ProfessionalRow[]): Markup {
  const groups = HEADERS.map(([group, header]) => ({
    group,
    header,
    members: rows.filter((row) => groupOf(row) === group),
  })).filter(({ members }) => members.length > 0);
  const hasHeaders = groups.length > 1 || groups[0]?.group === 'self';
  return html`${groups.map(
    ({ header, members }) => html`${hasHeaders && html`<h2>${header}</h2>`}${list(members)}`,
  )}`;
}

/** Draws a list that has no groups, without the user's own row. */
export function othersRows(rows: ProfessionalRow[]): Markup {
  return list(rows.filter((row) => !isOwn(row)));
}

function groupOf(row: ProfessionalRow): number | 'self' {
  return isOwn(row) ? 'self' : row.TAT || Relation.other;
}

function list(rows: ProfessionalRow[]): Markup {
  return peopleList(rows.map((row) => professionalRow(row)));
}
