import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { core, Env, runOn } from '../../src/core/state.ts';
import { stored } from '../../src/core/store.ts';
import { readAddress } from '../../src/places/geocoding/address.ts';
import '../../src/places/index.ts';
import { showOnMap } from '../../src/places/picker.ts';
import { choosePlace, placeToSend, requestLocationAccess, storedPlace } from '../../src/places/places.ts';
import { getProfessions, professionNamed } from '../../src/places/professions.ts';
import { DESKTOP_PLACE, desktopPhone } from '../../src/platform/desktop.ts';
import type { Position } from '../../src/platform/phone.ts';
import { dataSet, fakeServer } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';
import { testPhone } from './phone.ts';

const service = vi.hoisted(() => ({ answers: [] as unknown[], shown: [] as object[], tap: () => {} }));
const permission = vi.hoisted(() => ({ allowed: true as boolean | null }));
vi.mock('../../src/device/permissions.ts', () => ({ cmn_checkAvailability: async () => permission.allowed }));
vi.mock('../../src/core/maps.ts', () => ({
  loadMaps: async () => {},
  maps: {
    Geocoder: class {
      geocode(_: unknown, answer: (results: unknown[], status: string) => void) {
        answer(service.answers, service.answers.length ? 'OK' : 'ZERO_RESULTS');
      }
    },
    Map: class {
      constructor(_: unknown, { center }: { center: object }) {
        service.shown = [center];
      }
      setOptions({ center }: { center: object }) {
        service.shown.push(center);
      }
      addListener(event: string, handler: (tap: object) => void) {
        if (event === 'click') service.tap = () => handler({ latLng: {} });
      }
    },
    Marker: class {},
    places: {
      SearchBox: class {
        addListener() {}
      },
    },
  },
}));

const { latitude, longitude } = DESKTOP_PLACE;
const HERE = { latitude, longitude };
const component = (name: string, ...types: string[]) => ({ long_name: name, short_name: name, types });
const result = (formatted_address: string, ...address_components: ReturnType<typeof component>[]) => ({
  formatted_address,
  address_components,
});
const pincode = (code: string) => component(code, 'postal_code');

const street = result('7, Lake Road, Greenfield, Riverton, Telangana 500034, India', pincode('500034'));
const area = result('Greenfield, Riverton, Telangana 500034, India');
const parts = ['7', 'Lake Road', 'Greenfield', 'Riverton', 'Riverton District', 'Telangana', 'India'];
const named = (...names: string[]) => result('Somewhere', ...names.map((name) => component(name)));

describe('parsing the geocoder’s results', () => {
  test.each([
    [
      'a street address, followed by its area',
      [street, area],
      {
        area: 'Greenfield',
        city: ' Riverton',
        state: 'Telangana',
        street: '7 Lake Road',
        address: '7, Lake Road, Greenfield, Riverton, Telangana, India',
        pincode: '500034',
      },
    ],
    [
      'a street address alone',
      [result(street.formatted_address, ...parts.map((part) => component(part)), pincode('500034'))],
      {
        area: 'Greenfield',
        city: 'Riverton District',
        state: 'Telangana',
        street: '7 Lake Road',
        address: '7, Lake Road, Greenfield',
        pincode: '500034',
      },
    ],
    [
      'five components',
      [named('Riverton', 'District', 'Telangana', 'India', '500034')],
      { area: 'Riverton', city: 'District', state: 'Telangana', street: '', address: '', pincode: '' },
    ],
    [
      'four components',
      [named('Riverton', 'Telangana', 'India', '500034')],
      { area: 'Riverton', city: 'Riverton', state: 'Telangana', street: '', address: '', pincode: '' },
    ],
    [
      'too few components',
      [named('Telangana', 'India', '500034')],
      { area: '', city: '', state: '', street: 'Somewhere', address: 'Somewhere', pincode: '' },
    ],
    [
      'two pincodes, and a state without one',
      [
        result('Lake Road, Greenfield, Riverton, Telangana, India', pincode('500034')),
        result('$& Park, Riverton, Telangana, India', pincode('500001')),
      ],
      {
        area: '$& Park',
        city: ' Riverton',
        state: ' Telangana',
        street: 'Lake Road Greenfield',
        address: 'Lake Road, Greenfield, Riverton, Telangana, India',
        pincode: '500001',
      },
    ],
    [
      'an address that begins with a comma',
      [result(', Riverton, Telangana 500034, India')],
      {
        area: '',
        city: ' Riverton',
        state: 'Telangana',
        street: '',
        address: 'Riverton, Telangana 500034, India',
        pincode: '',
      },
    ],
    [
      'a street address in another pincode than its area',
      [
        result('7, Lake Road, Riverton, Telangana 500033, India', pincode('500033')),
        result(area.formatted_address, pincode('500034')),
      ],
      {
        area: 'Greenfield',
        city: ' Riverton',
        state: 'Telangana',
        street: '7 Lake Road',
        address: '7, Lake Road, Riverton, Telangana 500033, India',
        pincode: '500034',
      },
    ],
  ])('%s', (_, results, address) => {
    expect(readAddress(results)).toEqual(address);
  });

  test.each([
    ['SCO 45, Sector 17C, Sector 17, Chandigarh, 160017, India', 'SCO 45 Sector 17C'],
    ['Plot No 12,13, Sector 17, Chandigarh, 160017, India', 'Plot No 12,13'],
  ])('the street of “%s” is “%s”', (address, street) => {
    const sector = 'Sector 17, Chandigarh, 160017, India';
    expect(readAddress([result(address), result(sector)]).street).toBe(street);
  });

  test.each([
    'Old Greenfield Road',
    'Greenfield',
    'Riverton Highway',
    'New Telangana',
    'Telangana',
    'India Gate Lane',
  ])('the street “%s” keeps its name', (road) => {
    const first = result(street.formatted_address.replace('Lake Road', road), pincode('500034'));
    expect(readAddress([first, area]).street).toBe(`7 ${road}`);
  });
});

describe('the map for picking a place', () => {
  const town = { lat: latitude, lng: longitude };
  const here = { lat: 12.9, lng: 77.6 };
  let tell: (position: Position) => void;

  beforeEach(() => {
    showHostPage();
    localStorage.clear();
    core.m_nEnv = Env.AndroidApp;
    permission.allowed = true;
    runOn(testPhone({ position: () => new Promise((resolve) => (tell = resolve)) }));
    service.shown = [];
    choosePlace('map', 'listing');
  });

  test.each([
    ['moves to the phone’s position once it arrives', () => {}, [town, here]],
    ['stays where the user has put the marker', () => service.tap(), [town]],
    [
      'stays where the user has moved it',
      () => document.getElementById('map')?.dispatchEvent(new Event('pointerdown')),
      [town],
    ],
  ])('opens at once, and %s', async (_, act, shown) => {
    await expect.poll(() => service.shown).toEqual([town]);
    act();
    tell({ latitude: here.lat, longitude: here.lng });
    await new Promise((later) => setTimeout(later));
    expect(service.shown).toEqual(shown);
  });
});

describe('the current position', () => {
  const phone = testPhone();
  const busy = () => document.querySelector('.show-preloader') !== null;

  /** The result of a request after a simulated minute. */
  async function ask(signal?: AbortSignal) {
    const place = choosePlace('position', 'question', signal);
    expect(busy()).toBe(true);
    await vi.advanceTimersByTimeAsync(60_000);
    return place;
  }

  beforeEach(() => {
    vi.useFakeTimers();
    showHostPage();
    localStorage.clear();
    core.m_nEnv = Env.AndroidApp;
    permission.allowed = true;
    service.answers = [street, area];
    vi.mocked(phone.toast).mockClear();
    vi.mocked(phone.position).mockResolvedValue(HERE);
    runOn(phone);
  });
  afterEach(() => {
    vi.useRealTimers();
  });

  test('becomes the common place, with its address', async () => {
    const place = await choosePlace('position', 'onboarding');
    expect(place).toMatchObject({ area: 'Greenfield', pincode: '500034', latitude: 17.45221332 });
    expect(stored.read('MapLctnInfo')).toBe(
      '{"Lat":17.45221332,"Lng":78.50247697,"IsMap":0,"State":"Telangana","City":" Riverton","Area":"Greenfield","AddMap":"7 Lake Road"}',
    );
  });

  test.each([
    ['cut for a form', 'onboarding', 'Greenfield and the Woods '],
    ['whole for the home address', 'background', 'Greenfield and the Woods beyond'],
  ] as const)('has a long area’s name %s', async (_, asker, name) => {
    service.answers = [result('Greenfield and the Woods beyond, Riverton, Telangana 500034, India')];
    expect((await choosePlace('position', asker))?.area).toBe(name);
    expect(storedPlace()?.area).toBe('Greenfield and the Woods ');
  });

  test.each([
    ['editProfile', ['EPMapLctnInfo']],
    ['professionalConnect', ['MapCFPLctnInfo']],
    ['post', ['QAEMapLctnInfo']],
    ['question', ['MapLctnInfo']],
    ['businessAddress', []],
  ] as const)('of the form %s keeps its whole area and is stored under %j', async (asker, keys) => {
    const name = 'Greenfield and the Woods beyond';
    service.answers = [result(`${name}, Riverton, Telangana 500034, India`)];
    expect((await choosePlace('position', asker))?.area).toBe(name);
    expect(Object.keys(localStorage)).toEqual(keys);
    for (const key of keys) expect(storedPlace(key)?.area).toBe(name);
  });

  test('is awaited by a save only when the form has no place', async () => {
    const { signal } = new AbortController();
    vi.mocked(phone.position).mockClear();
    const place = await placeToSend('post', signal);
    expect(place?.area).toBe('Greenfield');
    const shown = place && { ...place, latitude: 12.9 };
    expect(await placeToSend('post', signal, shown)).toBe(shown);
    expect((await placeToSend('post', signal))?.area).toBe('Greenfield');
    expect(phone.position).toHaveBeenCalledOnce();
  });

  test('is fixed in desktop mode, needs no geocoder, and moves no profile or common place', async () => {
    await choosePlace('position', 'question');
    runOn(desktopPhone);
    service.answers = [];
    expect(await choosePlace('map', 'editProfile')).toBeUndefined();
    expect((await choosePlace('map', 'question'))?.area).toBe('Greenfield');
    expect(await choosePlace('position', 'onboarding')).toMatchObject(HERE);
    // An open map would keep it waiting.
    await showOnMap(HERE);
  });

  test.each([
    [false, 1],
    [null, 0],
  ])('with the permission answer %s shows %i toasts', async (answer, toasts) => {
    permission.allowed = answer;
    expect(await requestLocationAccess(new AbortController().signal)).toBe(false);
    expect(phone.toast).toHaveBeenCalledTimes(toasts);
  });

  const lost = 'Unable to get the location information, please try again.';
  const forbidden = "Please enable location sharing (GPS) to use Kovira's location based search";
  test.each<[string, string, () => void]>([
    ['is refused', forbidden, () => (permission.allowed = false)],
    ['fails', lost, () => vi.mocked(phone.position).mockRejectedValue(new Error('No satellites'))],
    ['never comes', lost, () => vi.mocked(phone.position).mockReturnValue(new Promise<Position>(() => {}))],
    ['has no address', lost, () => (service.answers = [])],
  ])('that %s is reported, and the overlay is hidden', async (_, message, arrange) => {
    arrange();
    expect(await ask()).toBeUndefined();
    expect(vi.mocked(phone.toast).mock.calls).toEqual([[message]]);
    expect(busy()).toBe(false);
    expect(storedPlace()).toBeUndefined();
  });

  test('that arrives after the screen was left changes nothing', async () => {
    const screen = new AbortController();
    vi.mocked(phone.position).mockImplementation(async () => {
      screen.abort();
      expect(busy()).toBe(false);
      return HERE;
    });
    expect(await ask(screen.signal)).toBeUndefined();
    expect(storedPlace()).toBeUndefined();
    expect(phone.toast).not.toHaveBeenCalled();
  });
});

fakeServer(['1', dataSet({ PID: 1 }, { PID: 2, PN: 108 }, { PID: 3, PN: 'Tutor' })]);

test('a profession whose name is missing or a number does not break the list', async () => {
  core.m_nLoginTrkId = 5;
  const professions = await getProfessions();
  expect(['tutor', '108', ''].map((name) => professionNamed(name, professions))).toEqual([3, 2, 0]);
});
