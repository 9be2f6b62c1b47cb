/**
 * Places: where the user is, or what they pick on the map. A screen asks with `choosePlace` and fills its own
 * fields from the answer; what differs between the asking screens stands in one table.
 */
import { ManageLoadingProgress } from '../core/busy.ts';
import { ZNAlert } from '../core/dialogs.ts';
import { m_arrMsgs } from '../core/messages/common.ts';
import { core, Env, phone } from '../core/state.ts';
import { readStored, stored } from '../core/store.ts';
import { cmn_checkAvailability } from '../device/permissions.ts';
import { within } from '../device/within.ts';
import { openOver } from '../shell/screens.ts';
import { DESKTOP_POSITION, msgNoLocation, type Place, type Point, placeAt } from './geocoder.ts';

export { DESKTOP_POSITION, type Place, type Point };

/** The stored places: the common one, where searches start, and those that single forms keep. */
export type PlaceKey = 'MapLctnInfo' | 'EPMapLctnInfo' | 'MapCFPLctnInfo' | 'QAEMapLctnInfo';

/** What becomes of a place once it is found. */
interface Handling {
  storedAs?: PlaceKey;
  /** The text that is stored as the place's address. */
  addMap?: 'address' | 'street';
  /** The screen gets the area's first 25 characters only. */
  shortArea?: true;
  /** The screen gets the names without the blanks around them. */
  trimmed?: true;
}

interface Asker {
  position: Handling;
  map: Handling;
  /** Asks by itself: without permission questions, overlay or messages, and never in place of a chosen place. */
  quiet?: boolean;
  /** Shows the wait for the position by itself: its screen stays usable, since there is another way to a place. */
  showsWait?: true;
  /** Opens the map in desktop mode too, where all others get the fixed position. */
  mapInDesktop?: true;
}

const common = { storedAs: 'MapLctnInfo' } as const;
const form = { ...common, addMap: 'street', shortArea: true } as const;

const askers = {
  /** The header of the search screens. */
  search: { position: { ...common, addMap: 'address' }, map: common },
  /** Whoever wants the position without a tap of the user: the home screen's start, the end of a listing. */
  background: { position: { ...common, addMap: 'address' }, map: common, quiet: true },
  listing: { position: form, map: { trimmed: true }, showsWait: true },
  onboarding: { position: form, map: form, showsWait: true },
  home: { position: {}, map: {}, mapInDesktop: true },
} satisfies Record<string, Asker>;

export type PlaceAsker = keyof typeof askers;

const POSITION_WITHIN = 15_000;
const SHORT_AREA = 25;

/** Who wants a place, and for how long. */
interface PlaceRequest {
  asker: Asker;
  signal?: AbortSignal;
}

/**
 * Takes the current position, or lets the user pick a place on the map, whether or not the phone tells where it is.
 * The map opens around the given point. Undefined when there is no place: the user cancelled, was told why, or has
 * left the screen.
 */
export async function choosePlace(
  how: 'position' | 'map',
  asker: PlaceAsker,
  signal?: AbortSignal,
  around?: Point,
): Promise<Place | undefined> {
  const request: PlaceRequest = { asker: askers[asker], signal };
  const opensMap = how === 'map' && (core.m_nEnv !== Env.Desktop || request.asker.mapInDesktop);
  const place = opensMap
    ? await openOver('MCurrLocation.htm', {
        around: around ?? storedPlace() ?? currentPoint({ asker: askers.background }),
        selects: true,
      })
    : await covered(request, () => currentPlace(request));
  return place && !signal?.aborted
    ? handOver(place, opensMap ? 'map' : 'position', request.asker)
    : undefined;
}

async function currentPlace(request: PlaceRequest): Promise<Place | undefined> {
  const point = await currentPoint(request);
  const place = point && (await placeAt(point));
  if (point && !place) tell(request, msgNoLocation);
  return place;
}

async function currentPoint(request: PlaceRequest): Promise<Point | undefined> {
  if (core.m_nEnv === Env.Desktop) return DESKTOP_POSITION;
  const isAllowed = await cmn_checkAvailability('location', { silently: request.asker.quiet });
  const position = isAllowed ? await within(POSITION_WITHIN, phone.position(), request.signal) : undefined;
  if (!position) tell(request, isAllowed ? msgNoLocation : m_arrMsgs.msgEnableLctnShrnfGPS);
  return position && { latitude: position.latitude, longitude: position.longitude };
}

function tell({ asker, signal }: PlaceRequest, text: string): void {
  if (!asker.quiet && !signal?.aborted) ZNAlert(text);
}

/** Keeps the busy overlay up while the answer is awaited, and never longer than the screen that asks. */
function covered<T>({ asker, signal }: PlaceRequest, answer: () => Promise<T>): Promise<T> {
  return asker.quiet || asker.showsWait ? answer() : ManageLoadingProgress(answer, signal);
}

function handOver(place: Place, how: 'position' | 'map', rules: Asker): Place {
  const { storedAs, addMap, shortArea, trimmed } = rules[how];
  const isKept = rules.quiet && storedAs && storedPlace(storedAs);
  if (storedAs && !isKept) storePlace(storedAs, place, how, addMap && place[addMap]);
  if (shortArea) return { ...place, area: place.area.slice(0, SHORT_AREA) };
  if (!trimmed) return place;
  return { ...place, area: place.area.trim(), city: place.city.trim(), state: place.state.trim() };
}

interface StoredMapLocation {
  Lat: number | string;
  Lng: number | string;
  IsMap: 0 | 1;
  State: string;
  City?: string;
  Area?: string;
  AddMap?: string;
}

/** Keeps a place; the common one holds the first 25 characters of its area. */
export function storePlace(key: PlaceKey, place: Place, how: 'position' | 'map', addMap?: string): void {
  const record: StoredMapLocation = {
    Lat: place.latitude,
    Lng: place.longitude,
    IsMap: how === 'map' ? 1 : 0,
    State: place.state,
    City: place.city,
    Area: key === 'MapLctnInfo' ? place.area.slice(0, SHORT_AREA) : place.area,
    AddMap: addMap,
  };
  stored.write(key, JSON.stringify(record));
}

/** The place kept under a key, by default the common one. Its pincode isn't kept. */
export function storedPlace(key: PlaceKey = 'MapLctnInfo'): Place | undefined {
  const record = readStored<Partial<StoredMapLocation>>(key);
  const latitude = Number(record?.Lat);
  const longitude = Number(record?.Lng);
  if (!record || !latitude || !longitude) return undefined;
  const { State: state = '', City: city = '', Area: area = '', AddMap: address = '' } = record;
  return { latitude, longitude, state, city, area, street: address, address, pincode: '' };
}
