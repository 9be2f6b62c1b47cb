/** A real server for the tests of one file, called over the wire as the app calls it. */
import { afterAll, beforeAll, expect } from 'vitest';
import { SAMPLE_ACCOUNTS } from '../../../samples/accounts.ts';
import { insert, type Row } from '../../../server/database.ts';
import { createLogin } from '../../../server/logins.ts';
import { type Server, type ServerOptions, startServer } from '../../../server/server.ts';
import { escapeText, readReply, requestBody, requestText } from '../../../src/api/envelope.ts';
import type { Method } from '../../../src/api/method.ts';

/** Replies that say yes and no, whatever else they hold. */
export const DONE = expect.objectContaining({ status: '1' });
export const REFUSED = expect.objectContaining({ status: '0' });

/** The caller who isn't signed in. */
export const NOBODY = 0;

/** Call it once, at the top of a test file. The tests share its data; its clock moves only by `passTime`. */
export function testServer(options: ServerOptions = {}) {
  let now = Date.now();
  let usersAdded = 0;

  const helpers = {
    passTime(milliseconds: number): void {
      now += milliseconds;
    },
    insert: (table: string, row: Row): number => insert(server.db, table, row),
    /** Adds a registered user who knows nobody; with `professionId`, a professional. Returns the id. */
    addUser(columns: Row = {}): number {
      usersAdded += 1;
      const mobile = String(5_000_000_000 + usersAdded);
      return helpers.insert('users', {
        mobile,
        name: 'Test User',
        registered: 1,
        createdAt: now,
        ...columns,
      });
    },
    /** Adds a new user to somebody's phone book, which makes them a friend. Returns the friend's id. */
    addFriend(of: number, columns: Row = {}): number {
      const friend = helpers.addUser({ name: 'Friend', ...columns });
      server.db
        .prepare('INSERT INTO contacts (userId, mobile, name) SELECT ?, mobile, name FROM users WHERE id = ?')
        .run(of, friend);
      return friend;
    },
    sampleAccount: (name: keyof typeof SAMPLE_ACCOUNTS): number =>
      server.db
        .prepare('SELECT id FROM users WHERE mobile = ?')
        .pluck()
        .get(SAMPLE_ACCOUNTS[name].mobile) as number,
    login: (userId: number): number =>
      userId === NOBODY ? 0 : createLogin(server.db, userId, new Date(now)),
    /** Uploads files as this user and returns the reply's parts. `query` starts with "Mode=". */
    async upload(userId: number, query: string, ...files: File[]): Promise<string[]> {
      const body = new FormData();
      for (const file of files) body.append('anyName', file);
      // The query comes last, so that a test can override the identity.
      const url = `${server.url}/Kovira/Index.aspx?UId=${userId}&LID=${helpers.login(userId)}&${query}`;
      return (await (await fetch(url, { method: 'POST', body })).text()).split(/\$(?:ZN|MED)SEP\$/);
    },
    /** Sends any request as this user, also one that the types forbid. */
    post(userId: number, method: Method, request: object, contacts?: unknown): Promise<Response> {
      const text = requestText(method, {
        LoginTrkId: helpers.login(userId),
        UserId: userId,
        LogMobileNo: null,
        ...request,
      });
      const body = requestBody(
        text,
        contacts === undefined ? undefined : escapeText(JSON.stringify(contacts)),
      );
      return fetch(`${server.url}/Kovira/Index.aspx/${method.name}`, { method: 'POST', body });
    },
    /** Calls a method as this user and returns the reply as the app reads it. */
    async call<Request extends object, Reply extends object>(
      userId: number,
      method: Method<Request, Reply>,
      request: NoInfer<Request>,
      contacts?: unknown,
    ): Promise<Reply> {
      const texts = await helpers.textsOf(userId, method, request, contacts);
      return readReply(method, texts) as Reply;
    },
    /** The same as the texts on the wire. */
    async textsOf(userId: number, method: Method, request: object, contacts?: unknown): Promise<string[]> {
      const response = await helpers.post(userId, method, request, contacts);
      const text = await response.text();
      expect(response.status, `${method.name} ${text.slice(0, 80)}`).toBe(200);
      return JSON.parse(text).d;
    },
  };
  const server = helpers as typeof helpers & Server;

  beforeAll(async () => {
    Object.assign(server, await startServer(options));
    server.clock.now = () => new Date(now);
  });
  afterAll(() => server.close());
  return server;
}
