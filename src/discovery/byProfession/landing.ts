/** "Search by Category": a tile for each profession, which opens the search within it. */

import { html, show, tapFor } from '../../core/markup.ts';
import { ownRecord } from '../../core/user.ts';
import { PrepareDefaultImage } from '../../device/pictures/addresses.ts';
import markup from '../../screens/MLanding.htm?raw';
import { SEARCH_HOME } from '../../shell/navigation.ts';
import { showpage } from '../../shell/screens.ts';
import type { Screen, View } from '../../shell/view.ts';
import { GetUserTovisCount } from '../searchHome/counts.ts';
import { PROFESSIONS, professionMark } from './professions.ts';

/**
 * Draws one button per entry of `PROFESSIONS`, and a tap hands that entry's id to the search
 * screen. The handlers stand outside `open` because they need nothing from the view. `tap` takes
 * its type from them, and `open` returns the same object, so a renamed handler has to be renamed
 * in the markup too.
 */
const taps = {
  openSearch: (professionId: number): Promise<void> => showpage('MSearch.htm', { professionId }),
  openSearchHome(): Promise<void> {
    // Its result isn't awaited, so the way to the search home doesn't depend on the counts.
    GetUserTovisCount();
    return showpage(SEARCH_HOME);
  },
};
const tap = tapFor<typeof taps>();

export const landing: Screen = { markup, open };

function open(view: View) {
  view.find<HTMLImageElement>('#ProfileimgHeader').src = PrepareDefaultImage(ownRecord()?.UIP);
  const tiles = PROFESSIONS.map(
    (one) => html`<button ${tap('openSearch', one.id)}>${professionMark(one)}${one.label}</button>`,
  );
  show(view.find('.icon-tiles'), html`${tiles}`);
  return { taps, back: (): Promise<void> => showpage(SEARCH_HOME) };
}
