/*
 * Drives the marker map in a probe frame as its host would. The host object lives in the frame's
 * window, and its callbacks write what the map reports into a list of calls. The tests act through
 * the mouse or the map's own methods, then compare marker titles, that list and the reported
 * position. Whatever they read from the host comes out through evaluate, which passes only
 * serialisable values.
 */
import type { Frame, Page } from '@playwright/test';
import type { GglMapInfo, MarkerLocation } from '../../../src/places/markerMap.ts';
import { expect } from '../app.ts';
import { test } from './openProbe.ts';

const START = { lat: 17.4522, lng: 78.5025 };
/**
 * Has to show up literally, tags and ampersand included, both as a marker's title and in the
 * opened label.
 */
const HOSTILE = '<img src=x onerror=alert(1)> & Sons';

/**
 * The mode comes as a number or as text, and 1 and '1' must count as the same one. Only the garage
 * belongs to mode 2.
 */
const LOCATIONS: MarkerLocation[] = [
  { lat: 17.4545, lng: 78.5, Location: HOSTILE, GM_Mode: 1, GM_ID: 1 },
  { lat: 17.449, lng: 78.505, Location: 'Clinic', GM_Mode: '1', GM_ID: 2 },
  { lat: 17.449, lng: 78.5, Location: 'Garage', GM_Mode: 2, GM_ID: 3 },
];

/**
 * Kept on the window because later evaluate calls need the same map, settings and controller, and
 * functions can't be handed out of the frame.
 */
interface Host {
  map: ReturnType<Window['probe']['markerMap']>;
  settings: GglMapInfo;
  life: AbortController;
  /** What the map has told its host. */
  calls: string[];
}

declare global {
  interface Window {
    host: Host;
  }
}

/** A host that answers the first position with the locations, and leaves later ones to the test. */
function addHost(frame: Frame): Promise<void> {
  return frame.evaluate((locations) => {
    const element = Object.assign(document.createElement('div'), { id: 'map' });
    element.style.height = '600px';
    document.body.prepend(element);
    const life = new AbortController();
    const map = window.probe.markerMap(life.signal);
    const calls: string[] = [];
    const settings: GglMapInfo = {
      strMapElmntId: 'map',
      nMarkersMode: 1,
      fnGetCurrPosCallBack(given, reason) {
        calls.push(`position ${reason}`);
        // Object.assign adds the locations to the very object the map passed in. For other reasons
        // nothing is loaded, so the test decides what follows.
        if (reason === 1) map.GC_LoadGoogleMap(Object.assign(given, { arrMarkerLocations: locations }));
      },
      fnLoadMapSuccCallBack: (status) => calls.push(`drawn ${status}`),
      fnMrkrDblClickCallback: ({ GM_ID }) => calls.push(`chosen ${GM_ID}`),
    };
    window.host = { map, settings, life, calls };
  }, LOCATIONS);
}

async function openMap(frame: Frame): Promise<void> {
  await addHost(frame);
  await frame.evaluate(
    ({ lat, lng }) =>
      window.host.map.GC_initGooglemap(window.host.settings, { latitude: lat, longitude: lng }),
    START,
  );
  // These two entries always come first, which is why the tests look at the calls from slice(2)
  // on.
  await expect.poll(() => calls(frame)).toEqual(['position 1', 'drawn 1']);
}

const calls = (frame: Frame) => frame.evaluate(() => window.host.calls);
const reported = (frame: Frame) => frame.evaluate(() => window.host.settings.objPosition);
const marker = (frame: Frame, title: string) => frame.getByTitle(title, { exact: true });
const titles = (frame: Frame) =>
  frame.locator('#map > img').evaluateAll((markers) => markers.map((one) => one.getAttribute('title')));

/** How far the current position's marker points to the right of the map's middle. */
async function offCentre(frame: Frame): Promise<number> {
  const middle = async (selector: string) => {
    const box = await frame.locator(selector).boundingBox();
    return box ? box.x + box.width / 2 : Number.NaN;
  };
  // Rounding a small negative distance gives -0, which toBe(0) would refuse; "|| 0" makes it a
  // plain 0.
  return Math.round((await middle('[title="Current Location"]')) - (await middle('#map'))) || 0;
}

async function dragLeft(page: Page, frame: Frame): Promise<void> {
  const { x = 0, y = 0 } = (await frame.locator('#map').boundingBox()) ?? {};
  // Grabs the map 520 pixels down, within its height of 600, and pulls it 100 to the left. That
  // brings places further east to the middle, so the longitude grows.
  await page.mouse.move(x + 200, y + 520);
  await page.mouse.down();
  await page.mouse.move(x + 100, y + 520, { steps: 4 });
  await page.mouse.up();
}

test('the map marks one mode’s locations, shows their titles as text and reports a double tap', async ({
  openProbe,
}) => {
  const frame = await openProbe('android');
  await openMap(frame);
  expect(await titles(frame)).toEqual([HOSTILE, 'Clinic', 'Current Location']);

  await marker(frame, HOSTILE).click();
  await marker(frame, 'Current Location').dblclick();
  await marker(frame, 'Clinic').dblclick();
  await expect(frame.locator('#map [role="status"]')).toHaveText([HOSTILE, 'Current Location', 'Clinic']);
  // Neither the single click nor the double tap on the current position is reported, only the
  // clinic with its id 2.
  expect((await calls(frame)).slice(2)).toEqual(['chosen 2']);

  await frame.evaluate(() => window.host.map.GC_SetModeAndManageMarkers(2));
  // Changing the mode adds its markers and leaves the earlier ones. Loading again, below, clears
  // mode 1's markers and keeps to mode 2, still in the first element although another id is given.
  expect(await titles(frame)).toEqual([HOSTILE, 'Clinic', 'Current Location', 'Garage']);
  await frame.evaluate(() =>
    window.host.map.GC_LoadGoogleMap({ ...window.host.settings, strMapElmntId: 'other' }),
  );
  expect(await titles(frame)).toEqual(['Garage', 'Current Location']);
  await expect(frame.locator('#map [role="status"]')).toHaveCount(0);
  await frame.evaluate(() => window.host.map.GC_DropMarkers());
  expect(await titles(frame)).toEqual([]);
  expect(await frame.evaluate(() => window.probe.violations)).toEqual([]);
});

test('a drag moves the current position, and the home control returns to the first', async ({
  openProbe,
  page,
}) => {
  const frame = await openProbe('android');
  await openMap(frame);
  await dragLeft(page, frame);
  await expect.poll(() => calls(frame)).toContain('position 2');
  expect((await reported(frame))?.lng).toBeGreaterThan(START.lng + 0.003);
  expect(await offCentre(frame)).toBe(0);

  await frame.getByRole('button', { name: 'Set map to initial location' }).click();
  expect(await reported(frame)).toEqual(START);
  // The home control moves the view and the reported position back, but the marker stays at the
  // dragged place, to the right of the middle. GC_ManageGoogleMap then puts it at the start.
  expect(await offCentre(frame)).toBeGreaterThan(50);
  await frame.evaluate(() => window.host.map.GC_ManageGoogleMap({}));
  expect(await titles(frame)).toEqual(['Current Location']);
  expect(await offCentre(frame)).toBe(0);

  await frame.evaluate(() => window.host.life.abort());
  await frame.getByRole('button', { name: 'Set map to initial location' }).click();
  // The two entries come from the drag and the first use of the home control. The click after the
  // abort adds none.
  expect((await calls(frame)).slice(2)).toEqual(['position 2', 'position 2']);
});

test('the map draws nothing without a position, and takes the phone’s when given none', async ({
  openProbe,
  page,
  errors,
}) => {
  const frame = await openProbe('android');
  await addHost(frame);
  await frame.evaluate(() => window.host.map.GC_LoadGoogleMap(window.host.settings));
  // The failure arrives in the page's errors, not as a rejected evaluate.
  await expect.poll(() => errors).toEqual(['Exception in GC_LoadGoogleMap() : There is no position']);
  errors.length = 0;
  await expect(frame.locator('#map canvas')).toHaveCount(0);

  // Passes no position, so the map has to ask the phone for one. Without the permission the host
  // hears nothing at all.
  const init = () => frame.evaluate(() => window.host.map.GC_initGooglemap(window.host.settings));
  await init();
  expect(await calls(frame), 'without the permission').toEqual([]);
  await page.locator('select[name="location"]').selectOption('granted');
  await init();
  await expect(marker(frame, 'Current Location')).toBeVisible();
  // One digit means within 0.05 degrees, so the phone's position needs only to be near the start.
  expect((await reported(frame))?.lat).toBeCloseTo(START.lat, 1);
});
