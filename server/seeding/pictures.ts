/** Pictures of the sample people and their businesses, drawn when they are asked for. */
import type { FastifyInstance } from 'fastify';
import { ORIGINAL_SUFFIX } from '../uploads/files.ts';
import { type Chance, chance } from './chance.ts';
import { THINGS } from './things.ts';

/**
 * The key is both the word in the path and the choice of the drawing function. It must consist of
 * small letters, or the route's pattern won't match it. Each function gets a random stream and the
 * kind, and returns shapes for a field of 240 by 240 without the svg element around them.
 */
const DRAW = { woman: portrait, man: portrait, shop: shopFront, room, ...THINGS };
export type PictureKind = keyof typeof DRAW;

/** The path under which the server gives a picture; the same number always shows the same. */
export function picturePath(kind: PictureKind, number: number): string {
  // The number must be whole and have at most six digits, as the route accepts no more.
  return `pictures/${kind}-${number}.svg`;
}

export function registerPictures(app: FastifyInstance): void {
  app.get<{ Params: { name: string } }>('/Kovira/pictures/:name', (request, reply) => {
    // The suffix for a full-size copy is removed first, so both requests give the same drawing,
    // which scales anyway. A name that doesn't fit leaves kind undefined and ends in the 404
    // below.
    const [, kind, number] =
      /^([a-z]+)-(\d{1,6})\.svg$/.exec(request.params.name.replace(ORIGINAL_SUFFIX, '')) ?? [];
    // Checks own keys only: a word such as "constructor" fits the pattern and would otherwise be
    // found on the object's prototype and called.
    if (!kind || !Object.hasOwn(DRAW, kind)) return reply.code(404).send();
    // The number starts the random stream, so nothing has to be stored. The order of the draws in
    // a drawing function is thus part of the picture: one more draw in the middle changes
    // everything drawn after it, for all existing numbers.
    const drawing = DRAW[kind as PictureKind](chance(Number(number)), kind);
    // Browsers may keep a picture for a day, so a change to the drawings can show up that much
    // later.
    return reply
      .type('image/svg+xml')
      .header('Cache-Control', 'max-age=86400')
      .send(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 240">${drawing}</svg>`);
  });
}

/**
 * The length of a palette matters as well as its order: a draw of 0.5 takes index 3 of seven
 * colours but index 4 of eight, so an added colour changes existing portraits.
 */
const SKIN = ['#f0c9a0', '#e3b184', '#d29a6a', '#bf8455', '#a86d42', '#8c5634', '#6f4226'];
const HAIR = ['#17120f', '#241a15', '#2e211b', '#3b2a20', '#191919'];
const GREY = ['#8d8a86', '#b9b5b0', '#6b6662'];
const CLOTHES = [
  '#c2410c',
  '#0f766e',
  '#1d4ed8',
  '#be185d',
  '#7c3aed',
  '#15803d',
  '#b45309',
  '#0e7490',
  '#334155',
];
const TRIM = ['#fbbf24', '#fde68a', '#f8fafc', '#fca5a5', '#a7f3d0'];
const WALLS = ['#fde8d7', '#dcecf5', '#e3f0e1', '#f3e3ef', '#f7efcf', '#e4e4f5', '#dff1ee'];

function portrait(pick: Chance, kind: string): string {
  const woman = kind === 'woman';
  const skin = pick.of(SKIN);
  const old = pick.happens(0.2);
  const hair = pick.of(old ? GREY : HAIR);
  const clothes = pick.of(CLOTHES);
  const trim = pick.of(TRIM);
  const shadow = 'fill="#000" opacity=".12"';
  // The distance of the ears from the middle line. The head itself stays at 80 to 160, because its
  // shift makes up for the start of its path: with 43 the ears are at 77 and 163, and the path
  // starts at 77 and moves by 3.
  const wide = 40 + pick.below(5);
  const parts = [
    `<rect width="240" height="240" fill="${pick.of(WALLS)}"/>`,
    `<circle cx="${60 + pick.below(120)}" cy="${30 + pick.below(60)}" r="${70 + pick.below(40)}" fill="#fff" opacity=".4"/>`,
  ];
  // Later shapes cover earlier ones, so long hair goes in before the clothes, neck and head, while
  // the parting follows the face and lies on the forehead.
  if (woman) parts.push(longHair(pick, hair));
  parts.push(
    `<path d="M22 244c2-42 36-56 74-62h48c38 6 72 20 74 62z" fill="${clothes}"/>`,
    woman ? scarf(pick, trim) : collar(pick, clothes, trim),
    `<path d="M100 150h40v34c0 12-9 20-20 20s-20-8-20-20z" fill="${skin}"/>`,
    `<path d="M100 160c8 14 32 14 40 0v8c-8 14-32 14-40 0z" ${shadow}/>`,
    `<circle cx="${120 - wide}" cy="118" r="8" fill="${skin}"/><circle cx="${120 + wide}" cy="118" r="8" fill="${skin}"/>`,
    `<path d="M${120 - wide} 100c0-34 18-48 40-48h0c22 0 40 14 40 48 0 40-16 66-40 66s-40-26-40-66z" transform="translate(${wide - 40})" fill="${skin}"/>`,
    face(pick, hair, woman),
    woman ? parting(pick, hair) : shortHair(pick, hair),
  );
  // Drawn over the finished face, so a full beard has to leave the mouth open.
  if (!woman) parts.push(beard(pick, hair));
  // Six in ten of the grey-haired wear glasses, and a quarter of the others.
  if (pick.happens(old ? 0.6 : 0.25)) parts.push(glasses());
  return parts.join('');
}

function face(pick: Chance, hair: string, woman: boolean): string {
  // The control point of the mouth's curve, which dips half as far: 10 gives a smile 5 deep.
  const smile = 6 + pick.below(6);
  const lips = woman ? pick.of(['#a8323e', '#b5485a', '#8f2f3f']) : '#7d3b32';
  const brow = woman ? 3 : 4.5;
  const eye = (x: number) =>
    `<ellipse cx="${x}" cy="114" rx="6.5" ry="4.6" fill="#fff"/><circle cx="${x}" cy="114" r="3.9" fill="#2b1a12"/>`;
  return [
    eye(103),
    eye(137),
    `<g fill="none" stroke-linecap="round" stroke-linejoin="round">`,
    `<path d="M94 102q9-6 17-1M129 101q8-5 17 1" stroke="${hair}" stroke-width="${brow}"/>`,
    `<path d="M120 118l-4 12q4 3 8 0" stroke="#000" stroke-width="2.5" opacity=".25"/>`,
    `<path d="M107 143q13 ${smile} 26 0" stroke="${lips}" stroke-width="4"/></g>`,
    woman && pick.happens(0.5) ? `<circle cx="120" cy="97" r="3" fill="#b91c1c"/>` : '',
  ].join('');
}

function longHair(pick: Chance, hair: string): string {
  const length = pick.of([170, 196, 214]);
  return `<path d="M66 ${length}c-10-40-6-70-4-94 4-30 28-44 58-44s54 14 58 44c2 24 6 54-4 94q-54 18-108 0z" fill="${hair}"/>`;
}

function parting(pick: Chance, hair: string): string {
  const x = pick.of([108, 120, 130]);
  // The two computed widths add up to 76 for every x: 120 gives 38 and 38, 108 gives 50 and 26.
  // The hair therefore ends at the same place on both sides, and only the parting moves.
  return `<path d="M76 112c-4-44 18-66 44-66s48 22 44 66c-6-22-18-36-${164 - x - 6} -50-8 18-24 32-${x - 82} 50z" fill="${hair}"/>`;
}

function shortHair(pick: Chance, hair: string): string {
  return pick.of([
    `<path d="M78 108c-6-42 14-64 44-64 32 0 46 24 40 64-4-16-8-24-14-30-20 4-42 2-54-6-8 8-12 20-16 36z" fill="${hair}"/>`,
    `<path d="M78 106c-4-40 12-60 42-60s46 20 42 60c-4-12-6-22-10-28-22-8-44-8-64 0-4 6-6 16-10 28z" fill="${hair}"/>`,
    `<path d="M78 108c-8-30 0-66 34-66 12-6 56-2 50 66-4-10-6-20-12-28-16 0-34-6-44-14-6 16-20 22-28 42z" fill="${hair}"/>`,
  ]);
}

function beard(pick: Chance, hair: string): string {
  // The empty entry leaves a third of the men without a beard. In the last one the evenodd rule
  // turns the inner shape into a hole for the mouth.
  return pick.of([
    '',
    `<path d="M104 138q16-9 32 0-6 3-16 2-10 1-16-2z" fill="${hair}"/>`,
    `<path d="M82 122c2 30 16 48 38 48s36-18 38-48c-6 10-10 14-18 14q-20-8-40 0c-8 0-12-4-18-14zM108 146q12 8 24 0-12-5-24 0z" fill="${hair}" fill-rule="evenodd"/>`,
  ]);
}

function glasses(): string {
  return `<g fill="#fff" fill-opacity=".18" stroke="#1f2937" stroke-width="3"><rect x="89" y="104" width="27" height="21" rx="8"/><rect x="124" y="104" width="27" height="21" rx="8"/><path d="M116 112q4-3 8 0" fill="none"/></g>`;
}

function scarf(pick: Chance, trim: string): string {
  return pick.happens(0.6)
    ? `<path d="M148 184c30 6 52 20 62 44l-28 16H96c34-14 48-34 52-60z" fill="${trim}"/>`
    : `<path d="M84 186q36 46 72 0l8 3q-44 58-88 0z" fill="${trim}"/>`;
}

function collar(pick: Chance, clothes: string, trim: string): string {
  return pick.happens(0.6)
    ? `<path d="M98 180l22 30-16 14-22-36zM142 180l-22 30 16 14 22-36z" fill="${trim}"/><path d="M117 208h6v36h-6z" fill="${trim}" opacity=".7"/>`
    : `<path d="M94 182q26 36 52 0l8 4q-34 46-68 0z" fill="#000" opacity=".2"/><path d="M120 210v34" stroke="${clothes}"/>`;
}

function shopFront(pick: Chance): string {
  const [wall, awning, door] = [pick.of(WALLS), pick.of(CLOTHES), pick.of(CLOTHES)];
  // Nine stripes of 22 reach from 21 to 219. The even ones are coloured, so the awning begins and
  // ends in its own colour.
  const stripes = [0, 1, 2, 3, 4, 5, 6, 7, 8].map((n) => {
    const x = 21 + n * 22;
    return `<path d="M${x} 96h22v22a11 11 0 0 1-22 0z" fill="${n % 2 ? '#fff' : awning}"/>`;
  });
  const plants = pick.happens(0.6)
    ? '<path d="M30 206h20l-3 16H33z" fill="#9a3412"/><path d="M40 206c-16-6-14-22-8-28 4 6 6 10 8 16 2-10 8-16 12-18 4 12 0 24-12 30z" fill="#15803d"/>'
    : '<rect x="28" y="196" width="24" height="26" rx="3" fill="#a16207"/>';
  // The goods stand on a common line at 196, so the top is worked out from the height: 30 high
  // starts at 166.
  const goods = [0, 1, 2, 3, 4].map((n) => {
    const height = 14 + pick.below(26);
    return `<rect x="${118 + n * 17}" y="${196 - height}" width="12" height="${height}" rx="3" fill="${pick.of(CLOTHES)}"/>`;
  });
  // The order makes the depth: goods over the window, the reflection over the goods, and the
  // stripes over the upper edge of door and window.
  return [
    `<rect width="240" height="240" fill="#cfe6f5"/><circle cx="${30 + pick.below(180)}" cy="26" r="16" fill="#fff" opacity=".8"/>`,
    `<path d="M14 44h212v182H14z" fill="${wall}"/><path d="M0 222h240v18H0z" fill="#9ca3af"/>`,
    `<rect x="30" y="56" width="180" height="32" rx="6" fill="${awning}"/>`,
    `<path d="M${74 - pick.below(12)} 72h${86 + pick.below(24)}" stroke="#fff" stroke-width="9" stroke-linecap="round"/>`,
    `<rect x="58" y="122" width="44" height="100" rx="3" fill="${door}"/><rect x="65" y="130" width="30" height="52" rx="2" fill="#dbeafe"/><circle cx="94" cy="194" r="3" fill="#fde68a"/>`,
    `<rect x="112" y="126" width="96" height="74" rx="3" fill="#e0f2fe" stroke="#fff" stroke-width="5"/>`,
    ...goods,
    '<path d="M116 170l40-42h14l-54 58z" fill="#fff" opacity=".35"/>',
    ...stripes,
    plants,
  ].join('');
}

function room(pick: Chance): string {
  const [wall, seat, board] = [pick.of(WALLS), pick.of(CLOTHES), pick.of(CLOTHES)];
  // Draws a board at the given height and six things standing on it. They are at most 25 high, so
  // on the shelf at 98 they reach up to 73 and stay clear of the upper board, which ends at 67.
  const shelf = (y: number) => {
    const things = [0, 1, 2, 3, 4, 5].map((n) => {
      const height = 10 + pick.below(16);
      return `<rect x="${134 + n * 14}" y="${y - height}" width="10" height="${height}" rx="2" fill="${pick.of(CLOTHES)}"/>`;
    });
    return `${things.join('')}<rect x="128" y="${y}" width="92" height="5" fill="#92400e"/>`;
  };
  return [
    `<rect width="240" height="240" fill="${wall}"/><path d="M0 184h240v56H0z" fill="#d6b48c"/><path d="M0 180h240v6H0z" fill="#fff" opacity=".7"/>`,
    `<rect x="24" y="${30 + pick.below(12)}" width="76" height="60" rx="4" fill="#bfdbfe" stroke="#fff" stroke-width="6"/><path d="M62 34v60" stroke="#fff" stroke-width="4"/>`,
    shelf(62),
    shelf(98),
    `<rect x="112" y="142" width="112" height="64" rx="5" fill="${board}"/><rect x="104" y="134" width="128" height="11" rx="4" fill="#78350f"/>`,
    `<path d="M28 128h34a6 6 0 0 1 6 6v44H22v-44a6 6 0 0 1 6-6z" fill="${seat}"/><path d="M16 172h58v18H16z" fill="${seat}"/><path d="M16 172h58v18H16z" fill="#000" opacity=".15"/><path d="M22 190v24M68 190v24" stroke="#44403c" stroke-width="5"/>`,
    pick.happens(0.5)
      ? '<path d="M196 134c-12-16-4-28 0-34 4 8 14 18 4 34z" fill="#15803d"/><path d="M190 122h18l-3 13h-12z" fill="#c2410c"/>'
      : '<rect x="150" y="110" width="34" height="22" rx="2" fill="#1f2937"/><path d="M162 132h10v4h-10z" fill="#475569"/>',
  ].join('');
}
