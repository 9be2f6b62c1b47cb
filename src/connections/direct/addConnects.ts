/** "Add Professional Connects", a pane of Direct Connects: the contacts who can be listed as professionals. */
import { type ContactWithoutProRow, GetCntsWOPros } from '../../api/directConnects.ts';
import { m_strmsgAjaxError } from '../../core/dialogs.ts';
import { loadedRows } from '../../core/lists.ts';
import { html, type Markup, show, tapFor } from '../../core/markup.ts';
import { callServer } from '../../core/server.ts';
import { latest } from '../../core/signals.ts';
import { trimmed } from '../../core/text.ts';
import { cmn_ContactsCall, waitForSync } from '../../device/contacts.ts';
import { filterBox, filterRows, onFilter } from '../../device/lists/filter.ts';
import type { View } from '../../shell/view.ts';
import { professionDialog } from './professionDialog.ts';

const NO_CONTACTS =
  'To add professionals from your phone, please give Kovira access to your contacts.\nTap Settings > Permissions, and turn ‘Contacts’ on.';
const SHORTEST_SEARCH = 3;

const tap = tapFor<{ OpenSpecializationsPopup(contact: ContactWithoutProRow): unknown }>();

/** `signal` is aborted when the pane is left. `added` is called after each save. */
export function openAddConnects(view: View, signal: AbortSignal, added: () => void) {
  show(view.find('.filter'), filterBox('txtSearchProContacts', 'Search Contacts'));
  const box = view.find<HTMLInputElement>('#txtSearchProContacts');
  const message = view.find('#tblProNoContactsInfo');
  const dialog = professionDialog(view, signal, saved);
  const nextLoad = latest({ signal });
  let contacts: ContactWithoutProRow[] = [];

  /** Lists the contacts who can be added as professionals. */
  async function GetCntsWithOutProfs(): Promise<void> {
    const loading = nextLoad();
    const rows = loadedRows(await callServer(GetCntsWOPros, {}, { signal: loading }));
    if (loading.aborted) return;
    if (rows) {
      contacts = rows;
      draw();
    } else if (contacts.length === 0) {
      message.textContent = m_strmsgAjaxError;
    }
  }

  function draw(): void {
    const text = isTooShort(box.value) ? '' : box.value;
    const matching = filterRows(contacts, text, ({ N }) => [N]);
    show(view.find('#tblProContactsInfo'), html`${matching.map(contactRow)}`);
    message.textContent = matching.length > 0 ? '' : NO_CONTACTS;
  }

  function cfd_Cleardata(): void {
    dialog.close();
    box.value = '';
    draw();
  }

  async function saved(contact: ContactWithoutProRow): Promise<void> {
    added();
    contacts = contacts.filter(({ I }) => I !== contact.I);
    cfd_Cleardata();
    await GetCntsWithOutProfs();
  }

  async function start(): Promise<void> {
    GetCntsWithOutProfs();
    await cmn_ContactsCall();
    if (await waitForSync()) await GetCntsWithOutProfs();
  }

  onFilter(box, () => {
    if (contacts.length > 0 && !isTooShort(box.value)) draw();
  });

  return { start, taps: { ...dialog.taps, cfd_Cleardata } };
}

function isTooShort(typed: string): boolean {
  const { length } = typed.trim();
  return length > 0 && length < SHORTEST_SEARCH;
}

function contactRow({ I, N, M }: ContactWithoutProRow): Markup {
  return html`<li class="row"><p><b>${trimmed(N)}</b><span class="soft">${trimmed(M)}</span></p><button aria-label="Add ${trimmed(N)}" ${tap('OpenSpecializationsPopup', { I, N, M })}>Add</button></li>`;
}
