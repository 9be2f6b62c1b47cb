import type { Field, Fields, Read, Sent } from './fields.ts';

/**
 * A server method, described once for the app that calls it and for the local server that answers it.
 *
 * `Request` is what the caller gives and `Received` what the server's method gets after the check. `Reply` is the
 * tuple of the reply's texts; a slot that carries data sets is a `Json` of them.
 */
export interface Method<Request extends object = object, Reply extends Slots = Slots, Received = unknown> {
  readonly name: string;
  /** Every field of the request in the order in which it is sent, identity fields included. */
  readonly fields: Fields;
  /** The request's second text, which only the phone book's method has. */
  readonly contacts?: Field;
  readonly form: 'plain' | 'escaped' | 'empty';
  /** The request may hold a whole phone book or client list. Any other is refused above 256 kB. */
  readonly large: boolean;
  /** Searches, long lists and counts may take 45 seconds instead of 15. */
  readonly slow: boolean;
  /** Sent only while someone is signed in, and answered only to the login's owner. */
  readonly login: boolean;
  /** Whether a reply of "no session" ends the session. */
  readonly session: boolean;
  /** Whether its success ends the session. Another reply may have told that first, so its own still counts then. */
  readonly endsSession: boolean;
  /** Whether the busy overlay covers the screen while the call runs. */
  readonly overlay: boolean;
  readonly types?: { request: Request; reply: Reply; received: Received };
}

/** What the caller of a method gives: `RequestOf<typeof ManageUserAddress>`. */
export type RequestOf<M extends Method> = NonNullable<M['types']>['request'];

/** What the server receives of it. */
export type ReceivedOf<M extends Method> = NonNullable<M['types']>['received'];

/** The reply's texts, addressed by position: the status first, payloads after it. */
export type Slots = readonly (string | undefined)[];

/** A text that holds JSON of a known type. */
export type Json<T> = string & { readonly json?: T };

/** Rows by table name: `Table`, and `Table1`, `Table2` … where a method answers several. */
export type DataSet<Row> = { Table: Row[] };

/** The reply of a method that only says whether it was done. */
export type StatusReply = readonly [status: string, session?: string];

/** The reply of a method that answers one table. */
export type RowsReply<Row> = readonly [status: string, rows?: Json<DataSet<Row>>];

type Options = Partial<Omit<Method, 'name' | 'fields' | 'types'>>;

/**
 * Describes a method: `method('Name', { LoginTrkId, UserId, nID: id }).returns<StatusReply>()`. By default it is
 * plain, answers within 15 seconds and needs a signed-in user.
 */
export function method<F extends Fields>(name: string, fields: F, options: Options = {}) {
  return {
    returns: <Reply extends Slots>(): Method<Sent<F>, Reply, Read<F>> => ({
      name,
      fields,
      form: 'plain',
      large: false,
      slow: false,
      login: true,
      session: options.login ?? true,
      endsSession: false,
      overlay: true,
      ...options,
    }),
  };
}

/** What d[1] says when the server no longer accepts a login. */
export const NO_SESSION = 'no session';
