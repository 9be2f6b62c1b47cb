import type { KeywordItem } from '../../api/discovery.ts';
import { html, type Markup, tapFor } from '../../core/markup.ts';

const tap = tapFor<{ NL_PopularSearch(keyword: KeywordItem): unknown }>();

/** A keyword in a list of categories. Its screen searches it as `NL_PopularSearch`. */
export function keywordEntry({ label, PID, SID }: KeywordItem): Markup {
  return html`<button class="row" ${tap('NL_PopularSearch', { label, PID, SID })}><i class="icon" data-icon="search"></i>${label}</button>`;
}
