/** The overlay in which professional types of one profession are picked from a list. */
import '../../screens/MProfessionalTypes.css';
import type { KeywordItem } from '../../api/discovery.ts';
import { GetAllProfessionSpecializations } from '../../api/questions.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { html, type Markup, show, tapFor } from '../../core/markup.ts';
import { m_arrEdtPrfleMsgs } from '../../core/messages/account.ts';
import { m_arrSpclztnMsgs } from '../../core/messages/common.ts';
import { callServer, rowsIn } from '../../core/server.ts';
import { filled } from '../../core/text.ts';
import { labelled } from '../../device/keywords/picks.ts';
import { filterBox, filterRows, onFilter } from '../../device/lists/filter.ts';
import markup from '../../screens/MProfessionalTypes.htm?raw';
import type { Behaviour, Screen, View } from '../../shell/view.ts';

const tap = tapFor<{ Spclztn_SelOrDeselRow(at: number): void }>();

interface Args {
  profession: number;
}

/** The result is the picked types, in pick order. */
export const typePicker: Screen<Args, KeywordItem[]> = { markup, open };

function open(view: View<KeywordItem[]>, { profession }: Args): Behaviour {
  show(view.find('search'), filterBox('txtSpclztnSrchName', 'Search Professional Type'));
  const search = view.find<HTMLInputElement>('#txtSpclztnSrchName');
  const list = view.find('#speclzn-list');
  const selection = new Set<KeywordItem>();
  let types: KeywordItem[] = [];

  async function GetAllProfessionSpecialization(): Promise<void> {
    const request = { ProfessionId: profession, Mode: 2 } as const;
    const reply = await callServer(GetAllProfessionSpecializations, request, { signal: view.signal });
    if (!reply) return;
    if (reply[0] !== '1') return ZNAlert('No professional types exist for the selected profession');
    types = labelled(rowsIn(reply[1]));
    show(list, html`${types.map(typeRow)}`);
    showSelection();
    Spclztn_SrchAndDisplayData();
  }

  function showSelection(): void {
    for (const [at, type] of types.entries()) {
      list.children[at]?.setAttribute('aria-pressed', String(selection.has(type)));
    }
    const nCount = selection.size;
    const text = nCount > 0 ? filled(m_arrSpclztnMsgs.msgKeywrdsSlctdCnt, { nCount }) : '';
    view.find('#lblSpclztnMstrSlctdMstrEntriesCnt').textContent = text;
  }

  function Spclztn_SrchAndDisplayData(): void {
    const matching = filterRows(types, search.value, ({ label }) => [label]);
    for (const [at, type] of types.entries())
      list.children[at]?.toggleAttribute('hidden', !matching.includes(type));
    view.find('#lblSpclztnsNoMstrEntries').textContent =
      matching.length > 0 ? '' : m_arrSpclztnMsgs.msgNoKeywrds;
  }

  function Spclztn_SelOrDeselRow(at: number): void {
    const type = types[at];
    if (type && !selection.delete(type)) selection.add(type);
    showSelection();
  }

  function Spclztn_AddDone(): void {
    if (selection.size > 0) view.close([...selection]);
    else ZNAlert(m_arrEdtPrfleMsgs.msgSpecialization);
  }

  onFilter(search, Spclztn_SrchAndDisplayData);
  return { start: GetAllProfessionSpecialization, taps: { Spclztn_SelOrDeselRow, Spclztn_AddDone } };
}

function typeRow({ label }: KeywordItem, at: number): Markup {
  return html`<button class="row" ${tap('Spclztn_SelOrDeselRow', at)}>${label}<i class="icon" data-icon="plus"></i></button>`;
}
