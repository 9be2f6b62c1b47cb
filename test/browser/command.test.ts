/** The command that `npm start` ends with, as it was built. */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { writeFileSync } from 'node:fs';
import { createServer } from 'node:net';
import { startServer } from '../../server/server.ts';
import { expect, test } from './app.ts';

/** Runs the command until it exits, or interrupts it after the given number of output lines. */
async function run(env: Record<string, string>, lines = Number.POSITIVE_INFINITY) {
  // The runner sets FORCE_COLOR, and Node.js prints a warning if the user has set NO_COLOR too.
  const command = spawn(process.execPath, ['dist/server/main.js'], {
    env: { ...process.env, FORCE_COLOR: undefined, ...env },
  });
  let said = '';
  for (const output of [command.stdout, command.stderr]) {
    output.on('data', (text) => {
      said += text;
      if (said.split('\n').length > lines) command.kill('SIGINT');
    });
  }
  const [code] = await once(command, 'close');
  return { said, code };
}

async function freePort(): Promise<string> {
  const probe = createServer().listen(0, '127.0.0.1');
  await once(probe, 'listening');
  const address = probe.address();
  probe.close();
  await once(probe, 'close');
  return String(typeof address === 'object' && address?.port);
}

test('the server prints its address, starts twice on the same data, and exits when interrupted', async () => {
  const PORT = await freePort();
  const DATA_DIR = test.info().outputPath('data');
  for (let starts = 1; starts <= 2; starts += 1) {
    expect(await run({ PORT, DATA_DIR }, 2)).toEqual({
      said: `Kovira is running at http://localhost:${PORT}/\nThe simulated phone is at http://localhost:${PORT}/simulator/\n`,
      code: 0,
    });
  }
});

test('a start-up failure is reported in one line', async ({ server }) => {
  const DATA_DIR = test.info().outputPath('data');
  const { port } = new URL(server.url);
  expect(await run({ PORT: port, DATA_DIR })).toEqual({
    said: `Port ${port} is taken. Set PORT to another one.\n`,
    code: 1,
  });
  expect(await run({ PORT: 'http', DATA_DIR })).toEqual({
    said: '"http" is no port. Set PORT to a number up to 65535.\n',
    code: 1,
  });
  const running = await startServer({ dataFolder: DATA_DIR });
  expect(await run({ PORT: port, DATA_DIR })).toEqual({
    said: `The data in ${DATA_DIR} is in use by another program, probably a second server. Stop it, or set DATA_DIR to another folder.\n`,
    code: 1,
  });
  await running.close();
  writeFileSync(`${DATA_DIR}/kovira.sqlite`, 'This was never a database. '.repeat(9));
  expect(await run({ PORT: port, DATA_DIR })).toEqual({
    said: `The data in ${DATA_DIR} is damaged: file is not a database. Move this folder away; then put back a copy of it, or start with a new town.\n`,
    code: 1,
  });
});
