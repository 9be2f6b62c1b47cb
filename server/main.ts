/** Starts the server from the command line. `PORT`, `HOST` and `DATA_DIR` configure it. */
import { resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import { startServer } from './server.ts';

// An empty setting counts as unset.
const port = process.env.PORT || '8080';
const host = process.env.HOST || '127.0.0.1';
/**
 * A relative folder starts from the working directory, whereas the app folder below is found from
 * this module's place.
 */
const dataFolder = resolve(process.env.DATA_DIR || './data');

try {
  const { url, close } = await startServer({
    port: Number(port),
    host,
    dataFolder,
    appFolder: fileURLToPath(new URL('../app', import.meta.url)),
    dueWorkEvery: 5000,
    // Text messages are printed to the console, with number and text.
    onText: ({ mobile, text }) => console.log(`SMS to ${mobile}: ${text}`),
  });
  // Before the address is printed, since an interrupt may follow at once.
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    // With `once`, a second signal of the same kind meets Node's default and ends the process even
    // if `close` hangs.
    process.once(signal, () => close().then(() => process.exit(0)));
  }
  const address = ['127.0.0.1', '0.0.0.0', '::'].includes(host) ? `http://localhost:${port}` : url;
  console.log(`Kovira is running at ${address}/`);
  console.log(`The simulated phone is at ${address}/simulator/`);
} catch (error) {
  console.error(reason(error as NodeJS.ErrnoException));
  process.exit(1);
}

/**
 * Specific codes come before the general SQLITE case, which would swallow them. Prefix matches
 * also take extended codes such as SQLITE_BUSY_RECOVERY. The default `code` keeps `startsWith`
 * working for errors without one.
 */
function reason({ code = '', message }: NodeJS.ErrnoException): string {
  if (code === 'EADDRINUSE') return `Port ${port} is taken. Set PORT to another one.`;
  // `port` is still the text from the environment, so `PORT=abc` is quoted as "abc", not as NaN.
  if (code === 'ERR_SOCKET_BAD_PORT') return `"${port}" is no port. Set PORT to a number up to 65535.`;
  if (code.startsWith('SQLITE_BUSY')) {
    return `The data in ${dataFolder} is in use by another program, probably a second server. Stop it, or set DATA_DIR to another folder.`;
  }
  if (/^SQLITE_(CORRUPT|NOTADB)/.test(code)) {
    return `The data in ${dataFolder} is damaged: ${message}. Move this folder away; then put back a copy of it, or start with a new town.`;
  }
  if (/^SQLITE_(CANTOPEN|IOERR_LOCK|READONLY)/.test(code)) {
    return `Kovira can't write to the folder ${dataFolder}, or to the data in it. Allow that, or set DATA_DIR to another folder.`;
  }
  if (code.startsWith('SQLITE')) return `The data in ${dataFolder} can't be used: ${message}.`;
  return `Kovira can't start: ${message}`;
}
