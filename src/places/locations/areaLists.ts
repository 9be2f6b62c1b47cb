/** Suggestions for a state, a city and an area box. Picking a state loads its cities, and picking a city its areas. */
import {
  type AreaRow,
  type CityRow,
  GetAreasInfo,
  GetCityNames,
  type StateRow,
  GetAllStatesMaster as statesMethod,
} from '../../api/locations.ts';
import { callServer } from '../../core/server.ts';
import { latest } from '../../core/signals.ts';
import { comparable } from '../../core/text.ts';
import { suggestFrom } from '../../device/suggestions.ts';

type Boxes = Record<'state' | 'city' | 'area', HTMLInputElement>;

/** The lists of the state and the city that the boxes hold already are loaded without a pick. */
export async function GetAllStatesMaster(boxes: Boxes, signal: AbortSignal): Promise<void> {
  const nextSignal = latest({ signal });
  // The form can be used before the lists arrive.
  const options = () => ({ signal: nextSignal(), overlay: false });
  const label = ({ label }: AreaRow) => label;
  const isIn = (box: HTMLInputElement) => (row: AreaRow) => comparable(row.label) === comparable(box.value);
  let states: StateRow[] = [];
  let cities: CityRow[] = [];
  let areas: AreaRow[] = [];

  const areasArrived = suggestFrom(boxes.area, () => areas, label);
  const citiesArrived = suggestFrom(boxes.city, () => cities, label, changeCity);
  const statesArrived = suggestFrom(boxes.state, () => states, label, changeState);

  // A city of another state, or an area of another city, would be found nowhere.
  function changeState(state: StateRow): Promise<void> {
    boxes.city.value = '';
    boxes.area.value = '';
    return loadCities(state);
  }

  function changeCity(city: CityRow): Promise<void> {
    boxes.area.value = '';
    return loadAreas(city);
  }

  async function loadCities({ SUT_ID }: StateRow): Promise<void> {
    cities = [];
    cities = (await callServer(GetCityNames, { Mode: 2, StateId: SUT_ID }, options()))?.cities ?? [];
    citiesArrived();
    const city = cities.find(isIn(boxes.city));
    if (city) await loadAreas(city);
  }

  async function loadAreas({ CID }: CityRow): Promise<void> {
    areas = [];
    areas = (await callServer(GetAreasInfo, { CityId: CID }, options()))?.areas ?? [];
    areasArrived();
  }

  states = (await callServer(statesMethod, {}, options()))?.states ?? [];
  statesArrived();
  const state = states.find(isIn(boxes.state));
  if (state) await loadCities(state);
}
