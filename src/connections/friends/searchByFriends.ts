/** "Search by Friends": the user's friends, each leading to the professionals whom they recommend. */
import markup from '../../screens/MFriends.htm?raw';
import { SEARCH_HOME } from '../../shell/navigation.ts';
import { showpage } from '../../shell/screens.ts';
import type { Screen } from '../../shell/view.ts';
import { friendsList } from './friendsList.ts';

export const searchByFriends: Screen = {
  markup,
  open: (view) => ({
    start: friendsList(view, view, 'total').open,
    back: () => showpage(SEARCH_HOME),
  }),
};
