/** "Add Professional Connects", a pane of Direct Connects: the contacts who can be listed as professionals. */
import { type ContactWithoutProRow, GetCntsWOPros } from '../../api/directConnects.ts';
import { html, type Markup, show, tapFor } from '../../core/markup.ts';
import { callServer } from '../../core/server.ts';
import { cmn_ContactsCall, waitForSync } from '../../device/contacts.ts';
import { filterBox, filterRows, onFilter } from '../../device/lists/filter.ts';
import { emptyList, ServerContent } from '../../shell/serverContent.ts';
import type { View } from '../../shell/view.ts';
import { professionDialog } from './professionDialog.ts';

const NO_CONTACTS =
  'To add professionals from your phone, please give Kovira access to your contacts.\nTap Settings > Permissions, and turn ‘Contacts’ on.';
const SHORTEST_SEARCH = 3;

const tap = tapFor<{ OpenSpecializationsPopup(contact: ContactWithoutProRow): unknown }>();

/** `saving` is called before each save. */
export function openAddConnects(view: View, saving: () => void) {
  show(view.find('.filter'), filterBox('txtSearchProContacts', 'Search Contacts'));
  const box = view.find<HTMLInputElement>('#txtSearchProContacts');
  // `saved` uses `contacts`, which is declared only below. That works because the dialog calls it
  // after a save, when both exist.
  const dialog = professionDialog(view, saving, saved);
  const contacts = new ServerContent(view.find('#tblProContactsInfo'), view, {
    load: async (signal) => (await callServer(GetCntsWOPros, {}, { signal }))?.contacts,
    draw(rows) {
      // A search that is too short counts as none. This matters when the list is drawn for another
      // reason, such as a reload, while two letters are in the box: all contacts appear.
      const matching = filterRows(rows, isTooShort(box.value) ? '' : box.value, ({ N }) => [N]);
      return matching.length > 0
        ? html`<ul class="rows">${matching.map(contactRow)}</ul>`
        : emptyList(NO_CONTACTS);
    },
  });

  // Setting the value from code fires no input event, so the filter doesn't notice and the list
  // has to be redrawn here. It serves both as a tap and as the last step after a save.
  function cfd_Cleardata(): void {
    dialog.close();
    box.value = '';
    contacts.redraw();
  }

  // The contact is first dropped from the rows already loaded, so it vanishes at once and can't be
  // added again during the reload. The reload then brings the server's list.
  async function saved({ I }: ContactWithoutProRow): Promise<void> {
    contacts.data = contacts.data?.filter((contact) => contact.I !== I);
    cfd_Cleardata();
    await contacts.reload();
  }

  // The list opens before the phone's contacts are dealt with, so the pane isn't blank meanwhile.
  // It is loaded again only if `waitForSync` reports success.
  async function start(): Promise<void> {
    contacts.open();
    await cmn_ContactsCall();
    if (await waitForSync()) await contacts.reload();
  }

  onFilter(box, () => {
    // The first two letters leave the list as it is, and the third filters it. Emptying the box
    // brings all contacts back, since `isTooShort` is false for an empty search.
    if (!isTooShort(box.value)) contacts.redraw();
  });

  return { start, taps: { ...dialog.taps, cfd_Cleardata } };
}

/**
 * Blanks at the ends don't count: "ab " is too short with 2 characters, while "abc" is long
 * enough.
 */
function isTooShort(typed: string): boolean {
  const { length } = typed.trim();
  return length > 0 && length < SHORTEST_SEARCH;
}

/**
 * The tap carries the contact's `I`, by which `saved` later finds the row to drop.
 */
function contactRow({ I, N, M }: ContactWithoutProRow): Markup {
  return html`<li class="row"><p><b>${N}</b><span class="soft">${M}</span></p><button aria-label="Add ${N}" ${tap('OpenSpecializationsPopup', { I, N, M })}>Add</button></li>`;
}
