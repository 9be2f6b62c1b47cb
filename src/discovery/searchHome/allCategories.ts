/** The search home's list of all keywords, under their professions. */
import { GetKeywordsToDisplayGlblSrch, GetProfessionsMaster } from '../../api/discovery.ts';
import { m_strmsgAjaxError } from '../../core/dialogs.ts';
import { html, type Markup } from '../../core/markup.ts';
import { callServer, rowsIn } from '../../core/server.ts';
import { numberOf } from '../../core/values.ts';
import { labelled } from '../../device/keywords/picks.ts';
import { receivedProfessions } from '../../places/professions.ts';
import { keywordEntry } from '../keywords/entry.ts';
import { emptyList } from '../rows.ts';

export async function loadAllCategories(signal: AbortSignal): Promise<Markup> {
  const request = { ProfessionId: 0, strName: '', TableType: 2 } as const;
  const [professions, keywords] = await Promise.all([
    callServer(GetProfessionsMaster, {}, { signal }),
    callServer(GetKeywordsToDisplayGlblSrch, request, { signal, failText: null }),
  ]);
  const named = receivedProfessions(professions);
  if (professions?.[0] !== '1' || keywords?.[0] !== '1') return emptyList(m_strmsgAjaxError);
  const all = labelled(rowsIn(keywords[1]));
  const groups = named.map(({ PID, PN }) =>
    group(PN, all.filter((keyword) => numberOf(keyword.PID) === numberOf(PID)).map(keywordEntry)),
  );
  return html`${groups.length > 0 && html`<p class="list-count">Or choose from list below</p>`}${groups}`;
}

function group(profession: string, entries: Markup[]): Markup {
  if (entries.length === 0) return html``;
  return html`<section><h2 class="caption">${profession.toUpperCase()}</h2><div class="rows">${entries}</div></section>`;
}
