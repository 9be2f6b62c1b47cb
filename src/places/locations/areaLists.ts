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
import { suggestFrom } from '../../device/suggestions.ts';

type Boxes = Record<'state' | 'city' | 'area', HTMLInputElement>;

/** The lists of the state and the city that the boxes hold already are loaded without a pick. */
export async function GetAllStatesMaster(boxes: Boxes, signal: AbortSignal): Promise<void> {
  const nextSignal = latest({ signal });
  // The form can be used without the lists, so they load unnoticed.
  const options = () => ({ signal: nextSignal(), overlay: false, failText: null });
  const label = ({ label }: AreaRow) => label;
  let states: StateRow[] = [];
  let cities: CityRow[] = [];
  let areas: AreaRow[] = [];

  const areasArrived = suggestFrom(boxes.area, () => areas, label);
  const citiesArrived = suggestFrom(boxes.city, () => cities, label, loadAreas);
  const statesArrived = suggestFrom(boxes.state, () => states, label, changeState);

  function changeState(state: StateRow): Promise<void> {
    boxes.city.value = '';
    return loadCities(state);
  }

  async function loadCities({ SUT_ID }: StateRow): Promise<void> {
    cities = [];
    cities = (await callServer(GetCityNames, { Mode: 2, StateId: SUT_ID }, options()))?.cities ?? [];
    citiesArrived();
    const city = cities.find((row) => row.label === boxes.city.value);
    if (city) await loadAreas(city);
  }

  async function loadAreas({ CID }: CityRow): Promise<void> {
    areas = [];
    areas = (await callServer(GetAreasInfo, { CityId: CID }, options()))?.areas ?? [];
    areasArrived();
  }

  states = (await callServer(statesMethod, {}, options()))?.states ?? [];
  statesArrived();
  const state = states.find((row) => row.label === boxes.state.value);
  if (state) await loadCities(state);
}
