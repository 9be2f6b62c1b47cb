/** The overlay in which professional types of one profession are picked from a list. */
import '../../screens/MProfessionalTypes.css';
import type { KeywordItem } from '../../api/discovery.ts';
import { GetAllProfessionSpecializations } from '../../api/questions.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { html, type Markup, show, tapFor } from '../../core/markup.ts';
import { m_arrEdtPrfleMsgs } from '../../core/messages/account.ts';
import { m_arrSpclztnMsgs } from '../../core/messages/common.ts';
import { callServer } from '../../core/server.ts';
import { filled } from '../../core/text.ts';
import { labelled } from '../../device/keywords/picks.ts';
import { filterBox, filterRows, onFilter } from '../../device/lists/filter.ts';
import markup from '../../screens/MProfessionalTypes.htm?raw';
import { ServerContent } from '../../shell/serverContent.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';

const tap = tapFor<{ Spclztn_SelOrDeselRow(at: number): void }>();

interface Args {
  profession: number;
}

/** The result is the picked types, in pick order. */
export const typePicker: Screen<Args, KeywordItem[]> = { markup, open };

function open(view: View<KeywordItem[]>, { profession }: Args): Behaviour {
  // Must come before the lookup below, which finds the input that is drawn here.
  show(view.find('search'), filterBox('txtSpclztnSrchName', 'Search Professional Type'));
  const search = view.find<HTMLInputElement>('#txtSpclztnSrchName');
  // Membership goes by object identity, so picks match only the very objects held in `types.data`.
  // A set also keeps insertion order, which gives the result its pick order.
  const selection = new Set<KeywordItem>();
  const types = new ServerContent(view.find('#speclzn-list'), view, {
    async load(signal) {
      const request = { ProfessionId: profession, Mode: 2 } as const;
      const reply = await callServer(GetAllProfessionSpecializations, request, { signal });
      // The alert doesn't end the load: the reply's keywords are still returned and drawn.
      if (reply && reply.status !== '1') ZNAlert('No professional types exist for the selected profession');
      return reply && labelled(reply.keywords);
    },
    draw: (rows) => html`<div class="rows">${rows.map(typeRow)}</div>`,
    shown: showState,
  });

  /** Marks what is picked and hides what the search leaves out. */
  function showState(): void {
    const { data } = types;
    // The search box is usable before the list has loaded, and then there is nothing to mark.
    if (!data) return;
    const rows = view.findAll('.row');
    const matching = filterRows(data, search.value, ({ label }) => [label]);
    // Rows and data are paired by position, so each entry must draw exactly one `.row`, in order.
    // Rows that don't match are hidden, not removed: if only the second of three matches, it is
    // still row 1 and its tap still passes 1.
    for (const [at, type] of data.entries()) {
      rows[at]?.setAttribute('aria-pressed', String(selection.has(type)));
      rows[at]?.toggleAttribute('hidden', !matching.includes(type));
    }
    // Counts every pick, including those that the current search hides.
    const nCount = selection.size;
    const count = nCount > 0 ? filled(m_arrSpclztnMsgs.msgKeywrdsSlctdCnt, { nCount }) : '';
    view.find('#lblSpclztnMstrSlctdMstrEntriesCnt').textContent = count;
    view.find('#lblSpclztnsNoMstrEntries').textContent =
      matching.length > 0 ? '' : m_arrSpclztnMsgs.msgNoKeywrds;
  }

  function Spclztn_SelOrDeselRow(at: number): void {
    const type = types.data?.[at];
    // `delete` returns true if the type was picked, and that alone unpicks it; otherwise it is
    // added. A type picked again goes to the end: A, B, then A off and on gives B, A.
    if (type && !selection.delete(type)) selection.add(type);
    showState();
  }

  function Spclztn_AddDone(): void {
    // Closes with a plain array of the picks. With none, the overlay stays open and an alert is
    // shown, so the result is never an empty list.
    if (selection.size > 0) view.close([...selection]);
    else ZNAlert(m_arrEdtPrfleMsgs.msgSpecialization);
  }

  onFilter(search, showState);
  return { start: types.open, taps: { Spclztn_SelOrDeselRow, Spclztn_AddDone } };
}

function typeRow({ label }: KeywordItem, at: number): Markup {
  // `at` is the position in the whole list, not among the rows that the search leaves visible.
  return html`<button class="row" ${tap('Spclztn_SelOrDeselRow', at)}>${label}<i class="icon" data-icon="plus"></i></button>`;
}
