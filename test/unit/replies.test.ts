/** What the app makes of damaged replies, for every method that src/api describes. */
import { expect, test, vi } from 'vitest';
import type { Kind } from '../../src/api/replies.ts';
import { describedMethods } from './describedMethods.ts';

type Row = Record<string, unknown>;

/** However a value is damaged, it reads as if it were missing; and that is of the type that a good one has. */
function checkValue(read: (value: unknown) => unknown, name: string): void {
  const missing = read(undefined);
  for (const damaged of [null, {}, [], [null, 7], true])
    expect(read(damaged), `${name}: ${JSON.stringify(damaged)}`).toEqual(missing);
  expect([missing, 'x'], `${name}: a text`).toContainEqual(read('x'));
  expect(missing, name).not.toBeNaN();
  if (missing !== undefined) expect(typeof missing, name).toBe(typeof read('7'));
}

/** Checks the columns of a list, of which `read` gives the first row, and the lists within them. */
function checkColumns(read: (row: Row) => Row | undefined, name: string): void {
  const missing = read({}) ?? {};
  expect(Object.keys(missing), name).not.toEqual([]);
  for (const [column, value] of Object.entries(missing)) {
    const readColumn = (given: unknown) => read({ [column]: given })?.[column];
    checkValue(readColumn, `${name}.${column}`);
    const firstOf = (list: unknown) => (readColumn(list) as Row[])[0];
    if (Array.isArray(value))
      checkColumns((row) => firstOf([row]) ?? firstOf(JSON.stringify([row])), `${name}.${column}`);
  }
}

/** A slot holds a value, one list or several lists by their names. */
function checkSlot({ read }: Kind, name: string): void {
  const lists = read('{}', '1');
  const firstOf = (list: unknown) => Object.values(read(JSON.stringify(list), '1') as object).flat()[0];
  if (typeof lists !== 'object') checkValue(read, name);
  else if (Array.isArray(lists)) checkColumns((row) => firstOf({ Table: [row] }) ?? firstOf([row]), name);
  else for (const list in lists) checkColumns((row) => firstOf({ [list]: [row] }), `${name}.${list}`);
}

test.each(describedMethods)('$name reads a damaged value as a missing one', ({ slots = {} }) => {
  // Some rows tell when they were read.
  vi.useFakeTimers({ toFake: ['performance'] });
  for (const [name, kind] of Object.entries(slots)) checkSlot(kind, name);
});
