import { GetKeywordsForGlblSrch, type KeywordItem } from '../../api/discovery.ts';
import { callServer } from '../../core/server.ts';
import { latest, type Owner } from '../../core/signals.ts';
import { comparable } from '../../core/text.ts';
import { keywordNamed, labelled } from '../../device/keywords/picks.ts';
import { isLongEnough, suggestUnder } from '../../device/suggestions.ts';

/** Suggests the server's keywords under the search box while the user types. */
export function suggestKeywords(
  input: HTMLInputElement,
  owner: Owner,
  choose: (keyword: KeywordItem) => void,
) {
  const suggestions = suggestUnder<KeywordItem>(input, { label: ({ label }) => label, choose });
  const nextSignal = latest(owner);
  let keywords: KeywordItem[] = [];

  async function suggest(): Promise<void> {
    const signal = nextSignal();
    if (!isLongEnough(input)) keywords = [];
    offerFitting();
    if (!isLongEnough(input)) return;
    const request = { ProfessionId: 0, strName: input.value, TableType: 2 } as const;
    // No overlay: it would block the user while they type.
    const reply = await callServer(GetKeywordsForGlblSrch, request, {
      signal,
      overlay: false,
      failText: null,
    });
    if (!reply) return;
    keywords = labelled(reply.keywords);
    offerFitting();
  }

  /** Filters the last suggestions, which may still match while the next ones load. */
  function offerFitting(): void {
    const text = comparable(input.value);
    suggestions.offer(keywords.filter(({ label }) => comparable(label).includes(text)));
  }

  input.addEventListener('input', suggest);
  return {
    named: (text: string) => keywordNamed(keywords, text),
    /** Closes the list and aborts a pending request. */
    close(): void {
      nextSignal();
      suggestions.offer([]);
    },
  };
}
