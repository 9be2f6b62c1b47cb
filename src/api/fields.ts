/**
 * The kinds of request fields. A field is described once, with its type and largest size: the caller's TypeScript
 * type and the server's check both follow from that.
 */
import { withLineFeeds } from './replies.ts';

/** `Sent` is what the caller gives, `Read` what the server's method receives. */
export interface Field<Sent = unknown, Read = Sent> {
  /** Undefined for an invalid value. */
  read(value: unknown): Read | undefined;
  /** The field may be left out. */
  readonly optional?: true;
  /** The app fills the field with this part of the caller's identity. */
  readonly identity?: keyof Identity;
  readonly types?: { sent: Sent; read: Read };
}

/** Fields by name, in the order in which they are sent. */
export type Fields = Readonly<Record<string, Field>>;

type SentOf<F extends Field> = NonNullable<F['types']>['sent'];
type OptionalNames<F extends Fields> = {
  [N in keyof F]: undefined extends SentOf<F[N]> ? N : never;
}[keyof F];
type Flat<T> = { [N in keyof T]: T[N] };

export type Sent<F extends Fields> = Flat<
  { -readonly [N in Exclude<keyof F, OptionalNames<F>>]: SentOf<F[N]> } & {
    -readonly [N in OptionalNames<F>]?: SentOf<F[N]>;
  }
>;
export type Read<F extends Fields> = { [N in keyof F]: NonNullable<F[N]['types']>['read'] };

/** The values of the described fields and no others, or the name of the first invalid field. */
export function readFields<F extends Fields>(fields: F, record: object): Read<F> | string {
  const values: Record<string, unknown> = {};
  for (const [name, field] of Object.entries(fields)) {
    const sent = (record as Record<string, unknown>)[name];
    if (sent === undefined && field.optional) continue;
    values[name] = field.read(sent);
    if (values[name] === undefined) return name;
  }
  return values as Read<F>;
}

function checked<T>(isValid: (value: unknown) => boolean): Field<T> {
  return { read: (value) => (isValid(value) ? (value as T) : undefined) };
}

/** A text of at most so many characters. An emoji counts as one. */
export function text(longest: number): Field<string> {
  return checked(
    (value) => typeof value === 'string' && value.length <= 2 * longest && [...value].length <= longest,
  );
}

/** A text with "<br>" for each line break, which counts as one character. It is read as it was sent. */
export function lines(longest: number): Field<string> {
  const typed = text(longest);
  return checked((value) => typeof value === 'string' && typed.read(withLineFeeds(value)) !== undefined);
}

/** A text of a fixed form, such as a date. The pattern must bound its length. */
export function matching(pattern: RegExp): Field<string> {
  return checked((value) => typeof value === 'string' && pattern.test(value));
}

export function integer(least = 0, most = Number.MAX_SAFE_INTEGER): Field<number> {
  return checked(
    (value) => Number.isInteger(value) && (value as number) >= least && (value as number) <= most,
  );
}

/** An enumeration or a constant: `oneOf(1, 2)`, `oneOf('')`, `oneOf(...Object.values(Follow))`. */
export function oneOf<const T extends string | number>(...values: T[]): Field<T> {
  return checked((value) => values.includes(value as T));
}

export const flag = oneOf(0, 1);

/** A number that may also be sent as its text. The server receives the number. */
export function orText<T extends number>(field: Field<T>): Field<T | string, T> {
  return { read: (value) => field.read(typeof value === 'string' && value.trim() ? Number(value) : value) };
}

/** The id of a row, as a number or as its digits; 0 for none. */
export const id = orText(integer());

const degrees = orText(checked<number>((value) => typeof value === 'number' && Math.abs(value) <= 180));

/** A latitude or longitude. An unknown one is sent empty or as "0.0", and read as 0. */
export const coordinate: Field<number | string, number> = {
  read: (value) => (value === '' ? 0 : degrees.read(value)),
};

/** Left out of the request when the caller gives no value. */
export function optional<S, R>(field: Field<S, R>): Field<S | undefined, R | undefined> {
  return { ...field, optional: true };
}

export function nullable<S, R>(field: Field<S, R>): Field<S | null, R | null> {
  return { read: (value) => (value === null ? null : field.read(value)) };
}

/** An array of at most so many items. */
export function list<S, R>(item: Field<S, R>, most: number): Field<S[], R[]> {
  return {
    read(value) {
      if (!Array.isArray(value) || value.length > most) return undefined;
      const items = value.map((one) => item.read(one));
      return items.includes(undefined) ? undefined : (items as R[]);
    },
  };
}

export function record<F extends Fields>(fields: F): Field<Sent<F>, Read<F>> {
  return {
    read(value) {
      const values = typeof value === 'object' && value ? readFields(fields, value) : '';
      return typeof values === 'string' ? undefined : values;
    },
  };
}

/** One text of items between separators, such as "12,15,". The server receives the items that aren't empty. */
export function separated<R>(separator: string, item: Field<unknown, R>, most: number): Field<string, R[]> {
  const items = list(item, most);
  return {
    read: (value) =>
      typeof value === 'string' ? items.read(value.split(separator).filter(Boolean)) : undefined,
  };
}

const COLUMN = '$WXMColSep$';
const ROW = '$WXMRowSep$';

/** Rows as one text, for a `packed` field. */
export function pack(rows: readonly (readonly (string | number)[])[]): string {
  const clean = (cell: string | number) => String(cell ?? '').replace(/\$WXM(Col|Row)Sep\$?/g, ' ');
  return rows.map((row) => row.map(clean).join(COLUMN)).join(ROW);
}

/** One text written by `pack`. The server receives its rows as records with these columns. */
export function packed<F extends Fields>(columns: F, mostRows: number): Field<string, Read<F>[]> {
  const names = Object.keys(columns);
  const row = record(columns);
  const read = (value: unknown) => {
    const cells = String(value).split(COLUMN);
    return row.read(Object.fromEntries(names.map((name, index) => [name, cells[index]])));
  };
  return separated(ROW, { read }, mostRows);
}

/** Who is calling. */
export interface Identity {
  LoginTrkId: number;
  UserId: number;
  LogMobileNo: string | null;
}

function identityId(identity: keyof Identity): Field<number | string | null | undefined, number> {
  return { identity, read: (value) => id.read(value ?? 0) };
}

// The app fills these in unless the caller gives a value. They work under any name: `nProfUserID: UserId`.
export const LoginTrkId = identityId('LoginTrkId');
export const UserId = identityId('UserId');
export const UserID = UserId;
export const LogMobileNo = { ...optional(nullable(text(20))), identity: 'LogMobileNo' } as const;
