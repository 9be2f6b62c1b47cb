/** The listing: three tabs, of which one at a time is loaded. */

import type { RowsReply } from '../../api/method.ts';
import { GetAllRequestForService, GetRequestForServiceNew, GetRFSResponseNew } from '../../api/questions.ts';
import { loadedRows, textInsteadOf } from '../../core/lists.ts';
import { html, type Markup, show } from '../../core/markup.ts';
import { callServer } from '../../core/server.ts';
import { latest } from '../../core/signals.ts';
import { Panes } from '../../shell/panes.ts';
import type { View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { publicRow, receivedRow, sentRow } from './rows.ts';
import { specialtyFilter } from './specialtyFilter.ts';

/** The tabs, named as in the visit reports. */
export type Tab = 'ForYou' | 'FromYou' | 'AllQustns';

export type QuestionListing = ReturnType<typeof questionListing>;

export function questionListing(view: View) {
  const tabs = new Panes<Tab>(view, ['AllQustns', 'FromYou', 'ForYou']);
  const message = view.find('#divEmptyListingInfo');
  const filter = specialtyFilter(view, (specialty) => load('AllQustns', specialty));
  const nextSignal = latest(view);
  /** The tab whose list is up to date. */
  let loaded: Tab | undefined;

  async function load(tab: Tab, specialty = 0): Promise<void> {
    const signal = nextSignal();
    if (signal.aborted) return;
    const list = view.find(`ul[data-pane="${tab}"]`);
    if (tab !== tabs.current) {
      list.replaceChildren();
      tabs.show(tab);
    }
    if (!specialty) filter.clear();
    loaded = tab;
    message.textContent = '';
    ManageScreenNavigations(view.page, tab);
    const rows = await fetchRows(tab, specialty, signal);
    if (signal.aborted) return;
    show(list, html`${rows}`);
    if (!rows) loaded = undefined;
    message.textContent = textInsteadOf(rows, 'No questions found');
    if (rows?.length && tab === 'AllQustns') view.find('#divSearchbox').hidden = false;
  }

  return {
    get tab(): Tab {
      return tabs.current;
    },
    /** Shows a tab, and loads its list unless that is the loaded one. */
    async open(tab: Tab): Promise<void> {
      filter.clearError();
      if (tab !== loaded) await load(tab);
    },
    /** Shows a tab with its list loaded anew. */
    reload: (tab: Tab) => load(tab),
    /** Before a change is sent: whatever becomes of it, the next tap on the tab loads the list again. */
    expire(): void {
      loaded = undefined;
    },
  };
}

/** Undefined if the list didn't load. */
async function fetchRows(tab: Tab, RFSProfID: number, signal: AbortSignal): Promise<Markup[] | undefined> {
  if (tab === 'ForYou') return drawn(await callServer(GetRFSResponseNew, {}, { signal }), receivedRow);
  if (tab === 'FromYou') return drawn(await callServer(GetRequestForServiceNew, {}, { signal }), sentRow);
  return drawn(await callServer(GetAllRequestForService, { RFSProfID }, { signal }), publicRow);
}

function drawn<Row>(reply: RowsReply<Row> | null, draw: (row: Row) => Markup): Markup[] | undefined {
  return loadedRows(reply)?.map(draw);
}
