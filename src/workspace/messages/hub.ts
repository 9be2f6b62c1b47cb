/** Client Communication: the frame around a composer, with the recipients' chips and the Send button. */
import '../../screens/MProfessionalCorners.css';
import { whileDisabled } from '../../core/busy.ts';
import { fnNotificationNavigation } from '../../notifications/bell.ts';
import markup from '../../screens/MProfessionalCorners.htm?raw';
import { Panes } from '../../shell/panes.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { audioComposer } from './audioComposer.ts';
import type { Composer } from './composer.ts';
import { Recipients } from './recipients.ts';
import { textComposer } from './textComposer.ts';

/**
 * The keys are also the names of the panes, and `Tab` is derived from them. A new composer has to
 * be added both here and in the list given to `Panes`.
 */
const composers = { tab1: textComposer, tab2: audioComposer };
type Tab = keyof typeof composers;

/** Opens on the text composer unless it is given another. */
export const hub: Screen<{ tab: Tab } | undefined> = { markup, open };

function open(view: View, { tab }: { tab: Tab } = { tab: 'tab1' }): Behaviour {
  const panes = new Panes<Tab>(view, ['tab1', 'tab2']);
  const recipients = new Recipients(view.find('#divMultContacts'));
  // Replaced on each load, and undefined before the first one, which is why its users check for
  // it.
  let composer: ReturnType<Composer['open']> | undefined;

  /** Opens an empty composer. */
  function LoadProfessionalPage(): void {
    // The recipients belong to the hub and outlive the composer, so the chips of the last message
    // have to be removed here.
    recipients.clear();
    composer = panes.load(tab, composers[tab].markup, (pane) => composers[tab].open(pane, recipients));
  }

  async function SendbuttonClick(): Promise<void> {
    // `send` is passed on without its object, so a composer must not use `this` in it.
    const isSaved = composer && (await whileDisabled(view.find('#btnFTSSave'), composer.send));
    // After a failed check or save the composer stays, with what the user has entered.
    if (isSaved) LoadProfessionalPage();
  }

  return {
    start: LoadProfessionalPage,
    taps: {
      SendbuttonClick,
      // Looks the composer up at the tap, since a save replaces it.
      openHistory: () => composer?.openHistory(),
      Clients_RemoveListItem: (index: number) => recipients.remove(index),
    },
    back: () => fnNotificationNavigation(),
  };
}
