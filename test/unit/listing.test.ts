import { beforeEach, describe, expect, test, vi } from 'vitest';
import '../../src/account/index.ts';
import { letProfessionalIn } from '../../src/account/listing/save.ts';
import { listing } from '../../src/account/listing/wizard.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { stored } from '../../src/core/store.ts';
import { isProfessional, storeFacts } from '../../src/core/user.ts';
import { DESKTOP_PLACE } from '../../src/platform/desktop.ts';
import { DefineBckbtnforHome } from '../../src/shell/back.ts';
import type { Page } from '../../src/shell/pages.ts';
import { registerScreens, showpage } from '../../src/shell/screens.ts';
import { DefineDocumentClick } from '../../src/shell/taps.ts';
import { fakeServer, httpError } from './fakeServer.ts';
import { field, showHostPage, typeInto } from './hostPage.ts';
import { testPhone } from './phone.ts';

const server = fakeServer(['1', '']);

const service = vi.hoisted(() => ({ knowsNames: true }));
vi.mock('../../src/core/maps.ts', () => ({
  loadMaps: async () => {},
  maps: {
    Geocoder: class {
      geocode(_: unknown, answer: (results: unknown[], status: string) => void) {
        const pincode = { long_name: '500017', short_name: '500017', types: ['postal_code'] };
        const address = '8, Lake Road, Tarnaka, Secunderabad, Telangana 500017, India';
        const area = service.knowsNames ? 'Tarnaka, Secunderabad, Telangana 500017, India' : 'India';
        answer(
          [address, area].map((text) => ({ formatted_address: text, address_components: [pincode] })),
          'OK',
        );
      }
    },
  },
}));

const WIZARD = 'MUTOP.htm';
registerScreens({
  [WIZARD]: async () => listing,
  'MBookmarkLanding.htm': async () => ({ markup: '', open: () => ({}) }),
  'MElsewhere.htm': async () => ({ markup: '', open: () => ({}) }),
});
DefineDocumentClick();

const step = () => document.querySelector('h1')?.textContent?.slice(0, 11);
const errors = () => [...document.querySelectorAll('.error')].map((error) => error.textContent).join('');

async function tap(name: string): Promise<void> {
  const buttons = [...document.querySelectorAll<HTMLElement>('[data-pane]:not([hidden]) button')];
  buttons.find((button) => button.textContent?.trim() === name)?.click();
  await new Promise((settled) => setTimeout(settled));
}

beforeEach(async () => {
  service.knowsNames = true;
  showHostPage();
  runOn(testPhone());
  core.m_nEnv = Env.PhoneBrowser;
  core.m_nLoginTrkId = 77;
  stored.write('REGMOB', '9876543210');
  stored.write(
    'MapLctnInfo',
    '{"Lat":17.4,"Lng":78.5,"State":"Telangana","City":"Secunderabad","Area":"Tarnaka"}',
  );
  await showpage('MElsewhere.htm' as Page);
  await showpage(WIZARD);
  await tap('PROFESSIONALS/ BUSINESSES');
});

describe('the first step', () => {
  const complete = { name: 'Asha', profession: 'Tailor', numbers: '9876543210', keyword: 'Boutique' };

  test.each([
    ['wants a name', { name: ' ' }, 'Please enter your name'],
    ['wants a profession', { profession: ' ' }, 'Please enter your Profession'],
    ['wants a number', { numbers: '' }, 'Please enter your contact number'],
    [
      'wants a number between the commas',
      { numbers: ',' },
      'Please enter a valid Indian mobile/landline number',
    ],
    [
      'wants whole numbers',
      { numbers: '9876543210,04' },
      'Please enter a valid Indian mobile/landline number',
    ],
    ['wants a keyword', { keyword: '' }, 'Please select atleast one keyword using which users can find you'],
    ['leads on when all is there', {}, ''],
    ['takes a landline number too', { numbers: '9876543210,04027700000' }, ''],
  ])('%s', async (_name, changes, message) => {
    const given = { ...complete, ...changes };
    field('chkIsRegMobNo').click();
    typeInto('txtUTUserName', given.name);
    typeInto('txtUTPCategory', given.profession);
    typeInto('txtUTPContactNos', given.numbers);
    typeInto('txtUTProfessions', given.keyword);
    await tap('Next');
    expect(errors()).toBe(message);
    expect(step()).toBe(message ? 'Step 1 of 4' : 'Step 2 of 4');
  });
});

async function goToBusiness(): Promise<void> {
  typeInto('txtUTUserName', 'Asha');
  typeInto('txtUTPCategory', 'Tailor');
  typeInto('txtUTProfessions', 'Boutique');
  await tap('Next');
}

test.each([
  ['follows the profession', undefined, 'Tutor'],
  ['stays as it was typed', 'Owner', 'Owner'],
  ['stays empty once it was emptied', '', ''],
])('the title %s', async (_name, typed, expected) => {
  await goToBusiness();
  expect(field('txtUTPTtl').value).toBe('Tailor');
  if (typed !== undefined) typeInto('txtUTPTtl', typed);
  await DefineBckbtnforHome();
  typeInto('txtUTPCategory', 'Tutor');
  await tap('Next');
  expect(field('txtUTPTtl').value).toBe(expected);
});

test('the known place is suggested once, with its own coordinates and pincode but without its street', async () => {
  await goToBusiness();
  await tap('Next');
  expect(field('spnUTOPStateCityArea').textContent).toBe('Tarnaka, Secunderabad, Telangana');
  expect(field('txtUTPAddress').value).toBe('');
  stored.write(
    'MapLctnInfo',
    '{"Lat":12.9,"Lng":77.6,"State":"Karnataka","City":"Bengaluru","Area":"Jayanagar"}',
  );
  typeInto('txtUTPAddress', '5 Lake Road\nFirst floor');
  await tap('Next');
  await DefineBckbtnforHome();
  await tap('Next');
  server.answerAll(['0', '']);
  await tap('Confirm');
  expect(server.requests('ManageUTPUserDetails').map((request) => JSON.stringify(request))).toEqual([
    expect.stringMatching(
      /"Address":"5 Lake Road First floor","Area":"Tarnaka".*"ELatitude":17.4,"ELongitude":78.5,"Pincode":"500017","CurrLctnFlag":0/,
    ),
  ]);
});

test('a business isn’t listed at a point without a name', async () => {
  service.knowsNames = false;
  await goToBusiness();
  await tap('Next');
  await tap('Next');
  expect(errors()).toBe('Please choose a location');
  expect(step()).toBe('Step 3 of 4');
});

test('a user is a professional right after listing, even if the record fails to load', async () => {
  storeFacts({ UT: 0 });
  await goToBusiness();
  for (let steps = 0; steps < 2; steps++) await tap('Next');
  server.answerAll(httpError);
  server.answer('ManageUTPUserDetails', ['1', '0']);
  await tap('Confirm');
  expect(isProfessional()).toBe(true);
});

test('after a listing with a picture, the listed place becomes the home address, with the street that the listing leaves out', async () => {
  const listed = { ...DESKTOP_PLACE, street: '', latitude: 17.44 };
  await letProfessionalIn(new File(['x'], 'photo.jpg'), listed);
  await expect
    .poll(() => server.requests('InsertUserAddress'))
    .toMatchObject([{ Area: 'Tarnaka', Address: expect.stringMatching(/^8 Lake Road/), Latitude: 17.44 }]);
});
