/** The extreme values that a request field accepts. A descriptor only says yes or no, so they are found by asking it. */
import { type Field, pack } from '../../../../src/api/fields.ts';

const LARGEST = Number.MAX_SAFE_INTEGER;
const NUMBERS = [0, 1, 2, 3, 4, 5, -1, 2 ** 31, -180, 1e-300];
/** Characters with a meaning in SQL, JSON, patterns or URLs, a NUL, and half a surrogate pair. */
const SPECIAL = `'"\\%_\0\ud83d`;
export const TEXTS = ['', ' ', SPECIAL, '%5C%E0', '<br>'];
const DATES = ['9999-99-99', '99:99', '00/00/0000 1:10 AM', '31/12/9999 12:40 PM'];
/** Repeated as often as the field allows: texts, many words, and the rows of each kind of list. */
const UNITS = [
  '😀',
  'a ',
  `${LARGEST},`,
  pack([[LARGEST, LARGEST, SPECIAL], []]),
  pack([[1, SPECIAL, '9100000997'], []]),
];

const found = new Map<Field, unknown[]>();

export function boundaryValues(field: Field): unknown[] {
  const values = found.get(field) ?? acceptedBy(field);
  found.set(field, values);
  return values;
}

function acceptedBy(field: Field): unknown[] {
  const accepts = (value: unknown) =>
    value === undefined ? field.optional : field.read(value) !== undefined;
  const largest = accepts(1) ? [mostAccepted(accepts)] : [];
  const repeated = UNITS.filter(accepts).map((unit) =>
    unit.repeat(mostAccepted((count) => accepts(unit.repeat(count)))),
  );
  const isFreeText = accepts(SPECIAL);
  // Any text field would take the lists' rows too, and learn nothing from them.
  const extremes = isFreeText ? repeated.slice(0, 2) : [...repeated, ...DATES];
  return [undefined, null, ...NUMBERS, ...largest, ...TEXTS, ...extremes].filter(accepts);
}

/** The largest accepted number, if 1 and all in between are accepted too. */
function mostAccepted(accepts: (count: number) => unknown): number {
  let count = 1;
  while (accepts(count * 2)) count *= 2;
  for (let step = count / 2; step >= 1; step /= 2) if (accepts(count + step)) count += step;
  return count;
}
