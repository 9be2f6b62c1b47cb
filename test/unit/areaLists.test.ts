import { expect, test, vi } from 'vitest';
import { core, runOn } from '../../src/core/state.ts';
import { GetAllStatesMaster } from '../../src/places/locations/areaLists.ts';
import { dataSet, fakeServer } from './fakeServer.ts';
import { testPhone } from './phone.ts';

const server = fakeServer();

function offered(box: HTMLInputElement, typed: string): HTMLElement[] {
  box.focus();
  box.value = typed;
  box.dispatchEvent(new Event('input'));
  return [...(box.nextElementSibling?.querySelectorAll('li') ?? [])];
}

test('the lists follow the preset state and city, and then the picked state', async () => {
  runOn(testPhone());
  core.m_nLoginTrkId = 77;
  document.body.innerHTML = '<input id="state" value="Goa"><input id="city" value="Panaji"><input id="area">';
  const box = (id: string) => document.getElementById(id) as HTMLInputElement;
  const boxes = { state: box('state'), city: box('city'), area: box('area') };
  const states = dataSet({ SUT_ID: 4, label: 'Kerala' }, { SUT_ID: 5, label: 'Goa' });
  server.answer('GetAllStatesMaster', ['1', states]);
  server.answer('GetCityNames', ['1', dataSet({ CID: 8, label: 'Panaji' })]);
  server.answer('GetAreasInfo', ['1', dataSet({ label: 'Miramar' }, { label: 'Altinho' }, { label: null })]);

  await GetAllStatesMaster(boxes, new AbortController().signal);
  expect(server.requests('GetAreasInfo')).toMatchObject([{ CityId: 8 }]);
  expect(offered(boxes.area, 'MAR').map((option) => option.textContent)).toEqual(['Miramar']);

  offered(boxes.state, 'ker')[0]?.click();
  expect([boxes.state.value, boxes.city.value, boxes.area.value]).toEqual(['Kerala', '', '']);
  expect(offered(boxes.city, 'pan')).toEqual([]);
  await vi.waitFor(
    () => expect(server.requests('GetCityNames')).toMatchObject([{ StateId: 5 }, { StateId: 4 }]),
    15_000,
  );
});
