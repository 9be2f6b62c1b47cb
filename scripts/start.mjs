/** `npm start`: installs, builds and serves. */
import { install, run } from './install.mjs';

install();
run('npm run build --silent');
await import('../dist/server/main.js');
