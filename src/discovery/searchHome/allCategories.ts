/** The search home's list of all keywords, under their professions. */
import { GetKeywordsToDisplayGlblSrch, GetProfessionsMaster, type KeywordItem } from '../../api/discovery.ts';
import { html, type Markup } from '../../core/markup.ts';
import { callServer } from '../../core/server.ts';
import type { Owner } from '../../core/signals.ts';
import { labelled } from '../../device/keywords/picks.ts';
import { ServerContent } from '../../shell/serverContent.ts';
import { keywordEntry } from '../keywords/entry.ts';

/**
 * A profession with its keywords; `load` passes on only those with at least one.
 */
interface Group {
  profession: string;
  keywords: KeywordItem[];
}

/**
 * Connects `load`, which gets the data, with `draw`, which turns the groups into sections. The
 * search home calls `open` on the returned object when it shows the categories.
 */
export function allCategories(element: HTMLElement, owner: Owner): ServerContent<Group[]> {
  return new ServerContent(element, owner, {
    load,
    draw: (groups) => html`<p class="list-count">Or choose from list below</p>${groups.map(section)}`,
    empty: 'No profession exist',
  });
}

/**
 * Null means that at least one reply is missing, which differs from an empty list, where both came
 * but no profession has a keyword.
 */
async function load(signal: AbortSignal): Promise<Group[] | null> {
  const request = { ProfessionId: 0, strName: '', TableType: 2 } as const;
  // Neither request needs the other's reply, so they run side by side under one signal.
  const [listed, known] = await Promise.all([
    callServer(GetProfessionsMaster, {}, { signal }),
    callServer(GetKeywordsToDisplayGlblSrch, request, { signal, failText: null }),
  ]);
  if (!listed || !known) return null;
  const all = labelled(known.keywords);
  // Groups keep the order of the professions. Keywords are matched by `PID`: professions 1 and 2
  // with keywords of 2 and 3 give a single group, for 2, and the keyword of 3 is left out.
  return listed.professions
    .map(({ PID, PN }) => ({ profession: PN, keywords: all.filter((keyword) => keyword.PID === PID) }))
    .filter(({ keywords }) => keywords.length > 0);
}

function section({ profession, keywords }: Group): Markup {
  return html`<section><h2 class="caption">${profession.toUpperCase()}</h2><div class="rows">${keywords.map(keywordEntry)}</div></section>`;
}
