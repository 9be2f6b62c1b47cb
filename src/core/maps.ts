/** The maps service: its script, and the part of it that the app uses. */
import { scriptElement } from './markup.ts';
import { settings } from './settings.ts';

/**
 * Adds the maps script to the page on demand and publishes what it defines as `maps`, typed by
 * hand with the interfaces here. Callers await `loadMaps` and only then read `maps`. The promise
 * also resolves after a load error, so an undefined `maps`, not a rejection, tells them that there
 * is no service. Nothing checks the interfaces against the script at run time.
 */
export interface MapsService {
  Geocoder: new () => {
    geocode(
      request: { location: MapPoint },
      answer: (results: GeocoderResult[] | null, status: string) => void,
    ): void;
  };
  Map: new (element: HTMLElement, options: MapOptions) => MapView;
  Marker: new (options: MarkerOptions) => MapMarker;
  InfoWindow: new (options: { content: HTMLElement }) => MapInfoWindow;
  Size: new (width: number, height: number) => MapSize;
  ControlPosition: { TOP_RIGHT: number };
  LatLngBounds: new () => MapBounds;
  places: { SearchBox: new (input: HTMLInputElement) => MapSearchBox };
}

export interface GeocoderResult {
  formatted_address: string;
  address_components: { long_name: string; short_name: string; types: string[] }[];
}

export interface MapPoint {
  lat: number;
  lng: number;
}

/** A point as the service returns it. */
export interface MapPosition {
  /**
   * A method here, but a plain number in `MapPoint`: `setCenter` needs `{ lat: at.lat(), lng:
   * at.lng() }`, while a marker takes either form.
   */
  lat(): number;
  lng(): number;
}

interface MapSection {
  center: MapPoint;
  zoom: number;
}

interface MapOptions extends MapSection {
  mapTypeId?: 'roadmap';
  gestureHandling?: 'greedy';
  disableDefaultUI?: true;
}

export interface MapView {
  addListener(event: 'click', handler: (tap: { latLng: MapPosition }) => void): void;
  addListener(event: 'bounds_changed' | 'dragend', handler: () => void): void;
  /** The app's own controls on the map, by `ControlPosition`. */
  controls: { push(control: HTMLElement): void }[];
  getCenter(): MapPosition;
  setCenter(to: MapPoint): void;
  getBounds(): MapBounds | undefined;
  fitBounds(bounds: MapBounds): void;
  setOptions(section: MapSection): void;
}

interface MapSize {
  width: number;
  height: number;
}

interface MarkerOptions {
  position: MapPoint | MapPosition;
  map: MapView;
  title?: string;
  icon?: { url: string; scaledSize: MapSize };
}

export interface MapInfoWindow {
  open(map: MapView, anchor: MapMarker): void;
  close(): void;
}

export interface MapMarker {
  addListener(event: 'click' | 'dblclick', handler: () => void): void;
  /** Null takes it off the map. */
  setMap(map: null): void;
  getPosition(): MapPosition;
  setPosition(to: MapPoint | MapPosition): void;
}

export interface MapBounds {
  extend(by: MapPosition): MapBounds;
  union(other: MapBounds): MapBounds;
}

export interface MapSearchBox {
  addListener(event: 'places_changed', handler: () => void): void;
  setBounds(bounds: MapBounds): void;
  getPlaces(): { geometry?: { location: MapPosition; viewport?: MapBounds } }[];
}

/** Defined once the maps script has loaded. */
export let maps: MapsService | undefined;

let mapsScript: Promise<void> | undefined;

/** Loads the maps script, once; a load that failed is tried again at the next call. */
export function loadMaps(): Promise<void> {
  // Without an address `maps` stays undefined, and nothing is remembered in `mapsScript`.
  if (!settings.mapsScript) return Promise.resolve();
  // Calls made during a load share its promise, so the script is added once. After a success the
  // settled promise answers at once.
  mapsScript ??= new Promise((loaded) => {
    const query = new URLSearchParams({ key: settings.mapsKey, sensor: 'true', libraries: 'places' });
    const script = scriptElement(`${settings.mapsScript}?${query}`);
    script.onload = () => {
      // Set before `loaded()`, so that whoever awaits the promise finds it filled.
      maps = (window as unknown as { google?: { maps: MapsService } }).google?.maps;
      loaded();
    };
    script.onerror = () => {
      script.remove();
      // Forgetting the promise lets the next call make a new script element; those already waiting
      // go on without maps.
      mapsScript = undefined;
      loaded();
    };
    document.head.append(script);
  });
  return mapsScript;
}
