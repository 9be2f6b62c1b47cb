/** Starts the server from the command line. `PORT`, `HOST` and `DATA_DIR` change where. */
import { fileURLToPath } from 'node:url';
import { startServer } from './server.ts';

const { PORT = '8080', HOST = '127.0.0.1', DATA_DIR = './data' } = process.env;

try {
  const { close } = await startServer({
    port: Number(PORT),
    host: HOST,
    dataFolder: DATA_DIR,
    appFolder: fileURLToPath(new URL('../app', import.meta.url)),
    onText: ({ mobile, text }) => console.log(`SMS to ${mobile}: ${text}`),
  });
  console.log(`Kovira is running at http://localhost:${PORT}/`);
  console.log(`The simulated phone is at http://localhost:${PORT}/simulator/`);
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    process.once(signal, () => close().then(() => process.exit(0)));
  }
} catch (error) {
  console.error(reason(error as NodeJS.ErrnoException));
  process.exit(1);
}

function reason({ code = '', message }: NodeJS.ErrnoException): string {
  if (code === 'EADDRINUSE') return `Port ${PORT} is taken. Set PORT to another one.`;
  if (code.startsWith('SQLITE')) return `The data in ${DATA_DIR} can't be read: ${message}.`;
  return `Kovira can't start: ${message}`;
}
