import { beforeEach, expect, test, vi } from 'vitest';
import { m_strmsgAjaxError } from '../../src/core/dialogs.ts';
import { core, runOn } from '../../src/core/state.ts';
import { GetAllStatesMaster } from '../../src/places/locations/areaLists.ts';
import { dataSet, fakeServer, noAnswer } from './fakeServer.ts';
import { testPhone } from './phone.ts';

const server = fakeServer();

function offered(box: HTMLInputElement, typed?: string): HTMLElement[] {
  if (typed !== undefined) {
    box.focus();
    box.value = typed;
    box.dispatchEvent(new Event('input'));
  }
  return [...(box.nextElementSibling?.querySelectorAll('li') ?? [])];
}

function showBoxes() {
  document.body.innerHTML = '<input id="state" value="Goa"><input id="city" value="Panaji"><input id="area">';
  const box = (id: string) => document.getElementById(id) as HTMLInputElement;
  return { state: box('state'), city: box('city'), area: box('area') };
}

beforeEach(() => {
  runOn(testPhone());
  core.m_nLoginTrkId = 77;
  const states = dataSet({ SUT_ID: 4, label: 'Kerala' }, { SUT_ID: 5, label: 'Goa' });
  server.answer('GetAllStatesMaster', ['1', states]);
});

test.each<[string, (state: HTMLInputElement) => unknown, string[]]>([
  ['typed into', (state) => offered(state, 'ker'), ['Kerala']],
  ['typed into and left', (state) => offered(state, 'ker') && state.blur(), []],
  ['only focused', (state) => state.focus(), []],
])('when the list arrives, a box that was %s offers %j', async (_, act, expected) => {
  const boxes = showBoxes();
  const loaded = GetAllStatesMaster(boxes, new AbortController().signal);
  act(boxes.state);
  expect(offered(boxes.state)).toEqual([]);
  await loaded;
  expect(offered(boxes.state).map((option) => option.textContent)).toEqual(expected);
});

test('a list that times out is reported', async () => {
  vi.useFakeTimers();
  const phone = testPhone();
  runOn(phone);
  server.answer('GetAllStatesMaster', noAnswer);
  const loaded = GetAllStatesMaster(showBoxes(), new AbortController().signal);
  await vi.advanceTimersByTimeAsync(15_000);
  vi.useRealTimers();
  await loaded;
  expect(phone.toast).toHaveBeenCalledExactlyOnceWith(m_strmsgAjaxError);
});

test('the lists follow the preset state and city, and then the picked state', async () => {
  const boxes = showBoxes();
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
