/** Classifieds' Reach: how many people see a post, and how to reach more. */
import { whole } from '../api/replies.ts';
import { ValidateLoginTrkId } from '../core/session.ts';
import { type StoredKey, stored } from '../core/store.ts';
import markup from '../screens/MClassifiedReach.htm?raw';
import { CLASSIFIEDS, HOME } from '../shell/navigation.ts';
import { showpage } from '../shell/screens.ts';
import type { Screen, View } from '../shell/view.ts';

export const reach: Screen = { markup, open };

function open(view: View) {
  // The counts come from the store, not from the server, so the page can fill them in at once.
  // They are as recent as the last write to each key.
  const showCount = (id: string, key: StoredKey) => {
    view.find(id).textContent = String(whole.read(stored.read(key)));
  };
  showCount('#spnTotalKoviraUsers', 'KoviraTotalUsersCount');
  showCount('#spnUrFrndsOnKovira', 'KoviraFriendsCount');
  showCount('#spnFrndsOfFrnds', 'KoviraFandFCount');
  return {
    start: ValidateLoginTrkId,
    taps: { OpenQRAndNvgtToCategoriesDiv },
    back: () => showpage(HOME),
    keepsHomePress: true,
  };
}

/**
 * Asks for the chooser by name, because the classifieds screen opens on its list when it gets no
 * entry.
 */
function OpenQRAndNvgtToCategoriesDiv(): Promise<void> {
  return showpage(CLASSIFIEDS, { on: 'chooser' });
}
