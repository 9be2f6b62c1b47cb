/** Readers for the fields of a server row, any of which can be missing, null or of the wrong type. */

/** A string or a number as text; anything else is "". */
export function textOf(value: unknown): string {
  return typeof value === 'string' || Number.isFinite(value) ? String(value) : '';
}

/** A number or a numeric text as a number; anything else is 0. */
export function numberOf(value: unknown): number {
  const number = Number(textOf(value));
  return Number.isFinite(number) ? number : 0;
}

/** The same for a count or an id: without decimals, and never negative. */
export function wholeNumber(value: unknown): number {
  return Math.max(Math.trunc(numberOf(value)), 0);
}
