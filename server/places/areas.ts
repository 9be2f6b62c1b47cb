/** The lists of states, cities and areas: those of the local map. An id is the position in its list, from 1. */
import { LOCALITIES, STATE } from '../../samples/town.ts';
import { GetAllStatesMaster, GetAreasInfo, GetCityNames } from '../../src/api/locations.ts';
import { type Handler, handle } from '../method.ts';

const STATE_ID = 1;
const CITIES = [...new Set(LOCALITIES.map(({ city }) => city))].toSorted();

export const areaMethods: Handler[] = [
  handle(GetAllStatesMaster, () => ({ states: [{ SUT_ID: STATE_ID, label: STATE }] })),

  handle(GetCityNames, ({ StateId }) => {
    const cities = StateId === STATE_ID ? CITIES : [];
    return { cities: cities.map((label, at) => ({ CID: at + 1, label })) };
  }),

  handle(GetAreasInfo, ({ CityId }) => {
    const areas = LOCALITIES.filter(({ city }) => city === CITIES[CityId - 1]).map(({ area }) => area);
    return { areas: areas.toSorted().map((label) => ({ label })) };
  }),
];
