/** The page on which the benchmark draws a result list, as the app does and from a ready string. */
import '../src/styles/app.css';
import { GetGlobalSearchResults } from '../src/api/discovery.ts';
import { readReply } from '../src/api/envelope.ts';
import type { ReplyOf } from '../src/api/method.ts';
import { show } from '../src/core/markup.ts';
import { runOn } from '../src/core/state.ts';
import { resultRows } from '../src/discovery/results.ts';
import { browserPhone } from '../src/platform/browser.ts';

runOn(browserPhone);
const list = document.querySelector('#list') as HTMLElement;

/** Milliseconds from the reply's text to the laid out list. */
function time(draw: () => void): number {
  list.replaceChildren();
  list.getBoundingClientRect();
  const start = performance.now();
  draw();
  list.getBoundingClientRect();
  return performance.now() - start;
}

export interface RowsPage {
  drawFromReply(reply: string): number;
  /** Renders the previous list's HTML as it is, for a baseline. */
  drawReadyString(): number;
}

let ready = '';
Object.assign(window, {
  drawFromReply(reply: string) {
    const taken = time(() => {
      const read = readReply(GetGlobalSearchResults, ['1', reply]);
      show(list, resultRows((read as ReplyOf<typeof GetGlobalSearchResults>).professionals));
    });
    ready = list.innerHTML;
    return taken;
  },
  drawReadyString: () =>
    time(() => {
      list.innerHTML = ready;
    }),
} satisfies RowsPage);
