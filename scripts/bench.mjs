/** `npm run bench`: how fast the app starts and draws on a slow phone, and how fast the server answers. */
import { install, run } from './install.mjs';

install();
run('npm run build --silent');
run('npx vite build --config bench/vite.config.ts --logLevel warn');
run('npx playwright test --config bench/playwright.config.ts');
