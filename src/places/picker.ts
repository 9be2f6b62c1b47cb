import type { Place, Point } from './places.ts';

/** Lets the user pick a place on the map; undefined when they cancel. */
export async function pickOnMap(_around: Point): Promise<Place | undefined> {
  return undefined;
}
