/** Gets the phone's contacts for a selection list. */
import type { SyncedContact } from '../../api/device.ts';
import { cmn_ContactsCall } from '../contacts.ts';
import type { PermissionReason } from '../explanations.ts';
import type { Person, SelectionList } from './selectionList.ts';

const usualTexts = {
  waiting: 'Please wait while we read your contacts',
  empty: 'No Contacts found on your Phone.',
  failed: 'Your contacts could not be read. Please try again.',
  unsupported: 'Your contacts can only be read in the Kovira mobile app.',
};

/**
 * Runs the contacts step and returns the contacts for the screen to narrow down and show. Undefined when the signal
 * was aborted, or when there are none; the list then says why.
 */
export async function phoneContactsFor(
  list: Pick<SelectionList<Person>, 'showMessage'>,
  signal: AbortSignal,
  { reason, ...ownTexts }: { refused: string; reason?: PermissionReason } & Partial<typeof usualTexts>,
): Promise<SyncedContact[] | undefined> {
  const texts = { ...usualTexts, ...ownTexts };
  list.showMessage(texts.waiting);
  const { outcome, contacts } = await cmn_ContactsCall({
    reason,
    onRefused: () => list.showMessage(texts.refused),
  });
  if (signal.aborted) return undefined;
  if (outcome === 'read') return contacts;
  list.showMessage(texts[outcome]);
  return undefined;
}
