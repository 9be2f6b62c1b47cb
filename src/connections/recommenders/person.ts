/** What the rows of viewers, recommenders and followers share. */
import type { PlaceList } from '../../api/recommenders.ts';
import { recordsIn } from '../../core/server.ts';
import { parseJson } from '../../core/store.ts';
import { trimmed } from '../../core/text.ts';
import { joined } from '../../discovery/cells.ts';

/** "Banjara Hills, Hyderabad" */
export function placeLine(places: PlaceList): string {
  const [place] = recordsIn(parseJson(places));
  return joined(trimmed(place?.A), trimmed(place?.LC));
}
