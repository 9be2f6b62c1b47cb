/**
 * A server method, described once for the app that calls it and for the local server that answers it.
 *
 * `Request` holds the fields that the caller gives. The identity fields are filled in by the app and checked
 * by the server. `Reply` is the tuple of the reply's texts; a slot that carries data sets is a `Json` of them.
 */
export interface Method<Request extends object = object, Reply extends Slots = Slots> {
  readonly name: string;
  /** Every field of the request in the order in which it is sent, identity fields included. */
  readonly fields: readonly string[];
  readonly form: 'plain' | 'escaped' | 'empty';
  /** Searches, long lists and counts may take 45 seconds instead of 15. */
  readonly slow: boolean;
  /** Sent only while someone is signed in, and answered only to the login's owner. */
  readonly login: boolean;
  /** Whether a reply of "no session" ends the session. */
  readonly session: boolean;
  /** Whether the busy overlay covers the screen while the call runs. */
  readonly overlay: boolean;
  readonly types?: { request: Request; reply: Reply };
}

/** The reply's texts, addressed by position: the status first, payloads after it. */
export type Slots = readonly (string | undefined)[];

/** A text that holds JSON of a known type. */
export type Json<T> = string & { readonly json?: T };

/** Rows by table name: `Table`, and `Table1`, `Table2` … where a method answers several. */
export type DataSet<Row> = { Table: Row[] };

/** Who is asking. The app fills these in unless the caller gives a value of its own. */
export interface Identity {
  LoginTrkId: number;
  UserId: number;
  UserID: number;
  LogMobileNo: string | null;
}

type Options = Partial<Pick<Method, 'form' | 'slow' | 'login' | 'session' | 'overlay'>>;

/** Describes a method; by default it is plain, answers within 15 seconds and belongs to a signed-in user. */
export function method<Request extends object, Reply extends Slots = Slots>(
  name: string,
  fields: readonly (keyof Request | keyof Identity)[],
  options: Options = {},
): Method<Request, Reply> {
  return {
    name,
    fields: fields as readonly string[],
    form: 'plain',
    slow: false,
    login: true,
    session: options.login ?? true,
    overlay: true,
    ...options,
  };
}

/** What d[1] says when the server no longer accepts a login. */
export const NO_SESSION = 'no session';
