/** Every server method in the sample town and in a big one. Times are CPU time, so a busy machine changes little. */
import { Agent, request as httpRequest } from 'node:http';
import { text as textOf } from 'node:stream/consumers';
import { test } from '@playwright/test';
import { SAMPLE_ACCOUNTS } from '../samples/accounts.ts';
import { createLogin } from '../server/logins.ts';
import { type Server, startServer } from '../server/server.ts';
import { GetGlobalSearchResults, GetSearchResults } from '../src/api/discovery.ts';
import { escapeText, requestBody, requestText } from '../src/api/envelope.ts';
import { furnish } from '../test/unit/server/rights/belongings.ts';
import { emptiest, METHOD_ROWS, type MethodRow, POSITION } from '../test/unit/server/rights/requests.ts';
import { growTown, POSTS, PROFESSIONALS } from './bigTown.ts';
import { median, print } from './measure.ts';

const RUNS = 11;
/** `SHOWN=200` lists every call. */
const SHOWN = Number(process.env.SHOWN ?? 5);

type Timed = MethodRow & { label: string };

const SEARCHES: Timed[] = Object.entries({
  'one letter': { Specialization: 'a' },
  'one letter in a city': { Specialization: 'a', City: 'Secunderabad' },
  '25 one-letter words': { Specialization: [...'aeirnstolhdcmupgbkyvwfjxz'].join(' ') },
  '25 common letters in a city': {
    Specialization: [...'aeirnstol'.repeat(3)].join(' '),
    City: 'Secunderabad',
  },
  'two words': { Specialization: 'dental clinic' },
  'a profession': { UserType: 7 },
  'one letter in a profession and city': { Specialization: 'a', UserType: 7, City: 'Secunderabad' },
  'a keyword': { GlobalProTypeID: 1 },
}).map(([label, fields]) => ({
  label: `Search: ${label}`,
  method: GetGlobalSearchResults,
  // `fields` comes last, so that a search's own values replace the empty ones and the position.
  request: () => ({ ...emptiest(GetGlobalSearchResults), ...POSITION, ...fields }),
}));

/** `GetSearchResults` runs the same queries as the searches above. */
const OTHER_CALLS: Timed[] = METHOD_ROWS.filter(
  ({ method }) => method !== GetGlobalSearchResults && method !== GetSearchResults,
).map((row, _, all) => {
  // A method can have several rows. Only then is its name numbered, so the second of two rows is
  // labelled with `#2`.
  const variants = all.filter(({ method }) => method === row.method);
  return { ...row, label: row.method.name + (variants.length > 1 ? ` #${variants.indexOf(row) + 1}` : '') };
});

test('the server in a big town beside the sample town', async () => {
  test.setTimeout(900_000);
  const seedings: number[] = [];
  // Each server is closed within the timed work, so closing counts too and no server is left over.
  while (seedings.length < RUNS) seedings.push(await cpuTime(async () => (await startServer()).close()));
  print('Starting a server with the sample town', `${median(seedings).toFixed()} ms of CPU`);

  const [small, big] = [await startServer(), await startServer()];
  // Both timers are set up before the town grows, so the accounts are furnished in an ungrown town
  // on both sides.
  const [inSmall, inBig] = [timerFor(small), timerFor(big)];
  growTown(big.db);
  const timeAll = async (calls: Timed[]) => {
    const times = [];
    // One call at a time, because `cpuTime` counts the whole process and would charge overlapping
    // calls to each other.
    for (const call of calls)
      times.push({ label: call.label, small: await inSmall(call), big: await inBig(call) });
    return times;
  };
  const others = await timeAll(OTHER_CALLS);
  const searches = await timeAll(SEARCHES);
  const show = (heading: string, times: typeof others) => {
    print(heading, `${PROFESSIONALS} professionals and ${POSTS} posts / sample town`);
    for (const { label, small, big } of times) {
      print(
        `  ${label}`,
        `${big.toFixed(1)} ms / ${small.toFixed(1)} ms = ${(big / small).toFixed(1)} times`,
      );
    }
  };
  show(
    'Searches',
    searches.toSorted((a, b) => b.big - a.big),
  );
  show('The slowest other calls', others.toSorted((a, b) => b.big - a.big).slice(0, SHOWN));
  // Sorted by ratio, so a quick call that became many times slower ranks above a slow one that
  // hardly changed.
  show('Those that grow most', others.toSorted((a, b) => b.big / b.small - a.big / a.small).slice(0, SHOWN));
  await Promise.all([small.close(), big.close()]);
});

/** Times calls as the sample doctor. Each is rolled back, so that it can be repeated. */
function timerFor({ db, url }: Server): (call: Timed) => Promise<number> {
  const furnished = (account: keyof typeof SAMPLE_ACCOUNTS) =>
    furnish(
      db,
      db
        .prepare('SELECT id FROM users WHERE mobile = ?')
        .pluck()
        .get(SAMPLE_ACCOUNTS[account].mobile) as number,
    );
  // Both accounts are furnished once, outside the transactions below, so the rollbacks don't undo
  // it.
  const [own, other] = [furnished('doctor'), furnished('tailor')];
  // The login is made outside the transactions too, and so outlives them.
  const identity = { UserId: own.user, LoginTrkId: createLogin(db, own.user, new Date()) };
  return async ({ method, request, contacts, adds }) => {
    // `adds` decides whose belongings come first in the request: the tailor's if it is set,
    // otherwise the doctor's own.
    const record = requestText(method, { ...identity, ...request(adds ? other : own, own) });
    const body = requestBody(record, contacts ? escapeText(JSON.stringify(contacts)) : undefined);
    const times: number[] = [];
    while (times.length < RUNS) {
      // The transaction is opened on the server's own database object, so the rollback takes back
      // what the call wrote through it.
      db.exec('BEGIN');
      times.push(await cpuTime(() => post(`${url}/Kovira/Index.aspx/${method.name}`, body)));
      db.exec('ROLLBACK');
    }
    return median(times);
  };
}

/**
 * Connections are kept open between calls, so that opening them doesn't add to each figure.
 */
const agent = new Agent({ keepAlive: true });

/** Not `fetch`, whose own cost would hide that of a quick call. */
function post(url: string, body: string): Promise<void> {
  // Settles only when the whole answer has been read, so the timing covers sending it. A status
  // other than 200 becomes an error, lest a quick refusal pass for a quick call.
  return new Promise<number | undefined>((resolve, reject) => {
    httpRequest(url, { method: 'POST', agent }, (response) =>
      textOf(response).then(() => resolve(response.statusCode)),
    )
      .on('error', reject)
      .end(body);
  }).then((status) => {
    if (status !== 200) throw new Error(`${url} answered ${status}`);
  });
}

/**
 * Milliseconds of processor time, user and system together, that the whole process spent while the
 * work ran. The server runs in this same process, so its work is included, and so is the client's.
 * `cpuUsage` gives microseconds: 3,000 of user and 1,500 of system time make 4.5 ms.
 */
async function cpuTime(work: () => Promise<void>): Promise<number> {
  const start = process.cpuUsage();
  await work();
  const { user, system } = process.cpuUsage(start);
  return (user + system) / 1000;
}
