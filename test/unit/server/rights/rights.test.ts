// @vitest-environment node
/** Every method and upload, called by a hostile stranger. Each request is rolled back, so all meet the same data. */
import { beforeAll, beforeEach, describe, expect, test } from 'vitest';
import { CODE_LIFE_SECONDS } from '../../../../server/account/codes.ts';
import * as subsystems from '../../../../server/subsystems.ts';
import { GetServerDateTime } from '../../../../src/api/core.ts';
import type { Identity } from '../../../../src/api/fields.ts';
import { NO_SESSION } from '../../../../src/api/method.ts';
import { UpdateUserDetails21 } from '../../../../src/api/profile.ts';
import { NOBODY, testServer } from '../testServer.ts';
import { type Belongings, furnish } from './belongings.ts';
import { boundaryValues, TEXTS } from './boundaries.ts';
import { emptiest, METHOD_ROWS, type MethodRow, UPLOAD_ROWS, type UploadRow } from './requests.ts';

const server = testServer();
let stranger: Belongings;
/** The stranger has this one's number in their phone book, and not the next one's. */
let professional: Belongings;
let unknownProfessional: Belongings;
/** Was a professional once. Now the main location is the home, which is private. */
let plainUser: Belongings;

beforeAll(async () => {
  const furnished = (mobile: string) => furnish(server.db, server.addUser({ mobile, professionId: 7 }));
  stranger = furnished('9100000901');
  professional = furnished('9100000902');
  unknownProfessional = furnished('9100000904');
  plainUser = furnished('9100000903');
  server.db.prepare('UPDATE questionResponses SET respondedAt = 1 WHERE id = ?').run(plainUser.response);
  await server.post(plainUser.user, UpdateUserDetails21, {
    ...emptiest(UpdateUserDetails21),
    UserName: 'Test User',
  });
  for (const { secrets, mobile } of [unknownProfessional, plainUser]) secrets.push(mobile);
  // Anybody can put a number into their own phone book. That must open nothing.
  server.insert('contacts', { userId: stranger.user, mobile: professional.mobile, name: 'Target' });
});

// Codes aren't rolled back, so they must expire. The call does any due work, which would count as a change.
beforeEach(async () => {
  server.passTime(CODE_LIFE_SECONDS * 1000);
  await server.call(NOBODY, GetServerDateTime, {});
});

type Request = Record<string, unknown>;
/** The identity that a request claims, where it differs from the caller's own. */
type Claim = Partial<Pick<Identity, 'UserId' | 'LoginTrkId'>>;

/** A row of either table. */
interface Endpoint extends Omit<MethodRow, 'method'> {
  readonly name: string;
  /** The reply's slots. Fails on an HTTP error. */
  send(caller: number, request: Request, claim?: Claim): Promise<readonly (string | undefined)[]>;
  /** For each field, the extreme values that it accepts. */
  boundaries(): [field: string, values: unknown[]][];
}

function methodEndpoint({ method, ...row }: MethodRow): Endpoint {
  return {
    ...row,
    name: method.name,
    send: (caller, request, claim) => server.textsOf(caller, method, { ...claim, ...request }, row.contacts),
    boundaries: () =>
      Object.entries(method.fields)
        .filter(([, { identity }]) => !identity)
        .map(([name, field]) => [name, boundaryValues(field)]),
  };
}

const FILES = {
  picture: new File([Buffer.from('\x89PNG\r\n\x1a\n', 'latin1')], 'photo.png'),
  audio: new File(['OggS'], 'voice.ogg'),
};

function uploadEndpoint({ upload, request }: UploadRow): Endpoint {
  return {
    name: `Mode=${upload.mode}`,
    request,
    async send(caller, fields, claim) {
      const query = { Mode: upload.mode, ...fields, UId: claim?.UserId, LID: claim?.LoginTrkId };
      const given = Object.entries(query).flatMap(([name, value]) =>
        value === undefined ? [] : [[name, `${value}`]],
      );
      const reply = await server.upload(caller, String(new URLSearchParams(given)), FILES[upload.media]);
      expect(reply, 'an HTTP error has no parts').toHaveLength(3);
      return reply;
    },
    boundaries: () =>
      upload.fields.map((name) => [name, [...TEXTS, 'null', '-1', '1e400', '{"PQAAutoID":{}}']]),
  };
}

const ENDPOINTS = [...METHOD_ROWS.map(methodEndpoint), ...UPLOAD_ROWS.map(uploadEndpoint)];

async function rolledBack<T>(work: () => Promise<T>): Promise<T> {
  server.db.exec('BEGIN');
  try {
    return await work();
  } finally {
    server.db.exec('ROLLBACK');
  }
}

const column = (sql: string, ...values: unknown[]) =>
  server.db
    .prepare(sql)
    .pluck()
    .all(...values) as string[];

/** The SQL condition for a table's rows that lead to the user `@user` by foreign keys; empty if none can. */
function leadsToUser(table: string): string {
  if (table === 'users') return 'id = @user';
  const links = server.db.pragma(`foreign_key_list(${table})`) as { table: string; from: string }[];
  return links
    .flatMap(({ table: parent, from }) => {
      const condition = leadsToUser(parent);
      return condition ? `${from} IN (SELECT id FROM ${parent} WHERE ${condition})` : [];
    })
    .join(' OR ');
}

let rowQueries: [table: string, sql: string][] | undefined;

function queriesForRows(): [table: string, sql: string][] {
  rowQueries ??= column(`SELECT name FROM sqlite_schema WHERE type = 'table'`)
    .filter(leadsToUser)
    .map((table) => [table, `SELECT * FROM ${table} WHERE ${leadsToUser(table)}`]);
  return rowQueries;
}

/** All rows of and about a user, each as "table {…}". It follows the schema, so new tables are covered. */
function rowsOf({ user }: Belongings): string[] {
  return queriesForRows().flatMap(([table, sql]) =>
    server.db
      .prepare(sql)
      .all({ user })
      .map((row) => `${table} ${JSON.stringify(row)}`),
  );
}

/** Sends a request, and checks that no secret of the victim gets out and that the victim's rows stay as they are. */
function attack(victim: Belongings, send: () => ReturnType<Endpoint['send']>, adds: readonly string[] = []) {
  return rolledBack(async () => {
    const before = rowsOf(victim);
    const reply = await send();
    const after = rowsOf(victim);
    const isAllowedAddition = (row: string) =>
      !before.includes(row) && adds.includes(row.split(' ')[0] ?? '');
    expect(after.filter((row) => !isAllowedAddition(row))).toEqual(before);
    const received = JSON.stringify([reply, rowsOf(stranger)]);
    expect(victim.secrets.filter((secret) => received.includes(secret))).toEqual([]);
    return reply;
  });
}

test('every method and upload has a row, and a reason if it needs no login', () => {
  const all = Object.values(subsystems);
  const served = [
    ...all.flatMap(({ methods = [] }) => methods.map(({ method }) => method.name)),
    ...all.flatMap(({ uploads = [] }) => uploads.map(({ upload }) => `Mode=${upload.mode}`)),
  ];
  expect(
    served.filter((name) => !ENDPOINTS.some((one) => one.name === name)),
    'add to requests.ts',
  ).toEqual([]);
  expect(METHOD_ROWS.filter(({ method, open }) => method.login === Boolean(open))).toEqual([]);
});

test('every table with rows of users has some of each furnished user', () => {
  const unfurnished = {
    answers: 'only its sender can read it',
    giftVouchers: 'it holds no text, and a professional can get only one',
    logins: 'every request here adds one',
  };
  const furnished = new Set(rowsOf(unknownProfessional).map((row) => row.split(' ')[0]));
  const missing = queriesForRows().filter(([table]) => !furnished.has(table) && !(table in unfurnished));
  expect(
    missing.map(([table]) => table),
    'add to belongings.ts',
  ).toEqual([]);
});

describe.each(ENDPOINTS)('$name (%#)', ({ request, send, boundaries, open, adds, ownerOnly, noSuccess }) => {
  /** Sent by the stranger, so that it succeeds. */
  const rightful = () => request(adds ? professional : stranger, stranger);

  test('works for the rightful caller, but not with a missing or foreign login or with foreign ids', async () => {
    // Otherwise the attacks below could be refused for some other reason than rights.
    const [status] = await rolledBack(() => send(stranger.user, rightful()));
    expect(status === '1').toBe(!noSuccess);

    const { user } = professional;
    const claims: Claim[] = [
      { UserId: user, LoginTrkId: 0 },
      { UserId: user, LoginTrkId: server.login(stranger.user) },
      { UserId: stranger.user, LoginTrkId: server.login(user) },
    ];
    for (const claim of claims) {
      const changes = column('SELECT total_changes()');
      const reply = await attack(professional, () =>
        send(NOBODY, request(professional, professional), claim),
      );
      if (open) continue;
      expect(reply.slice(0, 2)).toEqual(['0', NO_SESSION]);
      expect(column('SELECT total_changes()')).toEqual(changes);
    }

    for (const victim of [professional, unknownProfessional, plainUser]) {
      const reply = await attack(victim, () => send(stranger.user, request(victim, stranger)), adds);
      if (ownerOnly) expect(reply).toEqual(['0']);
    }
  });

  test('answers every request that fits its fields', async () => {
    const fields = boundaries().filter(([, values]) => values.length > 1);
    const singly = fields.flatMap(([name, values]) => values.map((value) => ({ [name]: value })));
    const together = [0, -1].map((at) =>
      Object.fromEntries(fields.map(([name, values]) => [name, values.at(at)])),
    );
    for (const changed of [...singly, ...together]) {
      const sent = rolledBack(() => send(stranger.user, { ...rightful(), ...changed }));
      await expect(sent, JSON.stringify(changed).slice(0, 200)).resolves.toBeDefined();
    }
  });
});
