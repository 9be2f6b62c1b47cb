/** `npm test`: types, lint, unit tests, then the built app in a browser. */
import { findChromium } from './chromium.mjs';
import { install, run } from './install.mjs';

install();
run('npm run check --silent');
run('npx vitest run');
run('npm run build --silent');
process.env.CHROMIUM = findChromium();
run('npx playwright test');
