import { beforeEach, expect, test } from 'vitest';
import { core, Env, runOn } from '../../src/core/state.ts';
import { stored } from '../../src/core/store.ts';
import { furtherLocations } from '../../src/places/businessLocations.ts';
import { GetUserProfessionType, professionNamed } from '../../src/places/professions.ts';
import { fakeServer } from './fakeServer.ts';
import { testPhone } from './phone.ts';

const server = fakeServer();

const card = document.createElement('div');
const words = (element: Element | undefined) => element?.textContent?.replace(/\s+/g, ' ').trim();

beforeEach(() => {
  runOn(testPhone());
  Object.assign(core, { m_nEnv: Env.AndroidApp, m_nLoginTrkId: 7, m_strUserId: '12' });
  card.replaceChildren();
});

async function locationsOf(...locations: (object | null)[]) {
  server.answerAll(['1', JSON.stringify(locations), '']);
  const owner = { userId: 5, listing: 1, mainLocation: 40 } as const;
  await furtherLocations(card, new AbortController(), owner).open();
  return [...card.querySelectorAll('dl')].map((block) => [...block.querySelectorAll('dd')]);
}

test('a card shows the additional locations, numbered after the main one', async () => {
  const pictures = Array.from({ length: 14 }, (_, at) => ({ ID: at + 1, IP: `p${at + 1}.jpg`, IC: 0 }));
  const [second, third] = await locationsOf(
    { LID: '40', CN: 'Main' },
    {
      LID: 41,
      CN: ' <img src=x onerror=alert(1)> ',
      LA: '7 Lake Road',
      LM: 'Clock tower',
      A: 'Greenfield',
      LC: ' Riverton',
      LS: 'Telangana',
      PIN: 500034,
      LCNJ: [{ LCNJ: '9876543210' }, { LCNJ: '' }, { LCNJ: '04027' }],
      LI: pictures,
    },
    null,
    { LID: 42, LA: null, A: 'Hilltop', PIN: '500001', LI: [null] },
  );
  expect(words(card.querySelector('h2') ?? undefined)).toBe('Additional Location(s)');
  expect([...card.querySelectorAll('div:nth-of-type(3) > dt')].map(words)).toEqual([
    'Address 2',
    'Address 3',
  ]);
  expect(second?.map(words)).toEqual([
    '<img src=x onerror=alert(1)>',
    '',
    '7 Lake Road Clock tower, Greenfield, Riverton, Telangana - 500034',
    '9876543210, 04027',
    '',
  ]);
  expect(third?.map(words)).toEqual(['', '', 'Hilltop', '', '']);
  expect(second?.[3]?.querySelector('a')?.getAttribute('href')).toBe('tel:+919876543210');
  const thumbnails = [...card.querySelectorAll<HTMLElement>('.picture-strip button')];
  expect(thumbnails).toHaveLength(6);
  expect(JSON.parse(thumbnails[5]?.dataset.args ?? '')).toEqual([6, pictures]);
});

test('a card with only its main location has no additional section', async () => {
  await locationsOf({ LID: 40, CN: 'Main' });
  expect(card.childNodes).toHaveLength(0);
});

test.each([
  [['1', '7'], '7'],
  [['1', ''], '0'],
  [['0', '7'], '0'],
  [['1', 'no session'], ''],
])('the answer %j makes the user’s profession %j', async (reply, profession) => {
  server.answerAll(reply);
  // The session's end leaves nothing to store.
  await GetUserProfessionType().catch(() => {});
  expect([stored.read('PTYPE'), stored.read('nIsProfession')]).toEqual([profession, profession]);
});

test('a typed profession is found ignoring case and surrounding blanks', () => {
  const professions = [
    { PID: 7, PN: 'Doctor', IM: 1 },
    { PID: 8, PN: 'Tutor & Trainer', IM: 0 },
  ];
  const typed = [' doctor ', 'TUTOR & trainer', 'Doc', ''];
  expect(typed.map((text) => professionNamed(text, professions))).toEqual([7, 8, 0, 0]);
});
