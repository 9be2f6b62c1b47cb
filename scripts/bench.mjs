/** `npm run bench`: how fast the app starts and draws on a slow phone. */
import { findChromium } from './chromium.mjs';
import { install, run } from './install.mjs';

install();
run('npm run build --silent');
run('npx vite build --config bench/vite.config.ts --logLevel warn');
process.env.CHROMIUM = findChromium();
run('npx playwright test --config bench/playwright.config.ts');
