/** Drawings of what the sample posts offer. */
import type { Chance } from './chance.ts';

/**
 * Strong colours for the parts that should stand out. `PALE` is for walls, so that these show
 * against them.
 */
const BRIGHT = ['#c2410c', '#0f766e', '#1d4ed8', '#be185d', '#7c3aed', '#15803d', '#b45309'];
const PALE = ['#fde8d7', '#dcecf5', '#e3f0e1', '#f3e3ef', '#f7efcf'];

/**
 * Calls `draw` with 0 to `count` - 1 and joins the pieces without a separator. SVG paints in
 * document order, so a later piece covers an earlier one.
 */
const times = (count: number, draw: (index: number) => string) =>
  Array.from({ length: count }, (_, index) => draw(index)).join('');

/**
 * Fills the whole 240 by 240 square, so it has to come before the furniture. The white skirting,
 * from y 182 to 188, overlaps the top of the floor at 186.
 */
function indoors(pick: Chance): string {
  return `<rect width="240" height="240" fill="${pick.of(PALE)}"/><path d="M0 186h240v54H0z" fill="#d6b48c"/><path d="M0 182h240v6H0z" fill="#fff" opacity=".7"/>`;
}

/**
 * The grass starts at y 196 and the grey strip at 216. Houses and trees end at y 208, so they
 * stand on the grass.
 */
function outdoors(pick: Chance): string {
  return `<rect width="240" height="240" fill="#cfe6f5"/><circle cx="${24 + pick.below(30)}" cy="32" r="15" fill="#fde68a"/><path d="M176 44a10 10 0 0 1 4-19 14 14 0 0 1 26-2 11 11 0 0 1 4 21z" fill="#fff"/><path d="M0 196h240v44H0z" fill="#86b971"/><path d="M0 216h240v24H0z" fill="#b8b2a7"/>`;
}

/**
 * `x` is the middle of the trunk, which is 6 wide and ends at y 170 + 38 = 208. It draws nothing
 * at random.
 */
function tree(x: number): string {
  return `<path d="M${x - 3} 170h6v38h-6z" fill="#78350f"/><circle cx="${x}" cy="160" r="20" fill="#15803d"/><circle cx="${x - 7}" cy="148" r="13" fill="#22a04e"/>`;
}

/**
 * Random draws happen in the order of the calls: the trim, the backdrop, then one per window.
 * Reordering them changes the pictures that a given stream yields.
 */
function flats(pick: Chance): string {
  const trim = pick.of(BRIGHT);
  const flat = (index: number) => {
    // Three flats to a floor: index 7 is in column 1 and row 2, so x = 66 + 38 = 104 and y = 52 +
    // 62 = 114. The twelfth ends at y 168, above the door at 180.
    const [x, y] = [66 + (index % 3) * 38, 52 + Math.floor(index / 3) * 31];
    // The balcony comes after the window and covers its lower part, from y + 14 down.
    return `<rect x="${x + 4}" y="${y}" width="24" height="22" rx="2" fill="${pick.happens(0.3) ? '#fde68a' : '#93c5fd'}"/><rect x="${x}" y="${y + 14}" width="32" height="9" rx="2" fill="${trim}"/>`;
  };
  return `${outdoors(pick)}<path d="M56 42h128v166H56z" fill="#fff7ed"/><path d="M50 34h140v10H50z" fill="${trim}"/>${times(12, flat)}<path d="M106 180h28v28h-28z" fill="#475569"/>${tree(28)}${tree(214)}`;
}

function house(pick: Chance): string {
  // The panes start at x 52 and 130, which leaves room for the door between 92 and 120.
  const pane = (index: number) =>
    `<rect x="${52 + index * 78}" y="136" width="30" height="30" rx="2" fill="#93c5fd" stroke="#fff" stroke-width="4"/>`;
  return `${outdoors(pick)}<path d="M38 116h136v92H38z" fill="${pick.of(PALE)}"/><path d="M22 120l84-62 84 62z" fill="#b4532a"/><circle cx="106" cy="96" r="9" fill="#fff"/>${times(2, pane)}<path d="M92 208v-50a14 14 0 0 1 28 0v50z" fill="${pick.of(BRIGHT)}"/>${tree(208)}`;
}

function bicycle(pick: Chance): string {
  // The wheels' centres are at x 62 and 178. The frame's path repeats these numbers, so both must
  // move together. The surrounding group's `fill="none"` keeps wheels and frame as outlines.
  const wheel = (index: number) => {
    const x = 62 + index * 116;
    return `<circle cx="${x}" cy="184" r="38" stroke="#1f2937" stroke-width="7"/><path d="M${x - 35} 184h70M${x} 149v70M${x - 25} 159l50 50M${x + 25} 159l-50 50" stroke="#64748b"/>`;
  };
  return `${outdoors(pick)}<g fill="none" stroke-linecap="round" stroke-linejoin="round">${times(2, wheel)}<path d="M62 184l36-54h64l-46 54zM116 184l-22-66M178 184l-22-74" stroke="${pick.of(BRIGHT)}" stroke-width="7"/><path d="M82 116h26M144 106h18q12 2 8 12M116 184l10 14h8" stroke="#1f2937" stroke-width="7"/></g>`;
}

function sofa(pick: Chance): string {
  // Cushions start at x 43, 95 and 147, 2 apart. They have no fill of their own: the group's faint
  // white lightens whatever colour the sofa got.
  const cushion = (index: number) =>
    `<rect x="${43 + index * 52}" y="120" width="50" height="44" rx="9"/><rect x="${43 + index * 52}" y="166" width="50" height="18" rx="6"/>`;
  return `${indoors(pick)}<rect x="84" y="36" width="72" height="52" fill="#fff" stroke="#78350f" stroke-width="5"/><path d="M92 80l20-30 14 18 8-10 14 22z" fill="${pick.of(BRIGHT)}"/><path d="M40 198v14M200 198v14" stroke="#78350f" stroke-width="8"/><g fill="${pick.of(BRIGHT)}"><rect x="36" y="112" width="168" height="88" rx="14"/><rect x="18" y="146" width="26" height="54" rx="11"/><rect x="196" y="146" width="26" height="54" rx="11"/></g><g fill="#fff" opacity=".22">${times(3, cushion)}</g><rect x="50" y="136" width="30" height="30" rx="6" fill="#fbbf24" transform="rotate(-12 65 151)"/>`;
}

/**
 * Only the wall's colour varies. The guitar is drawn upright around x 120 and then tilted as a
 * group, so its parts can be changed in upright coordinates.
 */
function guitar(pick: Chance): string {
  return `${indoors(pick)}<g transform="rotate(14 120 130)"><g fill="#d98a3d"><circle cx="120" cy="176" r="44"/><circle cx="120" cy="126" r="33"/></g><path d="M113 34h14v100h-14z" fill="#4a2c17"/><rect x="109" y="12" width="22" height="30" rx="5" fill="#78350f"/><circle cx="120" cy="142" r="14" fill="#2b1a12"/><rect x="102" y="182" width="36" height="8" rx="3" fill="#4a2c17"/><path d="M116 22v164M120 22v164M124 22v164" stroke="#fef3c7" stroke-width=".8"/></g>`;
}

/**
 * The wall shows through the gap between the doors, from y 90 to 93, and makes the dividing line.
 */
function fridge(pick: Chance): string {
  return `${indoors(pick)}<g fill="#94a3b8"><rect x="76" y="30" width="88" height="60" rx="8"/><rect x="76" y="93" width="88" height="118" rx="8"/></g><path d="M88 58v22M88 104v38" stroke="#f1f5f9" stroke-width="5" stroke-linecap="round"/><path d="M122 112h24v28h-24z" fill="#fef9c3"/><circle cx="134" cy="113" r="4" fill="${pick.of(BRIGHT)}"/>`;
}

function festival(pick: Chance): string {
  // Ten flags, 24 apart and each 1 lower than the one before, cross the width: the last runs from
  // x 216 to 238.
  const flag = (index: number) =>
    `<path d="M${index * 24} ${20 + index}l22 1-11 22z" fill="${pick.of([...BRIGHT, '#fbbf24'])}"/>`;
  // Bodies are 30 wide at steps of 31, so neighbours don't overlap. The row runs from x -3 to 244,
  // past both edges, and comes last to stand in front of the stage.
  const guest = (index: number) => {
    const [x, y] = [12 + index * 31, 196 + pick.below(12)];
    return `<circle cx="${x}" cy="${y}" r="10" fill="#17120f"/><rect x="${x - 15}" y="${y + 10}" width="30" height="44" rx="12" fill="${pick.of(BRIGHT)}"/>`;
  };
  return `<rect width="240" height="240" fill="#27285c"/>${times(10, flag)}<path d="M40 110h160v70H40z" fill="#fde68a"/><path d="M26 114l94-52 94 52z" fill="${pick.of(BRIGHT)}"/><path d="M40 114h34q-6 40-34 60zM200 114h-34q6 40 34 60z" fill="#b91c1c"/><circle cx="120" cy="134" r="8" fill="#8c5634"/><path d="M104 174q2-32 16-32t16 32z" fill="#0f766e"/><path d="M30 174h180v12H30z" fill="#78350f"/>${times(8, guest)}`;
}

/**
 * Each function returns bare SVG elements for a 240 by 240 square; the caller has to put them into
 * an `<svg>`.
 */
export const THINGS = { flats, house, bicycle, sofa, guitar, fridge, festival };
