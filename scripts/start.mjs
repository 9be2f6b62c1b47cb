/** `npm start`: installs, builds and serves. */
import { install, run } from './install.mjs';

install();
run('npm run build --silent -- --logLevel warn');
await import('../dist/server/main.js');
