/**
 * A map around the phone's position, with markers for its host's locations. The host calls `GC_initGooglemap`, answers
 * the first position with `GC_LoadGoogleMap`, and each later one with `GC_ManageGoogleMap`. No screen shows it yet.
 */
import './markerMap.css';
import { reportFailure } from '../core/dialogs.ts';
import {
  loadMaps,
  type MapInfoWindow,
  type MapMarker,
  type MapPoint,
  type MapsService,
  type MapView,
  maps,
} from '../core/maps.ts';
import { html, show } from '../core/markup.ts';
import { phone } from '../core/state.ts';
import { within } from '../device/within.ts';
import type { Point } from './geocoding/geocoder.ts';

export interface MarkerLocation extends MapPoint {
  /** The marker's title, and the text of its info window. */
  Location: string;
  GM_Mode: number | string;
  /** Above 0; 0 marks the current position. */
  GM_ID: number;
}

/** Why the host is asked for its locations. */
export const Reason = { firstPosition: 1, moved: 2 } as const;
type Reason = (typeof Reason)[keyof typeof Reason];

export interface GglMapInfo {
  /** The id of the element that the map is drawn into. */
  strMapElmntId: string;
  /** Only the locations of this mode are drawn. */
  nMarkersMode: number;
  arrMarkerLocations?: MarkerLocation[];
  /** Set by the map: the phone's position at first, then the map's centre. */
  objPosition?: MapPoint;
  fnGetCurrPosCallBack(settings: GglMapInfo, reason: Reason): void;
  fnLoadMapSuccCallBack(status: 1): void;
  fnMrkrDblClickCallback(location: MarkerLocation): void;
}

interface MarkerInfo {
  Marker: MapMarker;
  InfoWindow: MapInfoWindow;
}

const WAIT_LIMIT = 15_000;
const AFTER_DRAG = 1000;
const ZOOM = 15;
const HOME_TIP = 'Set map to initial location';

/** One map. Once the signal is aborted, the host is not called again. */
export function markerMap(signal: AbortSignal) {
  let host: GglMapInfo | undefined;
  let drawn: { service: MapsService; map: MapView } | undefined;
  let firstPosition: MapPoint | undefined;
  let markers: MarkerInfo[] = [];
  let centreMarker: MapMarker | undefined;

  /** Finds the first position, for which the host then loads the map. Without one nothing happens. */
  async function GC_initGooglemap(settings: GglMapInfo, given?: Point): Promise<void> {
    host = settings;
    const found = given ?? (await within(WAIT_LIMIT, phone.position({ enableHighAccuracy: true }), signal));
    if (!found) return;
    firstPosition = { lat: found.latitude, lng: found.longitude };
    report(firstPosition, Reason.firstPosition);
  }

  /** The map is created once; later calls only replace its markers. */
  async function GC_LoadGoogleMap(settings: GglMapInfo): Promise<void> {
    host = settings;
    const centre = settings.objPosition;
    if (!centre) throw new Error('There is no position');
    await within(WAIT_LIMIT, loadMaps(), signal);
    if (signal.aborted) return;
    if (!maps) throw new Error('The maps service did not load');
    drawn ??= { service: maps, map: createMap(maps, settings.strMapElmntId, centre) };
    redraw(settings);
    settings.fnLoadMapSuccCallBack(1);
  }

  /** Replaces the markers. */
  function GC_ManageGoogleMap({ arrMarkerLocations }: Pick<GglMapInfo, 'arrMarkerLocations'>): void {
    if (!host) return;
    host.arrMarkerLocations = arrMarkerLocations;
    redraw(host);
  }

  /** Adds the mode's markers to those on the map. */
  function GC_SetModeAndManageMarkers(mode: number): void {
    if (!host) return;
    host.nMarkersMode = mode;
    addLocations(host);
  }

  function GC_DropMarkers(): void {
    for (const { Marker, InfoWindow } of markers) {
      Marker.setMap(null);
      InfoWindow.close();
    }
    markers = [];
  }

  function report(position: MapPoint, reason: Reason): void {
    if (!host || signal.aborted) return;
    host.objPosition = position;
    host.fnGetCurrPosCallBack(host, reason);
  }

  function createMap(service: MapsService, elementId: string, centre: MapPoint): MapView {
    const element = document.getElementById(elementId);
    if (!element) throw new Error(`There is no element ${elementId}`);
    const map = new service.Map(element, { center: centre, zoom: ZOOM });
    const followCentre = guarded('GC_DefineMapCenterChngd', () => {
      const at = map.getCenter();
      centreMarker?.setPosition(at);
      report({ lat: at.lat(), lng: at.lng() }, Reason.moved);
    });
    const returnHome = guarded('DefineHomeCstmCntrlClckEvnt', () => {
      map.setCenter(firstPosition ?? centre);
      report(firstPosition ?? centre, Reason.moved);
    });
    map.addListener('dragend', () => setTimeout(followCentre, AFTER_DRAG));
    map.controls[service.ControlPosition.TOP_RIGHT]?.push(homeControl(returnHome));
    return map;
  }

  function redraw(settings: GglMapInfo): void {
    GC_DropMarkers();
    addLocations(settings);
    const { objPosition, nMarkersMode: GM_Mode } = settings;
    if (!objPosition) return;
    centreMarker = addMarker({ ...objPosition, Location: 'Current Location', GM_ID: 0, GM_Mode }, 'green');
  }

  function addLocations({ arrMarkerLocations, nMarkersMode }: GglMapInfo): void {
    for (const location of arrMarkerLocations ?? []) {
      if (Number(location.GM_Mode) === Number(nMarkersMode)) addMarker(location, 'blue');
    }
  }

  function addMarker(location: MarkerLocation, colour: 'blue' | 'green'): MapMarker | undefined {
    if (!drawn) return undefined;
    const { service, map } = drawn;
    const title = location.Location;
    const icon = { url: `./img/${colour}.svg`, scaledSize: new service.Size(40, 42) };
    const position = { lat: Number(location.lat), lng: Number(location.lng) };
    const Marker = new service.Marker({ position, map, title, icon });
    // An element, since the service would read a text as markup.
    const content = Object.assign(document.createElement('div'), { textContent: title });
    const InfoWindow = new service.InfoWindow({ content });
    const choose = guarded('GC_ManageMarkerDblClick', () => host?.fnMrkrDblClickCallback(location));
    Marker.addListener('click', () => InfoWindow.open(map, Marker));
    if (location.GM_ID > 0) Marker.addListener('dblclick', choose);
    markers.push({ Marker, InfoWindow });
    return Marker;
  }

  return {
    GC_initGooglemap: guarded('GC_initGooglemap', GC_initGooglemap),
    GC_LoadGoogleMap: guarded('GC_LoadGoogleMap', GC_LoadGoogleMap),
    GC_ManageGoogleMap: guarded('GC_ManageGoogleMap', GC_ManageGoogleMap),
    GC_SetModeAndManageMarkers: guarded('GC_SetModeAndManageMarkers', GC_SetModeAndManageMarkers),
    GC_DropMarkers: guarded('GC_DropMarkers', GC_DropMarkers),
  };
}

function homeControl(returnHome: () => void): HTMLElement {
  const button = document.createElement('button');
  Object.assign(button, { type: 'button', className: 'map-home', title: HOME_TIP, onclick: returnHome });
  show(button, html`<img src="./img/red.svg" alt="${HOME_TIP}" width="24" height="24">`);
  return button;
}

/** Reports a failure under the operation's name, so that it never reaches the host or the maps service. */
function guarded<Args extends unknown[]>(name: string, operation: (...args: Args) => unknown) {
  return async (...args: Args): Promise<void> => {
    try {
      await operation(...args);
    } catch (failure) {
      reportFailure(name, failure);
    }
  };
}
