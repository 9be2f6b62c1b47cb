/** The full-screen map: the user moves a marker and selects its place, or only views a point. */
import '../screens/MCurrLocation.css';
import { ZNAlert } from '../core/dialogs.ts';
import {
  loadMaps,
  type MapMarker,
  type MapPoint,
  type MapPosition,
  type MapsService,
  type MapView,
  maps,
} from '../core/maps.ts';
import { phone } from '../core/state.ts';
import { within } from '../device/within.ts';
import { DESKTOP_PLACE } from '../platform/desktop.ts';
import markup from '../screens/MCurrLocation.htm?raw';
import { closeOver, openOver } from '../shell/screens.ts';
import type { Screen, View } from '../shell/view.ts';
import { msgNoLocation, type Place, type Point, placeAt } from './geocoding/geocoder.ts';

const MAP_WITHIN = 15_000;
const STREETS = 15;
const TOWN = 12;

interface MapRequest {
  /** The marker's first position. The map opens without waiting for a pending one. */
  around: Point | Promise<Point | undefined>;
  /** Whether the user selects a place; otherwise the map only shows the point. */
  selects: boolean;
}

/** Shows where something is. Desktop mode has no map for it. */
export async function showOnMap(around: Point): Promise<void> {
  if (!phone.fixedPlace) await openOver('MCurrLocation.htm', { around, selects: false });
}

export const picker: Screen<MapRequest, Place> = { markup, open };

function open(view: View<Place>, { around, selects }: MapRequest) {
  const selectButton = view.find<HTMLButtonElement>('#btnSlctPckLctn');
  const searchInput = view.find<HTMLInputElement>('#pac-input');
  selectButton.hidden = searchInput.hidden = !selects;
  let marker: MapMarker | undefined;

  async function start(): Promise<void> {
    await within(MAP_WITHIN, loadMaps());
    if (view.signal.aborted) return;
    if (maps) await drawMap(maps);
    else view.find('.notice').textContent = msgNoLocation;
  }

  async function drawMap(service: MapsService): Promise<void> {
    const area = view.find('#map');
    const map = new service.Map(area, {
      center: toMap(DESKTOP_PLACE),
      zoom: TOWN,
      mapTypeId: 'roadmap',
      gestureHandling: 'greedy',
      disableDefaultUI: true,
    });
    const mark = (position: MapPoint | MapPosition) => {
      if (marker) return marker.setPosition(position);
      marker = new service.Marker({ position, map });
      selectButton.disabled = false;
    };
    if (selects) {
      map.addListener('click', ({ latLng }) => mark(latLng));
      bindSearch(service, map, searchInput, mark);
    }

    let isMoved = false;
    area.addEventListener('pointerdown', () => (isMoved = true), { capture: true, once: true });
    const point = await around;
    // Don't recentre after the user moved the map.
    if (!point || isMoved || marker) return;
    map.setOptions({ center: toMap(point), zoom: STREETS });
    mark(toMap(point));
  }

  async function FnPickLocation(): Promise<void> {
    if (!marker) return;
    const at = marker.getPosition();
    selectButton.disabled = true;
    const place = await placeAt({ latitude: at.lat(), longitude: at.lng() });
    if (view.signal.aborted) return;
    selectButton.disabled = false;
    if (!place) return ZNAlert(msgNoLocation);
    view.close(place);
  }

  return { start, taps: { FnPickLocation, fnCloseMapOnDeviceback: closeOver } };
}

/** A search result only moves the marker and the view. Of several results, the last is marked. */
function bindSearch(
  service: MapsService,
  map: MapView,
  input: HTMLInputElement,
  mark: (position: MapPosition) => void,
): void {
  const search = new service.places.SearchBox(input);
  map.addListener('bounds_changed', () => {
    const inView = map.getBounds();
    if (inView) search.setBounds(inView);
  });
  search.addListener('places_changed', () => {
    const found = search.getPlaces().flatMap(({ geometry }) => geometry ?? []);
    if (!found.length) return;
    const bounds = new service.LatLngBounds();
    for (const { location, viewport } of found) {
      mark(location);
      if (viewport) bounds.union(viewport);
      else bounds.extend(location);
    }
    map.fitBounds(bounds);
  });
}

function toMap({ latitude: lat, longitude: lng }: Point): MapPoint {
  return { lat, lng };
}
