import type { KeywordItem } from '../../api/discovery.ts';
import { html, type Markup, tapFor } from '../../core/markup.ts';
import { numberOf } from '../../core/values.ts';

const tap = tapFor<{ NL_PopularSearch(keyword: KeywordItem): unknown }>();

/** A keyword in a list of categories. Its screen searches it as `NL_PopularSearch`. */
export function keywordEntry({ label, PID, SID }: KeywordItem): Markup {
  const search = tap('NL_PopularSearch', { label, PID: numberOf(PID), SID: numberOf(SID) });
  return html`<button class="row" ${search}><i class="icon" data-icon="search"></i>${label}</button>`;
}
