/**
 * Places: the user's position, or a point picked on the map. A screen calls `choosePlace` and fills its own fields
 * from the result. Everything that differs between the screens is in the table `askers`.
 */
import { textOf } from '../api/replies.ts';
import { ManageLoadingProgress } from '../core/busy.ts';
import { ZNAlert } from '../core/dialogs.ts';
import { m_arrMsgs } from '../core/messages/common.ts';
import { perform } from '../core/operations.ts';
import { phone } from '../core/state.ts';
import { readStored, stored } from '../core/store.ts';
import { startOf } from '../core/text.ts';
import type { PermissionReason } from '../device/explanations.ts';
import { cmn_checkAvailability } from '../device/permissions.ts';
import { within } from '../device/within.ts';
import { openOver } from '../shell/screens.ts';
import { placeSummary } from './geocoding/address.ts';
import { msgNoLocation, type Place, type Point, placeAt, readPoint } from './geocoding/geocoder.ts';
import { places } from './state.ts';

export type { Place, Point };

/** The stored places: the common one, where searches start, and those of single forms. */
export type PlaceKey = 'MapLctnInfo' | 'EPMapLctnInfo' | 'MapCFPLctnInfo' | 'QAEMapLctnInfo';

/** How a place is chosen: from the phone's position, or on the map. */
export type Way = 'position' | 'map';

/** What is done with a place once it is found. */
interface Handling {
  storedAs?: PlaceKey;
  /** The text that is stored as the place's address. */
  addMap?: 'address' | 'street';
  /** The screen gets the area's first 25 characters only. */
  shortArea?: true;
  /** The area is stored uncut, even as the common place. */
  wholeArea?: true;
  /** The screen gets the names without the blanks around them. */
  trimmed?: true;
}

interface Asker {
  position: Handling;
  map: Handling;
  /** A place without names is refused, so that the one before stays. */
  needsNames?: true;
  /** Runs without a tap: no permission prompt, overlay or message, and a stored place is never replaced. */
  quiet?: boolean;
  /** The screen shows its own progress in place of the busy overlay, so that the map can still be opened. */
  showsWait?: true;
  /** Chooses the explanation of a refused permission, where it isn't the usual one. */
  reason?: PermissionReason;
  /** What is done instead of returning the phone's fixed place: open the map, use the stored place, nothing. */
  insteadOfFixed?: 'map' | 'stored' | 'nothing';
}

const common = { storedAs: 'MapLctnInfo' } as const;
const form = { ...common, addMap: 'street', shortArea: true } as const;

const askers = {
  /** The header of the search screens and of the classifieds' list. */
  search: { position: { ...common, addMap: 'address' }, map: common, needsNames: true },
  /** The home screen's start, a search without a stored place, and the end of a listing. */
  background: { position: { ...common, addMap: 'address' }, map: common, quiet: true },
  listing: { position: form, map: { trimmed: true }, showsWait: true },
  onboarding: { position: form, map: form, needsNames: true, showsWait: true },
  home: { position: {}, map: {}, needsNames: true, insteadOfFixed: 'map' },
  editProfile: {
    position: { storedAs: 'EPMapLctnInfo', addMap: 'street' },
    map: { storedAs: 'EPMapLctnInfo', trimmed: true },
    reason: 'profile',
    insteadOfFixed: 'nothing',
  },
  businessAddress: { position: {}, map: { trimmed: true } },
  becomeProfessional: { position: form, map: { trimmed: true } },
  professionalConnect: {
    position: { storedAs: 'MapCFPLctnInfo', addMap: 'street' },
    map: { storedAs: 'MapCFPLctnInfo' },
  },
  question: {
    position: { ...common, addMap: 'street', wholeArea: true },
    map: { ...common, wholeArea: true },
    insteadOfFixed: 'stored',
  },
  /** The classifieds' form. Its address box shows the text that `addMap` names. */
  post: {
    position: { storedAs: 'QAEMapLctnInfo', addMap: 'address' },
    map: { storedAs: 'QAEMapLctnInfo', addMap: 'street' },
    needsNames: true,
  },
} satisfies Record<string, Asker>;

export type PlaceAsker = keyof typeof askers;

const POSITION_WITHIN = 15_000;
const SHORT_AREA = 25;

interface PlaceRequest {
  asker: Asker;
  signal?: AbortSignal;
}

/**
 * Takes the current position, or lets the user pick a place on the map, which needs no position. The map opens at
 * `around`, else at the common place. Undefined when the user cancelled, was told of a failure, or left the screen.
 */
export async function choosePlace(
  how: Way,
  asker: PlaceAsker,
  signal?: AbortSignal,
  around?: Point,
): Promise<Place | undefined> {
  const request: PlaceRequest = { asker: askers[asker], signal };
  const use = phone.fixedPlace && (request.asker.insteadOfFixed ?? 'fixed');
  if (use === 'nothing') return undefined;
  if (use === 'stored') return storedPlace() ?? phone.fixedPlace;
  const opensMap = how === 'map' && use !== 'fixed';
  const place = opensMap
    ? await openOver('MCurrLocation.htm', {
        around: around ?? storedPlace() ?? currentPoint({ asker: askers.background }),
        selects: true,
      })
    : await withOverlay(request, () => currentPlace(request));
  if (!place || signal?.aborted) return undefined;
  if (request.asker.needsNames && !placeSummary(place)) return tell(request, msgNoLocation);
  return handOver(place, opensMap ? 'map' : 'position', request.asker);
}

/** Where a search starts: the stored point, even without names, else the position. Undefined means: don't search. */
export async function searchStart(signal: AbortSignal): Promise<Point | undefined> {
  const request = { asker: askers.search, signal };
  const { Lat, Lng } = readStored<Partial<StoredMapLocation>>('MapLctnInfo') ?? {};
  return readPoint(Lat, Lng) ?? withOverlay(request, () => currentPoint(request));
}

/**
 * The place that a save sends: the one that the screen shows, else its stored one, else the current position, which it
 * waits for. Undefined means: send nothing.
 */
export async function placeToSend(
  asker: 'question' | 'post',
  signal: AbortSignal,
  shown?: Place,
): Promise<Place | undefined> {
  return (
    shown ?? storedPlace(askers[asker].position.storedAs) ?? (await choosePlace('position', asker, signal))
  );
}

/** Asks for the location permission without taking a position, as some forms do when they open. */
export function requestLocationAccess(signal: AbortSignal): Promise<boolean> {
  return isLocationAllowed({ asker: askers.search, signal });
}

async function isLocationAllowed(request: PlaceRequest): Promise<boolean> {
  const { quiet: silently, reason } = request.asker;
  const isAllowed = await cmn_checkAvailability('location', { silently, reason });
  // Null: a dialog has explained the refusal already.
  if (isAllowed === false) tell(request, m_arrMsgs.msgEnableLctnShrnfGPS);
  return isAllowed === true;
}

async function currentPlace(request: PlaceRequest): Promise<Place | undefined> {
  if (phone.fixedPlace) return phone.fixedPlace;
  const point = await currentPoint(request);
  return point && ((await userPlaceAt(point)) ?? tell(request, msgNoLocation));
}

/** The address of a point where the user is. It is saved as their home if a listing still waits for one. */
export async function userPlaceAt(point: Point): Promise<Place | undefined> {
  const place = await placeAt(point);
  if (places.isHomeDue && place && placeSummary(place)) {
    places.isHomeDue = false;
    perform('InsertUserAddress', place);
  }
  return place;
}

async function currentPoint(request: PlaceRequest): Promise<Point | undefined> {
  if (!(await isLocationAllowed(request))) return undefined;
  const position = await within(POSITION_WITHIN, phone.position(), request.signal);
  if (!position) tell(request, msgNoLocation);
  return position && { latitude: position.latitude, longitude: position.longitude };
}

function tell({ asker, signal }: PlaceRequest, text: string): undefined {
  if (!asker.quiet && !signal?.aborted) ZNAlert(text);
}

/** Shows the busy overlay until the answer arrives or the signal is aborted. */
function withOverlay<T>({ asker, signal }: PlaceRequest, answer: () => Promise<T>): Promise<T> {
  return asker.quiet || asker.showsWait ? answer() : ManageLoadingProgress(answer, signal);
}

function handOver(place: Place, how: Way, rules: Asker): Place {
  const { storedAs, addMap, shortArea, wholeArea, trimmed } = rules[how];
  const isKept = rules.quiet && storedAs && storedPlace(storedAs);
  if (storedAs && !isKept) storePlace(storedAs, place, how, addMap && place[addMap], wholeArea);
  if (shortArea) return { ...place, area: startOf(place.area, SHORT_AREA) };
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

/** Stores a place with names. The common one keeps only the first 25 characters of its area, unless `wholeArea` is set. */
export function storePlace(
  key: PlaceKey,
  place: Place,
  how: Way,
  addMap?: string,
  wholeArea = key !== 'MapLctnInfo',
): void {
  if (!placeSummary(place)) return;
  const record: StoredMapLocation = {
    Lat: place.latitude,
    Lng: place.longitude,
    IsMap: how === 'map' ? 1 : 0,
    State: place.state,
    City: place.city,
    Area: wholeArea ? place.area : startOf(place.area, SHORT_AREA),
    AddMap: addMap,
  };
  stored.write(key, JSON.stringify(record));
}

/** The place stored under a key, by default the common one, without street and pincode. One without names is none. */
export function storedPlace(key: PlaceKey = 'MapLctnInfo'): Place | undefined {
  const record = readStored<Partial<StoredMapLocation>>(key);
  const point = readPoint(record?.Lat, record?.Lng);
  if (!record || !point) return undefined;
  const { State, City, Area, AddMap } = record;
  const names = { state: textOf(State), city: textOf(City), area: textOf(Area), address: textOf(AddMap) };
  return placeSummary(names) ? { ...point, ...names, street: '', pincode: '' } : undefined;
}
