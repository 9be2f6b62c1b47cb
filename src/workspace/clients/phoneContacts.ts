/** A picker over the whole phone book, and the picked contacts as chips. */
import type { SyncedContact } from '../../api/device.ts';
import { html, type Markup, show, tapFor } from '../../core/markup.ts';
import { m_arrAddClientMsgs } from '../../core/messages/workspace.ts';
import { settings } from '../../core/settings.ts';
import { sortedByName } from '../../device/lists/filter.ts';
import { phoneContactsFor } from '../../device/lists/phoneContacts.ts';
import { SelectionList } from '../../device/lists/selectionList.ts';
import markup from '../../screens/MPhoneContacts.htm?raw';
import { goBack } from '../../shell/navigation.ts';
import { Panes } from '../../shell/panes.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';

const tap = tapFor<{ CntcIntrfc_RemoveListItem(id: number): void }>();

export const phoneContacts: Screen = { markup, open };

/**
 * Two panes work on one list of picks: the picker ticks its rows from `picked`, and the chips are
 * drawn from it. Ticks in the picker don't count as picks until the user confirms them.
 */
function open(view: View): Behaviour {
  const panes = new Panes(view, ['picker', 'picked']);
  const list = new SelectionList<SyncedContact>(view.find('#divContactsInfo'), {
    filter: { id: 'txtSearchContacts', label: 'Search Phone Contacts' },
    empty: m_arrAddClientMsgs.NoRsltsPhne,
    noMatch: m_arrAddClientMsgs.NoRsltsFrPhneSrch,
    noneSelected: m_arrAddClientMsgs.NoRsltsPhneAlrt,
  });
  // Replaced as a whole, never changed in place. `showChips` sets it together with the drawn
  // chips, and `RefreshContacts` empties it.
  let picked: SyncedContact[] = [];

  /** Lists the phone's contacts, with the picked ones ticked. */
  async function GetSlctdCntsList(): Promise<void> {
    panes.show('picker');
    const contacts = await phoneContactsFor(list, panes.signal, {
      refused: m_arrAddClientMsgs.NoRsltsPhne,
      failed: `Your contacts could not be read. Please try again, or call our support at ${settings.supportPhone}.`,
    });
    // Contacts are matched by ID, so a row that has just been read is ticked even if it isn't the
    // same object as the one picked earlier.
    const ticked = new Set(picked.map(({ ID }) => ID));
    if (contacts) list.showRows(sortedByName(contacts), ({ ID }) => ticked.has(ID));
  }

  // Starts over. The picks have to be emptied before the list is read, since `GetSlctdCntsList`
  // ticks whatever `picked` still holds.
  function RefreshContacts(): Promise<void> {
    picked = [];
    view.find<HTMLInputElement>('#txtSearchContacts').value = '';
    return GetSlctdCntsList();
  }

  // Confirming a selection and removing a chip both end here, so the stored picks and the visible
  // chips can't drift apart.
  function showChips(contacts: SyncedContact[]): void {
    picked = contacts;
    show(view.find('#divMultContacts'), html`${contacts.map(chip)}`);
    panes.show('picked');
  }

  return {
    start: GetSlctdCntsList,
    taps: {
      GetSlctdCntsList,
      RefreshContacts,
      // With nothing ticked, the `&&` stops before `showChips`, and the picker stays open with the
      // earlier picks unchanged.
      CntctIntrfc_PopulateSelectedData: () =>
        list.requireSelection() && showChips(list.selected('list order')),
      // With the IDs 3, 7 and 9 picked, removing 7 draws 3 and 9 again. Removing the last chip
      // leaves the pane open and empty.
      CntcIntrfc_RemoveListItem: (id: number) => showChips(picked.filter(({ ID }) => ID !== id)),
    },
    // From the picker, back returns to the chips if there are picks, and drops ticks that weren't
    // confirmed. From the chips, or from a picker without picks, it leaves the screen.
    back: () => (panes.current === 'picker' && picked.length > 0 ? panes.show('picked') : goBack()),
  };
}

/**
 * The button shows only an icon, so its label carries the contact's name to tell one chip's button
 * from the next.
 */
function chip({ ID, DN }: SyncedContact): Markup {
  const remove = tap('CntcIntrfc_RemoveListItem', ID);
  return html`<li class="chip">${DN}<button class="icon-button" aria-label="Remove ${DN}" ${remove}><i class="icon" data-icon="close"></i></button></li>`;
}
