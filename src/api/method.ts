import type { Field, Fields, Read, Sent } from './fields.ts';
import { type GivenRow, type Kinds, type Row, string } from './replies.ts';

/**
 * A server method, described once for the app that calls it and for the local server that answers it.
 *
 * `Request` is what the caller gives and `Received` what the server's method gets after the check. `Given` is what that
 * method answers and `Reply` what the caller gets.
 */
export interface Method<
  Request extends object = object,
  Reply extends object = object,
  Received = unknown,
  Given = unknown,
> {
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
  /** Whether it sends a code. That expires soon, so an attempt after a lost reply sends another. */
  readonly sendsCode: boolean;
  /** Whether the busy overlay covers the screen while the call runs. */
  readonly overlay: boolean;
  /** The reply's slots in their order on the wire. */
  readonly slots: Kinds;
  /** Whether the reply to a save reports success. */
  isSaved(reply: Reply): boolean;
  readonly types?: { request: Request; reply: Reply; received: Received; given: Given };
}

/** What the caller of a method gives: `RequestOf<typeof ManageUserAddress>`. */
export type RequestOf<M extends Method> = NonNullable<M['types']>['request'];

/** What the server receives of it. */
export type ReceivedOf<M extends Method> = NonNullable<M['types']>['received'];

/** What the server answers. */
export type GivenOf<M extends Method> = NonNullable<M['types']>['given'];

/** What the caller gets. */
export type ReplyOf<M extends Method> = NonNullable<M['types']>['reply'];

/** The reply's texts, addressed by position: the status first, payloads after it. */
export type Slots = readonly (string | undefined)[];

type Options = Partial<Omit<Method, 'name' | 'fields' | 'slots' | 'isSaved' | 'types'>>;

/** In a save's reply, "0" means that there was no error. */
type Judged = { status: string; error?: unknown };

const isDone = ({ status, error = '0' }: Judged) => status === '1' && error === '0';

/** The rule of a save for which any status but "0" means success. */
export const isNotRefused = ({ status }: Judged) => status !== '0';

/** A success has all slots of the reply, a refusal only those that explain it. */
type Answer<K extends Kinds> = GivenRow<K> | Refusal<K>;
type Refusal<K extends Kinds = Kinds> = Partial<GivenRow<K>> & { status: '0' };

/**
 * Describes a method: `method('Name', { LoginTrkId, UserId, nID: id }).returns({ clients: table(CLIENT) })`. By default
 * it is plain, answers within 15 seconds and needs a signed-in user.
 *
 * The reply's slots follow its status. A save has succeeded if the status is "1" and a slot named `error`, if there is
 * one, holds "0"; a method with another rule gives its own as `isSaved`.
 */
export function method<F extends Fields>(name: string, fields: F, options: Options = {}) {
  const described = {
    name,
    fields,
    form: 'plain',
    large: false,
    slow: false,
    login: true,
    session: options.login ?? true,
    sendsCode: false,
    overlay: true,
    ...options,
  } as const;
  return {
    returns<K extends Kinds = Record<never, never>>(
      slots?: K,
      isSaved: (reply: Row<K> & { status: string }) => boolean = isDone,
    ): Method<Sent<F>, Row<K> & { status: string }, Read<F>, Answer<K>> {
      return { ...described, slots: { status: string, ...slots }, isSaved };
    },
  };
}

/** What d[1] says when the server no longer accepts a login. */
export const NO_SESSION = 'no session';
