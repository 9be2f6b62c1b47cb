/**
 * The kinds of values in replies. Each column of a row and each slot of a reply is described once, with its type and
 * what a missing or damaged value becomes. So reading a row never fails, and a bad field costs only its own cell.
 */

/** `Read` is what the app gets, `Given` what the server's method gives. */
export interface Kind<Read = unknown, Given = Read> {
  /** A slot without data is read as undefined. It may depend on the reply's status, and throws if the reply is no use. */
  read(value: unknown, status?: string): Read;
  /** Whether a reply with this status holds the slot's data. By default it does if it is accepted: its status is "1". */
  isGiven?(value: unknown, status?: string): boolean;
  /** The slot's text, where `String` doesn't give it. */
  write?(given: Given): string;
  readonly types?: { read: Read; given: Given };
}

/** The columns of a row by their names on the wire, or the slots of a reply in their order. */
export type Kinds = Readonly<Record<string, Kind>>;

type GivenOf<K extends Kind> = NonNullable<K['types']>['given'];
type OptionalNames<K extends Kinds> = {
  [N in keyof K]: undefined extends GivenOf<K[N]> ? N : never;
}[keyof K];

/** What the app gets of described columns or slots: `type ClientRow = Row<typeof CLIENT>`. */
export type Row<K extends Kinds> = { -readonly [N in keyof K]: NonNullable<K[N]['types']>['read'] };

/** What the server gives for them. */
export type GivenRow<K extends Kinds> = {
  -readonly [N in Exclude<keyof K, OptionalNames<K>>]: GivenOf<K[N]>;
} & { -readonly [N in OptionalNames<K>]?: GivenOf<K[N]> };

/** A string or a number as text; anything else is "". */
export function textOf(value: unknown): string {
  return typeof value === 'string' || Number.isFinite(value) ? String(value) : '';
}

/** A text without the blanks around it; "" if there is none. */
export const string: Kind<string> = { read: (value) => textOf(value).trim() };

/** A text with the line breaks that the wire marks by "<br>"; see `withBreakMarks`. */
export function withLineFeeds(value: unknown): string {
  return textOf(value).replaceAll('<br>', '\n');
}

/** A text of several lines. */
export const multiline: Kind<string> = { read: (value) => withLineFeeds(value).trim() };

/** A boolean as the number 1 or 0; any other value as it is. */
export function withoutBoolean(value: unknown): unknown {
  return typeof value === 'boolean' ? Number(value) : value;
}

/** A number, its digits as text, or a boolean. */
export function numberOr(missing: number): Kind<number> {
  return {
    read(value) {
      const text = textOf(withoutBoolean(value)).trim();
      return text && Number.isFinite(Number(text)) ? Number(text) : missing;
    },
  };
}

/** 0 if there is none. */
export const number = numberOr(0);

/** A count or an id: a number without decimals that is never negative. */
export const whole: Kind<number> = { read: (value) => Math.max(Math.trunc(number.read(value)), 0) };

/** One of these numbers; the first if it is none of them. */
export function choice<const N extends number>(usual: N, ...others: N[]): Kind<N> {
  return { read: (value) => others.find((other) => other === number.read(value)) ?? usual };
}

/** A slot that the app doesn't read. */
export const unused: Kind<undefined> = { read: () => undefined };

/** When the app read the row, as `performance.now()` tells it. The server doesn't send it. */
export const readingTime: Kind<number, undefined> = { read: () => performance.now() };

/** A value that can be missing: undefined instead of "" or 0. */
export function maybe<Read, Given>(kind: Kind<Read, Given>): Kind<Read | undefined, Given | undefined> {
  return { read: (value) => kind.read(value) || undefined };
}

/** Objects with these columns. What isn't an object is dropped. */
export function rows<K extends Kinds>(columns: K): Kind<Row<K>[], GivenRow<K>[]> {
  const kinds = Object.entries(columns);
  const readRow = (row: Record<string, unknown>) => {
    const read: Record<string, unknown> = {};
    for (const [name, kind] of kinds) read[name] = kind.read(row[name]);
    return read as Row<K>;
  };
  const isObject = (row: unknown) => typeof row === 'object' && row !== null && !Array.isArray(row);
  return { read: (value) => (Array.isArray(value) ? value.filter(isObject).map(readRow) : []) };
}

/** A text that holds JSON of a known type. */
export type Json<T> = string & { readonly json?: T };

/** The same as JSON text within a column. */
export function jsonRows<K extends Kinds>(columns: K): Kind<Row<K>[], Json<GivenRow<K>[]>> {
  const { read } = rows(columns);
  return {
    read(value) {
      // Most rows hold none, and an exception for each of them would slow down long lists.
      if (value === '') return [];
      try {
        return read(JSON.parse(textOf(value)));
      } catch {
        return [];
      }
    },
  };
}

/**
 * Whether a refused reply can hold the lists too. Usually it counts as having none. With "any status" they are read from
 * it, unless the reason for the refusal stands in their place. With "status unread" such a reason means a failed call.
 */
type When = 'accepted' | 'any status' | 'status unread';

/** A slot with several lists, named as on the wire: `{ Table: rows(CARD), Table1: rows(LOCATION) }`. */
export function tables<K extends Kinds>(lists: K, when: When = 'accepted'): Kind<Row<K>, GivenRow<K>> {
  const kinds = Object.entries(lists);
  const isInRefusal = (text: unknown) =>
    when === 'status unread' || (when === 'any status' && /^\s*{/.test(textOf(text)));
  const isGiven = (text: unknown, status?: string) =>
    text !== undefined && (status === '1' || isInRefusal(text));
  return {
    isGiven,
    read(text, status) {
      const data = isGiven(text, status) ? JSON.parse(textOf(text)) : {};
      return Object.fromEntries(kinds.map(([name, kind]) => [name, kind.read(data?.[name])])) as Row<K>;
    },
    write: JSON.stringify,
  };
}

/** A slot with one list. */
export function table<K extends Kinds>(columns: K, when?: When): Kind<Row<K>[], GivenRow<K>[]> {
  const { read, isGiven } = tables({ Table: rows(columns) }, when);
  return {
    isGiven,
    read: (text, status) => read(text, status).Table,
    write: (given) => JSON.stringify({ Table: given }),
  };
}

/** A slot with one list that has no table's name around it. */
export function bareList<K extends Kinds>(columns: K): Kind<Row<K>[], GivenRow<K>[]> {
  const { read } = rows(columns);
  return {
    read: (text, status) => (status === '1' && text !== undefined ? read(JSON.parse(textOf(text))) : []),
    write: JSON.stringify,
  };
}

/**
 * A single fact, or a list that is never empty, such as the categories. A reply without it counts as none. Without this
 * mark, a refusal or an unset slot means that there is nothing.
 */
export function fact<Read, Given>(kind: Kind<Read, Given>): Kind<Read, Given> {
  const { isGiven = (_, status) => status === '1' } = kind;
  return {
    ...kind,
    read(value, status) {
      if (!isGiven(value, status)) throw new Error('The reply says nothing about it');
      return kind.read(value, status);
    },
  };
}
