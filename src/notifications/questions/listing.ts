/** The listing: three tabs, each with a list that is loaded whenever the user comes to it. */
import { GetAllRequestForService, GetRequestForServiceNew, GetRFSResponseNew } from '../../api/questions.ts';
import { html, type Markup } from '../../core/markup.ts';
import { callServer } from '../../core/server.ts';
import { Panes } from '../../shell/panes.ts';
import { ServerContent } from '../../shell/serverContent.ts';
import type { View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { publicRow, receivedRow, sentRow } from './rows.ts';
import { specialtyFilter } from './specialtyFilter.ts';

/** The tabs, named as in the visit reports. */
export type Tab = 'ForYou' | 'FromYou' | 'AllQustns';

export type QuestionListing = ReturnType<typeof questionListing>;

export function questionListing(view: View) {
  const tabs = new Panes<Tab>(view, ['AllQustns', 'FromYou', 'ForYou']);
  const filter = specialtyFilter(view, () => lists.AllQustns.reload());
  const lists = {
    ForYou: list('ForYou', receivedRow, (signal) => callServer(GetRFSResponseNew, {}, { signal })),
    FromYou: list('FromYou', sentRow, (signal) => callServer(GetRequestForServiceNew, {}, { signal })),
    AllQustns: list('AllQustns', publicRow, (signal) =>
      callServer(GetAllRequestForService, { RFSProfID: filter.specialty }, { signal }),
    ),
  };

  function list<Row>(
    tab: Tab,
    draw: (row: Row) => Markup,
    load: (signal: AbortSignal) => Promise<{ questions: Row[] } | null>,
  ) {
    return new ServerContent(view.find(`#div${tab}`), tabs, {
      async load(signal) {
        ManageScreenNavigations(view.page, tab);
        return (await load(signal))?.questions;
      },
      draw: (rows) => html`<ul class="cards questions">${rows.map(draw)}</ul>`,
      empty: 'No questions found',
      shown(rows) {
        if (tab === 'AllQustns' && rows.length > 0) view.find('#divSearchbox').hidden = false;
      },
    });
  }

  /** Shows a tab with its list loaded anew. */
  async function reload(tab: Tab): Promise<void> {
    filter.clear();
    if (tab !== tabs.current) tabs.show(tab);
    await lists[tab].reload();
  }

  return {
    get tab(): Tab {
      return tabs.current;
    },
    reload,
    /** Shows a tab. The visible one's list is loaded only if it is out of date. */
    async open(tab: Tab): Promise<void> {
      filter.clearError();
      await (tab === tabs.current ? lists[tab].open() : reload(tab));
    },
    /** Before a change is sent: whatever becomes of it, the visible list is then out of date. */
    expire: () => lists[tabs.current].expire(),
  };
}
